/*
 * Builds Facturas and Créditos fiscales from sample requests and compares what they say with
 * figures worked out by hand. Requests go through `emitir`, which lays a case's changes over a
 * sample sale; `cifras` then boils the summary down to a few numbers that a table row can state.
 * Documents that should be valid also go to `esperarAceptado`, so a right total in an unacceptable
 * document still fails. Further tests cover when a Factura names its buyer, how payments are
 * written, and the sentences thrown when a document cannot be built.
 */
import { describe, expect, test, vi } from 'vitest';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { buildDTEJson } from './buildDTEJson';
import { esperarAceptado } from './pruebas/aceptado';
import { azar } from './pruebas/alAzar';
import { construir, unArticulo, unaSolicitud } from './pruebas/ejemplos';

// The shipped list of large taxpayers is empty.
vi.mock('@/lib/fiscal/catalogos/grandesContribuyentes', () => ({
  // Only this made-up NIT counts as a large taxpayer, so a case turns withholding on by setting
  // `clientNit` to it; the sample buyer is never one.
  isGranContribuyente: (nit: string) => nit === 'GRANDE',
}));

/**
 * `cambios` replaces whole fields of the sample request: a case that gives `items` loses the
 * sample's own article.
 */
const emitir = (tipo: string, cambios: Partial<DTERequest> = {}) =>
  construir(buildDTEJson, unaSolicitud(tipo, cambios));

/** Ten gallons at 4.30 the gallon, as the fuel calculator leaves them. */
const GASOLINA: DTERequestItem = {
  description: 'Gasolina regular',
  quantity: 10,
  unitPrice: 4,
  tributos_especificos: [{ codigo: 'D1' }, { codigo: 'C8' }],
  gallons_input: 10,
  total_paid: 43,
  fuel_subtotal: 40,
  fuel_ventas_gravadas: 35.4,
  fuel_iva: 4.6,
  fuel_fovial: 2,
  fuel_cotrans: 1,
  fuel_pump_price: 4.3,
  fuel_base_precio: 3.54,
};

/**
 * `iva` and `total` are required, so each row has to state them; an optional figure left out is
 * expected to be zero or blank.
 */
interface Cifras {
  /**
   * Before VAT on a Crédito fiscal, VAT included on a Factura: the same 11.30 article counts as 10
   * or as 11.3.
   */
  gravada?: number;
  exenta?: number;
  descuento?: number;
  iva: number;
  /** Code and amount of what the summary lists. */
  tributos?: string;
  /**
   * One percent of the net sale: 18 taxed gives 0.18, and the total falls from 20.34 to 20.16.
   */
  retenido?: number;
  total: number;
}

/**
 * The two types state VAT in different places: `totalIva` is read first, then the amount listed
 * under code 20. With neither, as in a credit sale of exempt lines only, it counts as 0.
 */
const cifras = ({ resumen }: ReturnType<typeof emitir>): Cifras => ({
  gravada: resumen.totalGravada,
  exenta: resumen.totalExenta,
  descuento: resumen.totalDescu,
  iva: resumen.totalIva ?? resumen.tributos?.find(({ codigo }) => codigo === '20')?.valor ?? 0,
  tributos: resumen.tributos?.map(({ codigo, valor }) => `${codigo} ${valor}`).join(', ') ?? '',
  retenido: resumen.ivaRete,
  total: resumen.totalPagar,
});
/**
 * Spread under each expected row, so a figure the row does not mention must really be zero; an
 * unexpected tax or discount fails the case.
 */
const NADA = { gravada: 0, exenta: 0, descuento: 0, tributos: '', retenido: 0 };

