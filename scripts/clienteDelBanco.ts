/** The phones of `bench/respaldo.ts`, which starts this and tells it whom to ask. */
import { once } from 'node:events';
import { createClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';

const PEDIDAS = 200;

const [{ url, clave, ficha, empresa }] = await once(process, 'message');
const cliente = createClient(url, clave, {
  accessToken: async () => ficha,
  realtime: { transport: WebSocket as never },
});

async function porSegundo(hacer: (i: number) => PromiseLike<{ error: unknown }>) {
  async function tanda() {
    const inicio = performance.now();
    const respuestas = await Promise.all(Array.from({ length: PEDIDAS }, (_, i) => hacer(i)));
    const fallo = respuestas.find((r) => r.error);
    if (fallo) throw new Error(JSON.stringify(fallo.error));
    return Math.round(PEDIDAS / ((performance.now() - inicio) / 1000));
  }
  // The first round opens the connections and has the backend's code compiled.
  await tanda();
  return { pedidas: PEDIDAS, 'por segundo': await tanda() };
}

console.table({
  'números de documento': await porSegundo(() =>
    cliente.rpc('next_dte_number', { p_company_id: empresa, p_establecimiento: 'M001P001' }),
  ),
  'clientes guardados': await porSegundo((i) =>
    cliente.from('clients').insert({ company_id: empresa, name: `Cliente ${i}` }),
  ),
  'lecturas de 50 clientes': await porSegundo(() => cliente.from('clients').select('*').limit(50)),
});
process.exit(0);
