/*
 * Checks how a day of the till is summed up and how its drawer is balanced. One large day goes
 * through `resumirDia`; the tables after it take the steps of a close in turn: counting the
 * pieces, comparing the count with what was expected, balancing a close against its day's rows,
 * storing a recount and naming who closed. The expected figures are worked out by hand, so a
 * changed rule shows up as a changed amount.
 */
import { expect, test } from 'vitest';
import { armarDiaDeCaja } from './armarDiaDeCaja';
import { type Cierre, columnasDelReconteo, cuadreDelCierre, quienCerro } from './cierre';
import { contarEfectivo } from './contarEfectivo';
import { cuadreDelDia } from './cuadre';
import type { PagoDelDia } from './filasDelDia';
import { resumirDia } from './resumirDia';

// Where the money of each kind of sale goes is tested beside the backend's sums, in `caja.test.ts`.

test('a day by method, by person, and what is left to put right', () => {
  const tarjeta = (montoPago: number) => [{ codigo: '02', montoPago }];
  // Money comes from a, b, d and the loose payments p3 and p5, which are one sale of 4. The draft,
  // the cancelled document, the unpaid document of type 05 and the payment of a voided receipt
  // bring none.
  const dia = resumirDia({
    dtes: [
      { id: 'a', status: 'accepted', total: 20, pagos: tarjeta(15), created_by_user_id: 'ana' },
      { id: 'b', status: 'rejected', total: 30, pagos: tarjeta(30), created_by_user_id: 'otro' },
      { id: 'c', status: 'error', total: 9, pagos: tarjeta(9), document_type: '05' },
      { id: 'd', status: 'transitorio', total: 4, pagos: [] },
      { id: 'e', status: 'cancelled', total: 99, pagos: tarjeta(99) },
      { id: 'f', status: 'draft', total: 70, pagos: tarjeta(70) },
    ],
    pagos: [
      { id: 'p1', amount: 20, dte_id: 'a', wompi_authorization_code: 'A1' },
      { id: 'p2', amount: 4, dte_id: 'd', wompi_transaction_id: 'T2' },
      { id: 'pb', amount: 30, dte_id: 'b' },
      { id: 'p3', amount: 3, payment_method: ' 01 ', created_by: 'ana', venta_id: 'a medias' },
      { id: 'p5', amount: 1, payment_method: '01', created_by: 'ana', venta_id: 'a medias' },
      { id: 'p4', amount: 8, payment_method: '01', fsv_documento_id: 'anulado' },
    ],
    fsv: [
      { id: 'anulado', total: 8, anulado_at: '2026-03-01' },
      { id: 'guardado', total: 1.5 },
    ],
    fondoInicial: 50,
    retiros: 10.1,
    nombres: { ana: 'Ana' },
  });
  // 15 + 30 by card, 4 of unknown form and 4 in cash make 53. The drawer should hold 50 + 4 − 10.1
  // = 43.9.
  expect(dia).toMatchObject({ total: 53, efectivoEsperado: 43.9 });
  // Card money is split by whether the gateway confirmed it. Document d has a gateway payment, yet
  // it names no form, so its 4 stay unspecified and unverified.
  expect(dia.porMetodo.map((m) => [m.etiqueta, m.verificado, m.monto])).toEqual([
    ['Tarjeta', false, 30],
    ['Tarjeta', true, 15],
    ['Sin especificar', false, 4],
    ['Efectivo', false, 4],
  ]);
  // People are credited with the totals of their documents: Ana has 20 + 4, though document a
  // names just 15 paid by card. An id without a name, such as `otro`, falls to the owner.
  expect(dia.porPersona).toEqual([
    { persona: 'Dueño', monto: 34, ventas: 2 },
    { persona: 'Ana', monto: 24, ventas: 2 },
  ]);
  // Three entries of 4 keep their fixed order after sorting. The rejected 39 includes the 9 of
  // document c, which brings no money, and d stands in two entries at once.
  expect(dia.pendientes.map((p) => [p.dice, p.monto, p.ids])).toEqual([
    ['2 documentos rechazados por el MH', 39, ['b', 'c']],
    ['1 venta cobrada sin comprobante', 4, ['p3']],
    ['1 documento entregado sin sello de Hacienda', 4, ['d']],
    ['1 venta no dice cómo se cobró', 4, ['d']],
    ['1 comprobante sin entregar al cliente', 1.5, ['guardado']],
  ]);
  expect(dia.documentos).toMatchObject({
    aceptados: 1,
    anulados: 1,
    simplificadas: 1,
    sinDocumento: 1,
  });
});

// Three dimes must come to 0.3 and not to the sum that floating point gives. Negative and
// unreadable counts add nothing, and 2.9 pieces count as 2.
test.each([
  [{ 100: 2, 0.25: 3, 0.01: 7 }, 200.82],
  [{ 0.1: 3 }, 0.3],
  [{ 20: -3, 10: Number.NaN, 5: 2.9 }, 10],
])('the pieces %o are %d dollars', (conteo, dolares) => {
  expect(contarEfectivo(conteo)).toBe(dolares);
});

