/*
 * Runs each code through the three lookups, covering numbers, surrounding blanks and values
 * outside the catalogue. 'constructor' guards against a lookup that would find inherited object
 * properties.
 */
import { expect, test } from 'vitest';
import { destinoDe, esFormaDePagoDelCatalogo, etiquetaDe } from './formasDePago';

test.each([
  [' 01 ', 'Efectivo', 'caja', true],
  [11, 'Bitcoin', 'digital', true],
  ['13', 'Al crédito', 'credito', true],
  ['99', 'Otro', 'desconocido', true],
  ['1', '1', 'desconocido', false],
  ['06', '06', 'desconocido', false],
  ['retiro', 'retiro', 'desconocido', false],
  ['constructor', 'constructor', 'desconocido', false],
  ['', 'Sin especificar', 'desconocido', false],
  [null, 'Sin especificar', 'desconocido', false],
])('payment form %j', (codigo, etiqueta, destino, delCatalogo) => {
  // An unknown code is shown as it came; only an empty one gets the fixed wording.
  expect(etiquetaDe(codigo)).toBe(etiqueta);
  expect(destinoDe(codigo)).toBe(destino);
  expect(esFormaDePagoDelCatalogo(codigo)).toBe(delCatalogo);
});
