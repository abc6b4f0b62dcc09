import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { totalDelDocumento } from './builders/fila';
import { totalesDe } from './builders/totalesDe';
import type { EmissionResult } from './EmissionResult';
import { type FilaDte, leerDte } from './servidor';

/** Whom a sale is for, what of, and how it is paid. */
const loVendido = (solicitud: DTERequest): string =>
  JSON.stringify([
    solicitud.clientName || '',
    solicitud.clientNit || '',
    solicitud.clientDui || '',
    solicitud.paymentCondition,
    solicitud.paymentMethod || '01',
    solicitud.items.map(({ description, quantity }) => [description, quantity]),
  ]);

/** Whether the document that is out says what was asked for. */
function esLoPedido(fila: FilaDte, solicitud: DTERequest): boolean {
  const { document_type, environment } = fila;
  const { total } = totalesDe({
    ...solicitud,
    documentType: document_type,
    ambiente: environment ?? undefined,
  });
  return (
    aCentavos(total) === aCentavos(totalDelDocumento(fila.dte_json)) &&
    loVendido(fila.solicitud ?? solicitud) === loVendido(solicitud)
  );
}

/** Whether the document that is out stands on other money than the one that this try has taken. */
function llevaOtroPago({ solicitud: guardada }: FilaDte, { cierre }: DTERequest): boolean {
  if (!guardada?.cierre || !cierre) return false;
  const { cobro } = guardada.cierre;
  if (!cierre.cobrada && cobro && cierre.cobro && cobro !== cierre.cobro) return true;
  return String([...guardada.cierre.pagos].sort()) !== String([...cierre.pagos].sort());
}

/** Whether the document that is out is that of a deposit, made while the rest of its order was being charged. */
const esDeUnaParte = ({ solicitud: guardada }: FilaDte, { cierre }: DTERequest): boolean =>
  !!guardada?.cierre?.pagos.length &&
  !cierre?.cuentaDeMesa &&
  guardada.cierre.pagos.every((pago) => cierre?.pagos.includes(pago));

/**
 * Whether what went out is what was asked for. A document that was begun before, `antes`, may have reached
 * the authority before it was changed: then that one stands, and must not pass for the changed one.
 */
export async function concluir(
  resultado: EmissionResult,
  fila: FilaDte,
  solicitud: DTERequest,
  antes: FilaDte | null,
): Promise<EmissionResult> {
  if (!resultado.success) return resultado;
  const releida =
    antes && antes !== fila && (await leerDte(fila.id, fila.company_id).catch(() => null));
  const salio = releida || fila;
  const otroPago = llevaOtroPago(salio, solicitud);
  if (!otroPago && esLoPedido(salio, solicitud)) return resultado;
  const total = formatCurrency(totalDelDocumento(salio.dte_json));
  const yaSalio = { success: false, yaSalio: true, invoiceId: fila.id } as const;
  if (otroPago && esDeUnaParte(salio, solicitud))
    return {
      ...yaSalio,
      error: `En otro aparato facturaron sólo los ${total} de una parte. No devuelvas nada: lo demás está en tu caja, y su factura se emite desde la caja del día.`,
    };
  return {
    ...yaSalio,
    error: otroPago
      ? `El documento de esta venta ya había salido, por ${total}, con otro pago. Revísalo en Mis facturas: si tu cliente pagó dos veces, devuélvele uno de los pagos.`
      : `Este documento ya había salido antes de tu último cambio, por ${total}, y así quedó. Revísalo en Mis facturas: si no es lo que vendiste, anúlalo y crea otro.`,
  };
}