// Cents differ by type because a Crédito fiscal rounds the net price first: 100 / 1.13 gives
// 88.50, its VAT of 11.505 rounds to 11.51, and the buyer pays 100.01. A Factura keeps the 100 and
// only reports the VAT inside it.
describe('figures to the cent', () => {
  const conTributo = (codigo: string, cambios: Partial<DTERequestItem> = {}) =>
    unArticulo({ unitPrice: 100, tributos_especificos: [{ codigo }], ...cambios });

  // Worked rows: lodging takes 200 / 1.13 = 176.99 net, and five percent of that is 8.85 on top.
  // Fuel reaches 43 both ways: 40 + 2 + 1 with VAT inside, or 35.4 + 4.6 + 2 + 1 with VAT apart.
  // The third off is 9.99 less 3.33, which leaves 6.66.
  test.each<[string, string, DTERequestItem[], Partial<DTERequest>, Cifras]>([
    ['one article', '01', [unArticulo()], {}, { gravada: 11.3, iva: 1.3, total: 11.3 }],
    [
      'the same with credit',
      '03',
      [unArticulo({ quantity: 2, discount: 10 })],
      {},
      { gravada: 18, descuento: 2, iva: 2.34, tributos: '20 2.34', total: 20.34 },
    ],
    [
      'a hundred dollars become a cent more',
      '03',
      [unArticulo({ unitPrice: 100 })],
      {},
      { gravada: 88.5, iva: 11.51, tributos: '20 11.51', total: 100.01 },
    ],
    [
      'a third off, and an exempt line',
      '01',
      [
        unArticulo({ quantity: 3, unitPrice: 3.33, discount: 33.33 }),
        unArticulo({ unitPrice: 5, taxable: false }),
      ],
      {},
      { gravada: 6.66, exenta: 5, descuento: 3.33, iva: 0.77, total: 11.66 },
    ],
    [
      'only exempt lines withhold nothing',
      '03',
      [unArticulo({ unitPrice: 500, taxable: false })],
      { clientNit: 'GRANDE' },
      { exenta: 500, iva: 0, total: 500 },
    ],
    [
      'a large taxpayer withholds one percent',
      '03',
      [unArticulo({ quantity: 2, discount: 10 })],
      { clientNit: 'GRANDE' },
      { gravada: 18, descuento: 2, iva: 2.34, tributos: '20 2.34', retenido: 0.18, total: 20.16 },
    ],
    [
      'and nothing on a Factura',
      '01',
      [unArticulo()],
      { clientNit: 'GRANDE' },
      { gravada: 11.3, iva: 1.3, total: 11.3 },
    ],
    ['fuel', '01', [GASOLINA], {}, { gravada: 40, iva: 4.6, tributos: 'D1 2, C8 1', total: 43 }],
    [
      'fuel with credit',
      '03',
      [GASOLINA],
      {},
      { gravada: 35.4, iva: 4.6, tributos: '20 4.6, D1 2, C8 1', total: 43 },
    ],
    [
      'lodging pays five percent of its net price on top',
      '01',
      [conTributo('59', { quantity: 2 })],
      {},
      { gravada: 200, iva: 23.01, tributos: '59 8.85', total: 208.85 },
    ],
    [
      'lodging with the figures of its calculator',
      '01',
      [
        conTributo('59', {
          unitPrice: 113,
          _hotelItem: true,
          hotel_venta_gravada: 100,
          hotel_iva: 13,
          hotel_contribucion_turismo: 5,
          hotel_total_pagar: 118,
        }),
      ],
      {},
      { gravada: 113, iva: 13, tributos: '59 5', total: 118 },
    ],
    [
      'two departures',
      '01',
      [conTributo('71', { quantity: 2, unitPrice: 10 })],
      {},
      { gravada: 20, iva: 2.3, tributos: '71 14', total: 34 },
    ],
    [
      'the tax on arms lies inside the price',
      '01',
      [conTributo('A6')],
      {},
      { gravada: 100, iva: 11.51, total: 100 },
    ],
    [
      'a tip where it may travel',
      '01',
      [unArticulo()],
      { ambiente: '00', propinaCentavos: 150 },
      { gravada: 11.3, iva: 1.3, total: 12.8 },
    ],
    [
      'a tip in production stays out',
      '01',
      [unArticulo()],
      { propinaCentavos: 150 },
      { gravada: 11.3, iva: 1.3, total: 11.3 },
    ],
  ])('%s (%s)', (_, tipo, items, cambios, esperado) => {
    const documento = emitir(tipo, { items, ...cambios });
    // The row is spread last, so its figures win over the zeros; `toEqual` then compares the whole
    // set, not just the figures named.
    expect(cifras(documento)).toEqual({ ...NADA, ...esperado });
    esperarAceptado(documento);
  });

  // Two at 146.90 less ten percent come to 264.42. Without VAT that is 234, which splits into 180
  // for the article and 54 for the tax, thirty percent of it. The Factura shows the same split
  // with VAT inside: 203.40 and 61.02.
  test.each([
    ['01', [203.4, null, null], [61.02, 'A6', null]],
    ['03', [180, null, ['20']], [54, 'A6', ['20']]],
  ])('the tax on arms is a line of its own, after the articles (%s)', (tipo, arma, impuesto) => {
    // The taxed article comes first and a plain one second, so a tax line put right behind its own
    // article would land at index 1 and fail.
    const documento = emitir(tipo, {
      items: [conTributo('A6', { quantity: 2, unitPrice: 146.9, discount: 10 }), unArticulo()],
    });
    // Only the three columns that tell an article from a tax line: the amount, the tribute in
    // `codTributo`, and the tributes charged on top.
    const lineas = documento.cuerpoDocumento.map((linea) => [
      linea.ventaGravada,
      linea.codTributo,
      linea.tributos,
    ]);
    // Index 1 is the plain article; the tax line must come after both, at index 2.
    expect([lineas[0], lineas[2]]).toEqual([arma, impuesto]);
    expect(documento.cuerpoDocumento[2]).toMatchObject({ tipoItem: 4, cantidad: 1, uniMedida: 99 });
    // 264.42 plus the plain 11.30. Both types must reach it, although one adds up gross amounts
    // and the other net amounts and VAT.
    expect(documento.resumen.totalPagar).toBe(275.72);
    esperarAceptado(documento);
  });

  // No amounts are expected here: the acceptance check alone judges each document. Quantities in
  // thousandths, prices in cents, discounts, exempt lines and extra tributes are mixed to reach
  // rounding cases that the table above misses.
  test('whatever is sold, the sums hold', () => {
    const n = azar(7);
    for (let venta = 0; venta < 300; venta++) {
      const items = Array.from({ length: 1 + n(12) }, () =>
        unArticulo({
          quantity: (1 + n(5000)) / 1000,
          unitPrice: (1 + n(30_000)) / 100,
          discount: n(3) === 0 ? n(100) : 0,
          taxable: n(5) !== 0,
          tributos_especificos: n(6) === 0 ? [{ codigo: '59' }, { codigo: 'C5' }] : null,
        }),
      );
      // The same articles go out as both types, since gross and net rounding can fail on different
      // sales.
      for (const tipo of ['01', '03']) esperarAceptado(emitir(tipo, { items }));
    }
  });
});

