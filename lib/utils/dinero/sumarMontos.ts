import { comoNumero } from '../comoNumero';
import { round2 } from './round2';

/** What one amount of each row adds up to, to the cent. An amount that is no number counts 0. */
export const sumarMontos = <F>(filas: readonly F[], montoDe: (fila: F) => unknown): number =>
  round2(filas.reduce((suma, fila) => suma + comoNumero(montoDe(fila)), 0));
