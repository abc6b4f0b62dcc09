/**
 * "1,234.50". Written by hand: the platform's number format takes a tenth of a second to load on a
 * phone, just when the first amount should show.
 */
export function formatNumber(numero: number, decimales = 2): string {
  const [entero = '', resto] = numero.toFixed(decimales).split('.');
  const agrupado = entero.replace(/\B(?=(\d{3})+$)/g, ',');
  return resto === undefined ? agrupado : `${agrupado}.${resto}`;
}

/** "$1,234.50"; a negative amount reads "$-3.00". */
export const formatCurrency = (monto: number): string => `$${formatNumber(monto)}`;
