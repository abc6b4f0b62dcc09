import { type Entorno, entornoActual } from '@/backend/functions/_comun/entorno';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import type { Ajustes } from './ajustes';
import type { Consultable, Fila } from './base';

const UN_MINUTO_MS = 60_000;

/** As much of a backend as a hosted function has too. */
interface Contexto {
  base: Consultable;
  ajustes: Ajustes;
  entorno: Entorno;
}

/**
 * Without it the embedded PostgreSQL plans as if every table were small; a server does it by itself.
 * Table by table, because requests wait meanwhile.
 */
export async function ordenarTablas(base: Consultable): Promise<void> {
  const tablas = await base.consulta<{ tabla: string }>(
    `select oid::regclass as tabla from pg_class
      where relkind = 'r' and oid >= 16384 and pg_relation_size(oid) > 0`,
  );
  for (const { tabla } of tablas) await base.consulta(`vacuum analyze ${tabla}`);
}

/**
 * How long a server may work for one business: to delete all that it has takes its time. The embedded database
 * knows no limit.
 */
const limiteDe = (tarea: string) => (tarea === 'borrar cuentas' ? '10min' : '30s');

const anotarFallo = (nombre: string) => (error: unknown) =>
  console.error(`Tarea «${nombre}»:`, error);

/** Businesses whose days are looked through together, which is quick; one by one when that fails. */
const TANDA = 100;

/** What the day's work needs beside the backend. */
interface Turno {
  /** The businesses that were here when it began. */
  negocios: string[];
  /**
   * A statement for each of these rows, with its values and then the others; the first says whose work it is.
   * Requests get their turn in between, and a failure stays its own. The rows come by chance: nobody stands
   * behind the same slow one every night.
   */
  cadaUno(filas: Fila[], hacer: string, ...valores: unknown[]): Promise<void>;
}

const conLimite = ({ entorno }: Contexto, tarea: string, texto: string, valores: unknown[]) =>
  entorno.transaccion(async (tx) => {
    await tx.consulta(
      `select set_config('statement_timeout', $1, true), set_config('lock_timeout', '0', true)`,
      [limiteDe(tarea)],
    );
    await tx.consulta(texto, valores);
  });

const cadaUnoDe =
  (contexto: Contexto, nombre: string): Turno['cadaUno'] =>
  async (filas, hacer, ...valores) => {
    for (const [id, ...mas] of filas.map(Object.values))
      await conLimite(contexto, nombre, hacer, [id, ...mas, ...valores]).catch(
        anotarFallo(`${nombre}» de «${id}`),
      );
  };

/** Once a day, in this order; in a hosted project through the function `tareas-diarias`. */
const DIARIAS: Record<string, (contexto: Contexto, turno: Turno) => Promise<unknown>> = {
  'revisar días': async (contexto, { negocios, cadaUno }) => {
    for (let i = 0; i < negocios.length; i += TANDA) {
      const tanda = negocios.slice(i, i + TANDA);
      await conLimite(
        contexto,
        'revisar días',
        'select privado.revisar_dias(id) from unnest($1::uuid[]) id',
        [tanda],
      ).catch(() =>
        cadaUno(
          tanda.map((id) => ({ id })),
          'select privado.revisar_dias($1)',
        ),
      );
    }
  },
  'cerrar días': async ({ base }, { cadaUno }) =>
    cadaUno(
      await base.consulta('select * from privado.dias_por_cerrar order by random()'),
      'select privado.cerrar_dia($1, $2)',
    ),
  recordar: async ({ base }, { negocios, cadaUno }) =>
    cadaUno(
      await base.consulta(
        'select id from privado.por_recordar where id = any ($1) order by random()',
        [negocios],
      ),
      'select privado.recordar($1)',
    ),
  'olvidar llaves': ({ base }) => base.consulta('select privado.olvidar_llaves()'),
  'olvidar lo escrito': ({ base }) =>
    base.consulta('delete from privado.escrito where dia < privado.dia_sv(now())'),
  'facturar cobros': async ({ base, ajustes }, { negocios, cadaUno }) =>
    cadaUno(
      await base.consulta(
        'select id from privado.por_facturar where id = any ($1) order by random()',
        [negocios],
      ),
      'select privado.facturar_cobros($1, $2)',
      ajustes.porcentajeDeCobros,
    ),
  'borrar cuentas': async ({ base }, { cadaUno }) =>
    cadaUno(
      await base.consulta('select user_id from privado.eliminaciones where se_borra_el <= now()'),
      'select privado.borrar_cuenta($1)',
    ),
  'barrer archivos': ({ entorno }) => entorno.almacen.barrer(),
  'soltar imágenes': async ({ base }, { cadaUno }) =>
    cadaUno(
      await base.consulta('select privado.duenos_de_imagenes()'),
      'select privado.soltar_imagenes($1)',
    ),
  'borrar archivos': async ({ base, entorno }) => {
    for (;;) {
      const [tanda] = await base.consulta<{ cubo: string; rutas: string[] }>(
        `select cubo, array_agg(ruta) as rutas from (
           select * from privado.archivos_por_borrar limit 500) a group by cubo limit 1`,
      );
      if (!tanda) return;
      await entorno.almacen.borrar(tanda.cubo, tanda.rutas);
      await base.consulta(
        'delete from privado.archivos_por_borrar where cubo = $1 and ruta = any ($2)',
        [tanda.cubo, tanda.rutas],
      );
    }
  },
  'ordenar tablas': async ({ base, ajustes }) => {
    if (!ajustes.baseUrl) await ordenarTablas(base);
  },
};

