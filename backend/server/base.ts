import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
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
  como<T>(persona: Persona, hacer: (tx: Consultable) => Promise<T>): Promise<T>;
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

async function leerMigraciones() {
  const nombres = (await readdir(MIGRACIONES)).filter((n) => n.endsWith('.sql')).sort();
  return Promise.all(
    nombres.map(async (nombre) => ({
      nombre,
      sql: await readFile(join(MIGRACIONES, nombre), 'utf8'),
    })),
  );
}

async function migrar(pg: PGlite) {
  await pg.exec(`create schema if not exists privado;
    create table if not exists privado.migraciones (
      nombre text primary key, huella text not null, hecha timestamptz not null default now());`);
  const { rows } = await pg.query<{ nombre: string }>('select nombre from privado.migraciones');
  const hechas = new Set(rows.map((f) => f.nombre));
  for (const { nombre, sql } of await leerMigraciones()) {
    if (hechas.has(nombre)) continue;
    try {
      await pg.transaction(async (tx) => {
        await tx.exec(sql);
        const huella = createHash('sha256').update(sql).digest('hex');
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

/** A migrated, empty database as one file: fresh backends load it instead of building their own. */
async function plantilla(): Promise<Blob> {
  const huella = createHash('sha256');
  for (const { nombre, sql } of await leerMigraciones()) huella.update(nombre).update(sql);
  const carpeta = join(RAIZ, '.cache');
  const archivo = join(carpeta, `base-${huella.digest('hex').slice(0, 16)}.tar`);
  if (!existsSync(archivo)) {
    const pg = await PGlite.create({ extensions: EXTENSIONES });
    await migrar(pg);
    const copia = await pg.dumpDataDir('none');
    await pg.close();
    await mkdir(carpeta, { recursive: true });
    // Written aside first: several test runs may prepare the same template at once.
    const aparte = `${archivo}.${process.pid}`;
    await writeFile(aparte, new Uint8Array(await copia.arrayBuffer()));
    await rename(aparte, archivo);
  }
  return new Blob([await readFile(archivo)]);
}

/** Opens the database of a folder, or a fresh one in memory when none is named. */
export async function abrirBase({ carpeta }: { carpeta?: string } = {}): Promise<Base> {
  const nueva = !carpeta || !existsSync(join(carpeta, 'PG_VERSION'));
  if (carpeta) await mkdir(carpeta, { recursive: true });
  const pg = await PGlite.create({
    dataDir: carpeta,
    extensions: EXTENSIONES,
    loadDataDir: nueva ? await plantilla() : undefined,
    parsers: LECTURAS,
  });
  await migrar(pg);
  await pg.exec(`set timezone to 'UTC'; set datestyle to 'ISO, YMD';`);

  const base: Base = {
    consulta: async <F>(texto: string, valores?: unknown[]) =>
      (await pg.query<F>(texto, valores)).rows,
    transaccion: (hacer) =>
      pg.transaction((tx) =>
        hacer({
          consulta: async <F>(texto: string, valores?: unknown[]) =>
            (await tx.query<F>(texto, valores)).rows,
        }),
      ),
    como: (persona, hacer) =>
      base.transaccion(async (tx) => {
        await tx.consulta(
          `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`,
          [persona.rol, JSON.stringify({ role: persona.rol, ...persona.claims })],
        );
        return hacer(tx);
      }),
    escuchar: (canal, alOir) => pg.listen(canal, alOir),
    cerrar: () => pg.close(),
  };
  return base;
}