describe('the buyer of a Factura', () => {
  // One article at the given price. `cambios` alters the request and `articulo` the article
  // itself, such as its discount or tributes.
  const de = (precio: number, cambios: Partial<DTERequest> = {}, articulo = {}) =>
    emitir('01', { items: [unArticulo({ unitPrice: precio, ...articulo })], ...cambios });
  // Gives null when the document names no buyer. The `in` check narrows the type, as the receptor
  // of a Crédito fiscal has no `tipoDocumento`.
  const identidad = (documento: ReturnType<typeof emitir>) => {
    const { receptor } = documento;
    return (
      receptor &&
      'tipoDocumento' in receptor &&
      `${receptor.tipoDocumento} ${receptor.numDocumento}`
    );
  };
  // All three fields must be blanked, or the sample buyer would still be identified by one of
  // them.
  const SIN_NUMERO = { clientNit: '', clientDui: null, clientTipoDocumento: null };

  // The limit of 200 is tested against two sums. 210 less ten percent is 189 to pay, yet the buyer
  // is named because of the 210 before discounts; 195 of lodging passes the limit through its tax
  // of 8.63. The documents are built while the table is, so a throw there breaks the collection of
  // tests rather than one case.
  test.each<[string, ReturnType<typeof emitir>, string | null]>([
    ['is not named under 200', de(199.99), null],
    ['is named from 200', de(200), '36 06140101001019'],
    ['stays named when a discount goes below', de(210, {}, { discount: 10 }), '36 06140101001019'],
    ['need not be known then', de(210, SIN_NUMERO, { discount: 10 }), null],
    [
      'is named when taxes lift the total to 200',
      de(195, {}, { tributos_especificos: [{ codigo: '59' }] }),
      '36 06140101001019',
    ],
    [
      'by DUI without a NIT',
      de(200, { clientNit: '1234', clientDui: '01234567-8' }),
      '13 012345678',
    ],
    [
      'by the passport it shows',
      de(200, { clientTipoDocumento: '03', clientNit: 'A 12345678' }),
      '03 A12345678',
    ],
  ])('%s', (_, documento, esperado) => {
    expect(identidad(documento)).toBe(esperado);
    esperarAceptado(documento);
  });

  // The builder does not throw for the missing number; the schema gate does, and its message
  // points at the empty field.
  test('without any number a large sale is refused before it takes one', () => {
    expect(() => compuertaDeEsquema('01', de(200, SIN_NUMERO))).toThrow('#/receptor/numDocumento');
  });
});

