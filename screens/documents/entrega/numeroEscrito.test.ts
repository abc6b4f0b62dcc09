/*
 * Checks the number field's formatting while typing and deleting, how stored numbers are shown and
 * judged, and which numbers are offered for each document type.
 */
import { expect, test } from 'vitest';
import {
  errorDelNumero,
  numeroEscrito,
  numeroGuardado,
  telefonoDelReceptor,
} from './numeroEscrito';

test('a number typed and deleted key by key', () => {
  // Each key is added to the text already formatted, as the field does it. The last three of the
  // eleven digits are cut off.
  const teclas = [...'71234567890'].reduce(
    (texto, tecla) => numeroEscrito(texto, texto + tecla),
    '',
  );
  expect(teclas).toBe('7123-4567');
  let texto = teclas;
  // Eight deletions empty nine characters because the fifth, which removes the dash, takes the 3
  // with it: "7123-" becomes "712".
  for (let i = 0; i < 8; i++) texto = numeroEscrito(texto, texto.slice(0, -1));
  expect(texto).toBe('');
});

test.each([
  ['+503 7123-4567', '7123-4567', null],
  ['5031234', '', 'El número debe tener 8 dígitos'],
  ['+1 202 555 0143', '', 'El número debe tener 8 dígitos'],
  ['81234567', '8123-4567', 'El número debe comenzar con 2, 6 o 7'],
])('the stored number %s shows as %s', (guardado, escrito, error) => {
  expect(numeroGuardado(guardado)).toBe(escrito);
  expect(errorDelNumero(escrito)).toBe(error);
});

// For type 11 a bare local number is not offered, since its digits lack the 503 that
// `numeroDeWhatsApp` puts in front.
test.each([
  ['11', '7123-4567', ''],
  ['11', '+503 7123-4567', '7123-4567'],
  ['03', '7123-4567', '7123-4567'],
])('of a document "%s" the number %s is offered as "%s"', (tipo, guardado, escrito) => {
  expect(numeroGuardado(telefonoDelReceptor(tipo, guardado))).toBe(escrito);
});
