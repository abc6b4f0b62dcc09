/**
 * Dollars to the cent, halves up. The product is a double and stays one: 1.005 lies below the half
 * cent and gives 1.00. The `+ 0` turns the -0 of a tiny negative amount into 0.
 */
export const round2 = (monto: number): number => Math.round(monto * 100) / 100 + 0;
