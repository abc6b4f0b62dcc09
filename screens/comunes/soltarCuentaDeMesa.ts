import { supabase } from '@/lib/api/supabase';

/** The account is at no register any more; `p_ajena` also when it was at somebody else's. */
export async function soltarCuentaDeMesa(p_cuenta_id: string, p_ajena = false): Promise<void> {
  const { error } = await supabase.rpc('soltar_cuenta_de_mesa', { p_cuenta_id, p_ajena });
  if (error) throw error;
}
