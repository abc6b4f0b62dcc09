/*
 * Checks the rules of a sale from its ticket to its charge: amounts, the parties named on the
 * document, what blocks charging, and cash. The builders at the top make a ticket with one loose
 * line of $1.00, and each case overrides just the fields it is about. Prices go in as dollars,
 * while the ticket accounts, the next step and the change work in cents, so the same threshold
 * appears as 200 in one test and 20_000 in another.
 */
import { expect, test } from 'vitest';
import { porQueNoSonLasEtiquetas } from '@/lib/ventas/sumaDeEtiquetas';
import { cuentasDelTicket } from '../puntoDeVenta/ticket/cuentasDelTicket';
import { siguientePaso, ticketNuevo } from '../puntoDeVenta/ticket/ticket';
import {
  borradorDeLaVenta,
  type Comprador,
  type Linea,
  lineaSuelta,
  type Venta,
} from './borradorDeLaVenta';
import { billetesSugeridos, cambioDe } from './efectivo';
import { estadoDeLaFirma, loQueFaltaParaCobrar, receptorConocidoDe } from './loQueFaltaParaCobrar';

const linea = (price: number, cambios: Partial<Linea> = {}): Linea => ({
  ...lineaSuelta({ id: 'pan', name: 'Pan', price }),
  ...cambios,
});
/**
 * `cambios` is spread last, so a case that gives `lineas` replaces the default line instead of
 * adding to it.
 */
const venta = (cambios: Partial<Venta>) => ({ ...ticketNuevo(), lineas: [linea(1)], ...cambios });
const mesa = { cuentaId: 'c', etiqueta: 'Mesa 1', propinaCentavos: 151, clienteNombre: 'Ana' };
const beto: Comprador = { nombre: 'Beto', tipo: '36', numero: '06141007981031', correo: null };
/**
 * Two units at $2.50 less 10% are 2 × $2.25 = $4.50, the 450 expected in the discount row below.
 */
const rebajada = linea(2.5, { discount_active: true, discount_percent: 10, qty: 2 });

// Tags include VAT. For a Factura of $1.00, 100 / 1.13 rounds to 88 and the VAT is the remaining
// 12. A Crédito fiscal instead takes 13% of the rounded 88, which is 11, so its total is 99. The
// tip of 151 is an extra under ambiente '00' (1335 + 174 + 151 = 1660) and is absent under '01',
// where the total stays 1509.
test.each<[string, Partial<Venta>, string, number[]]>([
  ['a Factura', {}, '01', [88, 12, 100]],
  ['a Crédito fiscal', { documento: '03' }, '01', [88, 11, 99]],
  ['an exempt line', { lineas: [linea(5, { tax_type: 'EXENTO' })] }, '01', [500, 0, 500]],
  ['a discount', { lineas: [rebajada] }, '01', [398, 52, 450]],
  ['a tip in tests', { lineas: [linea(15.09)], mesa }, '00', [1335, 174, 151, 1660]],
  ['a tip in production', { lineas: [linea(15.09)], mesa }, '01', [1335, 174, 1509]],
])('subtotal, VAT, extras and total of %s', (_, cambios, ambiente, esperado) => {
  const { subtotal, iva, extras, total } = cuentasDelTicket(venta(cambios), ambiente);
  expect([subtotal, iva, ...extras.map(({ centavos }) => centavos), total]).toEqual(esperado);
});

test('a Crédito fiscal explains its total only when the price tags say another, tip aside', () => {
  const razon = (precio: number) => {
    const una = venta({ documento: '03', lineas: [linea(precio)], mesa });
    return porQueNoSonLasEtiquetas(una.documento, cuentasDelTicket(una, '00'));
  };
  // At $1.13 the net 1.00 plus 0.13 gives back the tag, so there is nothing to explain although
  // the tip raises the total. At $1.00 the parts add up to 0.99, a cent below the tag.
  expect(razon(1.13)).toBeNull();
  expect(razon(1)).toBe(
    'Suma de etiquetas $1.00. Crédito fiscal: $0.88 + $0.11 de IVA + $1.51 de propina = $2.50.',
  );
});

