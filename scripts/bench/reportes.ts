/** The year's report of a large business whose documents are whole, beside the demo's. */
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { conDemo, conVentasAlDia, cronometrar, enInicio, peorCuadro, recoger } from './banco';

/**
 * Opens Reportes in both businesses, switches to one year and times the figures, the products and
 * the worst frame. The demo gets its documents before either is measured.
 */
const [chico, grande] = [await conDemo(), await conVentasAlDia(100, 365)];
await sembrarDocumentos(chico);

async function medir(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  const { texto } = manos(pagina);
  await irA(pagina, 'Reportes');
  // The first view has to be complete, or its products could be taken for the year's.
  await texto(/ vendidos$/).waitFor({ timeout: 60_000 });
  const anio = pagina.getByRole('radio', { name: '1 año' });
  let [cifras, productos] = [0, 0];
  const cuadro = await peorCuadro(pagina, async () => {
    cifras = await cronometrar(() =>
      anio.click().then(() => texto('Mejor mes').waitFor({ timeout: 60_000 })),
    );
    // The second clock starts when the first stops, so the two are added: 300 ms and then 500 make
    // 800 from the touch.
    productos =
      cifras + (await cronometrar(() => texto(/ vendidos$/).waitFor({ timeout: 60_000 })));
  });
  await pagina.close();
  return { 'cifras, ms': cifras, 'con productos, ms': productos, 'peor cuadro, ms': cuadro };
}

console.table({ demo: await medir(chico), '100 al día (hasta 5 veces)': await medir(grande) });
await recoger();
