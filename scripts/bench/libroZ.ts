/** Pasted texts of 100 KB beside one tape, and a book of 2,000 cuts beside the demo's week. */
import { DEMO } from '@/backend/seed/ids';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { mesDeHoy, otroMes } from '@/lib/utils/fechas/mes';
import { interpretarZ } from '@/screens/cash/libroZ/reglas/interpretarZ';
import { conDemo, cronometrar, enInicio, mediana, peorCuadro, recoger } from './banco';

/**
 * Times interpretarZ on pasted texts, then the worst frame while the LibroZ screen is scrolled.
 * Both scrolls use the same backend, so the week has to be measured before the 2,000 rows go in.
 */
const CINTA = 'CORTE Z No. 145 CAJA 02\nTIQUETES DEL 1240 AL 1389\nGRAVADAS 113.00\nTOTAL 113.00\n';
const leer = (texto: string) => mediana(() => cronometrar(() => interpretarZ(texto)));
/**
 * Repeats the piece after the opening words and cuts the last copy, so that each text has exactly
 * 100,000 characters.
 */
const deCienKB = (trozo: string, antes = '') => leer(antes.padEnd(100_000, trozo));

console.table({
  'una cinta, ms': await leer(CINTA),
  '100 KB de cintas, ms': await deCienKB(CINTA),
  '100 KB de cifras en una línea, ms': await deCienKB('1', 'TIQUETES TOTAL '),
  '100 KB de rangos sin cerrar, ms': await deCienKB('DEL 1 ', 'TIQUETES '),
  '100 KB de etiquetas sin cifra, ms': await deCienKB('TOTAL IVA CAJA CORTE\n'),
});

async function recorrer(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  const { boton, texto } = manos(pagina);
  await irA(pagina, 'LibroZ');
  await boton('Mes anterior').click();
  // Waits for the text to show and leaves the mouse over it, since the wheel acts where the mouse
  // is.
  await texto('Base al MH').hover();
  const peor = await peorCuadro(pagina, async () => {
    for (let paso = 0; paso < 100; paso++) await pagina.mouse.wheel(0, 60);
  });
  await pagina.close();
  return peor;
}

const respaldo = await conDemo();
const semana = await recorrer(respaldo);
// Whole division spreads the rows over tills 0 to 71 and days 1 to 28, which every month has: row
// 1999 is till 71 on the 12th. They fall in the month that recorrer goes back to.
await respaldo.base.consulta(
  `insert into cortes_z (company_id, caja, fecha, numero_z, doc_del, doc_al, cantidad, venta_gravada, base_gravada, veredicto)
   select $1, i / 28, $2::date + i % 28, i, i * 50, i * 50 + 49, 50, 113, 100, 'verificado'
     from generate_series(0, 1999) i`,
  [DEMO.panaderia, `${otroMes(mesDeHoy(), -1)}-01`],
);
console.table({
  'peor cuadro, ms': { 'una semana': semana, '2,000 cortes': await recorrer(respaldo) },
});
await recoger();
