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
