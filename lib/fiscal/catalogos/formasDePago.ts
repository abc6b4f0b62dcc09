/** Where the money of a sale lands. */
export type DestinoDelDinero = 'caja' | 'banco' | 'digital' | 'credito' | 'desconocido';

export interface FormaDePago {
  label: string;
  destino: DestinoDelDinero;
}

/**
 * Codes keep their leading zero and must be unique, since the map below holds one entry for each.
 * '02' and '03' share label and destination.
 */
const FILAS: readonly [codigo: string, label: string, destino: DestinoDelDinero][] = [
  ['01', 'Efectivo', 'caja'],
  ['02', 'Tarjeta', 'banco'],
  ['03', 'Tarjeta', 'banco'],
  ['04', 'Cheque', 'banco'],
  ['05', 'Transferencia', 'banco'],
  ['08', 'Dinero electrónico', 'digital'],
  ['09', 'Monedero electrónico', 'digital'],
  ['11', 'Bitcoin', 'digital'],
  ['12', 'Criptomoneda', 'digital'],
  ['13', 'Al crédito', 'credito'],
  ['14', 'Giro bancario', 'banco'],
  ['99', 'Otro', 'desconocido'],
];

/** The authority's catalogue CAT-017, in its order. */
export const FORMAS_DE_PAGO: ReadonlyMap<string, FormaDePago> = new Map(
  FILAS.map(([codigo, label, destino]) => [codigo, { label, destino }]),
);

/** As it comes from a row, a draft or a document. */
type Codigo = string | number | null | undefined;

/**
 * Makes numbers and text comparable: 11 becomes '11' and matches, but 1 becomes '1', which isn't
 * '01'.
 */
const limpio = (codigo: Codigo): string => String(codigo ?? '').trim();

export const destinoDe = (codigo: Codigo): DestinoDelDinero =>
  FORMAS_DE_PAGO.get(limpio(codigo))?.destino ?? 'desconocido';

/**
 * `||` rather than `??` on the right, because a missing code has already become an empty string.
 */
export const etiquetaDe = (codigo: Codigo): string =>
  FORMAS_DE_PAGO.get(limpio(codigo))?.label ?? (limpio(codigo) || 'Sin especificar');

/**
 * Tells '99' from an unknown code, as `destinoDe` gives 'desconocido' for both.
 */
export const esFormaDePagoDelCatalogo = (codigo: Codigo): boolean =>
  FORMAS_DE_PAGO.has(limpio(codigo));
