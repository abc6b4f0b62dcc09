import { entornoActual } from '@/backend/functions/_comun/entorno';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import type { Contexto } from './contexto';

const UN_MINUTO_MS = 60_000;
const ENTRE_COBROS_MS = 15_000;

/** What a hosted project's scheduler calls once a day. */
const DIARIAS: Record<string, (contexto: Contexto) => Promise<unknown>> = {
  'borrar cuentas': async ({ base }) => {
    const fallos = await base.consulta('select privado.borrar_cuentas() as cuenta');
    if (fallos.length) throw new Error(fallos.map(({ cuenta }) => cuenta).join('; '));
  },
  'cerrar días': ({ base }) => base.consulta('select privado.cerrar_dias()'),
  'barrer archivos': ({ entorno }) => entorno.almacen.barrer(),
  recordar: ({ base }) => base.consulta('select privado.recordar()'),
  'olvidar llaves': ({ base }) => base.consulta('select privado.olvidar_llaves()'),
  'facturar cobros': ({ base, ajustes }) =>
    base.consulta('select privado.facturar_cobros($1)', [ajustes.porcentajeDeCobros]),
};

/** What a hosted project's scheduler asks of the function `emitir-cobros`. */
async function emitirCobrosPendientes({ base, entorno }: Contexto): Promise<void> {
  if ((await base.consulta('select from privado.cobros_por_emitir limit 1')).length === 0) return;
  const { emitirCobros } = await import('@/backend/functions/_comun/cobros/emitirCobros');
  await entornoActual.run(entorno, emitirCobros);
}

/** Runs the daily work now and whenever a new day begins in El Salvador; a failure is only logged. */
export function iniciarTareas(contexto: Contexto): { parar(): Promise<void> } {
  let dia = '';
  let enCurso = Promise.resolve();

  async function correr() {
    const hoy = diaSV(Date.now());
    if (hoy === dia) return;
    dia = hoy;
    for (const [nombre, hacer] of Object.entries(DIARIAS)) {
      await hacer(contexto).catch((error) => console.error(`Tarea «${nombre}»:`, error));
    }
  }
  const alDia = () => {
    enCurso = enCurso.then(correr);
  };
  alDia();
  // Asked often, because a machine that slept through midnight must not wait for the next one.
  const reloj = setInterval(alDia, UN_MINUTO_MS);
  // A pass does not wait for the last one: each business has a turn of its own.
  let cobros: Promise<unknown> = Promise.resolve();
  const relojDeCobros = setInterval(() => {
    const pasada = emitirCobrosPendientes(contexto).catch((error) =>
      console.error('Tarea «emitir cobros»:', error),
    );
    cobros = cobros.then(() => pasada);
  }, ENTRE_COBROS_MS);
  return {
    async parar() {
      clearInterval(reloj);
      clearInterval(relojDeCobros);
      await Promise.all([enCurso, cobros]);
    },
  };
}
