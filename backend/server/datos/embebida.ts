import { AsyncResource } from 'node:async_hooks';
import { existsSync, statfsSync } from 'node:fs';
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { setImmediate as darPaso } from 'node:timers/promises';
import { PGlite, type Transaction } from '@electric-sql/pglite';
import { esDiscoLleno } from '@/backend/functions/_comun/discoLleno';
import { CarpetaQueAsienta } from './CarpetaQueAsienta';
import { escribirEnDisco, estrenarCarpeta, MODO_DE_CARPETA } from './disco';
import { type Consultable, datosDanados, type Motor, sinEspacio } from './Motor';
import {
  huellaDe,
  leerMigraciones,
  type Migracion,
  migracionesPendientes,
  migrar,
} from './migraciones';
import { type Aviso, pesarTurno } from './pesarTurno';
import { EXTENSIONES, ejecutarEn, plantilla } from './plantilla';
import { repartirConexiones } from './repartirConexiones';
import { anidadosSinFin, ESCRITURAS, LECTURAS } from './valores';

export interface OpcionesDeEmbebida {
  /** Without it the data live as long as the process. */
  carpeta?: string;
  /** Those of this version, unless others are named. */
  migraciones?: Migracion[];
}

/** `-F` turns syncing off, and of the ways to sync only `fsync` reaches the folder. */
const CON_DISCO = [
  ...PGlite.defaultStartParams.filter((parametro) => parametro !== '-F'),
  ...['-c', 'fsync=on', '-c', 'wal_sync_method=fsync'],
];

/** Without this much it cannot begin a new piece of its log, and breaks down over that. */
const ESPACIO_MINIMO = 2 * 1024 * 1024;

function exigirEspacio(carpeta: string) {
  const { bavail, bsize } = statfsSync(carpeta);
  if (bavail * bsize < ESPACIO_MINIMO) throw sinEspacio();
}

/** From a folder, or in memory from the copy of one. */
async function arrancar(de: string | Blob): Promise<PGlite> {
  if (typeof de === 'string') exigirEspacio(de);
  const comunes = { extensions: EXTENSIONES, parsers: LECTURAS, serializers: ESCRITURAS };
  const pg = await (typeof de === 'string'
    ? PGlite.create({ ...comunes, fs: new CarpetaQueAsienta(de), startParams: CON_DISCO }).catch(
        (cause) => {
          exigirEspacio(de);
          throw datosDanados(cause);
        },
      )
    : PGlite.create({ ...comunes, loadDataDir: de }));
  // Nobody reads its log, and it writes that letter by letter: a long refused value takes seconds.
  await pg.exec(
    `set timezone to 'UTC'; set datestyle to 'ISO, YMD'; set log_min_messages to panic;`,
  );
  return pg;
}

/** How long `privado.a_tiempo` lets one statement keep everybody waiting; an update of the data takes its time. */
const conPaciencia = (pg: PGlite) => pg.exec(`set quintavela.paciencia to '5s'`);

/** File in the data folder with the fingerprint of all its migrations: while that is today's, none is looked for. */
const SELLO = 'quintavela.huella';

const huellaDeTodas = (migraciones: Migracion[]) =>
  huellaDe(migraciones.map(({ nombre, sql }) => `${nombre} ${huellaDe(sql)}\n`).join(''));

/** Fills a folder beside the real one first: a start that is cut short leaves nothing half made. */
async function llenarAparte(carpeta: string, llenar: (aparte: string) => Promise<void>) {
  const aparte = `${carpeta}.nueva`;
  await rm(aparte, { recursive: true, force: true });
  await mkdir(aparte, { recursive: true, mode: MODO_DE_CARPETA });
  await llenar(aparte);
  return aparte;
}

/**
 * The migrations that the data still lack, read from a copy: PostgreSQL writes as soon as it opens a folder, and
 * one that is refused must stay as it was, byte for byte. When there are any, the copy is kept as a backup.
 */
async function pendientesDe(carpeta: string, migraciones: Migracion[]) {
  const copia = await llenarAparte(carpeta, (aparte) =>
    cp(carpeta, aparte, { recursive: true }).catch(async (error) => {
      await rm(aparte, { recursive: true, force: true });
      throw esDiscoLleno(error) ? sinEspacio() : error;
    }),
  );
  try {
    const pg = await arrancar(copia);
    const pendientes = await migracionesPendientes(ejecutarEn(pg), migraciones).finally(() =>
      pg.close(),
    );
    if (!pendientes.length) return { pendientes };
    const momento = new Date().toISOString().replace(/[:.]/g, '-');
    const copias = join(dirname(carpeta), 'copias');
    await mkdir(copias, { recursive: true, mode: MODO_DE_CARPETA });
    const respaldo = join(copias, `base-${momento}`);
    await estrenarCarpeta(copia, respaldo);
    return { pendientes, respaldo };
  } finally {
    await rm(copia, { recursive: true, force: true });
  }
}

