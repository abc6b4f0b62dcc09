/** Moves the point in the number as it is written, where 1.115 has a half cent to round. */
function correrElPunto(numero: number, lugares: number): number {
  const [cifras, exponente = 0] = String(numero).split('e');
  return Number(`${cifras}e${Number(exponente) + lugares}`);
}

/**
 * "1,234.50", halves away from zero. Written by hand: the platform's number format takes a tenth of a
 * second to load on a phone, just when the first amount should show.
 */
export function formatNumber(numero: number, decimales = 2): string {
  const entero = Math.round(correrElPunto(Math.abs(numero), decimales));
  const [unidades = '', resto] = correrElPunto(entero, -decimales).toFixed(decimales).split('.');
  const signo = numero < 0 || Object.is(numero, -0) ? '-' : '';
  const agrupado = signo + unidades.replace(/\B(?=(\d{3})+$)/g, ',');
  return resto === undefined ? agrupado : `${agrupado}.${resto}`;
}

/** "$1,234.50"; a negative amount reads "$-3.00". */
export const formatCurrency = (monto: number): string => `$${formatNumber(monto)}`;

/** What is taken off: "−$3.00", and "$0.00" where there is nothing to take. */
export const comoResta = (monto: number): string => `${monto ? '−' : ''}${formatCurrency(monto)}`;