// The balance is judged in whole cents, so 100.004 against 100 is exact. A count of 0 is a count
// and falls short by 50, while null means that nobody counted.
test.each([
  [100, 99.99, 'rojo', 'Faltan $0.01 en el cajón'],
  [100.004, 100, 'verde', 'La caja cuadra exacto'],
  [0, 1234.5, 'ambar', 'Sobran $1,234.50 en el cajón'],
  [50, 0, 'rojo', 'Faltan $50.00 en el cajón'],
  [50, null, 'gris', 'Nadie contó el cajón'],
])('%d expected and %d counted', (esperado, contado, senal, dice) => {
  expect(cuadreDelDia({ esperado, contado })).toMatchObject({ senal, dice });
});

// The day's cash of 30 replaces the 100 typed at the close: 50 + 30 − 5 = 75. A float noted that
// day wins even at 0, giving 0 + 30 − 8 = 22, but the 2 noted as withdrawn yield to the 5 typed.
// Type 97 keeps its typed cash: 50 + 100 − 5 = 145.
test.each([
  ['float and withdrawals were only typed', '02', { '01': 30 }, 75],
  ['the day has its own, a float of 0 too', '02', { '01': 30, fondo_inicial: 0, retiro: 8 }, 22],
  ['milk that nobody noted was typed at the close', '02', { '01': 30, retiro: 2 }, 75],
  ['a register’s tickets are in no row', '97', { '01': 30 }, 145],
] as const)('a close is balanced against its day: %s', (_, tipo_documento, montos, esperado) => {
  // Float and withdrawals are rows like the sales, told apart by what stands in `payment_method`.
  const pagos = Object.entries(montos).map(
    ([payment_method, amount]) => ({ id: payment_method, payment_method, amount }) as PagoDelDia,
  );
  const cierre = {
    tipo_documento,
    fondo_inicial: 50,
    efectivo: 100,
    retiros: 5,
    efectivo_contado: 1,
  };
  expect(cuadreDelCierre(cierre, armarDiaDeCaja({ dtes: [], pagos, fsv: [] })).esperado).toBe(
    esperado,
  );
});

// In the first case the day brought 30 + 2 = 32 where the close knew of 10. The exempt 4 stay as
// typed, and the remaining 28 become taxable.
test.each<[string, Partial<Cierre>, Record<string, number>, object]>([
  [
    'a sale after the close, and an exempt part set apart',
    { venta_gravada: 6, venta_exenta: 4, efectivo: 10, fondo_inicial: 50 },
    { '01': 30, '08': 2 },
    { venta_gravada: 28, venta_exenta: 4, efectivo: 30, transferencia: 2, fondo_inicial: 50 },
  ],
  ['sales that the app does not know', { venta_gravada: 6, efectivo: 6 }, {}, {}],
  ['a register', { tipo_documento: '97', efectivo: 6 }, { '01': 30 }, {}],
])('a recount stores what it was judged by: %s', (_, cambios, montos, esperado) => {
  const pagos = Object.entries(montos).map(
    ([payment_method, amount]) => ({ id: payment_method, payment_method, amount }) as PagoDelDia,
  );
  const dia = armarDiaDeCaja({ dtes: [], pagos, fsv: [] });
  const cierre = {
    tipo_documento: '02',
    venta_exenta: 0,
    venta_no_sujeta: 0,
    ...cambios,
  } as Cierre;
  const guardado = columnasDelReconteo(cierre, dia);
  expect(guardado).toMatchObject(esperado);
  // The stored columns must give, without the day at hand, the same balance as the close judged
  // with its day; otherwise a recount would read differently later on.
  expect(cuadreDelCierre({ ...cierre, ...guardado, efectivo_contado: 1 })).toEqual(
    cuadreDelCierre({ ...cierre, efectivo_contado: 1 }, dia),
  );
});

// The automatic note wins over a user id even with words after it, but it must match in capitals
// and accent: `cierre automatico` leaves Ana as the one who closed. An owner with a blank name is
// shown as `Dueño`, and an id that is nobody's as closed by hand.
test.each([
  [null, null, 'Cierre automático'],
  ['ana', 'Cierre automático · revisado', 'Cierre automático'],
  ['ana', 'cierre automatico', 'Ana'],
  ['marta', null, 'Dueño'],
  ['nadie', null, 'Cerrado a mano'],
])('closed by %s with the note %s', (cerradoPor, notas, nombre) => {
  const equipo = { ownerId: 'marta', ownerNombre: ' ', empleados: { ana: ' Ana ' } };
  expect(quienCerro({ cerradoPor, notas, ...equipo }).nombre).toBe(nombre);
});
