import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { BaseInservible } from '@/backend/server/datos/Motor';
import {
  type Ejecutar,
  type Hecha,
  huellaDe,
  LISTA,
  leerMigraciones,
  type Migracion,
  migracionesDeAntes,
  migracionesHechas,
  notar,
  pasosDesde,
} from '@/backend/server/datos/migraciones';
import { FRECUENTES } from '@/backend/server/tareas';

/** Midnight in El Salvador, and twice more for a run that failed. */
const CADA_DIA = '0 6,12,18 * * *';

const programar = (funcion: string, cuando: string, siHay = '') =>
  `select cron.schedule('${funcion}', '${cuando}',\n  $$ select privado.llamar_funcion('${funcion}')${siHay} $$);`;

/** The same jobs that the local server's clock runs. */
const tareas = () => [
  programar('tareas-diarias', CADA_DIA),
  ...Object.entries(FRECUENTES).map(([funcion, { segundos, pendiente }]) =>
    programar(funcion, `${segundos} seconds`, ` where exists (select from ${pendiente})`),
  ),
];

/** What only a project has. Unlike other migrations it may be run again, and is whenever it has changed. */
async function loDelProyecto(): Promise<Migracion> {
  const propio = await readFile(new URL('proyecto.sql', import.meta.url), 'utf8');
  return { nombre: '990_proyecto.sql', sql: `${[propio, ...tareas()].join('\n')}\n` };
}

/** Versions before 1.3.1 left no list in a project, but tables and functions that tell them apart. */
async function loDeAntes(ejecutar: Ejecutar): Promise<Hecha[]> {
  const [{ version }] = (await ejecutar(`select case
    when to_regclass('public.dtes') is null then 'ninguna'
    when to_regclass('privado.ventas') is not null then '1.3.0'
    when to_regproc('privado.soltar_lo_de_otra_version') is not null then '1.2.0' end as version`)) as [
    { version: 'ninguna' | '1.2.0' | '1.3.0' | null },
  ];
  if (version === 'ninguna') return [];
  if (!version)
    throw new BaseInservible(
      'el proyecto es de una versión anterior a la 1.1.0',
      'Actualízalo primero con Quintavela 1.1.0, y después con ésta.',
    );
  const suyas = (await migracionesDeAntes())[version].filter(({ local }) => !local);
  return suyas.map(({ nombre, sql }) => ({ nombre, huella: huellaDe(sql) }));
}

/** The file is for the database as it was found, and refuses any other. */
const exigirLaMisma = (lista: Hecha[]) => `do $$
declare
  estado text := '';
begin
  if to_regclass('privado.migraciones') is not null then
    estado := (select coalesce(string_agg(huella, '' order by nombre collate "C"), '') from privado.migraciones);
  end if;
  if encode(sha256(estado::bytea), 'hex') <> '${huellaDe(lista.map(({ huella }) => huella).join(''))}' then
    raise exception 'La base ya no es la misma para la que se escribió esta migración. Corre otra vez npm run supabase.';
  end if;
end $$;
`;

/** What brings a hosted project's database to this version, as one text; none, when nothing is lacking. */
async function migracionDelProyecto(ejecutar: Ejecutar): Promise<string | null> {
  const propia = await loDelProyecto();
  const lista = await migracionesHechas(ejecutar);
  const hechas = lista.length ? lista : await loDeAntes(ejecutar);
  const pasos = await pasosDesde(
    hechas.filter(({ nombre }) => nombre !== propia.nombre),
    (await leerMigraciones()).filter(({ local }) => !local),
  );
  if (!hechas.some(({ huella }) => huella === huellaDe(propia.sql)))
    pasos.push({ ...propia, sql: propia.sql + notar(propia) });
  if (!pasos.length) return null;
  return [exigirLaMisma(lista), LISTA, ...pasos.map(({ sql }) => sql)].join('\n');
}

/**
 * Writes the migrations that `supabase db push` takes, of which one at most is new. It wants a file for each of those
 * that the project has.
 */
export async function escribirMigracion(
  carpeta: string,
  ejecutar: Ejecutar,
): Promise<string | null> {
  await ejecutar('set default_transaction_read_only to on');
  const sql = await migracionDelProyecto(ejecutar);
  const [hubo] = await ejecutar(
    `select where to_regclass('supabase_migrations.schema_migrations') is not null`,
  );
  const hechas = (
    hubo ? await ejecutar('select version from supabase_migrations.schema_migrations') : []
  ) as { version: string }[];

  const migraciones = join(carpeta, 'migrations');
  await rm(migraciones, { recursive: true, force: true });
  await mkdir(migraciones, { recursive: true });
  for (const { version } of hechas)
    if (/^\d+$/.test(version))
      await writeFile(join(migraciones, `${version}_hecha.sql`), '-- The project has it.\n');
  if (!sql) return null;
  const nueva = `${new Date().toISOString().replace(/\D/g, '').slice(0, 14)}_quintavela.sql`;
  await writeFile(join(migraciones, nueva), sql);
  return nueva;
}
