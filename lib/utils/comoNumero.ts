/** The number that a column or a document holds, also as text; 0 when it holds none. */
export function comoNumero(valor: unknown): number {
  const numero = Number(valor);
  return Number.isFinite(numero) ? numero : 0;
}
