/*
 * Pins down how a line's form turns into a draft line and back: filling it from a product,
 * replacing that product, reading typed numbers, naming what is missing and filtering a
 * percentage. The cases go through articuloDe wherever the resulting line matters, so they cover
 * form and parsing together.
 */
import { expect, test } from 'vitest';
import type { Producto } from '@/lib/api/filas';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { conTotal } from '@/stores/factura/borrador';
import {
  articuloDe,
  conProducto,
  FORMULARIO_VACIO,
  filtrarPorcentaje,
  formularioDe,
  loQueLeFalta,
} from './formulario';

/**
 * The price of 11.3 is 10 plus 13% VAT, which makes a price without VAT come out as a round 10.
 * The discount has a percentage but is switched off, so a case has to turn it on to see it
 * applied.
 */
const producto = (cambios: Partial<Producto> = {}) =>
  ({
    id: 'cafe',
    name: 'Café',
    price: 11.3,
    type: 'B',
    stock: 10,
    tax_type: 'GRAVADO',
    discount_active: false,
    discount_percent: 10,
    tributos_especificos: [],
    ...cambios,
  }) as unknown as Producto;

test.each<[string, TipoDte, Partial<Producto>, object]>([
  ['as it is priced', '01', {}, { price: 11.3, taxable: true, discount: 0 }],
  ['with its VAT inside', '03', {}, { price: 11.3 }],
  ['without VAT on a note, which adds it', '05', {}, { price: 10 }],
  ['exempt', '01', { tax_type: 'EXENTO' }, { price: 11.3, taxable: false }],
  ['with its discount on a sale', '01', { discount_active: true }, { price: 11.3, discount: 10 }],
  ['with it on a credit note', '05', { discount_active: true }, { price: 10, discount: 10 }],
  ['a purchase has none', '14', { discount_active: true }, { price: 11.3, discount: 0 }],
  [
    'with its road charges',
    '01',
    { tributos_especificos: [{ codigo: 'C8' }] },
    { tributos_especificos: [{ codigo: 'C8' }], iva_inclusive: true },
  ],
  [
    'with its tourism tax',
    '01',
    { tributos_especificos: [{ codigo: '59' }] },
    { tributos_especificos: [{ codigo: '59' }], iva_inclusive: undefined },
  ],
])('a product goes into its line %s', (_, tipo, cambios, linea) => {
  const formulario = conProducto(FORMULARIO_VACIO, producto(cambios), tipo);
  expect(articuloDe(formulario, tipo)).toMatchObject({ product_id: 'cafe', quantity: 1, ...linea });
});

test('another product takes all of the first one along, also what it has none of', () => {
  const gasolina = producto({ tributos_especificos: [{ codigo: 'D1' }], tax_type: 'EXENTO' });
  const elegida = articuloDe(conProducto(FORMULARIO_VACIO, gasolina, '01'), '01');
  const linea = conTotal({ id: 'linea', ...elegida }, '01');
  const formulario = conProducto(formularioDe(linea), producto({ id: 'pan', price: 2 }), '01');
  expect(formulario.id).toBe('linea');
  // The new line is spread over the old one, as an edit would be. The product's fields must
  // therefore be present even when undefined: were a key left out, the fuel's D1 charge would
  // remain on the bread.
  expect({ ...linea, ...articuloDe(formulario, '01') }).toMatchObject({
    product_id: 'pan',
    price: 2,
    taxable: true,
    tributos_especificos: undefined,
    iva_inclusive: undefined,
  });
});

test('a line comes out of its form as it went in', () => {
  const escrita = articuloDe(
    { ...FORMULARIO_VACIO, descripcion: 'Taza', cantidad: '1,5', precio: '1,234.50' },
    '15',
  );
  // These differ from the form's defaults, so losing one on the way would show. The depreciation
  // survives only because type 2 is goods; for the other types it is written as 0.
  const linea = conTotal(
    { id: 'linea', ...escrita, discount: 12.5, tipo_donacion: 2, depreciacion: 1000 },
    '15',
  );
  expect({ ...linea, ...articuloDe(formularioDe(linea), '15') }).toEqual(linea);
});

test.each([
  ['Servicio', '1', '0.00', 'Falta el precio.'],
  ['   ', '', '', 'Faltan la descripción, la cantidad y el precio.'],
  ['Pan', '0', '5', 'Falta la cantidad.'],
  ['Pan', '0,5', '5', null],
])('%j × %s at %s: %s', (descripcion, cantidad, precio, falta) => {
  // Spaces alone count as no description, and a typed zero counts as missing. The last case, with
  // half a unit, is complete and gives null.
  expect(loQueLeFalta({ ...FORMULARIO_VACIO, descripcion, cantidad, precio }, '01')).toBe(falta);
});

// A comma before three digits marks thousands in 1,500 but a fraction in 0,500, while the point in
// 1.500 is a decimal one. Text that can't be read as a quantity becomes 0.
test.each([
  ['0,500', 0.5],
  [',25', 0.25],
  ['1,5', 1.5],
  ['1.500', 1.5],
  ['1,2345', 1.2345],
  [' 1,500 ', 1500],
  ['1,500.25', 1500.25],
  ['1.500,25', 1500.25],
  ['1 1/2', 0],
  ['1e3', 0],
  ['1,5,0', 0],
  ['-2', 0],
])('a quantity typed %j is %d', (cantidad, quantity) => {
  expect(articuloDe({ ...FORMULARIO_VACIO, cantidad }, '01')).toMatchObject({ quantity });
});

test.each([
  ['150', '15'],
  ['12,5', '12.5'],
  ['1.2.3', '1.23'],
  ['100', '100'],
  ['-5', '5'],
])('a percentage typed %s stays %s', (teclas, queda) => {
  // Types one key at a time, feeding each result back as the previous text. For 150 the last key
  // would exceed 100, so 15 stays; for 1.2.3 the second point is refused and the 3 then lands
  // after 1.2.
  expect(
    Array.from(teclas).reduce((antes, tecla) => filtrarPorcentaje(antes + tecla, antes), ''),
  ).toBe(queda);
});
