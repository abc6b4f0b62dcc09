/*
 * Checks where tiempoRestante changes unit: 705 / 30 = 23.5 rounds to 24 months, so 2 years.
 */
import { expect, test } from 'vitest';
import { tiempoRestante } from './tiempoRestante';

test.each([
  [0, 'Vence hoy'],
  [1, '1 día'],
  [44, '44 días'],
  [45, '2 meses'],
  [704, '23 meses'],
  [705, '2 años'],
])('%i days', (dias, texto) => expect(tiempoRestante(dias)).toBe(texto));
