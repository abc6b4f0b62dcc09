/** The year's report of a large business whose documents are whole, beside the demo's. */
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { conDemo, conNegocioGrande, cronometrar, enInicio, peorCuadro, recoger } from './banco';

const [chico, grande] = [await conDemo(), await conNegocioGrande(10_000)];
await sembrarDocumentos(chico);
const [modelo] = await chico.base.consulta<{ texto: string }>(
  `select dte_json::text as texto from dtes where company_id = $1 and document_type = '03' and status = 'accepted' limit 1`,
  [DEMO.panaderia],
);
await grande.base.consulta('update dtes set dte_json = $1::text::json', [modelo!.texto]);

async function medir(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  const { texto } = manos(pagina);
  await irA(pagina, 'Reportes');
  await texto(/ vendidos$/).waitFor({ timeout: 60_000 });
  const anio = pagina.getByRole('radio', { name: '1 año' });
  let [cifras, productos] = [0, 0];
  const cuadro = await peorCuadro(pagina, async () => {
    cifras = await cronometrar(() =>
      anio.click().then(() => texto('Mejor mes').waitFor({ timeout: 60_000 })),
    );
    productos =
      cifras + (await cronometrar(() => texto(/ vendidos$/).waitFor({ timeout: 60_000 })));
  });
  await pagina.close();
  return { 'cifras, ms': cifras, 'con productos, ms': productos, 'peor cuadro, ms': cuadro };
}

console.table({ demo: await medir(chico), '10,000 (hasta 5 veces)': await medir(grande) });
await recoger();
