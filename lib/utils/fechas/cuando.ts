/*
 * Reduces both moments to calendar days and words the distance between them.
 */
import { diaSV, type Instante } from './diaSV';
import { diaAbreviado } from './fechaEnPalabras';

const DIA_MS = 86_400_000;

/**
 * A bare date skips `diaSV`, which would take it for midnight UTC and give the day before.
 */
const diaDe = (momento: Instante): string =>
  typeof momento === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(momento) ? momento : diaSV(momento);

/** How long before `ahora` a day lies: "hoy", "hace 3 días", "la semana pasada", "5 mar 2025". */
export function cuando(momento: Instante, ahora: Instante): string {
  const dia = diaDe(momento);
  const hoy = diaDe(ahora);
  if (!dia || !hoy) return '';
  const dias = Math.round((Date.parse(hoy) - Date.parse(dia)) / DIA_MS);
  if (dias === 0) return 'hoy';
  if (dias === 1) return 'ayer';
  if (dias > 1 && dias < 7) return `hace ${dias} días`;
  if (dias >= 7 && dias < 14) return 'la semana pasada';
  // Reached by days 14 or more back and also by future ones, whose difference is negative.
  return diaAbreviado(dia, hoy);
}
