/*
 * Writes the TypeScript source that describes the public schema, from the catalogue and a query of
 * its own for the columns. `tiposDeLaBase` groups the columns by table or view and has `relacion`
 * print each group, with its foreign keys and row functions as relationships; the other functions
 * go through `procedimiento`. Both lean on `tipoDe` to turn a Postgres type into a TypeScript one.
 * The result is compared as text elsewhere, so lists are sorted or keep the query's order.
 */
import type { Consultable } from '../base';
import { type Procedimiento, seguirCatalogo } from './catalogo';

interface Columna {
  tabla: string;
  esVista: boolean;
  nombre: string;
  /**
   * Without its modifier, since the query passes null to `format_type`: a `varchar(20)` arrives as
   * `character varying`.
   */
  tipo: string;
  nula: boolean;
  conDefecto: boolean;
  /** The checks that name this column alone. */
  reglas: string[];
}

/**
 * Positive `attnum` leaves out system columns. Postgres marks no view column as not null, so all
 * columns of views come out nullable.
 */
const COLUMNAS = `select c.relname as tabla, c.relkind in ('v', 'm') as "esVista", a.attname as nombre,
    format_type(a.atttypid, null) as tipo, not a.attnotnull as nula,
    a.atthasdef or a.attidentity <> '' as "conDefecto",
    array(select pg_get_constraintdef(k.oid) from pg_constraint k
      where k.conrelid = c.oid and k.contype = 'c' and k.conkey = array[a.attnum]) as reglas
  from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
 where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v', 'm')
 order by c.relname, a.attnum`;

/** `forma` is the name under which a JSON value's shape may stand in `FormasJson`. */
function tipoDe(tipo: string, forma?: string): string {
  // Must come before the prefix tests, which would take `integer[]` for a plain number. The
  // recursion makes it `number[]`.
  if (tipo.endsWith('[]')) return `${tipoDe(tipo.slice(0, -2), forma)}[]`;
  if (/^(smallint|integer|bigint|numeric|real|double)/.test(tipo)) return 'number';
  if (tipo === 'boolean') return 'boolean';
  if (tipo.startsWith('json')) return forma ? `Forma<'${forma}'>` : 'unknown';
  return 'string';
}

/** The texts that a check `in (…)` allows, as a union. */
function valoresDe({ reglas }: Columna): string | undefined {
  // `CHECK ((estado = ANY (ARRAY['a'::text, 'b'::text])))` captures `'a'::text, 'b'::text`, which
  // becomes `'a' | 'b'`. The `m` flag lets one check match among several joined by line breaks. A
  // check of another form gives undefined, and the column falls back to `tipoDe`.
  const lista = reglas
    .join('\n')
    .match(/^CHECK \(\(\w+ = ANY \(ARRAY\[('.*'::text)\]\)\)\)$/m)?.[1];
  return lista?.replaceAll('::text', '').replaceAll("', '", "' | '");
}

function relacion(columnas: Columna[], relaciones: string[]): string {
  const fila = columnas.map((columna) => {
    const { tabla, nombre, tipo, nula } = columna;
    const base = valoresDe(columna) ?? tipoDe(tipo, `${tabla}.${nombre}`);
    return `        ${nombre}: ${base}${nula ? ' | null' : ''};`;
  });
  // Needs at least one column; the caller takes its table names from the columns themselves, so no
  // group is empty.
  const { tabla, esVista } = columnas[0]!;
  // What an insert cannot leave out: columns that refuse null and have neither a default nor an
  // identity.
  const obligatorias = columnas.filter((c) => !c.nula && !c.conDefecto).map((c) => `'${c.nombre}'`);
  const deJson = columnas.filter((c) => c.tipo.startsWith('json')).map((c) => `'${c.nombre}'`);
  const uno = (nombres: string[]) => nombres.join(' | ') || 'never';
  return [
    `    ${tabla}: ${esVista ? 'Vista' : 'Tabla'}<`,
    ...['      {', ...fila, '      },'],
    ...(esVista ? [] : [`      ${uno(obligatorias)},`, `      ${uno(deJson)},`]),
    `      [${relaciones.map((una) => `\n        ${una},`).join('')}\n      ]`,
    '    >;',
  ].join('\n');
}

function procedimiento(p: Procedimiento): string {
  const argumentos = p.argumentos.map(
    ({ nombre, tipo, opcional }) => `${nombre}${opcional ? '?' : ''}: ${tipoDe(tipo)} | null`,
  );
  const columnas = Object.entries(p.columnas ?? {}).map(
    ([nombre, tipo]) => `${nombre}: ${tipoDe(tipo, `${p.nombre}.${nombre}`)}`,
  );
  // The order decides: a known relation reuses its row type, then come named output columns, then
  // no result, and last a single value.
  const respuesta = p.relacion
    ? `Relaciones['${p.relacion}']['Row']`
    : columnas.length
      ? `{ ${columnas.join('; ')} }`
      : p.esNada
        ? 'undefined'
        : tipoDe(p.respuesta, p.nombre);
  const pide = argumentos.length ? `{ ${argumentos.join('; ')} }` : 'never';
  return `    ${p.nombre}: { Args: ${pide}; Returns: ${respuesta}${p.esConjunto ? '[]' : ''} };`;
}

/** The text of `lib/api/Database.ts` for a migrated database. */
export async function tiposDeLaBase(base: Consultable): Promise<string> {
  const { foraneas, procedimientos } = await seguirCatalogo(base).actual();
  const columnas = await base.consulta<Columna>(COLUMNAS);
  const lista = (nombres: string[]) => `[${nombres.map((nombre) => `'${nombre}'`).join(', ')}]`;
  // A function that takes a row of this table and returns a relation is listed like a foreign key,
  // but with empty column lists and never as unique.
  const relacionesDe = (tabla: string) =>
    [
      ...foraneas
        .filter(({ de }) => de === tabla)
        .map(
          (f) =>
            `Clave<'${f.nombre}', ${lista(f.columnas)}, '${f.a}', ${lista(f.aColumnas)}, ${f.unica}>`,
        ),
      ...procedimientos
        .filter((p) => p.deFila === tabla && p.relacion)
        .map((p) => `Clave<'${p.nombre}', [], '${p.relacion}', [], false>`),
    ].sort();
  // A `Set` keeps the order of first appearance, so tables stay in the query's order by name.
  const relaciones = (vistas: boolean) =>
    [...new Set(columnas.filter((c) => c.esVista === vistas).map((c) => c.tabla))].map((tabla) =>
      relacion(
        columnas.filter((c) => c.tabla === tabla),
        relacionesDe(tabla),
      ),
    );
  // Functions that take a table's row are left out of `Functions`. The empty string at the end
  // gives the text its final line break.
  return [
    '// Written by `npm run tipos:base` from the migrations. Not to be edited.',
    "import type { Clave, Forma, Tabla, Vista } from './formasDeLaBase';",
    '',
    'export type Database = { public: Publico };',
    "export type Relaciones = Publico['Tables'] & Publico['Views'];",
    '',
    'type Publico = {',
    ...['  Tables: {', ...relaciones(false), '  };'],
    ...['  Views: {', ...relaciones(true), '  };'],
    '  Functions: {',
    ...procedimientos
      .filter((p) => !p.deFila)
      .map(procedimiento)
      .sort(),
    '  };',
    '};',
    '',
  ].join('\n');
}
