import { parseAmount, sanitizeAmountInput } from './parseAmount';
import { round2 } from './round2';

const AGRUPADO = /^\d{1,3}(,\d{3})+(\.\d*)?$/;

/** "12," or "12,5": the comma may be a decimal one, or the next digit makes it a thousands mark. */
const COMA_SIN_DECIDIR = /^\d*[1-9]\d*,\d{0,2}$/;

/**
 * The text an amount field keeps after a change: "1,234.56", grouped while it grows.
 * `anterior` is the text it held before, which tells the field's own commas from a typed one:
 * "1,23" is 1.23 when typed, and 123 when it is what a backspace left of "1,234".
 */
export function filtrarMonto(texto: string, anterior: string): string {
  const comun = Math.min(texto.length, anterior.length);
  let inicio = 0;
  while (inicio < comun && texto[inicio] === anterior[inicio]) inicio++;
  let fin = 0;
  while (fin < comun - inicio && texto.at(-1 - fin) === anterior.at(-1 - fin)) fin++;

  const delCampo = [texto.slice(0, inicio), texto.slice(texto.length - fin)];
  const [antes = '', despues = ''] = AGRUPADO.test(anterior)
    ? delCampo.map((parte) => parte.replaceAll(',', ''))
    : delCampo;
  const nuevo = texto.slice(inicio, texto.length - fin);

  // One decimal mark is enough: a second one, typed by mistake, must not move the first.
  const sobra = /^[.,]$/.test(nuevo) && /[.,]/.test(antes + despues);
  const escrito = `${antes}${sobra ? '' : nuevo}${despues}`.replace(/[^0-9.,]/g, '');
  if (COMA_SIN_DECIDIR.test(escrito)) return escrito;

  // Nothing but zeros before the comma: no thousands begin like that.
  const monto = sanitizeAmountInput(escrito.replace(/^(0*),(?=\d*$)/, '$1.'));
  return monto.replace(/^\d+/, (entero) => entero.replace(/\B(?=(\d{3})+$)/g, ','));
}

/** What an amount field holds, in dollars to the cent; null when that is no amount. */
export function leerMonto(texto: string | null | undefined): number | null {
  const escrito = (texto ?? '').replace(/\s/g, '');
  if (!/^[.,]*\d[\d.,]*$/.test(escrito)) return null;
  const soloPuntosDeMiles = !escrito.includes(',') && escrito.split('.').length > 2;
  return round2(parseAmount(soloPuntosDeMiles ? escrito.replaceAll('.', '') : escrito));
}
