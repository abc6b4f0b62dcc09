import type { Consultable } from '../base';
import { quienPide } from '../datos/repartirConexiones';
import { Desconocida } from './errores';

export interface Relacion {
  nombre: string;
  /** Name and type of each column. */
  columnas: Record<string, string>;
  clave: string[];
}

export interface Foranea {
  nombre: string;
  de: string;
  columnas: string[];
  a: string;
  aColumnas: string[];
  /** At most one row of `de` points to a row of `a`. */
  unica: boolean;
}

export interface Procedimiento {
  nombre: string;
  argumentos: { nombre: string; tipo: string; opcional: boolean }[];
  /** Table whose row is its only argument: a relation that is computed. */
  deFila: string | null;
  /** Table whose rows it answers, when it is one. */
  relacion: string | null;
  /** Columns of the rows it answers; null for a plain value. */
  columnas: Record<string, string> | null;
  /** Type of what it answers. */
  respuesta: string;
  esNada: boolean;
  esConjunto: boolean;
  /** It says of itself that it writes nothing. */
  soloLee: boolean;
  filasEsperadas: number;
}

/** What schema `public` serves. Every name of a request is looked up here before it becomes SQL. */
export interface Catalogo {
  relaciones: Record<string, Relacion>;
  foraneas: Foranea[];
  procedimientos: Procedimiento[];
}

const COLUMNAS_DE = (relacion: string) => `(
  select json_object_agg(attname, format_type(atttypid, atttypmod) order by attnum)
    from pg_attribute where attrelid = ${relacion} and attnum > 0 and not attisdropped)`;

const NOMBRES_DE = (relacion: string, numeros: string) => `(
  select json_agg(attname order by n) from unnest(${numeros}) with ordinality u(num, n)
    join pg_attribute on attrelid = ${relacion} and attnum = u.num)`;

const LECTURA = `select json_build_object(
  'relaciones', (
    select coalesce(json_object_agg(c.relname, json_build_object(
        'nombre', c.relname, 'columnas', ${COLUMNAS_DE('c.oid')},
        'clave', coalesce(${NOMBRES_DE('c.oid', 'k.conkey')}, '[]'))), '{}')
      from pg_class c left join pg_constraint k on k.conrelid = c.oid and k.contype = 'p'
     where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'p')),
  'foraneas', (
    select coalesce(json_agg(json_build_object(
        'nombre', k.conname, 'de', d.relname, 'columnas', ${NOMBRES_DE('d.oid', 'k.conkey')},
        'a', a.relname, 'aColumnas', ${NOMBRES_DE('a.oid', 'k.confkey')},
        'unica', exists (select from pg_constraint u where u.conrelid = d.oid
          and u.contype in ('p', 'u') and u.conkey <@ k.conkey))), '[]')
      from pg_constraint k join pg_class d on d.oid = k.conrelid join pg_class a on a.oid = k.confrelid
     where k.contype = 'f' and d.relnamespace = 'public'::regnamespace
       and a.relnamespace = 'public'::regnamespace),
  'procedimientos', (
    select coalesce(json_agg(json_build_object(
        'nombre', p.proname,
        'argumentos', coalesce((
          select json_agg(json_build_object('nombre', coalesce(p.proargnames[n], ''),
              'tipo', format_type(tipo, null), 'opcional', n > p.pronargs - p.pronargdefaults)
              order by n)
            from unnest(p.proargtypes) with ordinality e(tipo, n)), '[]'),
        'deFila', case when p.pronargs = 1 then (select relname from pg_class
          where reltype = p.proargtypes[0] and relnamespace = 'public'::regnamespace) end,
        'relacion', r.relname,
        'columnas', case when r.oid is not null then ${COLUMNAS_DE('r.oid')} else (
          select json_object_agg(p.proargnames[n], format_type(tipo, null) order by n)
            from unnest(p.proallargtypes, p.proargmodes) with ordinality s(tipo, modo, n)
           where modo in ('o', 'b', 't')
             and (t.typname = 'record' or 't'::"char" = any (p.proargmodes))) end,
        'respuesta', format_type(t.oid, null),
        'esNada', t.typname = 'void', 'esConjunto', p.proretset, 'filasEsperadas', p.prorows,
        'soloLee', p.provolatile <> 'v')), '[]')
      from pg_proc p join pg_type t on t.oid = p.prorettype
      left join pg_class r on r.oid = t.typrelid
     where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
       and t.typname not in ('trigger', 'event_trigger')
       and not exists (select from pg_depend e
         where e.objid = p.oid and e.classid = 'pg_proc'::regclass and e.deptype = 'e'))
)::text as catalogo`;

/** The catalogue as last read; `renovar` reads again and tells whether anything had changed. */
export function seguirCatalogo(base: Consultable) {
  let texto = '';
  let catalogo: Promise<Catalogo> | undefined;

  async function leer(): Promise<string> {
    const [fila] = await base.consulta<{ catalogo: string }>(LECTURA);
    return fila!.catalogo;
  }

  async function leerPrimero(): Promise<Catalogo> {
    try {
      // Everybody waits for it, so it must not stand in the queue of whoever came first.
      texto = await quienPide.run(undefined, leer);
      return JSON.parse(texto);
    } catch (error) {
      // One that failed is nobody else's answer.
      catalogo = undefined;
      throw error;
    }
  }

  return {
    actual: () => (catalogo ??= leerPrimero()),
    /** Anybody may ask for names that don't exist: it is their own reading, and nobody else waits for it. */
    async renovar(): Promise<boolean> {
      const antes = texto;
      const leido = await leer();
      if (leido !== texto) {
        texto = leido;
        catalogo = Promise.resolve(JSON.parse(texto));
      }
      return texto !== antes;
    },
  };
}

const tiene = (donde: object, nombre: string) => Object.hasOwn(donde, nombre);

export function relacionDe({ relaciones }: Catalogo, nombre: string): Relacion {
  if (tiene(relaciones, nombre)) return relaciones[nombre]!;
  throw new Desconocida(404, 'PGRST205', `No existe la tabla «${nombre}».`);
}

export function tipoDeColumna(columnas: Record<string, string>, nombre: string): string {
  if (tiene(columnas, nombre)) return columnas[nombre]!;
  throw new Desconocida(400, '42703', `No existe la columna «${nombre}».`);
}
