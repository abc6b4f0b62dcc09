import { diaSV, type Instante } from '../utils/fechas/diaSV';
import { diaCortoSV, horaSV } from '../utils/fechas/fechaEnPalabras';

const DIA_MS = 86_400_000;

export const minutosDe = (ms: number): number => Math.floor(Math.max(0, ms) / 60_000);

/** Time left in one unit, for the inside of a ring: "3 h", "12 m". */
export function textoCorto(ms: number): string {
  const minutos = minutosDe(ms);
  return minutos >= 60 ? `${Math.floor(minutos / 60)} h` : `${Math.max(1, minutos)} m`;
}

/** "1 h 30 m" */
export function textoLargo(ms: number): string {
  const minutos = minutosDe(ms);
  const resto = minutos % 60;
  return minutos > 60 && resto > 0 ? `${textoCorto(ms)} ${resto} m` : textoCorto(ms);
}

/** El Salvador's day and time of an instant: "Hoy · 3:07 p. m.", "5 mar · 9:15 a. m.". */
export function cuando(instante: Instante, ahora: number): string {
  const dia = diaSV(instante);
  if (!dia) return '';
  const nombre =
    dia === diaSV(ahora) ? 'Hoy' : dia === diaSV(ahora - DIA_MS) ? 'Ayer' : diaCortoSV(instante);
  return `${nombre} · ${horaSV(instante)}`;
}

/** Time waited: "0:07", "12:30". */
export function cronometro(desde: number, ahora: number): string {
  const segundos = Math.max(0, Math.floor((ahora - desde) / 1000));
  return `${Math.floor(segundos / 60)}:${String(segundos % 60).padStart(2, '0')}`;
}
