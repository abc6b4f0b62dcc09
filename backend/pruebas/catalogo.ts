/*
 * Turns the structure of a database into a sorted list of text lines that can be compared with
 * another's. Each entry of PARTES becomes one select, and all of them run as a single union whose
 * rows are one line each. Lines whose column order may differ are then normalised, and the whole
 * is sorted.
 */
import type { Ejecutar } from '@/backend/server/datos/migraciones';

const SUYO = `nspname !~ '^(pg_|information_schema)'`;
/**
 * Leaves out objects that an extension brought along, marked by deptype 'e'. It refers to the
 * alias o, so a query using it must give that name to the catalogue row concerned.
 */
const PROPIO = `${SUYO} and not exists (select from pg_depend where objid = o.oid and deptype = 'e')`;

/**
 * Writes out an access list as sorted text, so the order in which rights were granted makes no
 * difference. A null list gives null, which concat_ws leaves out of the line.
 */
const derechos = (lista: string) => `(select string_agg(uno, ',' order by uno)
  from aclexplode(${lista}), concat_ws(' ', grantee::regrole, privilege_type, is_grantable) uno)`;

/** What a database is made of: of each part its kind, its name, all there is to it; and where to find them. */
const PARTES: [string, string][] = [
  [`'schema', nspname, ${derechos('nspacl')}`, `pg_namespace where ${SUYO}`],
  [`'extension', extname`, 'pg_extension'],
  [
    `'relation', o.oid::regclass, relkind, relrowsecurity, relforcerowsecurity, relreplident, reloptions,
     ${derechos('relacl')}, case when relkind = 'v' then pg_get_viewdef(o.oid) end`,
    `pg_class o join pg_namespace n on n.oid = relnamespace where relkind <> 'i' and ${PROPIO}`,
  ],
  [
    `'column', attrelid::regclass, attname, format_type(atttypid, atttypmod), attnotnull, attidentity, attgenerated,
     attstorage, attcollation, attstattarget, pg_get_expr(adbin, adrelid), ${derechos('attacl')}`,
    `pg_attribute join pg_class o on o.oid = attrelid join pg_namespace n on n.oid = relnamespace
     left join pg_attrdef on adrelid = attrelid and adnum = attnum
     where relkind in ('r', 'v') and attnum > 0 and not attisdropped and ${PROPIO}`,
  ],
  [
    `'constraint', conrelid::regclass, conname, pg_get_constraintdef(o.oid), convalidated`,
    `pg_constraint o join pg_namespace n on n.oid = connamespace where ${SUYO}`,
  ],
  [
    `'index', pg_get_indexdef(indexrelid), indisvalid, indisreplident`,
    `pg_index join pg_class o on o.oid = indexrelid join pg_namespace n on n.oid = relnamespace where ${SUYO}`,
  ],
  [
    `'function', o.oid::regprocedure, ${derechos('proacl')}, pg_get_functiondef(o.oid)`,
    `pg_proc o join pg_namespace n on n.oid = pronamespace where prokind <> 'a' and ${PROPIO}`,
  ],
  [`'trigger', pg_get_triggerdef(oid), tgenabled`, 'pg_trigger where not tgisinternal'],
  [`'policy', tablename, policyname, permissive, roles, cmd, qual, with_check`, 'pg_policies'],
  [`'published', pubname, tablename, attnames, rowfilter`, 'pg_publication_tables'],
  [`'enum', enumtypid::regtype, enumlabel, enumsortorder`, 'pg_enum'],
  [
    `'default rights', defaclnamespace::regnamespace, defaclobjtype, ${derechos('defaclacl')}`,
    'pg_default_acl',
  ],
];

/** `abrir` and `acotar` name columns in their order, which is another where one joined its table later. */
function sinOrden(linea: string): string {
  if (
    !/^(constraint \S+ (cifras_finitas|textos_acotados)|function privado\.medir_|published)/.test(
      linea,
    )
  )
    return linea;
  // Keeps the first two words and sorts the rest, so "published p t {b,a}" and "published p t
  // {a,b}" come out equal. For these lines a change that is purely one of order therefore goes
  // unnoticed.
  const [clase, nombre, ...resto] = linea.split(/[\s(),;{}]+/);
  return [clase, nombre, ...resto.sort()].join(' ');
}

/** Two databases that came about in different ways are the same when their catalogues are. */
export async function catalogoDe(ejecutar: Ejecutar): Promise<string[]> {
  const lineas = (await ejecutar(
    PARTES.map(([que, de]) => `select concat_ws(' ', ${que}) as linea from ${de}`).join(
      '\nunion all ',
    ),
  )) as { linea: string }[];
  // Sorting comes after the rewriting, which can change a line's place, and is done here because
  // union all promises no order and a database's own sorting depends on its collation.
  return lineas.map(({ linea }) => sinOrden(linea)).sort();
}
