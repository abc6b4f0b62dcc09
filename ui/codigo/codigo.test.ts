/*
 * Checks the rules that turn typed, pasted and deleted text into a code and a focus position,
 * without drawing anything.
 */
import { expect, test } from 'vitest';
import { borrarAntesDeCasilla, escribirEnCasilla } from './casillas';
import { soloCodigo } from './entradaDeCodigo';

// Each row gives a name, the code before, the box, the text it now holds, the code after and the
// box to focus. With "39" in box 2 of "123456", the old 3 drops out and 9 stays.
test.each([
  ['the first digit', '', 0, '1', '1', 1],
  ['the last digit', '12345', 5, '6', '123456', 5],
  ['a digit over another', '123456', 2, '9', '129456', 3],
  ['a digit beside another', '123456', 2, '39', '129456', 3],
  ['a digit far beyond the end', '12', 5, '3', '123', 3],
  ['a whole code, pasted with blanks', '', 0, '12 34 56', '123456', 5],
  ['the rest of a code', '12', 2, '3456', '123456', 5],
  ['more than fits', '1', 1, '234567890', '123456', 5],
  ['a letter', '123', 1, 'x', '123', 1],
  ['nothing: later digits close the gap', '123456', 2, '', '12456', 2],
])('%s', (_, codigo, casilla, texto, esperado, foco) => {
  expect(escribirEnCasilla(codigo, casilla, texto, 6)).toEqual({ codigo: esperado, foco });
});

test('the delete key in an empty box goes back one digit', () => {
  expect(borrarAntesDeCasilla('123', 3)).toEqual({ codigo: '12', foco: 2 });
  expect(borrarAntesDeCasilla('', 0)).toEqual({ codigo: '', foco: 0 });
  // Box 5 lies past the end of "12", so only the focus moves.
  expect(borrarAntesDeCasilla('12', 5)).toEqual({ codigo: '12', foco: 4 });
});

test('one field takes the digits of a pasted code', () => {
  expect(soloCodigo(' 12 34-567')).toBe('123456');
});
