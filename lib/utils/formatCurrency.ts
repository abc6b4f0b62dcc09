/** Making a number format is slow on a phone, and lists write hundreds of amounts. */
const formatos = new Map<number, Intl.NumberFormat>();

/** "1,234.50" */
export function formatNumber(numero: number, decimales = 2): string {
  let formato = formatos.get(decimales);
  if (!formato) {
    formato = new Intl.NumberFormat('en-US', {
      minimumFractionDigits: decimales,
      maximumFractionDigits: decimales,
    });
    formatos.set(decimales, formato);
  }
  return formato.format(numero);
}

/** "$1,234.50"; a negative amount reads "$-3.00". */
export const formatCurrency = (monto: number): string => `$${formatNumber(monto)}`;
