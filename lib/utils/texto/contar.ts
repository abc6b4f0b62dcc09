/** "1 venta", "3 ventas". */
export const contar = (n: number, uno: string, varios: string): string =>
  `${n} ${n === 1 ? uno : varios}`;
