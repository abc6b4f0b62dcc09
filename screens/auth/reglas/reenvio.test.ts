/*
 * Pins the resend rules at their edges: fractional, negative, NaN and infinite input, and the
 * change from fixed waits to the time left in the window.
 */
import { expect, test } from 'vitest';
import { comoSeLee, consejoTrasIntentos, esperaAntesDelProximo } from './reenvio';

// From 5 sends on the window counts: 900 - 100.5 leaves 799.5, and after 901 seconds nothing is
// left.
test.each([
  [0, 0, 0],
  [1, 0, 60],
  [2.7, 0, 120],
  [4, 5_000, 300],
  [5, 100.5, 799.5],
  [5, Number.NaN, 900],
  [9, 901, 0],
  [-1, 0, 0],
  [Number.POSITIVE_INFINITY, 0, 0],
])('after %s sends and %s seconds the wait is %s', (envios, transcurridos, espera) => {
  expect(esperaAntesDelProximo(envios, transcurridos)).toBe(espera);
});

// 59.5 rounds up before the format is chosen, so it reads "1:00" and not "60s".
test.each([
  [-3, '0s'],
  [0.2, '1s'],
  [59, '59s'],
  [59.5, '1:00'],
  [65, '1:05'],
  [900, '15:00'],
])('%s seconds read %s', (segundos, texto) => {
  expect(comoSeLee(segundos)).toBe(texto);
});

test('advice grows firmer with every send', () => {
  expect([0, 1, 2, 3, 4, 5, 8].map(consejoTrasIntentos)).toEqual([
    'esperar',
    'esperar',
    'revisar_spam',
    'probar_otra_direccion',
    'probar_otra_direccion',
    'pedir_ayuda',
    'pedir_ayuda',
  ]);
});
