import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliDecompress } from 'node:zlib';
import { diferenciaDeSql } from './diferenciaDeSql';
import { BaseInservible } from './Motor';

export interface Migracion {
  nombre: string;
  sql: string;
  /** Supplies what a hosted project has by itself, or what is only simulated. */
  local?: boolean;
  /** Brings the data of an earlier version along, and notes by itself which migrations they have from then on. */
  sinNota?: boolean;
}

/** Runs a text of several statements and answers the rows of the last. */
export type Ejecutar = (sql: string) => Promise<unknown[]>;

const CARPETA = fileURLToPath(new URL('../../migrations', import.meta.url));

/** Those of `local/` take their turn among the others, by their number. */
export async function leerMigraciones(): Promise<Migracion[]> {
  const rutas = (await readdir(CARPETA, { recursive: true })).filter(
    (n) => n.endsWith('.sql') && !n.startsWith('conversion'),
  );
  const migraciones = await Promise.all(
    rutas.map(async (ruta) => ({
      nombre: basename(ruta),
      local: ruta.startsWith('local'),
      sql: await readFile(join(CARPETA, ruta), 'utf8'),
    })),
  );
  return migraciones.sort((una, otra) => (una.nombre < otra.nombre ? -1 : 1));
}

/** The version whose data this one brings along. */
export const VERSION_ANTERIOR = '1.2.0';

const deLaConversion = (nombre: string) => readFile(join(CARPETA, 'conversion', nombre));

/** The migrations that made its data, as they stood. */
export async function migracionesAnteriores(): Promise<Migracion[]> {
  const comprimidas = await deLaConversion(`${VERSION_ANTERIOR}.json.br`);
  return JSON.parse((await promisify(brotliDecompress)(comprimidas)).toString());
}

/**
 * Makes a database of that version one of today's. What its tables lack, and what their old rows hold there, is written
 * by hand; all else is the difference between the files then and now.
 */
export async function conversion(migraciones: Migracion[]): Promise<string> {
  const textoDe = (lista: Migracion[]) => lista.map(({ sql }) => sql).join('\n');
  const locales = migraciones.some(({ local }) => local);
  const anteriores = (await migracionesAnteriores()).filter(({ local }) => locales || !local);
  return [
    await deLaConversion('antes.sql'),
    diferenciaDeSql(textoDe(anteriores), textoDe(migraciones)),
    await deLaConversion('despues.sql'),
  ].join('\n');
}

/** A checkout on another system changes the ends of lines, and nothing that the database sees. */
export const huellaDe = (sql: string) =>
  createHash('sha256').update(sql.replaceAll('\r\n', '\n')).digest('hex');

interface Hecha {
  nombre: string;
  huella: string;
}

/** Migrations that only versions before `VERSION_ANTERIOR` had: of all of them, and of the last one. */
const DE_ANTES = '0d7640617cbbe62726d9f3002d2eadb77b0129f541babf59c37b16f8fa196451';
const DE_LA_1_1_0 = '926056999f02be1442b1a2a2e3be8503d7942e4787758f80dbf31fcd495545a7';

const literal = (texto: string) => `'${texto.replaceAll("'", "''")}'`;

const notar = ({ nombre, sql }: Migracion) =>
  `insert into privado.migraciones values (${literal(nombre)}, ${literal(huellaDe(sql))});`;

const sonLasMismas = (hechas: Hecha[], otras: Migracion[]) =>
  hechas.length === otras.length &&
  otras.every(({ nombre, sql }) =>
    hechas.some((una) => una.nombre === nombre && una.huella === huellaDe(sql)),
  );

/** Those that the data still lack. Throws, before anything is changed, when data and code don't fit. */
export async function migracionesPendientes(
  ejecutar: Ejecutar,
  migraciones: Migracion[],
): Promise<Migracion[]> {
  const hechas = (await ejecutar(`create schema if not exists privado;
    create table if not exists privado.migraciones (
      nombre text primary key, huella text not null, hecha timestamptz not null default now());
    select nombre, huella from privado.migraciones order by nombre`)) as Hecha[];
  const conocidas = new Map(migraciones.map(({ nombre, sql }) => [nombre, huellaDe(sql)]));
  const cambiada = hechas.find(({ nombre, huella }) => conocidas.get(nombre) !== huella);
  if (!cambiada)
    return migraciones.filter(({ nombre }) => !hechas.some((hecha) => hecha.nombre === nombre));

  const anteriores = await migracionesAnteriores();
  if (sonLasMismas(hechas, anteriores)) {
    const esSuya = ({ nombre }: Migracion) => anteriores.some((una) => una.nombre === nombre);
    const suyas = migraciones.filter(esSuya);
    const sql = `${await conversion(suyas)}
      delete from privado.migraciones;
      ${suyas.map(notar).join('\n')}`;
    return [
      { nombre: `de ${VERSION_ANTERIOR}`, sql, sinNota: true },
      ...migraciones.filter((una) => !esSuya(una)),
    ];
  }
  const tiene = (huella: string) => hechas.some((una) => una.huella === huella);
  if (tiene(DE_ANTES)) {
    throw new BaseInservible(
      'son de una versión anterior de Quintavela, que ésta ya no lee',
      `Están intactos: ábrelos primero con Quintavela ${
        tiene(DE_LA_1_1_0) ? VERSION_ANTERIOR : `1.1.0, luego con la ${VERSION_ANTERIOR}`
      }, y después con ésta.`,
    );
  }
  const ajena = hechas.find(({ nombre }) => !conocidas.has(nombre));
  if (ajena) {
    throw new BaseInservible(
      `son de una versión más nueva de Quintavela, que trae ${ajena.nombre}`,
      'Están intactos: actualiza Quintavela y vuelve a abrirlos.',
    );
  }
  throw new BaseInservible(
    `se hicieron con otra versión de ${cambiada.nombre}`,
    'Están intactos: ábrelos con la versión de Quintavela que los hizo.',
  );
}

/** All or none: after an update that fails, the earlier version still opens its data. */
export async function migrar(ejecutar: Ejecutar, pendientes: Migracion[]): Promise<void> {
  await ejecutar('begin');
  for (const una of pendientes) {
    if (una.sinNota) console.log('Los datos pasan a esta versión. Si son muchos, tarda un rato.');
    try {
      await ejecutar(una.sql);
      if (!una.sinNota) await ejecutar(notar(una));
    } catch (error) {
      await ejecutar('rollback');
      throw new Error(`La migración ${una.nombre} falló: ${(error as Error).message}`, {
        cause: error,
      });
    }
  }
  await ejecutar('commit');
}
