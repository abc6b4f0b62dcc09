import { totalesDe } from '@/emission/builders/totalesDe';
import type { DineroRechazado } from '@/lib/api/leerDineroRechazado';
import { uuid } from '@/lib/device/azar';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { type Borrador, borradorNuevo, conTotal } from './borrador';
import { solicitudDelBorrador } from './solicitudDelBorrador';

const redondeoDe = (centavos: Centavos, tipo: TipoDte) =>
  conTotal(
    {
      id: uuid(),
      product_id: null,
      description: 'Redondeo',
      quantity: 1,
      price: aDolares(centavos),
      discount: 0,
      taxable: true,
      iva_inclusive: true,
    },
    tipo,
  );

/**
 * A refused sale under another type of document, over the money that it brought in. The buyer's numbers stay
 * behind: they may be what the authority refused.
 */
export function enOtroDocumento(
  rechazado: Borrador,
  tipo: TipoDte,
  { dte, monto, pagos, lugar }: DineroRechazado,
  ambiente?: string,
): Borrador {
  const { payment_condition, payment_method, pagos_divididos } = rechazado;
  const sumaDe = (borrador: Borrador) =>
    aCentavos(totalesDe(solicitudDelBorrador(borrador, { ambiente })).total);
  const nuevo: Borrador = {
    ...borradorNuevo(tipo, uuid()),
    client_name: rechazado.client_name,
    client_email: rechazado.client_email,
    items: rechazado.items.map((uno) => conTotal(uno, tipo)),
    payment_method,
    payment_reference: rechazado.payment_reference,
    pagos_divididos,
    propina_centavos: rechazado.propina_centavos,
    observaciones: rechazado.observaciones,
    channel: rechazado.channel,
    mesa_cuenta_id: rechazado.mesa_cuenta_id,
    location_id: lugar,
    // The first of them is the sale that waits on this phone.
    rehace: rechazado.rehace ?? dte,
    payment_ids: pagos,
    pagado: { total: monto, payment_condition, payment_method, pagos_divididos },
  };
  const cobrado = aCentavos(monto);
  if (sumaDe(rechazado) !== cobrado) return nuevo;
  // Each type rounds the same lines in its own way, and no document says less than what was paid.
  let completo = nuevo;
  for (let falta = cobrado - sumaDe(nuevo); sumaDe(completo) < cobrado; falta += 1)
    completo = { ...nuevo, items: [...nuevo.items, redondeoDe(falta, tipo)] };
  const deMas = sumaDe(completo) - cobrado;
  if (!pagos_divididos || deMas === 0) return completo;
  // Parts say the document's total to the cent: the last one takes the difference.
  const partes = pagos_divididos.map((parte, i) =>
    i === pagos_divididos.length - 1
      ? { ...parte, monto: aDolares(aCentavos(parte.monto) + deMas) }
      : parte,
  );
  const pagado = {
    payment_condition,
    payment_method,
    pagos_divididos: partes,
    total: aDolares(cobrado + deMas),
  };
  return { ...completo, pagos_divididos: partes, pagado };
}
