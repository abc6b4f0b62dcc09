import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaCortoSV, horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { enDinero } from '@/lib/ventas/sumaDeEtiquetas';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';
import type { VentaEnEspera } from './ventasEnEspera';

const suma = (ventas: readonly VentaEnEspera[], que: 'cobrado' | 'total' = 'cobrado') =>
  enDinero(ventas.reduce((total, venta) => total + venta[que], 0));

/** "4:31 p. m.", with its day when that is not today. */
export const cuandoSeCobro = ({ desde }: VentaEnEspera, ahora = Date.now()): string =>
  (diaSV(desde) === diaSV(ahora) ? '' : `${diaCortoSV(desde)}, `) + horaSV(desde);

/** What waits, in words. Those whose document came out meanwhile only speak when nothing else does. */
export function loQueEspera(ventas: readonly VentaEnEspera[], salieron: readonly string[]) {
  const faltan = ventas.filter(({ dteId }) => !salieron.includes(dteId));
  if (faltan.length === 0)
    return {
      faltan: false,
      titulo:
        ventas.length === 1
          ? `La factura de ${suma(ventas, 'total')} sí salió`
          : `Las ${ventas.length} facturas sí salieron`,
      texto: 'No la cobres otra vez. Toca aquí para verla.',
    };
  const resta = faltan.reduce((suma, { total, cobrado }) => suma + total - cobrado, 0);
  const una = faltan.length === 1;
  return {
    faltan: true,
    titulo: una
      ? `Cobraste ${suma(faltan)} y falta su factura`
      : `Cobraste ${suma(faltan)} y faltan ${faltan.length} facturas`,
    texto:
      resta > 0
        ? `Faltan ${enDinero(resta)} por cobrar. Toca aquí para ${una ? 'terminarla' : 'terminarlas'}.`
        : `Toca aquí para ${una ? 'emitirla' : 'emitirlas'}: no se cobra otra vez.`,
  };
}

/** What becomes of the money when a paid sale is given up. */
export const siSeDescarta = (ticket: Ticket | null): string =>
  ticket?.reparto?.cobradas.length || ticket?.pago?.paymentIds
    ? 'Si la descartas, lo cobrado queda en tu caja sin su factura.'
    : 'Si la descartas, puede quedar sin factura y sin anotar en tu caja.';

/** The business is about to be deleted, or this person was let go: there is no next sale. */
const YA_NO_VENDE = /está por eliminarse|^Ya no tienes acceso/;

/** Whoever has a line of customers must know that this one's money is safe. */
export function cobradaSinFactura(porQue: string) {
  const sigueVendiendo = !YA_NO_VENDE.test(porQue);
  return {
    sigueVendiendo,
    titulo: 'Cobrada, y falta su factura',
    mensaje: `${porQue}\n\nNo la cobres otra vez: te espera en este aparato${sigueVendiendo ? ', y puedes seguir vendiendo' : ''}.`,
  };
}
