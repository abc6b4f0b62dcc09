/**
 * A till on a PostgreSQL server: alone, and beside two accounts whose hundred requests each wait for a row that
 * somebody keeps.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { postgresDePrueba } from '@/backend/pruebas/hospedado/postgresDePrueba';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { conUnaConexion } from '@/backend/server/datos/postgres';
import { cronometrar, recoger } from './banco';

const carpeta = await mkdtemp(join(tmpdir(), 'quintavela-banco-'));
const postgres = await postgresDePrueba(carpeta);
// The database has to exist before the backend connects to it, and PostgreSQL refuses to create
// one inside a transaction.
await conUnaConexion(`${postgres.url}/postgres`, (ejecutar) => ejecutar('create database banco'));
const respaldo = await respaldoDePrueba({ ajustes: { baseUrl: `${postgres.url}/banco` } });
const [caja, ...otros] = await Promise.all([1, 2, 3].map(() => negocioQueEmite(respaldo)));

async function laMasLenta() {
  const esperas: number[] = [];
  const { duena, empresa } = caja!;
  const fila = { company_id: empresa.id, name: 'Ana' };
  const body = { companyId: empresa.id };
  // Sales follow one another for eight seconds, each an insert and a function call. The worst one
  // is kept, because a median would hide a single long stop.
  for (const fin = performance.now() + 8000; performance.now() < fin; )
    esperas.push(
      await cronometrar(async () => {
        await duena.cliente.from('clients').insert(fila).throwOnError();
        await duena.cliente.functions.invoke('numeros-del-negocio', { body });
      }),
    );
  return { 'la más lenta, ms': Math.max(...esperas), atendidas: esperas.length };
}

const sola = await laMasLenta();
/**
 * The rows stay locked until this callback ends, so the till is measured while the requests wait
 * for them.
 */
const { pedidas, junto } = await respaldo.base.transaccion(async (tx) => {
  await tx.consulta('select from companies where id = any ($1) for update', [
    otros.map(({ empresa }) => empresa.id),
  ]);
  const pedidas = otros.flatMap(({ duena, empresa }) =>
    Array.from({ length: 100 }, () =>
      duena.cliente.functions.invoke('send-welcome-email', { body: { companyId: empresa.id } }),
    ),
  );
  // The requests go out unawaited, inside an object. Awaiting them here would never end: they wait
  // for locks that only the end of this transaction releases.
  return { pedidas, junto: await laMasLenta() };
});
await Promise.all(pedidas);
console.table({ sola, 'junto a 200 que esperan': junto });
await recoger();
// This backend wasn't opened through the bench's helpers, so it is closed here, before the
// PostgreSQL server it uses and the folder of that server's data.
await respaldo.cerrar();
await postgres.parar();
await rm(carpeta, { recursive: true, force: true });
process.exit(0);
