import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { FilaDeCobro } from '@/lib/cobros/links';

const CUANTOS = 80;

export const leerCobros = async (empresaId: string): Promise<FilaDeCobro[]> =>
  datosDe(
    await supabase
      .from('payment_intents')
      .select('id, amount, status, created_at, updated_at, url_enlace, url_qr, mode')
      .eq('company_id', empresaId)
      .order('created_at', { ascending: false })
      .limit(CUANTOS)
      .retry(false),
  );

/** Has the backend mark overdue charges, and answers how many. A failure counts as none. */
export async function barrerVencidos(empresaId: string): Promise<number> {
  const { data, error } = await supabase.rpc('expirar_cobros_vencidos', {
    p_company_id: empresaId,
  });
  if (error) console.warn('[links] no se pudieron barrer los vencidos:', error.message);
  return data ?? 0;
}
