import { conMayuscula } from './fechaEnPalabras';

/** By weekday: 0 is Sunday. */
export const DIAS = [
  'domingo',
  'lunes',
  'martes',
  'miércoles',
  'jueves',
  'viernes',
  'sábado',
] as const;

/** "Dom" … "Sáb". */
export const DIAS_CORTOS = DIAS.map((dia) => conMayuscula(dia.slice(0, 3)));

/** The weekday of a calendar day "YYYY-MM-DD", wherever the device is. */
export const nombreDelDia = (dia: string): string => DIAS[new Date(dia).getUTCDay()] ?? '';
