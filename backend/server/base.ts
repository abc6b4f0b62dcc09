import { AsyncLocalStorage } from 'node:async_hooks';
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { PGlite, types } from '@electric-sql/pglite';
import { btree_gist } from '@electric-sql/pglite/contrib/btree_gist';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';

export type Fila = Record<string, unknown>;

export interface Consultable {
  /** One statement with its values bound as $1, $2, … */
  consulta<F = Fila>(texto: string, valores?: unknown[]): Promise<F[]>;
}

/** Who a request comes from, as its access token says. */
export interface Persona {
  rol: 'anon' | 'authenticated' | 'service_role';
  claims: Record<string, unknown>;
}

export interface Base extends Consultable {
  transaccion<T>(hacer: (tx: Consultable) => Promise<T>): Promise<T>;
  /** One transaction under the person's role and claims, so that row security applies. */
  como<T>(
    persona: Persona,
    hacer: (tx: Consultable) => Promise<T>,
    opciones?: { soloLectura?: boolean },
  ): Promise<T>;
  /** Throws inside a transaction, where a call that comes back to this base would never end. */
  exigirFuera(): void;
  /** Hears `pg_notify(canal, …)` of committed transactions. */
  escuchar(canal: string, alOir: (dato: string) => void): Promise<() => Promise<void>>;
  cerrar(): Promise<void>;
}

const RAIZ = fileURLToPath(new URL('../..', import.meta.url));
const MIGRACIONES = join(RAIZ, 'backend/migrations');
const EXTENSIONES = { btree_gist, pgcrypto };

const tal_cual = (texto: string) => texto;
/** Dates and times stay the text PostgreSQL wrote; numerics leave as numbers. */
const LECTURAS = {
  [types.NUMERIC]: (texto: string) => Number(texto),
  [types.INT8]: (texto: string) => Number(texto),
  [types.DATE]: tal_cual,
  [types.TIMESTAMP]: tal_cual,
  [types.TIMESTAMPTZ]: tal_cual,
};
const HONDURA_DE_JSON = 500;

/**
 * JSON nested without end overruns the stack of the embedded PostgreSQL, which then neither reports
 * an error nor serves anybody else: such a value must not get there.
 */
function escribirJson(valor: unknown): string {
  const texto = typeof valor === 'string' ? valor : JSON.stringify(valor);
  let hondura = 0;
  for (const [signo] of texto.matchAll(/[[\]{}]/g)) {
    hondura += signo === '[' || signo === '{' ? 1 : -1;
    if (hondura > HONDURA_DE_JSON) {
      throw Object.assign(new Error('Los datos vienen anidados sin fin.'), { code: '54001' });
    }
  }
  return texto;
}

/** Text of a request reaches PostgreSQL as it came, which refuses it with its own codes. */
const ESCRITURAS = {
  [types.BOOL]: String,
  [types.JSON]: escribirJson,
  [types.JSONB]: escribirJson,
};

/** The stored data can't be opened; the message says why: "están dañados". */
export class BaseInservible extends Error {}

/** Those of `local/` take their turn among the others, by their number. */
async function leerMigraciones() {
  const rutas = (await readdir(MIGRACIONES, { recursive: true })).filter((n) => n.endsWith('.sql'));
  const migraciones = await Promise.all(
    rutas.map(async (ruta) => ({
      nombre: basename(ruta),
      sql: await readFile(join(MIGRACIONES, ruta), 'utf8'),
    })),
  );
  return migraciones.sort((una, otra) => (una.nombre < otra.nombre ? -1 : 1));
}

async function migrar(pg: PGlite) {
  await pg.exec(`create schema if not exists privado;
    create table if not exists privado.migraciones (
      nombre text primary key, huella text not null, hecha timestamptz not null default now());`);
  const { rows } = await pg.query<{ nombre: string; huella: string }>(
    'select nombre, huella from privado.migraciones',
  );
  const hechas = new Map(rows.map((f) => [f.nombre, f.huella]));
  for (const { nombre, sql } of await leerMigraciones()) {
    const huella = createHash('sha256').update(sql).digest('hex');
    if (hechas.get(nombre) === huella) continue;
    if (hechas.has(nombre)) {
      throw new BaseInservible(`se hicieron con otra versión de ${nombre}`);
    }
    try {
      await pg.transaction(async (tx) => {
        await tx.exec(sql);
        await tx.query('insert into privado.migraciones (nombre, huella) values ($1, $2)', [
          nombre,
          huella,
        ]);
      });
    } catch (error) {
      throw new Error(`La migración ${nombre} falló: ${(error as Error).message}`, {
        cause: error,
      });
    }
  }
}

