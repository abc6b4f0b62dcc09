import { describe, expect, test } from 'vitest';
import { filtrarMonto, leerMonto } from './filtrarMonto';
import { formatCurrency } from './formatCurrency';
import { parseAmount, sanitizeAmountInput } from './parseAmount';

test.each([
  ['$1,234.56', 1234.56],
  ['1.234,56', 1234.56],
  ['1.234.567,89', 1234567.89],
  ['12,5', 12.5],
  ['$ 3,75', 3.75],
  ['1,500', 1500],
  ['12,345,678', 12345678],
  ['12,', 12],
  [' 7 ', 7],
  ['-4.5', -4.5],
  ['12abc', 12],
  ['abc', 0],
  ['Infinity', 0],
  ['', 0],
  [null, 0],
  [Number.NaN, 0],
])('reads %j as %d', (valor, esperado) => {
  expect(parseAmount(valor)).toBe(esperado);
});

test.each([
  ['12.345', '12.34'],
  ['1.2.3', '1.23'],
  ['$ 1,5', '1.5'],
  ['1,234.5678', '1234.56'],
  ['-4.5', '4.5'],
  ['abc', ''],
])('cleans %j to %j', (texto, esperado) => {
  expect(sanitizeAmountInput(texto)).toBe(esperado);
});

describe('an amount field', () => {
  /** "⌫" is a backspace. */
  const teclear = (teclas: string, campo = '') =>
    Array.from(teclas).reduce(
      (antes, tecla) => filtrarMonto(tecla === '⌫' ? antes.slice(0, -1) : antes + tecla, antes),
      campo,
    );

  test.each([
    ['1234.56', '1,234.56', 1234.56],
    ['1,234.56', '1,234.56', 1234.56],
    ['1,234,567.89', '1,234,567.89', 1234567.89],
    ['1234⌫', '123', 123],
    ['1,234⌫', '123', 123],
    ['1234567⌫⌫', '12,345', 12345],
    ['1234.5⌫⌫⌫', '123', 123],
    ['12,50', '12,50', 12.5],
    ['1234,50', '1234,50', 1234.5],
    ['0,505', '0.50', 0.5],
    ['12.345', '12.34', 12.34],
    ['12.5,', '12.5', 12.5],
    ['12,5.', '12,5', 12.5],
    ['.5', '.5', 0.5],
    ['-$5', '5', 5],
    ['abc', '', null],
  ])('typed %s keeps %j', (teclas, campo, monto) => {
    expect(teclear(teclas)).toBe(campo);
    expect(leerMonto(campo)).toBe(monto);
    expect(parseAmount(campo)).toBe(monto ?? 0);
  });

  test.each([
    ['', '1.234,56', '1,234.56'],
    ['12,5', '12,500.00', '12,500.00'],
    ['1,234', '12,50', '12,50'],
    ['1,234.56', '$ 99.90', '99.90'],
  ])('over %j, %j is pasted', (antes, pegado, campo) => {
    expect(filtrarMonto(pegado, antes)).toBe(campo);
  });

  test('a digit put in or taken out anywhere leaves the others in place', () => {
    expect(filtrarMonto('1,9234.56', '1,234.56')).toBe('19,234.56');
    expect(filtrarMonto(',234.56', '1,234.56')).toBe('234.56');
    expect(filtrarMonto('1,2.56', '1,234.56')).toBe('12.56');
  });

  test('whatever amount is typed, with or without its commas, is the one read', () => {
    for (let centavos = 1; centavos < 1e11; centavos = Math.ceil(centavos * 1.37)) {
      const monto = centavos / 100;
      expect(leerMonto(teclear(monto.toFixed(2)))).toBe(monto);
      expect(leerMonto(teclear(formatCurrency(monto)))).toBe(monto);
    }
  });
});

test.each([
  ['1,000', 1000],
  ['1.000.000', 1000000],
  ['1 234', 1234],
  ['5.', 5],
  ['', null],
  ['.', null],
  ['-5', null],
  ['$5', null],
])('an amount stored or typed elsewhere, %j, reads %j', (texto, monto) => {
  expect(leerMonto(texto)).toBe(monto);
});

test.each([
  [1234.5, '$1,234.50'],
  [0, '$0.00'],
  [-3, '$-3.00'],
  [1234567.891, '$1,234,567.89'],
  [1.115, '$1.12'],
  [-1.005, '$-1.01'],
  [999.995, '$1,000.00'],
  [1e-7, '$0.00'],
])('%d is written %s', (monto, texto) => {
  expect(formatCurrency(monto)).toBe(texto);
});
