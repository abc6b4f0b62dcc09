import { hora12 } from '@/lib/utils/fechas/fechaEnPalabras';

/** "3:07 p. m." by the device's clock, as time entries are kept. */
export function horaDelAparato(instante: string | Date): string {
  const hora = new Date(instante);
  return hora12(hora.getHours(), hora.getMinutes());
}

/** "08:00" of a stored "08:00:00". */
export const sinSegundos = (hora: string): string => hora.slice(0, 5);
