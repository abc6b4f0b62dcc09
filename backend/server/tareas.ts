import { diaSV } from '@/lib/utils/fechas/diaSV';
import type { Contexto } from './contexto';

const UN_MINUTO_MS = 60_000;

/** What a hosted project's scheduler calls once a day. */
const DIARIAS: Record<string, (contexto: Contexto) => Promise<unknown>> = {
  'borrar cuentas': async ({ base }) => {
    const fallos = await base.consulta('select privado.borrar_cuentas() as cuenta');
    if (fallos.length) throw new Error(fallos.map(({ cuenta }) => cuenta).join('; '));
  },
  'barrer archivos': ({ entorno }) => entorno.almacen.barrer(),
  recordar: ({ base }) => base.consulta('select privado.recordar()'),
  'facturar cobros': ({ base, ajustes }) =>
    base.consulta('select privado.facturar_cobros($1)', [ajustes.porcentajeDeCobros]),
};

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
  return {
    parar() {
      clearInterval(reloj);
      return enCurso;
    },
  };
}
