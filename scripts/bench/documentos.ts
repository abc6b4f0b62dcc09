/** The list of documents of a large business: its first rows, and its frames while scrolled and filtered. */
import type { Locator } from 'playwright-core';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import {
  compararAperturas,
  conDemo,
  conNegocioGrande,
  cronometrar,
  enInicio,
  peorCuadro,
  recoger,
} from './banco';

const negocios: [Respaldo, Respaldo] = [await conDemo(), await conNegocioGrande(10_000)];
// The small business needs documents of its own, because its opening is timed until a first row
// shows.
await sembrarDocumentos(negocios[0]);
/**
 * A row is known by the end of its accessible name, so those in other states don't count as the
 * list being ready.
 */
const filas = (pantalla: Locator) =>
  pantalla.getByRole('button', { name: /, (Aceptada|Emitida)$/ });

async function cuadros(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  const { boton, campo, texto } = manos(pagina);
  await irA(pagina, 'MisFacturas');
  // Waits for a row and leaves the pointer over the list, where the wheel will act.
  await filas(pagina.locator('body')).first().hover();
  await pagina.waitForTimeout(1_000);
  // Forty turns of 120 make 4,800 pixels; the pauses let frames be drawn between them.
  const rodar = async (pixeles: number) => {
    for (let i = 0; i < 40; i++)
      await pagina.mouse.wheel(0, pixeles).then(() => pagina.waitForTimeout(30));
  };
  // Places are taken first: looking a control up by its role takes frames of its own.
  const chips = await Promise.all(
    ['Aceptadas', 'Simplificadas', 'Todas'].map((nombre) => boton(nombre).boundingBox()),
  );
  // Measured in the order written: at rest first, then down and back up, so the list is at its top
  // again when filtering begins.
  const medidas = {
    'quieta, peor cuadro': await peorCuadro(pagina, () => pagina.waitForTimeout(1_000)),
    'al bajar': await peorCuadro(pagina, () => rodar(120).then(() => rodar(-120))),
    'al filtrar': await peorCuadro(pagina, async () => {
      // "Todas" is pressed last, so the search that follows isn't narrowed by a filter.
      for (const chip of chips)
        await pagina.mouse.click(chip!.x + 20, chip!.y + 18).then(() => pagina.waitForTimeout(400));
    }),
    'buscar en vano, ms': await cronometrar(async () => {
      // Nothing matches this name, so the time runs until the empty notice appears, including any
      // delay the screen keeps before searching.
      await campo('Busca por cliente o número').fill('nadie así');
      await texto('No se encontraron facturas').waitFor();
    }),
  };
  await pagina.close();
  return medidas;
}

console.table({
  'Mis facturas (hasta 2 veces)': await compararAperturas(negocios, {
    ruta: 'MisFacturas',
    lista: filas,
  }),
});
console.table({
  demo: await cuadros(negocios[0]),
  '10,000 (hasta 50 ms)': await cuadros(negocios[1]),
});
await recoger();
