/*
 * Checks `doceHoras` at midnight, noon and evening.
 */
import { expect, test } from 'vitest';
import { doceHoras } from './doceHoras';

// At 0 and 12 the remainder is 0 and must read 12.
test.each([
  [0, 5, '12:05', 'a. m.', 'Son las 12:05 de la mañana'],
  [12, 0, '12:00', 'p. m.', 'Son las 12:00 de la tarde'],
  [21, 30, '9:30', 'p. m.', 'Son las 9:30 de la tarde'],
])('at %i:%i', (h, m, reloj, mitad, dicho) => {
  // Second 7 tests the padding.
  expect(doceHoras(new Date(2026, 11, 26, h, m, 7))).toEqual({
    reloj,
    segundos: '07',
    mitad,
    dicho,
  });
});