test('payment: reference, term and split', () => {
  // Returns the payments as short rows, with the electronic payment number of the whole document
  // after them.
  const pago = (cambios: Partial<DTERequest>) => {
    const documento = emitir('01', cambios);
    esperarAceptado(documento);
    const { pagos, numPagoElectronico } = documento.resumen;
    return [
      pagos.map(({ codigo, montoPago, referencia, periodo }) => [
        codigo,
        montoPago,
        referencia,
        periodo,
      ]),
      numPagoElectronico,
    ];
  };
  // A reference given with method 01 is dropped, from the payment and from the summary alike.
  expect(pago({ paymentReference: 'R1' })).toEqual([[['01', 11.3, null, null]], null]);
  // Method 02 keeps its reference and repeats it in `numPagoElectronico`; payment condition 2
  // brings a term of 30.
  expect(pago({ paymentMethod: '02', paymentReference: 'R1', paymentCondition: 2 })).toEqual([
    [['02', 11.3, 'R1', 30]],
    'R1',
  ]);
  // The split adds up to 11.28 against a total of 11.30: the first payment takes the two missing
  // cents and becomes 6.02, so the payments match what is owed.
  expect(
    pago({
      pagos: [
        { codigo: '01', monto: 6 },
        { codigo: '02', monto: 5.28, referencia: 'R2' },
      ],
    }),
  ).toEqual([
    [
      ['01', 6.02, null, null],
      ['02', 5.28, 'R2', null],
    ],
    'R2',
  ]);
});

test('what cannot be written is said in whole sentences', () => {
  // Two bad codes on one article, each for its own reason: a single message must report both
  // instead of stopping at the first.
  const item = unArticulo({ tributos_especificos: [{ codigo: 'A8' }, { codigo: 'ZZ' }] });
  expect(() => emitir('01', { items: [item] })).toThrow(
    'No se puede emitir: "A8" está en CAT-015 pero Quintavela todavía no sabe calcularlo; "ZZ" no existe en el catálogo de tributos del Ministerio de Hacienda. Revisa los tributos del producto «Café molido» en Inventario.',
  );
  // A Crédito fiscal needs the buyer's full address, so a missing district is enough to refuse it.
  expect(() => emitir('03', { clientDistritoName: null })).toThrow(
    /^El Crédito Fiscal no se puede/,
  );
  // A long name is kept whole as `nombre`, while the trade name, which comes from the same text,
  // is left null rather than cut.
  expect(emitir('03', { clientName: 'x'.repeat(200) }).receptor).toMatchObject({
    nombre: 'x'.repeat(200),
    nombreComercial: null,
  });
});
