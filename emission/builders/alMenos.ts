/** The trimmed text, or the default when it is shorter than the schema admits. */
export const alMenos = (
  minimo: number,
  texto: string | null | undefined,
  porDefecto: string,
): string => {
  const limpio = texto?.trim() ?? '';
  return limpio.length < minimo ? porDefecto : limpio;
};
