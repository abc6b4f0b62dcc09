import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/**
 * A code written in boxes of one digit each is one text without gaps: box `i` shows its character
 * `i`. Each rule answers the new code and the box that takes the focus.
 */
interface Escrito {
  codigo: string;
  foco: number;
}

/** `texto` is what box `i` holds after typing, pasting or autofill. */
export function escribirEnCasilla(
  codigo: string,
  i: number,
  texto: string,
  largo: number,
): Escrito {
  if (texto === '') return { codigo: codigo.slice(0, i) + codigo.slice(i + 1), foco: i };
  const actual = codigo[i] ?? '';
  let digitos = soloDigitos(texto);
  // A digit typed beside the one that stood there takes its place.
  if (actual && digitos.length === 2) digitos = digitos.replace(actual, '');
  if (!digitos) return { codigo, foco: i };
  const antes = codigo.slice(0, i);
  const nuevo = digitos.length > 1 ? antes + digitos : antes + digitos + codigo.slice(i + 1);
  const escritos = antes.length + digitos.length;
  return { codigo: nuevo.slice(0, largo), foco: Math.min(escritos, largo - 1) };
}

/** The delete key in an empty box takes the digit before it. */
export function borrarAntesDeCasilla(codigo: string, i: number): Escrito {
  return { codigo: codigo.slice(0, Math.max(0, i - 1)), foco: Math.max(0, i - 1) };
}
