/*
 * Checks the rules that turn a product into a form and back into a row, and also the plate that
 * `platoDe` picks for a name. The edit cases start from one stored product opened as a form,
 * change a few fields and compare only the columns that would be written. New products are checked
 * as a whole row, and the alerts by their title.
 */
import { expect, test } from 'vitest';
import type { Producto } from '@/lib/api/filas';
import { platoDe } from '@/screens/comunes/platoDe';
import {
  cambiosDelFormulario,
  filaDelFormulario,
  formularioDe,
  PRODUCTO_NUEVO,
  queFalta,
} from './formularioDeProducto';

/**
 * Awkward on purpose: negative stock, no type, and columns such as `image_url` left out.
 * `formularioDe` fills these gaps, and since both sides of the comparison pass through it, the
 * defaults never appear as changes.
 */
const PAN = {
  id: 'p',
  name: 'Pan',
  price: 1250,
  stock: -2,
  sku: 'PAN-01',
  type: null,
  category_id: 'c',
  tax_type: 'GRAVADO',
  discount_active: false,
  discount_percent: 0,
  tributos_especificos: [{ codigo: 'D1' }],
} as Producto;
const abierto = formularioDe(PAN);

// Each row holds a title, the fields changed in the open form, and the exact columns expected.
// "1250" gives no change because prices are compared as numbers after reading, not as typed.
test.each([
  ['nothing touched, nothing written', {}, {}],
  [
    'a new name leaves price and stock to whoever changed them meanwhile',
    { nombre: ' Pan dulce ' },
    { name: 'Pan dulce' },
  ],
  ['units put on the shelf', { existencias: 24 }, { stock: 24 }],
  ['a price with thousands', { precio: '1,350.50' }, { price: 1350.5 }],
  ['a price with a decimal comma', { precio: '3,50' }, { price: 3.5 }],
  ['the same price written otherwise', { precio: '1250' }, {}],
  ['no category', { categoria: null }, { category_id: null }],
  [
    'one more tax',
    { tributos: ['D1', 'C8'] },
    { tributos_especificos: [{ codigo: 'D1' }, { codigo: 'C8' }] },
  ],
])('an edited product: %s', (_, cambios, escrito) => {
  // `toEqual` on the whole object also proves that no other column is written.
  expect(cambiosDelFormulario(abierto, { ...abierto, ...cambios })).toEqual(escrito);
});

test('a new product is written whole', () => {
  // A decimal comma is read in the discount too, and the percentage is stored even though the
  // discount is not active.
  const formulario = { ...PRODUCTO_NUEVO, nombre: 'Café', precio: '1.10', descuento: '12,5' };
  expect(filaDelFormulario(formulario)).toEqual({
    name: 'Café',
    price: 1.1,
    stock: 0,
    sku: '',
    is_favorite: false,
    image_url: '',
    type: 'B',
    tax_type: 'GRAVADO',
    category_id: null,
    discount_active: false,
    discount_percent: 12.5,
    tributos_especificos: [],
  });
});

// An empty price stops a new product but not an existing one. The discount's limit is inclusive:
// 100 passes and 100.01 does not. An undefined title means that nothing is missing.
test.each([
  [{ nombre: ' ' }, true, 'Nombre requerido'],
  [{ precio: '' }, true, 'Precio requerido'],
  [{ precio: '0.00' }, true, 'Precio requerido'],
  [{ precio: '' }, false, undefined],
  [{ descuento: '100.01' }, false, 'Revisa el descuento'],
  [{ descuento: '100' }, true, undefined],
])('with %j (new: %s) the alert is %s', (cambios, esNuevo, titulo) => {
  expect(queFalta({ ...abierto, ...cambios }, esNuevo)?.titulo).toBe(titulo);
});

// Covers names with accents, a name of one emoji, which takes two code units in a JavaScript
// string, and an empty name. `toMatchObject` lets the plate carry other fields.
test.each([
  ['Café con leche', false, 'taza', '#6FE6D6'],
  ['Pastel de fresa', true, 'porcentaje', '#FFAE73'],
  ['Pan', false, 'paquete', '#FFAE73'],
  ['Té', false, 'paquete', '#FFAE73'],
  ['😀', false, 'paquete', '#7FE9A6'],
  ['', false, 'pastel', '#FF8DC4'],
])('"%s" (service: %s) gets the plate %s in %s', (nombre, esServicio, icono, tinta) => {
  expect(platoDe(nombre, esServicio)).toMatchObject({ icono, tinta });
});
