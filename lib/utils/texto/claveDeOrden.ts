import { sinTildes } from './buscarTexto';

/**
 * What names are sorted by, with a plain `<`: capitals and accents don't count and ñ follows n. A
 * phone's collator takes half a second for two thousand names.
 */
export const claveDeOrden = (texto: string | null | undefined): string =>
  sinTildes((texto ?? '').replace(/ñ/gi, 'n\uffff'));

/** A copy of the list in the order of its names; equal names keep theirs. */
export function porNombre<T extends { name: string }>(lista: readonly T[]): T[] {
  return lista
    .map((fila) => ({ fila, clave: claveDeOrden(fila.name) }))
    .sort((a, b) => (a.clave < b.clave ? -1 : a.clave > b.clave ? 1 : 0))
    .map(({ fila }) => fila);
}