const UNA_HORA_MS = 3_600_000;

/** A migrated, empty database as one file: fresh backends load it instead of building their own. */
async function plantilla(): Promise<Blob> {
  const huella = createHash('sha256');
  for (const { nombre, sql } of await leerMigraciones()) huella.update(nombre).update(sql);
  const carpeta = join(RAIZ, '.cache');
  const archivo = join(carpeta, `base-${huella.digest('hex').slice(0, 16)}.tar`);
  if (!existsSync(archivo)) {
    const pg = await PGlite.create({
      extensions: EXTENSIONES,
      initDbStartParams: ['--wal-segsize=1'],
    });
    await migrar(pg);
    // Nobody creates further databases here, and without their templates a copy is half as large.
    await pg.exec(`update pg_database set datistemplate = false, datallowconn = true`);
    await pg.exec('drop database template0');
    await pg.exec('drop database template1');
    const copia = await pg.dumpDataDir('none');
    await pg.close();
    await mkdir(carpeta, { recursive: true });
    for (const nombre of await readdir(carpeta)) {
      const viejo = join(carpeta, nombre);
      const hecho = (await stat(viejo).catch(() => null))?.mtimeMs ?? Date.now();
      if (nombre.startsWith('base-') && Date.now() - hecho > UNA_HORA_MS) {
        await rm(viejo, { force: true });
      }
    }
    // Written aside first: several test runs may prepare the same template at once.
    const aparte = `${archivo}.${process.pid}`;
    await writeFile(aparte, new Uint8Array(await copia.arrayBuffer()));
    await rename(aparte, archivo);
  }
  return new Blob([await readFile(archivo)]);
}

/** Fills a folder beside the real one first: a start that is cut short leaves nothing half made. */
async function crearCarpeta(carpeta: string): Promise<void> {
  const aparte = `${carpeta}.nueva`;
  await rm(aparte, { recursive: true, force: true });
  await mkdir(aparte, { recursive: true });
  const pg = await PGlite.create({
    dataDir: aparte,
    extensions: EXTENSIONES,
    loadDataDir: await plantilla(),
  });
  await pg.close();
  await rename(aparte, carpeta);
}

/** Opens the database of a folder, or a fresh one in memory when none is named. */
export async function abrirBase({ carpeta }: { carpeta?: string } = {}): Promise<Base> {
  if (carpeta && !existsSync(carpeta)) await crearCarpeta(carpeta);
  const pg = await PGlite.create({
    dataDir: carpeta,
    extensions: EXTENSIONES,
    loadDataDir: carpeta ? undefined : await plantilla(),
    parsers: LECTURAS,
    serializers: ESCRITURAS,
  }).catch((error) => {
    throw carpeta ? new BaseInservible('están dañados', { cause: error }) : error;
  });
  await migrar(pg);
  await pg.exec(`set timezone to 'UTC'; set datestyle to 'ISO, YMD';`);

  // There is one connection: whoever asks for it again from within a transaction waits for ever.
  const enCurso = new AsyncLocalStorage<{ abierta: boolean }>();
  const exigirFuera = () => {
    if (enCurso.getStore()?.abierta) {
      throw new Error(
        'Inside a transaction use its own `tx`, and call nothing that needs this base.',
      );
    }
  };

  const base: Base = {
    exigirFuera,
    consulta: async <F>(texto: string, valores?: unknown[]) => {
      exigirFuera();
      return (await pg.query<F>(texto, valores)).rows;
    },
    transaccion: async (hacer) => {
      exigirFuera();
      const esta = { abierta: true };
      try {
        return await pg.transaction((tx) =>
          enCurso.run(esta, () =>
            hacer({
              consulta: async <F>(texto: string, valores?: unknown[]) =>
                (await tx.query<F>(texto, valores)).rows,
            }),
          ),
        );
      } finally {
        esta.abierta = false;
      }
    },
    como: (persona, hacer, { soloLectura = false } = {}) =>
      base.transaccion(async (tx) => {
        await tx.consulta(
          `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true),
                  set_config('transaction_read_only', $3, true)`,
          [
            persona.rol,
            JSON.stringify({ role: persona.rol, ...persona.claims }),
            soloLectura ? 'on' : 'off',
          ],
        );
        return hacer(tx);
      }),
    escuchar: (canal, alOir) => pg.listen(canal, alOir),
    cerrar: () => pg.close(),
  };
  return base;
}
