/** Payment links: what the widget costs Home, how fast the list paints, and how fast a payment shows. */
import { setTimeout as esperar } from 'node:timers/promises';
import { pagarCobro, pedirCobro, unaVenta } from '@/backend/pruebas/cobrosDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { sesionDe } from '@/e2e/entrar';
import { irA } from '@/e2e/irA';
import { conDemo, cronometrar, enInicio, mediana, recoger } from './banco';

const LECTURA = '**/rest/v1/payment_intents*';
const respaldo = await conDemo();
const cliente = await sesionDe(respaldo, 'caja@ejemplo.test');
const conectar = (si: boolean) =>
  respaldo.base.consulta('update companies set payments_enabled = $2 where id = $1', [
    DEMO.panaderia,
    si,
  ]);

const links: string[] = [];
for (let monto = 1; monto <= 80; monto += 1)
  links.push((await pedirCobro(cliente, DEMO.panaderia, unaVenta(monto))).intentId);

/** From a new start on a slow phone that remembers no links; and how far what showed was then moved. */
async function inicio(conWidget: boolean) {
  await conectar(conWidget);
  const pagina = await enInicio(respaldo, { lento: 4 });
  const ms = await mediana(async () => {
    await pagina.evaluate(() => {
      for (const clave of Object.keys(localStorage))
        if (clave.includes(':links:')) localStorage.removeItem(clave);
    });
    return cronometrar(async () => {
      await pagina.goto('/', { waitUntil: 'commit' });
      await pagina.getByText('Ventas de hoy').first().waitFor();
    });
  }, 5);
  await pagina.waitForLoadState('networkidle');
  const saltos = await pagina.evaluate(() => {
    const observador = new PerformanceObserver(() => {});
    observador.observe({ type: 'layout-shift', buffered: true });
    return observador.takeRecords().reduce((suma, salto) => suma + salto.toJSON().value, 0);
  });
  await pagina.close();
  return { 'primeras palabras, ms': ms, 'saltos (CLS)': Number(saltos.toFixed(3)) };
}
console.table({
  'Inicio sin widget': await inicio(false),
  'Inicio con widget': await inicio(true),
});

const pagina = await enInicio(respaldo);
const pago = await mediana(() => {
  const id = links.pop()!;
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
