import { createHash, randomUUID } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { PGlite } from '@electric-sql/pglite';
import { btree_gist } from '@electric-sql/pglite/contrib/btree_gist';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { type Ejecutar, type Migracion, migracionesPendientes, migrar } from './migraciones';

export const EXTENSIONES = { btree_gist, pg_trgm, pgcrypto };

const CACHE = fileURLToPath(new URL('../../../.cache', import.meta.url));
const UNA_HORA_MS = 3_600_000;

export const ejecutarEn =
  (pg: PGlite): Ejecutar =>
  async (sql) =>
    (await pg.exec(sql)).at(-1)?.rows ?? [];

/** A migrated, empty database as one file: fresh backends load it instead of building their own. */
export async function plantilla(migraciones: Migracion[]): Promise<Blob> {
  const huella = createHash('sha256');
  for (const { nombre, sql } of migraciones) huella.update(nombre).update(sql);
  const archivo = join(CACHE, `base-${huella.digest('hex').slice(0, 16)}.tar`);
  // Read at once: another backend may just be clearing away what is old.
  let tar = await readFile(archivo).catch(() => null);
  if (!tar) {
    const pg = await PGlite.create({
      extensions: EXTENSIONES,
      initDbStartParams: ['--wal-segsize=1'],
    });
    await migrar(ejecutarEn(pg), await migracionesPendientes(ejecutarEn(pg), migraciones));
    // Nobody creates further databases here, and without their templates a copy is half as large.
    await pg.exec(`update pg_database set datistemplate = false, datallowconn = true`);
    await pg.exec('drop database template0');
    await pg.exec('drop database template1');
    const copia = await pg.dumpDataDir('none');
    await pg.close();
    await mkdir(CACHE, { recursive: true });
    for (const nombre of await readdir(CACHE)) {
      const viejo = join(CACHE, nombre);
      const hecho = (await stat(viejo).catch(() => null))?.mtimeMs ?? Date.now();
      if (nombre.startsWith('base-') && Date.now() - hecho > UNA_HORA_MS) {
        await rm(viejo, { force: true });
      }
    }
    // Written aside first: several backends may prepare the same template at once.
    const aparte = `${archivo}.${randomUUID()}`;
    tar = Buffer.from(await copia.arrayBuffer());
    await writeFile(aparte, tar);
    await rename(aparte, archivo);
  }
  return new Blob([tar]);
}
