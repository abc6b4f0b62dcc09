/*
 * Checks where the cursor lands once the field has regrouped its thousands.
 */
import { expect, test } from 'vitest';
import { cursorDelMonto } from './cursorDelMonto';
import { filtrarMonto } from './filtrarMonto';

/** "|" is the cursor. */
test.each([
  ['2|50', '9', '2,9|50'],
  ['1|,250', '9', '19|,250'],
  ['12|,345', '9', '129|,345'],
  ['123|,456.78', '9', '1,239|,456.78'],
  ['250|', '9', '2,509|'],
  ['1,2|34', '⌫', '1|34'],
  ['12,3|45.00', '⌫', '1,2|45.00'],
])('in %s the key %s gives %s', (campo, tecla, esperado) => {
  const [antes = '', despues = ''] = campo.split('|');
  const anterior = antes + despues;
  // The raw text is what the browser would hold before the field tidies it: deleting the 2 of
  // "1,234" leaves "1,34", which is filtered to "134" with the cursor still before "34".
  const escrito = (tecla === '⌫' ? antes.slice(0, -1) : antes + tecla) + despues;
  const nuevo = filtrarMonto(escrito, anterior);
  const cursor = cursorDelMonto(anterior, escrito, nuevo);
  expect(`${nuevo.slice(0, cursor)}|${nuevo.slice(cursor)}`).toBe(esperado);
});
