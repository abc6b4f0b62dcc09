import { DIAS } from '@/lib/utils/fechas/diasDeLaSemana';
import { conMayuscula, hora12, MESES } from '@/lib/utils/fechas/fechaEnPalabras';

/** "3:07 p. m." by the device's clock, as time entries are kept. */
export function horaDelAparato(instante: string | Date): string {
  const hora = new Date(instante);
  return hora12(hora.getHours(), hora.getMinutes());
}

/** "08:00" of a stored "08:00:00". */
export const sinSegundos = (hora: string): string => hora.slice(0, 5);

/** "Lunes, 3 de marzo" by the device's calendar. */
export const diaDelAparato = (ahora: Date): string =>
  `${conMayuscula(DIAS[ahora.getDay()]!)}, ${ahora.getDate()} de ${MESES[ahora.getMonth()]}`;

export const marcaDelTurno = (enTurno: boolean) =>
  enTurno
    ? ({ tono: 'ok', texto: 'En turno' } as const)
    : ({ tono: 'nulo', texto: 'Fuera' } as const);
