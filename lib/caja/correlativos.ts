import { FORMA_NUMERO_CONTROL } from '../fiscal/documentos/codigosDelDte';
import { comoNumero } from '../utils/comoNumero';

/** The values that can be a document's number, as whole numbers; repeats stay. */
export const correlativosDe = (valores: readonly unknown[]): number[] =>
  valores
    .map(comoNumero)
    .filter((numero) => numero > 0)
    .map(Math.floor);

/** Consecutive numbers, and how often each was used. */
export type TramoDeNumeros = [primero: number, ultimo: number, veces: number];

/** The numbers of some runs one by one, each as often as it was used. */
export const desplegar = (tramos: readonly TramoDeNumeros[]): number[] =>
  tramos.flatMap(([primero, ultimo, veces]) =>
    Array.from(
      { length: (ultimo - primero + 1) * veces },
      (_, i) => primero + Math.floor(i / veces),
    ),
  );

/** Each number once, ascending. */
export const enOrden = (numeros: readonly number[]): number[] =>
  [...new Set(numeros)].sort((uno, otro) => uno - otro);

/** The numbers from `desde` to `hasta` that were not used, at most `tope` of them. */
export function faltantes(
  usados: readonly number[],
  desde: number,
  hasta: number,
  tope = Number.POSITIVE_INFINITY,
): number[] {
  const estan = new Set(usados);
  const faltan: number[] = [];
  // Beyond the safe integers adding one no longer moves a number.
  const ultimo = Math.min(hasta, Number.MAX_SAFE_INTEGER);
  for (let numero = desde; numero <= ultimo && faltan.length < tope; numero += 1)
    if (!estan.has(numero)) faltan.push(numero);
  return faltan;
}

/** "1–3, 7" */
export function comprimirRangos(numeros: readonly unknown[]): string {
  const tramos: [primero: number, ultimo: number][] = [];
  for (const numero of enOrden(numeros.filter((uno): uno is number => Number.isFinite(uno)))) {
    const tramo = tramos.at(-1);
    if (tramo?.[1] === numero - 1) tramo[1] = numero;
    else tramos.push([numero, numero]);
  }
  return tramos.map(([de, a]) => (de === a ? de : `${de}–${a}`)).join(', ');
}

/** The correlative of a stored control number; null when the text is none. */
export function correlativoDe(numeroDeControl: string | null | undefined): number | null {
  const cifras = FORMA_NUMERO_CONTROL.exec((numeroDeControl ?? '').trim())?.[3];
  return cifras ? Number(cifras) : null;
}
