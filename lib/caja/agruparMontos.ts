import { sumarMontos } from '../utils/dinero/sumarMontos';

/** Largest first; equal amounts keep their order. */
export const deMayorAMenor = <L extends { monto: number }>(lineas: readonly L[]): L[] =>
  [...lineas].sort((una, otra) => otra.monto - una.monto);

/** One line for each key, with its first row, its sum and its count; the largest first. */
export function agruparMontos<F extends { monto: number }>(
  filas: readonly F[],
  claveDe: (fila: F) => string,
): { primera: F; monto: number; cuantas: number }[] {
  const grupos = new Map<string, F[]>();
  for (const fila of filas) {
    const clave = claveDe(fila);
    if (!grupos.get(clave)?.push(fila)) grupos.set(clave, [fila]);
  }
  return deMayorAMenor(
    [...grupos.values()].map((grupo) => ({
      primera: grupo[0]!,
      monto: sumarMontos(grupo, ({ monto }) => monto),
      cuantas: grupo.length,
    })),
  );
}
