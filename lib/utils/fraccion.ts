/** A share of a whole, held between 0 and 1; 0 for what is no number. */
export const fraccion = (n: number): number =>
  Number.isFinite(n) ? Math.min(1, Math.max(0, n)) : 0;
