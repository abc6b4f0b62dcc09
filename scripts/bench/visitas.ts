/** What one visit to a busy screen brings from the tables, packed and unpacked, and leaves in memory. */
import type { CDPSession, Page } from 'playwright-core';
import type { Rutas } from '@/app/routes';
import { irA } from '@/e2e/irA';
import { conNegocioGrande, enInicio, recoger } from './banco';

const VISITAS = 20;
const respaldo = await conNegocioGrande(10_000);
const pagina = await enInicio(respaldo);
const cdp = await pagina.context().newCDPSession(pagina);
await cdp.send('Network.enable');

let [cables, sueltos] = [0, 0];
const deTablas = new Set<string>();
cdp.on('Network.responseReceived', ({ requestId, response }) => {
  if (response.url.includes('/rest/v1/')) deTablas.add(requestId);
});
cdp.on('Network.dataReceived', ({ requestId, dataLength }) => {
  if (deTablas.has(requestId)) sueltos += dataLength;
});
cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
  if (deTablas.has(requestId)) cables += encodedDataLength;
});

async function ocupado(sesion: CDPSession) {
  await sesion.send('HeapProfiler.collectGarbage');
  const { metrics } = await sesion.send('Performance.getMetrics');
  const cifra = (nombre: string) => metrics.find(({ name }) => name === nombre)!.value;
  return { memoria: cifra('JSHeapUsedSize'), nodos: cifra('Nodes') };
}

async function visitar(en: Page, ruta: keyof Rutas) {
  await irA(en, ruta as 'Clientes');
  await en.waitForLoadState('networkidle');
  await en.goBack();
  await en.waitForTimeout(400);
}

await cdp.send('Performance.enable');
const filas: Record<string, object> = {};
for (const ruta of ['PuntoDeVenta', 'Catalogo', 'MisFacturas', 'Clientes'] as const) {
  [cables, sueltos] = [0, 0];
  await visitar(pagina, ruta);
  await pagina.waitForTimeout(2_000);
  const traido = { 'KB por el cable': cables >> 10, 'KB sin comprimir': sueltos >> 10 };
  // What a screen keeps on purpose is kept by now.
  for (let vez = 0; vez < 3; vez++) await visitar(pagina, ruta);
  const antes = await ocupado(cdp);
  for (let vez = 0; vez < VISITAS; vez++) await visitar(pagina, ruta);
  const despues = await ocupado(cdp);
  filas[ruta] = {
    ...traido,
    'KB que deja cada visita': Math.round((despues.memoria - antes.memoria) / 1024 / VISITAS),
    'nodos que deja': Math.round((despues.nodos - antes.nodos) / VISITAS),
  };
}
console.table(filas);
await recoger();
