/**
 * Keeps only the digits 0 to 9; null and undefined give "".
 */
export const soloDigitos = (texto: string | null | undefined): string =>
  (texto ?? '').replace(/[^0-9]/g, '');
