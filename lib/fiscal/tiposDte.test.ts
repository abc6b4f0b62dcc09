/*
 * Pins down the table of document types through its readers: the amounts taken from a stored
 * document, the sign in sales figures and the name on a screen. Each amounts case calls the
 * `montos` of its own type, so a type wired to the wrong reader shows up here.
 */
import { describe, expect, test } from 'vitest';
import { CODIGOS_DTE, nombreDte, signoDeVenta, type TipoDte, tiposDte } from './tiposDte';

const IVA = { codigo: '20', valor: 13 };
const TURISMO = { codigo: '59', valor: 5 };

describe('amounts of the stored row', () => {
  // The numbers are subtotal, VAT and total. The total is read, not summed: the tax credit gives
  // 117 although 100 + 13 + 5 is 118, and its VAT takes only the 13 of code "20".
  test.each<[string, TipoDte, object, number[]]>([
    ['invoice', '01', { subTotalVentas: 113, totalIva: 13, totalPagar: 114 }, [113, 13, 114]],
    [
      'tax credit',
      '03',
      { subTotalVentas: 100, tributos: [IVA, TURISMO], totalPagar: 117 },
      [100, 13, 117],
    ],
    [
      'an exempt line with a specific tax carries no VAT',
      '03',
      { subTotalVentas: 100, tributos: [TURISMO], totalPagar: 105 },
      [100, 0, 105],
    ],
    [
      'remission, nothing to pay',
      '04',
      { subTotalVentas: 100, tributos: null, montoTotalOperacion: 113 },
      [100, 0, 113],
    ],
    ['retention', '07', { totalSujetoRetencion: 500, totalIvaRetenido: 5 }, [500, 5, 5]],
    ['export with freight', '11', { totalGravada: 100, totalPagar: 130 }, [100, 0, 130]],
    ['purchase with income tax', '14', { totalCompra: 100, totalPagar: 90 }, [100, 0, 90]],
    ['donation', '15', { valorTotal: 40 }, [40, 0, 40]],
  ])('%s', (_, tipo, resumen, [subtotal, iva, total]) => {
    expect(tiposDte[tipo].montos({ resumen })).toEqual({ subtotal, iva, total });
  });

  test('the accounting liquidation keeps them in its body', () => {
    const cuerpoDocumento = { valorOperaciones: 100, iva: 13, liquidoApagar: 108.5 };
    expect(tiposDte['09'].montos({ cuerpoDocumento })).toEqual({
      subtotal: 100,
      iva: 13,
      total: 108.5,
    });
  });
});

test('sales figures: credit notes subtract, purchases and remissions do not count', () => {
  const signos = Object.fromEntries(CODIGOS_DTE.map((codigo) => [codigo, signoDeVenta(codigo)]));
  expect(signos).toMatchObject({ '01': 1, '03': 1, '06': 1, '11': 1, '05': -1, '04': 0, '14': 0 });
  // A missing code counts as a sale, whereas an unknown non-empty one gives 0.
  expect(signoDeVenta(null)).toBe(1);
});

test('a screen keeps its own name for a type and falls back to the usual one', () => {
  expect(nombreDte('03', 'lista')).toBe('CCF');
  // "04" has no `lista` name, so the official one is used; "07" on `inicio` falls back to the
  // short one.
  expect(nombreDte('04', 'lista')).toBe('Nota de Remisión');
  expect(nombreDte('07', 'inicio')).toBe('Retención');
  expect(nombreDte('99', 'inicio')).toBe('Documento');
});
