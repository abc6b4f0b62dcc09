/** The owner's dashboard on a day of 500 sales among 10,000 documents, beside the demo's. */
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { diaGrande } from '@/e2e/diaGrande';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { conDemo, conNegocioGrande, enInicio, mediana, recoger } from './banco';

/**
 * Measures two things on the owner's dashboard: how soon the till's figures show after a touch,
 * and how many reads 20 new payments set off while they are open. The sheet is opened and closed
 * for each timing, then opened once more and left so for the payments. Requests are recorded only
 * after the network is quiet, which keeps the opening's own reads out of the counts.
 */
async function medir(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  const { boton, texto } = manos(pagina);
  await irA(pagina, 'QuintavelaTesmo');
  const enCaja = pagina.getByText('En tu caja', { exact: true });
  await boton(/^En tu caja.*\$/s).waitFor();
  const abrir = async () => {
    // Timed in the page: a wait from outside looks only every tenth of a second.
    const ms = await enCaja.evaluate(async (fila: HTMLElement) => {
      const inicio = performance.now();
      fila.click();
      // Looks once a frame, and at least one frame after the click. The words must not be on the
      // page beforehand, or the loop would end at its first look.
      do await new Promise(requestAnimationFrame);
      while (!document.body.textContent?.includes('Total de ventas hoy'));
      return Math.round(performance.now() - inicio);
    });
    await texto('Hoy vendiste y todavía no cierras la caja.').waitFor();
    return ms;
  };
  const cifras = await mediana(async () => {
    const ms = await abrir();
    // Closes the sheet, so that the next round starts without the words it waits for.
    await pagina.keyboard.press('Escape');
    return ms;
  });

  await abrir();
  await pagina.waitForLoadState('networkidle');
  const pedidos: string[] = [];
  pagina.on('request', (pedido) => pedidos.push(pedido.url()));
  // One transaction makes the 20 payments visible together, as a burst and not one at a time.
  await respaldo.base.transaccion(async (tx) => {
    for (let vez = 0; vez < 20; vez += 1)
      await insertar(tx, 'payments', {
        company_id: DEMO.panaderia,
        amount: 1,
        payment_method: '08',
      });
  });
  // Twenty payments of $1.00 are all in once this shows; the pause after it lets late reads be
  // counted too.
  await texto('$20.00').waitFor();
  await pagina.waitForTimeout(2_000);
  await pagina.close();
  const cuantos = (forma: RegExp) => pedidos.filter((url) => forma.test(url)).length;
  return {
    'cifras de la caja, ms': cifras,
    'lecturas del día tras 20 ventas': cuantos(/dia_de_caja/),
    'lecturas de números': cuantos(/numeros_emitidos|fsv_documentos/),
  };
}

const grande = await conNegocioGrande(9_500);
await diaGrande(grande);
console.table({ demo: await medir(await conDemo()), '500 ventas': await medir(grande) });
await recoger();
