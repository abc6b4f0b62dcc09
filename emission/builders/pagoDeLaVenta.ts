/*
 * Derives the payment row of a sale from its finished document and the request behind it, or null
 * when nothing is to be recorded.
 */
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { totalDelDocumento } from './fila';

const CONTADO = 1;

/** The money that comes in with a document; null when none does, or it was taken before. */
export function pagoDeLaVenta(documento: DocumentoDte | null, solicitud: DTERequest) {
  const { cierre, paymentCondition, paymentMethod, clientEmail, clientName } = solicitud;
  const amount = totalDelDocumento(documento);
  // A null document totals 0, so the amount can be computed before this check.
  if (!documento || !cierre || cierre.cobrada || paymentCondition !== CONTADO || amount <= 0)
    return null;
  const { tipoDte, fecEmi } = documento.identificacion;
  // A type without a known record, or one that doesn't charge, yields no payment.
  if (!fichaDte(tipoDte)?.cobra) return null;
  return {
    amount,
    payment_method: paymentMethod || '01',
    payment_status: 'completed',
    channel: cierre.canal || 'directo',
    payer_email: clientEmail || null,
    payer_name: clientName || null,
    payment_date: fecEmi,
  };
}
