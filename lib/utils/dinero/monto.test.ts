/*
 * Checks how amounts are read, cleaned, typed and written. The field tests feed keys through
 * `teclearMonto`, carrying its whole state from one key to the next, and then read the kept text
 * with both readers. The same marks can mean thousands or decimals, so many rows differ only in
 * what follows a mark.
 */
import { describe, expect, test } from 'vitest';
import { filtrarMonto, leerMonto } from './filtrarMonto';
import { formatCurrency, formatNumber } from './formatCurrency';
import { parseAmount, sanitizeAmountInput } from './parseAmount';
import { type MontoEnCurso, teclearMonto } from './teclearMonto';

// A lone comma is decimal with at most two digits behind it, so "12,5" is 12.5 but "1,500" is
// 1500. With both marks present, the later one is the decimal.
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
  /** Each key at the cursor, where the field left it; "⌫" is a backspace. */
  const teclear = (teclas: string, sinMiles = false) => {
    // The state must pass on whole: `cortado` keeps digits the text no longer shows, and a later
    // mark may need them.
    let campo: MontoEnCurso = { texto: '' };
    let cursor = 0;
    for (const tecla of teclas) {
      const antes =
        tecla === '⌫' ? campo.texto.slice(0, cursor - 1) : campo.texto.slice(0, cursor) + tecla;
      campo = teclearMonto(campo, antes + campo.texto.slice(cursor), sinMiles);
      // No cursor is returned when the text stayed as typed; it then sits right behind the edit,
      // at the length of `antes`.
      cursor = campo.cursor ?? antes.length;
    }
    return campo.texto;
  };

  // In "1.250.000" the field shows "1.25" and holds back the 0. The second point proves the first
  // was a thousands mark, so the text becomes "1,250" and grows from there.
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
    ['1.250,50', '1250,50', 1250.5],
    ['1.250.000', '1,250,000', 1250000],
    ['1.2507,5', '1.25', 1.25],
    ['1250,x50', '1250,50', 1250.5],
    ['12,5.', '12,5', 12.5],
    ['.5', '.5', 0.5],
    ['-$5', '5', 5],
    ['abc', '', null],
  ])('typed %s keeps %j', (teclas, campo, monto) => {
    expect(teclear(teclas)).toBe(campo);
    expect(leerMonto(campo)).toBe(monto);
    expect(parseAmount(campo)).toBe(monto ?? 0);
  });

  // Marks that arrive with a paste count as the person's own, so "12,50" over "1,234" keeps its
  // comma undecided instead of losing it.
  test.each([
    ['', '1.234,56', '1,234.56'],
    ['12,5', '12,500.00', '12,500.00'],
    ['1,234', '12,50', '12,50'],
    ['1,234.56', '$ 99.90', '99.90'],
  ])('over %j, %j is pasted', (antes, pegado, campo) => {
    expect(filtrarMonto(pegado, antes)).toBe(campo);
  });

  // The old text was grouped, so its commas are dropped on both sides of the edit and set anew:
  // "1,9234.56" passes through "19234.56".
  test('a digit put in or taken out anywhere leaves the others in place', () => {
    expect(filtrarMonto('1,9234.56', '1,234.56')).toBe('19,234.56');
    expect(filtrarMonto(',234.56', '1,234.56')).toBe('234.56');
    expect(filtrarMonto('1,2.56', '1,234.56')).toBe('12.56');
  });

  test('whatever amount is typed, with the marks of either habit, is the one read', () => {
    // Steps of about two percent cover every size up to a billion dollars in few rounds;
    // `Math.ceil` keeps small values moving, as 1 becomes 2.
    for (let centavos = 1; centavos < 1e11; centavos = Math.ceil(centavos * 1.02)) {
      const monto = centavos / 100;
      const llano = monto.toFixed(2);
      const agrupado = formatNumber(monto);
      const alReves = agrupado.replace(/[.,]/g, (marca) => (marca === '.' ? ',' : '.'));
      // The typed text is put on both sides so that a failure shows which spelling broke.
      for (const escrito of [llano, llano.replace('.', ','), agrupado, alReves])
        expect(`${escrito}: ${leerMonto(teclear(escrito))}`).toBe(`${escrito}: ${monto}`);
    }
  });

  // Without the flag, the final comma of "2.505," would turn the amount into 2505.
  test('where no amount reaches a thousand, a comma is the decimal mark', () => {
    expect(teclear('2,505', true)).toBe('2.50');
    expect(teclear('2.505,', true)).toBe('2.50');
  });
});

// Stricter than `parseAmount`: a sign or a currency symbol gives null, which keeps "no amount"
// apart from a real 0.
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

// 1.115 becomes 111.5 by moving the point in its text, then rounds to 112. Negative halves go away
// from zero, unlike in `round2`.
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
