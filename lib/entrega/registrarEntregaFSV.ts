import { supabase } from '@/lib/api/supabase';
import { errorFSV } from '@/lib/fiscal/documentos/ErrorFSV';

export type ViaDeEntrega = 'whatsapp' | 'correo' | 'otro';

/** Notes how a simplified invoice reached its client; the row keeps the last delivery only. */
export async function registrarEntregaFSV(
  fsvId: string,
  via: ViaDeEntrega,
  destino: string | null = null,
): Promise<void> {
  const { data, error } = await supabase
    .from('fsv_documentos')
    .update({
      entregado_at: new Date().toISOString(),
      entregado_via: via,
      entregado_a: destino,
    })
    .eq('id', fsvId)
    .select('id')
    .maybeSingle();
  if (error || !data) throw errorFSV('entrega_no_registrada');
}
