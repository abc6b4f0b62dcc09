/** Whole cents, held as a number. */
export type Centavos = number;

export const aCentavos = (dolares: number): Centavos => Math.round(dolares * 100) + 0;

export const aDolares = (centavos: Centavos): number => centavos / 100;

/** `centavos × parte / total` to the cent: (neto, 13, 100) is the VAT of a net amount. */
export const proporcion = (centavos: Centavos, parte: number, total: number): Centavos =>
  Math.round((centavos * parte) / total) + 0;