interface Frecuente {
  segundos: number;
  /** Has a row while there is work: without any, nothing is loaded and no function is called. */
  pendiente: string;
  hacer(): Promise<void>;
}

/** By the name of the function that does the same for a hosted project's scheduler. */
export const FRECUENTES: Record<string, Frecuente> = {
  'emitir-cobros': {
    segundos: 15,
    pendiente: 'privado.cobros_por_emitir',
    hacer: async () =>
      (await import('@/backend/functions/_comun/cobros/emitirCobros')).emitirCobros(),
  },
  'aclarar-eventos': {
    segundos: 30,
    pendiente: 'privado.eventos_por_aclarar',
    hacer: async () =>
      (await import('@/backend/functions/_comun/eventos/aclararPendientes')).aclararPendientes(),
  },
  'transmitir-contingencias': {
    segundos: 15,
    pendiente: 'privado.contingencias_por_transmitir',
    hacer: async () =>
      (
        await import('@/backend/functions/_comun/hacienda/transmitirContingencia')
      ).transmitirContingencias(),
  },
  'consultar-cobros': {
    segundos: 30,
    pendiente: 'privado.cobros_por_consultar',
    hacer: async () =>
      (await import('@/backend/functions/_comun/cobros/consultarCobros')).consultarCobros(),
  },
  'mandar-buzon': {
    // Somebody waits for a sign-in code.
    segundos: 2,
    pendiente: 'privado.buzon_por_mandar',
    hacer: async () => (await import('@/backend/functions/_comun/buzon/mandarBuzon')).mandarBuzon(),
  },
};

/** A failure is only logged, and keeps no other from its turn. */
export async function hacerLasDiarias(contexto: Contexto): Promise<void> {
  const filas = await contexto.base.consulta<{ id: string }>('select id from public.companies');
  const negocios = filas.map(({ id }) => id);
  for (const [nombre, hacer] of Object.entries(DIARIAS))
    await hacer(contexto, { negocios, cadaUno: cadaUnoDe(contexto, nombre) }).catch(
      anotarFallo(nombre),
    );
}

/** Runs the daily work now and whenever a new day begins in El Salvador, and the frequent by its clock. */
export function iniciarTareas(contexto: Contexto): { parar(): Promise<void> } {
  let dia = '';
  let diarias = Promise.resolve();
  const alDia = () => {
    const hoy = diaSV(Date.now());
    if (hoy !== dia)
      diarias = diarias.then(() => hacerLasDiarias(contexto)).catch(anotarFallo('todas'));
    dia = hoy;
  };
  alDia();

  // A pass does not wait for the last one: each claims what it works on.
  const enCurso = new Set<Promise<void>>();
  function pasar(nombre: string, { pendiente, hacer }: Frecuente) {
    const pasada = contexto.base
      .consulta(`select from ${pendiente} limit 1`)
      .then(([trabajo]) => trabajo && entornoActual.run(contexto.entorno, hacer))
      .catch(anotarFallo(nombre))
      .finally(() => enCurso.delete(pasada));
    enCurso.add(pasada);
  }

  const relojes = [
    // Asked often, because a machine that slept through midnight must not wait for the next one.
    setInterval(alDia, UN_MINUTO_MS),
    ...Object.entries(FRECUENTES).map(([nombre, tarea]) =>
      setInterval(() => pasar(nombre, tarea), tarea.segundos * 1000),
    ),
  ];
  return {
    async parar() {
      for (const reloj of relojes) clearInterval(reloj);
      await Promise.all([diarias, ...enCurso]);
    },
  };
}
