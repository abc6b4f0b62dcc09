/** Payment links: what the widget costs Home, how fast the list paints, and how fast a payment shows. */
import { setTimeout as esperar } from 'node:timers/promises';
import { pagarCobro, pedirCobro, unaVenta } from '@/backend/pruebas/cobrosDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { sesionDe } from '@/e2e/entrar';
import { irA } from '@/e2e/irA';
import { conDemo, cronometrar, enInicio, mediana, recoger } from './banco';

/**
 * Measures Home's start with and without the widget, then the time from a payment to its row, and
 * last what the screens do while their reads go unanswered. The same 80 links serve the later
 * stages: payments take them from the end, refusals from the start. The stage that holds back
 * reads comes last because its route stays on the page.
 */
const LECTURA = '**/rest/v1/payment_intents*';
const respaldo = await conDemo();
const cliente = await sesionDe(respaldo, 'caja@ejemplo.test');
const conectar = (si: boolean) =>
  respaldo.base.consulta('update companies set payments_enabled = $2 where id = $1', [
    DEMO.panaderia,
    si,
  ]);

const links: string[] = [];
// Asked for one by one, so that position and amount agree: links[0] is for $1.00 and links[79] for
// $80.00.
for (let monto = 1; monto <= 80; monto += 1)
  links.push((await pedirCobro(cliente, DEMO.panaderia, unaVenta(monto))).intentId);

const lenta = await enInicio(respaldo, { lento: 4 });
// Runs in each new document before the app's own scripts, so the remembered links are gone before
// anything can read them.
await lenta.addInitScript(() => {
  for (const clave of Object.keys(localStorage))
    if (clave.includes(':links:')) localStorage.removeItem(clave);
  // The splash has a time of its own: the clock starts when it has gone.
  new MutationObserver((_, observador) => {
    const inicio = document.querySelector('[data-testid="ruta-Home"]');
    if (!inicio) return;
    if (performance.getEntriesByName('inicio').length === 0) performance.mark('inicio');
    if (!inicio.textContent) return;
    observador.disconnect();
    // A frame callback runs before the frame is painted; the timeout set inside it comes after,
    // when the words can be seen.
    requestAnimationFrame(() => setTimeout(() => performance.mark('palabras')));
  }).observe(document, { childList: true, subtree: true });
});

/** One start on a slow phone that remembers no links; and how far what showed was then moved. */
async function inicio(conWidget: boolean) {
  // Leaves the app before the setting changes, so that the next visit is a full start.
  await lenta.goto('about:blank');
  await conectar(conWidget);
  await lenta.goto('/');
  await lenta.waitForFunction(() => performance.getEntriesByName('palabras').length > 0);
  // The shifts are added up only once the widget is in place, or the push it gives could be
  // missed.
  if (conWidget) await lenta.getByRole('region', { name: 'Links de pago' }).waitFor();
  return lenta.evaluate(() => {
    const observador = new PerformanceObserver(() => {});
    observador.observe({ type: 'layout-shift', buffered: true });
    const saltos = observador.takeRecords().reduce((suma, salto) => suma + salto.toJSON().value, 0);
    return {
      'desde abrir, ms': Math.round(performance.getEntriesByName('palabras')[0]!.startTime),
      'desde el splash, ms': Math.round(performance.measure('de', 'inicio', 'palabras').duration),
      'saltos (CLS)': Number(saltos.toFixed(3)),
    };
  });
}
type Inicio = Awaited<ReturnType<typeof inicio>>;
const [sin, con]: [Inicio[], Inicio[]] = [[], []];
// In turns, so that a busy moment of the machine falls on both.
while (con.length < 5) {
  sin.push(await inicio(false));
  con.push(await inicio(true));
}
await lenta.close();
/**
 * Takes a whole start, the third of five by opening time, so its three figures belong together.
 */
const delMedio = (inicios: Inicio[]) =>
  inicios.sort((a, b) => a['desde abrir, ms'] - b['desde abrir, ms'])[inicios.length >> 1];
console.table({ 'Inicio sin widget': delMedio(sin), 'Inicio con widget': delMedio(con) });

const pagina = await enInicio(respaldo);
const pago = await mediana(() => {
  const id = links.pop()!;
  // The link is already out of the list: the first pop leaves 79, and the row to look for is
  // $80.00.
  const fila = pagina.getByLabel(`$${links.length + 1}.00, pagado`);
  return cronometrar(() => Promise.all([pagarCobro(respaldo, id), fila.waitFor()]));
});
const lectura = await mediana(() =>
  cronometrar(() => cliente.from('payment_intents').select('id, amount').limit(80)),
);

// Every read is held back from here on.
let lecturas = 0;
let soltar = () => {};
const retenidas = new Promise<void>((listo) => {
  soltar = listo;
});
// Counts a read as soon as it is asked for, then holds it until soltar is called.
await pagina.route(LECTURA, async (pedido) => {
  lecturas += 1;
  await retenidas;
  await pedido.continue();
});
const recordadas = await cronometrar(async () => {
  await irA(pagina, 'LinksDePago');
  await pagina.getByTestId('ruta-LinksDePago').getByLabel('Reenviar el link de $77.00').waitFor();
});
for (const id of links.slice(0, 20)) await pagarCobro(respaldo, id, { resultado: 'declined' });
await esperar(500);
// Forgets the reads made so far, so that only those asked for after the release count as extra.
lecturas = 0;
soltar();
await esperar(1500);

console.table({
  'una lectura de 80 cobros, ms': lectura,
  'del pago a verlo en Inicio, ms': pago,
  'pintar los links recordados sin respuesta, ms': recordadas,
  'cargas de más tras 20 cambios durante una (Inicio y Links)': lecturas,
});
await recoger();
