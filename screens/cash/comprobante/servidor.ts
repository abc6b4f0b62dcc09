import { leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { CobroHuerfano } from '@/lib/caja/armarComprobanteQueFalta';
import { diaSV } from '@/lib/utils/fechas/diaSV';

/** The sale that a gateway charge was made for, unless another payment has its document by now. */
async function ventaDelCobro(id: string) {
  const [cobro] = datosDe(await supabase.from('payment_intents').select('solicitud').eq('id', id));
  const solicitud = cobro?.solicitud;
  if (!solicitud?.dteId) return null;
  const emitida = await filaDe(
    supabase.from('dtes').select('id').eq('id', solicitud.dteId).maybeSingle(),
  );
  return emitida ? null : { id: solicitud.dteId, document_type: solicitud.documentType, solicitud };
}

/** A payment as it stands this moment; null when it has a document, also one that is not out yet. */
export async function leerCobroSinComprobante(id: string) {
  const [leido, venta] = await Promise.all([
    supabase
      .from('payments')
      .select('company_id, location_id, amount, payment_method, channel, created_at')
      .eq('id', id)
      .single(),
    ventaDelCobro(id),
  ]);
  const pago = datosDe(leido);
  // Asked last: a document that the backend stored since the charge was read shows here.
  const { pagos } = await leerDiaDeCaja(pago.company_id, diaSV(pago.created_at));
  const enSuDia = pagos.find((uno) => uno.id === id);
  if (!enSuDia) throw new Error('Ese cobro es de otro ambiente.');
  if (enSuDia.dte_id || enSuDia.fsv_documento_id) return null;
  const cobro: CobroHuerfano = {
    id,
    monto: pago.amount,
    metodo: pago.payment_method || '01',
    canal: pago.channel || 'directo',
    lugar: pago.location_id,
  };
  return { cobro, venta };
}
