/** Leaves at most one mark, the decimal point: thousands marks go, a decimal comma becomes a point. */
function conPuntoDecimal(texto: string): string {
  const coma = texto.lastIndexOf(',');
  const punto = texto.lastIndexOf('.');
  if (coma < 0) return texto;
  if (punto > coma) return texto.replaceAll(',', '');
  if (punto >= 0) return texto.replaceAll('.', '').replace(',', '.');
  const esDecimal = texto.indexOf(',') === coma && texto.length - coma <= 3;
  return esDecimal ? texto.replace(',', '.') : texto.replaceAll(',', '');
}

/** The amount a person typed or a column holds; 0 when there is none. */
export function parseAmount(valor: unknown): number {
  if (typeof valor === 'number') return Number.isNaN(valor) ? 0 : valor;
  const texto = String(valor ?? '').replace(/[$\s]/g, '');
  const monto = Number.parseFloat(conPuntoDecimal(texto));
  return Number.isFinite(monto) ? monto : 0;
}

/** A text cut down to an amount: digits, a point and two decimals (cut, not rounded). */
export function sanitizeAmountInput(texto: string): string {
  const [entero = '', ...resto] = conPuntoDecimal(texto.replace(/[^0-9.,]/g, '')).split('.');
  return resto.length > 0 ? `${entero}.${resto.join('').slice(0, 2)}` : entero;
}
