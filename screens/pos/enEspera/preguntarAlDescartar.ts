import { mensajeDe, SIN_CONEXION } from '@/lib/api/respuestas';
import { showAlert } from '@/lib/device/showAlert';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { enDinero } from '@/lib/ventas/sumaDeEtiquetas';
import { devolverLoCobrado } from '@/screens/cash/comprobante/servidor';
import { anotarloAqui } from '@/screens/cash/comprobante/useDevolucion';
import { dirige } from '@/stores/useRol';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';
import { quizaEnCaja, siSeDescarta } from './loQueEspera';

interface Descartada {
  dteId: string;
  cobrado: Centavos;
  /** Null for a quick sale. */
  ticket: Ticket | null;
}

/** Before a paid sale is given up. Whoever may hand money back says whether it went back to the customer. */
export function preguntarAlDescartar(
  { dteId, cobrado, ticket }: Descartada,
  texto: string,
  soltar: () => void,
): void {
  const puedeDevolver = quizaEnCaja(ticket) && dirige();
  const formas = (ticket?.reparto?.cobradas ?? []).map(({ method }) => method);
  const devolver = () =>
    devolverLoCobrado(dteId).then(soltar, (error) =>
      showAlert('No se pudo anotar', mensajeDe(error, SIN_CONEXION)),
    );
  showAlert(
    `¿Descartar esta venta de ${enDinero(cobrado)}?`,
    puedeDevolver
      ? `Si le devolviste el dinero a tu cliente, ${anotarloAqui(formas)} Si sólo la descartas, queda en tu caja sin su factura.`
      : siSeDescarta(ticket),
    [
      { text: 'Cancelar', style: 'cancel' },
      ...(puedeDevolver ? [{ text: 'Lo devolví', onPress: devolver }] : []),
      { text: texto, style: 'destructive', onPress: soltar },
    ],
  );
}
