/** The trimmed text, or null when nothing is left of it. */
export const textoONull = (valor: unknown): string | null =>
  (typeof valor === 'string' && valor.trim()) || null;
