/*
 * Fixes the exact results of the helpers that turn a name into initials or a tint, and an amount
 * into two texts.
 */
import { expect, test } from 'vitest';
import { inicialesDe, partirMonto, tinteDe } from './tokens';

test.each([
  [undefined, '·'],
  ['   ', '·'],
  ['mesa', 'ME'],
  ['m', 'M'],
  ['mesa verde', 'MV'],
  ['Agua Dulce Norte', 'AN'],
  ['agua dulce del norte', 'AD'],
  ['🌮 Taquería', '🌮T'],
  ['🇸🇻👨‍🍳 pupusas', '🇸🇻P'],
  ['👨‍🍳🌮🌮', '👨‍🍳🌮'],
])('initials of %s', (nombre, iniciales) => {
  expect(inicialesDe(nombre)).toBe(iniciales);
});

// The tint comes from a hash: "a" is 97, and 97 % 7 = 6 picks the seventh tint, so reordering that
// list breaks these cases.
test.each([
  ['abc', 'naranja'],
  ['  ABC ', 'naranja'],
  ['a', 'amarillo'],
  [undefined, 'neutro'],
  [' Consumidor FINAL ', 'neutro'],
  ['CLIENTE', 'neutro'],
])('tint of %s', (nombre, tinte) => {
  expect(tinteDe(nombre)).toBe(tinte);
});

// `toFixed` rounds the stored binary value: 2.675 is held slightly below and gives .67, while
// 0.125 is an exact tie and goes up. The sign is read before rounding, so -0.004 keeps it.
test.each([
  [1234.5, '1,234', '.50'],
  [-1234.5, '-1,234', '.50'],
  [1234567.891, '1,234,567', '.89'],
  [Number.NaN, '0', '.00'],
  [Number.POSITIVE_INFINITY, '0', '.00'],
  [999.995, '1,000', '.00'],
  [2.675, '2', '.67'],
  [0.125, '0', '.13'],
  [-0.004, '-0', '.00'],
])('parts of %d', (monto, entero, decimales) => {
  expect(partirMonto(monto)).toEqual({ entero, decimales });
});
