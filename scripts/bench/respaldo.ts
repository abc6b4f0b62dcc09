/** What the backend answers a second: numbers asked for in parallel, simple reads and inserts. */
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';

const respaldo = await respaldoDePrueba();
const { duena, empresa } = await negocioQueEmite(respaldo);

async function porSegundo(cuantas: number, hacer: (i: number) => PromiseLike<{ error: unknown }>) {
  await hacer(-1);
  const inicio = performance.now();
  const respuestas = await Promise.all(Array.from({ length: cuantas }, (_, i) => hacer(i)));
  const segundos = (performance.now() - inicio) / 1000;
  const fallo = respuestas.find((r) => r.error);
  if (fallo) throw new Error(JSON.stringify(fallo.error));
  return { pedidas: cuantas, 'por segundo': Math.round(cuantas / segundos) };
}

console.table({
  'números de documento': await porSegundo(200, () =>
    duena.cliente.rpc('next_dte_number', {
      p_company_id: empresa.id,
      p_establecimiento: 'M001P001',
    }),
  ),
  'clientes guardados': await porSegundo(200, (i) =>
    duena.cliente.from('clients').insert({ company_id: empresa.id, name: `Cliente ${i}` }),
  ),
  'lecturas de 50 clientes': await porSegundo(200, () =>
    duena.cliente.from('clients').select('*').limit(50),
  ),
});
await respaldo.cerrar();
process.exit(0);
