/*
 * Checks the money rules of a table together, from stored rows to the cart that the point of sale
 * receives. Small builders make rows with defaults, and each test overrides the fields it is
 * about. The rows then pass through the real conversion, detail, draft and cart functions with
 * nothing mocked, so a cent lost between two steps shows up here. Later tests cover the table's
 * state, who may order, and when accounts and tables may close.
 */
import { expect, test } from 'vitest';
import { borradorDeCuenta, carritoDeCuenta } from './borradorDeCuenta';
import { cierreDeUnaCuenta, cierresDeLiberacion, planDeLiberacion } from './cierres';
import { detalleDeLaMesa, sugerenciasDePropina } from './detalle';
import { cuentaDe, type FilaDeCuenta, type FilaDeLinea, lineaDe } from './filas';
import { asignacionDeLinea, lineaIgual, lineaPorBajar, puedeTomarOrden } from './orden';
import { estadoDeMesa, totalesPorCuenta } from './totales';

/**
 * The name equals the id, so the messages expected below can be read straight from the ids.
 */
const fila = (id: string, mas: Partial<FilaDeCuenta> = {}): FilaDeCuenta => ({
  id,
  table_id: 'mesa',
  nombre: id,
  personas: 1,
  propina_centavos: 0,
  dte_id: null,
  cerrada_en: null,
  ...mas,
});
/**
 * The id comes from the amount, so two dishes of the same price in one test would share it.
 */
const plato = (centavos: number, mas: Partial<FilaDeLinea> = {}): FilaDeLinea => ({
  id: `plato de ${centavos}`,
  table_id: 'mesa',
  cuenta_id: null,
  compartida_con: [],
  centavos,
  descripcion: 'Pizza',
  cantidad: 1,
  product_id: 'pizza',
  precio_unitario_centavos: centavos,
  gravada: true,
  cerrada_en: null,
  ...mas,
});
/**
 * "Ido" is missing on purpose: below, that id stands for an account no longer open.
 */
const FILAS = ['Ana', 'Beto', 'Caro'].map((id) => fila(id));
const [ana, beto] = [cuentaDe(fila('Ana')), cuentaDe(fila('Beto'))];
/**
 * Has its document but is still at the table, a state several rules treat apart from both open and
 * gone.
 */
const pagada = { ...ana, dteId: 'Ana' };

// The expected amounts run Ana, Beto, Caro. 1000 cents in three parts are 334, 333 and 333, the
// odd cent going to whoever the line names first, here Caro. Ana, named first and third, pays 334
// + 333 = 667.
test.each([
  [
    'the odd cent, by the order of the line',
    { compartida_con: ['Caro', 'Ana', 'Beto'] },
    [333, 333, 334],
    0,
  ],
  ['a closed sharer pays nothing', { compartida_con: ['Ido', 'Ana', 'Beto'] }, [500, 500, 0], 0],
  ['named twice, two parts', { compartida_con: ['Ana', 'Beto', 'Ana'] }, [667, 333, 0], 0],
  ['only closed sharers', { compartida_con: ['Ido'] }, [0, 0, 0], 1000],
  [
    'a closed owner, whoever else is listed',
    { cuenta_id: 'Ido', compartida_con: ['Ana'] },
    [0, 0, 0],
    1000,
  ],
  ['a closed line', { cuenta_id: 'Ana', cerrada_en: '2026-01-05' }, [0, 0, 0], 0],
])('who pays $10.00: %s', (_, mas, consumos, huerfanos) => {
  const lineas = [plato(1000, mas)];
  const detalle = detalleDeLaMesa(FILAS, lineas);
  expect(detalle.cuentas.map((cuenta) => cuenta.consumoCentavos)).toEqual(consumos);
  expect(detalle).toMatchObject({ huerfanosCentavos: huerfanos, cuadra: true });
  // The carts are built item by item, so matching the same figures proves that the split and the
  // documents agree.
  const carritos = FILAS.map(({ id }) => carritoDeCuenta(borradorDeCuenta(id, detalle, lineas)));
  expect(carritos.map((carrito) => carrito.totalCentavos)).toEqual(consumos);
});

test('an account is charged its own dishes and its shares, with the tip beside them', () => {
  const lineas = [
    plato(999, { cuenta_id: 'Ana', cantidad: 3, descripcion: 'Cerveza' }),
    plato(1000, { cuenta_id: 'Ana', cantidad: 3, descripcion: 'Agua', gravada: false }),
    plato(2500, { compartida_con: ['Ana', 'Beto', 'Caro'] }),
    plato(700, { cuenta_id: 'Beto' }),
  ];
  // Ana owes 999 + 1000 + 834, her part of 2500 with the odd cent, which is 2833; the tip of 283
  // brings it to 3116 without becoming an item.
  const filas = [fila('Ana', { propina_centavos: 283 }), ...FILAS.slice(1)];
  const borrador = borradorDeCuenta('Ana', detalleDeLaMesa(filas, lineas), lineas);
  expect(borrador).toMatchObject({
    puedeEmitir: true,
    consumoCentavos: 2833,
    aPagarCentavos: 3116,
  });
  expect(carritoDeCuenta(borrador).items.map((i) => [i.name, i.qty, i.price, i.tax_type])).toEqual([
    ['Cerveza', 3, 3.33, 'GRAVADO'],
    ['3 × Agua', 1, 10, 'EXENTO'],
    ['Pizza (compartida entre 3)', 1, 8.34, 'GRAVADO'],
  ]);
});

