import { vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import { codigoPara } from '@/backend/server/clienteDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/server/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/server/pruebas';

/**
 * A backend of one's own with a business that can issue, whose owner is signed in on the app's own
 * client. To be called before anything that imports that client.
 */
export async function negocioConectado() {
  const respaldo: Respaldo = await respaldoDePrueba();
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', respaldo.url);
  const negocio: NegocioQueEmite = await negocioQueEmite(respaldo);
  const { supabase } = await import('@/lib/supabase');
  const { email } = negocio.duena;
  await supabase.auth.signInWithOtp({ email });
  const { error } = await supabase.auth.verifyOtp({
    email,
    type: 'email',
    token: await codigoPara(respaldo, email),
  });
  if (error) throw error;

  const sql = <F = Fila>(texto: string, ...valores: unknown[]) =>
    respaldo.base.consulta<F>(texto, valores);
  return {
    respaldo,
    negocio,
    sql,
    /** Tells the simulated authority how to behave; the newest rule counts. */
    hacienda: (regla: Fila) => insertar(respaldo.base, 'simulador.hacienda', regla),
    filaDe: async (id: string | undefined) =>
      (await sql('select * from dtes where id = $1', id))[0]!,
  };
}
