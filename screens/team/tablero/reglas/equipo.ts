import type { Leida } from '@/lib/api/filas';
import { agruparMontos } from '@/lib/caja/agruparMontos';
import type { Companero, Marcaje } from '@/stores/useStaffStore';

const HORA_MS = 3_600_000;
const SIN_DEPARTAMENTO = 'Sin Departamento';

export interface EnElEquipo {
  companyUser: Companero;
  activeEntry: Marcaje | null;
}

export function asistenciaDe(equipo: readonly EnElEquipo[]) {
  const miembros = equipo.length;
  const enTurno = equipo.filter(({ activeEntry }) => activeEntry).length;
  return {
    miembros,
    enTurno,
    porcentaje: miembros > 0 ? Math.round((enTurno * 100) / miembros) : 0,
  };
}

/** By name, those without one last. */
export function porDepartamento(equipo: readonly EnElEquipo[]) {
  const de = ({ companyUser }: EnElEquipo) => companyUser.department || SIN_DEPARTAMENTO;
  const alFinal = (nombre: string) => Number(nombre === SIN_DEPARTAMENTO);
  return [...new Set(equipo.map(de))]
    .sort((uno, otro) => alFinal(uno) - alFinal(otro) || uno.localeCompare(otro))
    .map((nombre) => ({ nombre, miembros: equipo.filter((miembro) => de(miembro) === nombre) }));
}

/** Hours of ended shifts by person, the most first. Breaks are not taken off. */
export function horasPorPersona(
  turnos: readonly Leida<'time_entries', 'user_id, clock_in, clock_out'>[],
  nombres: Readonly<Record<string, string>>,
) {
  const duraciones = turnos.map(({ user_id, clock_in, clock_out }) => ({
    user_id,
    monto: Date.parse(clock_out ?? clock_in) - Date.parse(clock_in),
  }));
  return agruparMontos(duraciones, ({ user_id }) => user_id).map(
    ({ primera: { user_id }, monto, cuantas }) => ({
      id: user_id,
      name: nombres[user_id] ?? '?',
      hours: monto / HORA_MS,
      entries: cuantas,
    }),
  );
}
