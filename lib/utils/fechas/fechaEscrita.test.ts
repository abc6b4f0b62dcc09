/*
 * Checks typed dates from bare keys to stored day and back.
 */
import { expect, test } from 'vitest';
import { escribirFecha, formatoDeFecha, leerFecha } from './fechaEscrita';

// A two-digit year lands in the 2000s, so 75 is 2075. Formatting accepts 31/02, and reading then
// refuses it.
test.each([
  ['31012026', '31/01/2026', '2026-01-31'],
  ['310175', '31/01/75', '2075-01-31'],
  ['29-02-2028', '29/02/2028', '2028-02-29'],
  ['31022026', '31/02/2026', null],
  ['1203', '12/03', null],
  ['120320', '12/03/20', '2020-03-12'],
  ['1203202', '12/03/202', null],
])('%s is typed as %s', (teclas, escrita, dia) => {
  expect(formatoDeFecha(teclas)).toBe(escrita);
  expect(leerFecha(escrita)).toBe(dia);
});

test('a stored day is shown as it was typed', () => {
  expect(escribirFecha('2026-01-31')).toBe('31/01/2026');
  expect(escribirFecha(null)).toBe('');
});
