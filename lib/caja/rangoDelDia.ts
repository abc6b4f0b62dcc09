/*
 * Finds the first and last number a day used and words the gaps between them. `rangoDelDia` does
 * the counting, and `avisoDelRango` turns its answer into a notice, or null when nothing is
 * missing.
 */
import { correlativosDe, enOrden, faltantes } from './correlativos';

/** Two far-apart series on one day leave more gaps than anybody reads. */
const HUECOS_LISTADOS = 1_000;
const HUECOS_DICHOS = 5;

export interface RangoDelDia {
  desde: number | null;
  hasta: number | null;
  emitidos: number;
  abarcados: number;
  /** The first of them; there are `abarcados - emitidos` in all. */
  huecos: number[];
}

export function rangoDelDia(numeros: readonly unknown[]): RangoDelDia {
  const usados = enOrden(correlativosDe(numeros));
  const [desde, hasta] = [usados[0], usados.at(-1)];
  if (desde === undefined || hasta === undefined)
    return { desde: null, hasta: null, emitidos: 0, abarcados: 0, huecos: [] };
  return {
    desde,
    hasta,
    emitidos: usados.length,
    abarcados: hasta - desde + 1,
    huecos: faltantes(usados, desde, hasta, HUECOS_LISTADOS),
  };
}

export function avisoDelRango({ emitidos, abarcados, huecos }: RangoDelDia): string | null {
  const faltan = abarcados - emitidos;
  if (faltan === 0) return null;
  if (faltan === 1)
    return `Falta el documento N° ${huecos[0]} dentro del rango. Revisa si se anuló o si el correlativo se perdió.`;
  // Counted from `faltan`, as `huecos` may be cut short. With 1, 2 and 9 used, 9 are spanned and 6
  // missing: the text names 3, 4, 5, 6, 7 and adds "y 1 más".
  const otros = faltan > HUECOS_DICHOS ? ` y ${faltan - HUECOS_DICHOS} más` : '';
  const cuales = huecos.slice(0, HUECOS_DICHOS).join(', ') + otros;
  return `Faltan ${faltan} documentos dentro del rango (${cuales}). Al MH se le declara el rango completo.`;
}
