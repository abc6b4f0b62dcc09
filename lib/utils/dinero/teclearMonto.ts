import { cursorDelMonto } from './cursorDelMonto';
import { filtrarMonto } from './filtrarMonto';

/** An amount field while somebody types in it. */
export interface MontoEnCurso {
  texto: string;
  /** Decimals typed after the second, which the field does not keep. */
  cortado?: string;
  /** Where the cursor has to go; left out, it stays where the typing put it. */
  cursor?: number;
}

const PUNTO_DE_MILES = /^[1-9]\d{0,2}\.\d{3}$/;

/**
 * What becomes of the field when its text changes to `escrito`. Where no amount reaches a thousand
 * (`sinMiles`), a comma is always the decimal mark.
 */
export function teclearMonto(
  { texto: anterior, cortado = '' }: MontoEnCurso,
  escrito: string,
  sinMiles = false,
): MontoEnCurso {
  const alFinal = escrito.startsWith(anterior) ? escrito.slice(anterior.length) : '';
  const entero = anterior + cortado;
  // A second mark tells that the point of "1.250" was one of thousands.
  if (!sinMiles && /^[.,]$/.test(alFinal) && PUNTO_DE_MILES.test(entero)) {
    const texto = filtrarMonto(entero.replace('.', '') + alFinal.replace('.', ''), '');
    return { texto, cursor: texto.length };
  }
  const conPunto = sinMiles && /^\d*,\d*$/.test(escrito) && !anterior.includes(',');
  const texto = filtrarMonto(conPunto ? escrito.replace(',', '.') : escrito, anterior);
  return {
    texto,
    cortado: texto === anterior && /^\d+$/.test(alFinal) ? cortado + alFinal : '',
    cursor: texto === escrito ? undefined : cursorDelMonto(anterior, escrito, texto),
  };
}
