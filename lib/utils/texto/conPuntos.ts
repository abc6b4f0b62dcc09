/** The parts that are there, "Factura · N.º 12 · 5 mar". */
export const conPuntos = (...partes: (string | false | null | undefined)[]): string =>
  partes.filter(Boolean).join(' · ');
