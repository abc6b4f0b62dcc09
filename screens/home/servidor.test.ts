/*
 * Seeds 2,100 documents and 2,100 payments of 1 each, signs in as the owner and expects loadToday
 * to total 4,200. With that many rows, a sum taken over a truncated list would come out short.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { diaSV } from '@/lib/utils/fechas/diaSV';

test('the day’s sales are whole, also with more of them than one read answers', async () => {
  const respaldo = await respaldoDePrueba();
  onTestFinished(respaldo.cerrar);
  const { empresa, duena } = await negocioQueEmite(respaldo);
  const ahora = new Date();
  for (const filas of [
    `dtes (company_id, created_at, total, document_type, status) select $1, $2, 1, '01', 'accepted'`,
    `payments (company_id, created_at, amount, payment_method) select $1, $2, 1, '01'`,
  ]) {
    await respaldo.base.consulta(`insert into ${filas} from generate_series(1, 2100)`, [
      empresa.id,
      ahora,
    ]);
  }
  // The address is stubbed before the client is imported, and the client gets its session before
  // loadToday uses it; the dynamic imports keep that order.
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', respaldo.url);
  const { supabase } = await import('@/lib/api/supabase');
  const { data } = await (await entrarComo(respaldo, duena.email)).auth.getSession();
  await supabase.auth.setSession(data.session!);
  const { loadToday } = await import('./servidor');
  expect(await loadToday(empresa as never, diaSV(ahora))).toMatchObject({ total: 4200 });
}, 120_000);
