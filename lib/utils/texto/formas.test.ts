/*
 * Checks the forms that phones, identity numbers and long texts take in fields and in storage. The
 * masks work from the digits alone, so typed hyphens are dropped and set anew.
 */
import { expect, test } from 'vitest';
import { formatDUI, formatoDeNit, nitConGuiones } from './mascaras';
import { normalizePhone } from './normalizePhone';
import { reparoDelTexto } from './reparoDelTexto';

// From 11 digits on, a leading 503 is the country code and the rest is cut to 8 digits. Up to 8
// digits get +503 in front, even when too few; other lengths keep their own digits.
test.each([
  ['7000-1234', '+50370001234'],
  ['503 7000-1234', '+50370001234'],
  ['+503 7000 1234 99', '+50370001234'],
  ['123', '+503123'],
  ['123456789', '+123456789'],
  ['+1 (305) 555-0199', '+13055550199'],
  ['', ''],
  [' - ', ''],
])('phone %j is stored as %j', (texto, esperado) => {
  expect(normalizePhone(texto)).toBe(esperado);
});

test('a DUI and a NIT while they are typed', () => {
  expect(formatDUI('1234567-')).toBe('1234567');
  expect(formatDUI('1234567890')).toBe('12345678-9');
  expect(formatoDeNit('0614010190')).toBe('0614010190');
  expect(formatoDeNit('06140101901')).toBe('0614-010190-1');
  expect(formatoDeNit('0614-010190-101-39')).toBe('0614-010190-101-3');
});

test('a stored identity number gets its dashes back', () => {
  expect(nitConGuiones('06140101901013')).toBe('0614-010190-101-3');
  expect(nitConGuiones('123456789')).toBe('12345678-9');
  expect(nitConGuiones(' 12345 ')).toBe('12345');
  expect(nitConGuiones(null)).toBe('');
});

test('a field says of a text what the backend would', () => {
  for (const [signo, octetos] of [
    ['a', 1],
    ['ñ', 2],
    ['€', 3],
    ['🥖', 4],
  ] as const) {
    // The longest text that fits: for "€", 1666 signs take 4998 octets, and one more makes 5001.
    const cabe = signo.repeat(Math.floor(5000 / octetos));
    expect([reparoDelTexto(cabe), reparoDelTexto(cabe + signo)]).toEqual([
      undefined,
      'Ese texto es demasiado largo.',
    ]);
  }
});