test.each([
  ['Ana', '«Ana» ya tiene su documento.'],
  ['Beto', '«Beto» no consumió nada todavía.'],
  ['Ido', 'Esa cuenta ya no está en la mesa.'],
])('%s cannot be charged', (id, motivo) => {
  const filas = [fila('Ana', { dte_id: 'Ana' }), fila('Beto', { propina_centavos: 50 })];
  // The single cent goes to Ana, named first, so Beto is left with a tip and no consumption.
  const detalle = detalleDeLaMesa(filas, [plato(1, { compartida_con: ['Ana', 'Beto'] })]);
  expect(borradorDeCuenta(id, detalle)).toMatchObject({ puedeEmitir: false, motivo, items: [] });
});

// The columns are accounts, whether there are lines, the state set by hand, and the result.
// "cleaning" overrides an unpaid account while "available" does not, and a table where everyone
// has paid reads as free even with lines.
test.each([
  [[], false, null, 'libre'],
  [[], true, null, 'ocupada'],
  [[ana, beto], true, 'available', 'ocupada'],
  [[pagada, beto], true, null, 'cobrando'],
  [[pagada], true, null, 'libre'],
  [[ana], true, 'cleaning', 'limpieza'],
])('the state of a table, case %#', (cuentas, hayLineas, manual, estado) => {
  expect(estadoDeMesa(cuentas, hayLineas, manual)).toBe(estado);
});

// With one account able to receive, it becomes the destination without being chosen. Choosing a
// paid account leads to opening another, but choosing one that is gone does not.
test.each([
  [[], null, { puede: false, abrirCuenta: true }],
  [[pagada, beto], null, { puede: true, destino: 'Beto', reciben: ['Beto'] }],
  [[pagada, beto], 'Ana', { puede: false, abrirCuenta: true }],
  [[pagada, beto], 'Ido', { puede: false, abrirCuenta: false }],
  [
    [pagada],
    null,
    { porQueNo: '«Ana» ya tiene su documento. Lo que pidan ahora va en una cuenta nueva.' },
  ],
])('who may order, case %#', (cuentas, id, veredicto) => {
  expect(puedeTomarOrden(cuentas, id ? { tipo: 'cuenta', id } : null)).toMatchObject(veredicto);
});

test('a dish joins the line of the same payers and price, and leaves the newest when they have none', () => {
  const compartida = plato(500, { compartida_con: ['Beto', 'Ana'] });
  const deBeto = plato(600, { cuenta_id: 'Beto' });
  // Named in the opposite order to the stored line, which must still match. Sharing with a single
  // account turns into plain ownership.
  const entreDos = asignacionDeLinea({ tipo: 'compartir' }, ['Ana', 'Beto']);
  const soloAna = asignacionDeLinea({ tipo: 'compartir' }, ['Ana']);
  const lineas = [compartida, deBeto];
  expect(soloAna).toEqual({ cuenta_id: 'Ana', compartida_con: [] });
  expect(lineaIgual(lineas, plato(500, entreDos))).toBe(compartida);
  expect(lineaIgual(lineas, plato(600, entreDos))).toBeUndefined();
  expect(lineaPorBajar(lineas, 'pizza', entreDos)).toBe(compartida);
  // Ana has no pizza of her own, so the last pizza in the list goes down, whoever pays for it.
  expect(lineaPorBajar(lineas, 'pizza', soloAna)).toBe(deBeto);
  const rebajada = plato(400, entreDos);
  // Two lines now fit the same payers at different prices, and the later one is taken.
  expect(lineaPorBajar([...lineas, rebajada], 'pizza', entreDos)).toBe(rebajada);
});

test('an account that shares with an open one does not close alone', () => {
  const lineas = [
    plato(5, { cuenta_id: 'Ana' }),
    plato(9, { compartida_con: ['Ana', 'Beto'] }),
  ].map(lineaDe);
  // Ana has paid, yet closing her would leave Beto with the whole 9 cents.
  expect(cierreDeUnaCuenta('Ana', [pagada, beto], lineas).puede).toBe(false);
  expect(cierreDeUnaCuenta('Ana', [pagada], lineas)).toMatchObject({
    puede: true,
    lineas: ['plato de 5'],
  });
});

test('a release needs a reason for whatever has no document', () => {
  // Two accounts lack a document, and this reason doesn't explain them.
  expect(cierresDeLiberacion([ana, beto], 'todas_pagaron').porQueNo).toMatch(
    /^2 cuentas se quedan/,
  );
  // Nothing lacks a document, so the reason is dropped instead of being recorded.
  expect(cierresDeLiberacion([pagada], 'cortesia')).toMatchObject({
    puede: true,
    motivoSinDocumento: null,
  });
  const cuentas = [pagada, beto];
  const totales = totalesPorCuenta(
    [plato(850, { cuenta_id: 'Beto' }), plato(300)].map(lineaDe),
    cuentas,
  );
  expect(planDeLiberacion(cuentas, totales, null).puedeLiberar).toBe(false);
  expect(planDeLiberacion(cuentas, totales, 'cortesia')).toMatchObject({
    puedeLiberar: true,
    advertencia: 'Se va a liberar con Beto — $11.50 sin documento. Queda registrado a tu nombre.',
  });
  // An empty table is already clean, so a reason doesn't fit it.
  expect(planDeLiberacion([], totalesPorCuenta([], []), 'cortesia').puedeLiberar).toBe(false);
});

// 0 and 120 are out of range, "10" repeats 10, and 20 falls outside the first four.
test('the four smallest distinct tips are offered', () => {
  expect(sugerenciasDePropina(true, [15, 10, '10', 0, 120, 12.5, 5, 20])).toEqual([
    5, 10, 12.5, 15,
  ]);
  expect(sugerenciasDePropina('true', [10])).toEqual([]);
});
