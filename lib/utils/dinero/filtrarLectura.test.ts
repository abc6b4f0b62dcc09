/*
 * Checks that later marks vanish while their digits stay, and an unfinished "8." survives.
 */
import { expect, test } from 'vitest';
import { filtrarLectura } from './filtrarLectura';

test.each([
  ['1,5.2', '1.52'],
  ['12a.5', '12.5'],
  ['8.', '8.'],
  ['.', '.'],
])('a reading typed %j stays %j', (texto, queda) => {
  expect(filtrarLectura(texto)).toBe(queda);
});