test.each<[string, Partial<Venta>, object]>([
  ['the account alone', { mesa }, { client_name: 'Ana', client_email: 'paga@ejemplo.test' }],
  [
    'a buyer before the account, the counter before the gateway',
    { mesa, comprador: beto, correo: ' Beto@Ejemplo.test ' },
    {
      client_name: 'Beto',
      client_nit: beto.numero,
      client_dui: '',
      client_email: 'beto@ejemplo.test',
    },
  ],
  [
    'the taxpayer before both',
    { documento: '03', mesa, comprador: beto, contribuyente: { client_name: 'La Ceiba' } },
    { client_name: 'La Ceiba', client_nit: '' },
  ],
])('whom the document names: %s', (_, cambios, esperado) => {
  // This address stands for the one given at the gateway. It is expected when the counter has
  // none, and the counter's own address, trimmed and in lower case, replaces it in the second
  // case.
  const pago = { paymentMethod: '02', correo: 'paga@ejemplo.test' };
  expect(borradorDeLaVenta(venta(cambios), pago)).toMatchObject(esperado);
});

test('only a product of the catalogue lowers stock, and its discount is in its price', () => {
  const { items } = borradorDeLaVenta(
    venta({ lineas: [{ ...rebajada, esSuelto: false }, linea(1)] }),
  );
  // The 10% is already taken off, 2.50 to 2.25, so `discount` must be 0 or it would be subtracted
  // twice. The second line is a loose one and carries no product id, which keeps it away from
  // stock.
  expect(items).toMatchObject([
    { product_id: 'pan', price: 2.25, discount: 0, iva_inclusive: true },
    { product_id: undefined },
  ]);
});

// The last column is the expected obstacle, undefined when the sale can be charged. The limit
// includes $200 itself, an unknown signature blocks nothing, and an expired one is reported before
// the missing buyer.
test.each([
  ['01', 199.99, null, 'no_se_sabe', undefined],
  ['01', 200, null, 'valida', 'cliente'],
  ['01', 200, beto, 'valida', undefined],
  ['01', 200, null, 'vencida', 'firma'],
  ['03', 1, null, 'valida', 'contribuyente'],
  ['FSV', 12, null, 'falta', undefined],
] as const)(
  'before charging %s of %s to %o, signature %s: %s',
  (documento, total, quien, firma, que) => {
    const receptor = receptorConocidoDe(quien, null);
    const veredicto = loQueFaltaParaCobrar({ documento, total, receptor, firma });
    expect(veredicto.listo ? undefined : veredicto.que).toBe(que);
  },
);

test('a business whose invoice could not go out charges only with simplified ones', () => {
  // Shadows the `venta` builder above: here it is a plain set of arguments in which the business
  // has no email.
  const venta = { total: 3.5, firma: 'valida', negocio: { nrc: '1234567', email: null } } as const;
  expect(loQueFaltaParaCobrar({ ...venta, documento: '01' })).toMatchObject({ que: 'negocio' });
  expect(loQueFaltaParaCobrar({ ...venta, documento: 'FSV' })).toEqual({ listo: true });
});

test('the buyer is asked for from $200, the address below', () => {
  const ticket = ticketNuevo();
  // Totals are in cents: $199.99 leads to the optional address, $200.00 to the buyer's data.
  expect([19_999, 20_000].map((total) => siguientePaso(ticket, total))).toEqual([
    'correo',
    'cliente',
  ]);
});

test('a signature is valid through its last instant, and unknown without a date', () => {
  const hasta = '2027-01-01T00:00:00Z';
  const estados = [
    estadoDeLaFirma({ valid_until: hasta }, Date.parse(hasta)),
    estadoDeLaFirma({ valid_until: hasta }, Date.parse(hasta) + 1000),
    estadoDeLaFirma({ valid_until: null }, 0),
    estadoDeLaFirma(null, 0),
    estadoDeLaFirma(null, 0, true),
  ];
  // The last two inputs differ only in the failure flag, which turns 'falta' into 'no_se_sabe'.
  expect(estados).toEqual(['valida', 'vencida', 'no_se_sabe', 'falta', 'no_se_sabe']);
});

test('bills offered and change', () => {
  // Totals are in cents and bills in dollars. An exact $10.00 does not offer the 10, and $150.00
  // gets no suggestion at all.
  expect([725, 1000, 450, 15_000].map(billetesSugeridos)).toEqual([
    [8, 10, 20],
    [20, 50, 100],
    [5, 10, 20],
    [],
  ]);
  // For $7.25, a 10 gives 275 back and 7.00 is 25 short, shown as a negative. An empty field
  // counts as exact money, and the thousands comma is accepted: 125,000 − 725 = 124,275.
  expect(['10', '7.00', '', '1,250.00'].map((texto) => cambioDe(725, texto))).toEqual([
    275, -25, 0, 124_275,
  ]);
});
