import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import relevo from '@/backend/migrations/relevo.json';
import { BaseInservible } from './Motor';

export interface Migracion {
  nombre: string;
  sql: string;
  /** Supplies what a hosted project has by itself, or what is only simulated. */
  local?: boolean;
  /** The data have what it makes from the files that it replaced: it is noted, and not run. */
  yaHecha?: boolean;
}

/** Runs a text of several statements and answers the rows of the last. */
export type Ejecutar = (sql: string) => Promise<unknown[]>;

const CARPETA = fileURLToPath(new URL('../../migrations', import.meta.url));

/** Those of `local/` take their turn among the others, by their number. */
export async function leerMigraciones(): Promise<Migracion[]> {
  const rutas = (await readdir(CARPETA, { recursive: true })).filter((n) => n.endsWith('.sql'));
  const migraciones = await Promise.all(
    rutas.map(async (ruta) => ({
      nombre: basename(ruta),
      local: ruta.startsWith('local'),
      sql: await readFile(join(CARPETA, ruta), 'utf8'),
    })),
  );
  return migraciones.sort((una, otra) => (una.nombre < otra.nombre ? -1 : 1));
}

/** A checkout on another system changes the ends of lines, and nothing that the database sees. */
export const huellaDe = (sql: string) =>
  createHash('sha256').update(sql.replaceAll('\r\n', '\n')).digest('hex');

interface Hecha {
  nombre: string;
  huella: string;
}

/** Those of version `relevo.version`. The files named in `relevo.por` replaced them, and make the same database. */
const RELEVADAS: Record<string, string> = relevo.hechas;
const fueRelevada = ({ nombre, huella }: Hecha) => RELEVADAS[nombre] === huella;

const literal = (texto: string) => `'${texto.replaceAll("'", "''")}'`;

/** Those that the data still lack. Throws, before anything is changed, when data and code don't fit. */
export async function migracionesPendientes(
  ejecutar: Ejecutar,
  migraciones: Migracion[],
): Promise<Migracion[]> {
  const hechas = (await ejecutar(`create schema if not exists privado;
    create table if not exists privado.migraciones (
      nombre text primary key, huella text not null, hecha timestamptz not null default now());
    select nombre, huella from privado.migraciones order by nombre`)) as Hecha[];
  if (hechas.length === Object.keys(RELEVADAS).length && hechas.every(fueRelevada))
    return migraciones.map((una) => ({ ...una, yaHecha: relevo.por.includes(una.nombre) }));
  const conocidas = new Map(migraciones.map(({ nombre, sql }) => [nombre, huellaDe(sql)]));
  const ajenas = hechas.filter(({ nombre }) => !conocidas.has(nombre));
  if (ajenas.some(fueRelevada)) {
    throw new BaseInservible(
      'son de una versión anterior de Quintavela, que ésta ya no lee',
      `Están intactos: ábrelos primero con Quintavela ${relevo.version}, y después con ésta.`,
    );
  }
  if (ajenas[0]) {
    throw new BaseInservible(
      `son de una versión más nueva de Quintavela, que trae ${ajenas[0].nombre}`,
      'Están intactos: actualiza Quintavela y vuelve a abrirlos.',
    );
  }
  const cambiada = hechas.find(({ nombre, huella }) => conocidas.get(nombre) !== huella);
  if (cambiada) {
    throw new BaseInservible(
      `se hicieron con otra versión de ${cambiada.nombre}`,
      'Están intactos: ábrelos con la versión de Quintavela que los hizo.',
    );
  }
  return migraciones.filter(({ nombre }) => !hechas.some((hecha) => hecha.nombre === nombre));
}

/** All or none: after an update that fails, the earlier version still opens its data. */
export async function migrar(ejecutar: Ejecutar, pendientes: Migracion[]): Promise<void> {
  await ejecutar('begin');
  if (pendientes.some(({ yaHecha }) => yaHecha)) await ejecutar('delete from privado.migraciones');
  for (const { nombre, sql, yaHecha } of pendientes) {
    try {
      if (!yaHecha) await ejecutar(sql);
      await ejecutar(
        `insert into privado.migraciones values (${literal(nombre)}, ${literal(huellaDe(sql))})`,
      );
    } catch (error) {
      await ejecutar('rollback');
      throw new Error(`La migración ${nombre} falló: ${(error as Error).message}`, {
        cause: error,
      });
    }
  }
  await ejecutar('commit');
}
