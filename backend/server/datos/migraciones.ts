import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { BaseInservible } from './Motor';

export interface Migracion {
  nombre: string;
  sql: string;
  /** Supplies what a hosted project has by itself, or what is only simulated. */
  local?: boolean;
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

const literal = (texto: string) => `'${texto.replaceAll("'", "''")}'`;

/** Those that the data still lack. Throws, before anything is changed, when data and code don't fit. */
export async function migracionesPendientes(
  ejecutar: Ejecutar,
  migraciones: Migracion[],
): Promise<Migracion[]> {
  const hechas = (await ejecutar(`create schema if not exists privado;
    create table if not exists privado.migraciones (
      nombre text primary key, huella text not null, hecha timestamptz not null default now());
    select nombre, huella from privado.migraciones order by nombre`)) as {
    nombre: string;
    huella: string;
  }[];
  const conocidas = new Map(migraciones.map(({ nombre, sql }) => [nombre, huellaDe(sql)]));
  const ajena = hechas.find(({ nombre }) => !conocidas.has(nombre));
  if (ajena) {
    throw new BaseInservible(
      `son de una versión más nueva de Quintavela, que trae ${ajena.nombre}`,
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

/**
 * Statements of frozen files that go over every stored document, and how each takes one alone. An earlier
 * version let a member store what these can't read: a number beyond all bounds, a text too long for its column.
 */
const DE_CADA_DOCUMENTO: Record<string, { empieza: string; todos: string; uno: string }> = {
  '140_caja.sql': {
    empieza: 'insert into public.payments (id,',
    todos: 'where status',
    uno: 'where id = uno and status',
  },
  '180_respaldo.sql': {
    empieza: 'insert into privado.renglones_del_dia\n',
    todos: 'group by 1, 2, 3, 4, 5, 6',
    uno: `where d.id = uno group by 1, 2, 3, 4, 5, 6
      on conflict (company_id, dia, ambiente, clase, huella) do update set
        cantidad = renglones_del_dia.cantidad + excluded.cantidad, monto = renglones_del_dia.monto + excluded.monto`,
  },
};

/** The same migration with that statement made for one document after the other: those that fail stay as they are. */
function unoPorUno({ nombre, sql }: Migracion): string {
  const { empieza, todos, uno } = DE_CADA_DOCUMENTO[nombre]!;
  const texto = sql.replaceAll('\r\n', '\n');
  const desde = texto.indexOf(empieza);
  const hasta = texto.indexOf(';', desde) + 1;
  return `${texto.slice(0, desde)}do $uno_por_uno$
    declare uno uuid;
    begin
      for uno in select id from public.dtes loop
        begin
          ${texto.slice(desde, hasta).replace(todos, uno)}
        exception when data_exception or integrity_constraint_violation or program_limit_exceeded then null;
        end;
      end loop;
    end $uno_por_uno$;${texto.slice(hasta)}`;
}

async function aplicar(ejecutar: Ejecutar, migracion: Migracion): Promise<void> {
  const { nombre, sql } = migracion;
  await ejecutar('savepoint entera');
  try {
    await ejecutar(sql);
  } catch (error) {
    if (!DE_CADA_DOCUMENTO[nombre]) throw error;
    console.error(
      `La migración ${nombre} pasa por encima de lo que no puede leer: ${(error as Error).message}`,
    );
    await ejecutar('rollback to savepoint entera');
    await ejecutar(unoPorUno(migracion));
  }
}

/** All or none: after an update that fails, the earlier version still opens its data. */
export async function migrar(ejecutar: Ejecutar, pendientes: Migracion[]): Promise<void> {
  await ejecutar('begin');
  for (const migracion of pendientes) {
    const { nombre, sql } = migracion;
    try {
      await aplicar(ejecutar, migracion);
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