async function abrirCarpeta(carpeta: string, migraciones: Migracion[]): Promise<PGlite> {
  const sello = join(carpeta, SELLO);
  const huella = huellaDeTodas(migraciones);
  if (!existsSync(carpeta)) {
    const nueva = await llenarAparte(carpeta, async (dataDir) => {
      const loadDataDir = await plantilla(migraciones);
      await (await PGlite.create({ dataDir, extensions: EXTENSIONES, loadDataDir })).close();
      await writeFile(join(dataDir, SELLO), huella);
    });
    await estrenarCarpeta(nueva, carpeta);
  }
  // As after a copy that was cut short: the embedded PostgreSQL would begin a new database over the rest.
  if (!existsSync(join(carpeta, 'PG_VERSION'))) throw datosDanados();
  if (existsSync(sello) && (await readFile(sello, 'utf8')) === huella) return arrancar(carpeta);
  const { pendientes, respaldo } = await pendientesDe(carpeta, migraciones);
  const pg = await arrancar(carpeta);
  try {
    await migrar(ejecutarEn(pg), pendientes);
  } catch (error) {
    const sigueSana = await pg.close().then(
      () => true,
      () => false,
    );
    // The data are as they were: whoever starts again and again would fill the disk with copies. One that broke down has
    // still to recover, and keeps its copy until then.
    if (respaldo && sigueSana) await rm(respaldo, { recursive: true });
    throw error;
  }
  // Without it the next start only looks again.
  await escribirEnDisco(sello, huella).catch((error) => {
    if (!esDiscoLleno(error)) throw error;
  });
  return pg;
}

/**
 * When its stack, its memory or the disk runs out, the embedded PostgreSQL is torn out of what it was doing, and
 * its wrapper goes on as if nothing had happened. From then on every call fails here instead.
 */
function vigilar(pg: PGlite, carpeta?: string): { rota: boolean } {
  const estado = { rota: false };
  const { Module: modulo } = pg;
  const darUnaVuelta = modulo._PostgresMainLoopOnce;
  modulo._PostgresMainLoopOnce = () => {
    try {
      darUnaVuelta();
    } catch (error) {
      // Its ordinary errors leave by an exit of their own.
      if (error instanceof RangeError || error instanceof WebAssembly.RuntimeError)
        estado.rota = true;
      throw error;
    }
  };
  const hablar = pg.execProtocolRawSync.bind(pg);
  pg.execProtocolRawSync = (mensaje) => {
    const respuesta = estado.rota ? null : hablar(mensaje);
    if (respuesta && !estado.rota) return respuesta;
    if (carpeta) exigirEspacio(carpeta);
    throw anidadosSinFin();
  };
  return estado;
}

const consultaEn =
  (en: PGlite | Transaction, onNotice?: (aviso: Aviso) => void): Consultable['consulta'] =>
  async <F>(texto: string, valores?: unknown[]) =>
    (await en.query<F>(texto, valores, { onNotice })).rows;

/** The PostgreSQL that runs inside this process, with one connection that all take in turn. */
export async function abrirEmbebida(opciones: OpcionesDeEmbebida): Promise<Motor> {
  const { carpeta, migraciones = await leerMigraciones() } = opciones;
  let pg = await (carpeta
    ? abrirCarpeta(carpeta, migraciones)
    : arrancar(await plantilla(migraciones)));
  await conPaciencia(pg);
  let estado = vigilar(pg, carpeta);
  const oidos: Parameters<Motor['escuchar']>[] = [];

  /** As after a power cut: nothing of what it had in memory is trusted, its log has every commit. */
  async function reabrir() {
    if (carpeta) exigirEspacio(carpeta);
    console.error('The embedded database broke down and is opened again.');
    const de = carpeta ?? (await pg.fs!.dumpTar('base', 'none'));
    if (carpeta) await pg.fs!.closeFs();
    pg = await arrancar(de);
    await conPaciencia(pg);
    estado = vigilar(pg, carpeta);
    for (const [canal, alOir] of oidos) await pg.listen(canal, alOir);
  }

  const conConexion = repartirConexiones(1);
  const enSuTurno = <T>(hacer: (oir: (aviso: Aviso) => void) => Promise<T>): Promise<T> =>
    conConexion(async () => {
      const peso = pesarTurno();
      try {
        if (estado.rota) await reabrir();
        return await hacer(peso.oir);
      } finally {
        await peso.anotar(consultaEn(pg));
        // It works without ever waiting for the system: whoever asks again and again would keep every request
        // that comes meanwhile from being read.
        await darPaso();
      }
    });

  return {
    consulta: (texto, valores) => enSuTurno((oir) => consultaEn(pg, oir)(texto, valores)),
    transaccion: (hacer) =>
      enSuTurno((oir) => pg.transaction((tx) => hacer({ consulta: consultaEn(tx, oir) }))),
    escuchar: (canal, alOir) =>
      enSuTurno(async () => {
        // It is told within the request that wrote, and is no part of it.
        const aparte = AsyncResource.bind(alOir);
        oidos.push([canal, aparte]);
        await pg.listen(canal, aparte);
      }),
    async cerrar() {
      await enSuTurno(() => pg.close());
      // Modules remember the request that first loaded them, and would keep the 200 MB of its database.
      pg = undefined as never;
    },
  };
}
