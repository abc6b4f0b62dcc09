/*
 * Checks the rules of the daily close, from the form to what is stored, and the history by month.
 * Small builders make a stored close, a day out of its payments and a filled form, so a test
 * states just what differs. Most of the form tests follow one path: known amounts, typed texts
 * over them, then cuentasDe for the sums and camposDelCierre for the columns. Today is fixed, so
 * the results do not depend on the clock.
 */
import { expect, test } from 'vitest';
import { armarDiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { type Cierre, columnasDelReconteo } from '@/lib/caja/cierre';
import type { PagoDelDia, ReciboDelDia } from '@/lib/caja/filasDelDia';
import { fechaElegida } from './fechasDelCierre';
import {
  camposDelCierre,
  conMonto,
  cuentasDe,
  type FormularioDeCierre,
  formularioDeCierre,
  loQueFaltaParaCerrar,
  montosDelCierre,
  montosDelDia,
  revisarNumeros,
} from './formularioDeCierre';
import { diferenciaDelMes, mesesDelHistorial } from './mesesDelHistorial';

const HOY = '2026-03-10';
/**
 * The cast lets a test leave out columns. Those stay undefined, which the form reads as an empty
 * text.
 */
const unCierre = (cambios: Partial<Cierre>) =>
  ({
    fecha: '2026-03-02',
    venta_gravada: 10,
    efectivo: 10,
    efectivo_contado: null,
    ...cambios,
  }) as Cierre;

/**
 * The method serves as the id too, so a day made here has at most one payment of a method, and
 * none of them shares a sale.
 */
const unDia = (montos: Record<string, number>) =>
  armarDiaDeCaja({
    dtes: [],
    fsv: [],
    pagos: Object.entries(montos).map(
      ([payment_method, amount]) => ({ id: payment_method, payment_method, amount }) as PagoDelDia,
    ),
  });
/**
 * The amounts tell the columns apart: 0.1 + 0.2 must come out as 0.3, the 7 and the 2 meet in
 * transferencia, the 5 under '99' is sold but has no field, and the 99 under '13' must appear
 * nowhere.
 */
const DIA = unDia({
  '01': 1234.5,
  '02': 0.1,
  '03': 0.2,
  '04': 7,
  '08': 2,
  '13': 99,
  '99': 5,
  retiro: 5,
});
const alCerrar = (cambios: Partial<FormularioDeCierre>, dia = DIA): FormularioDeCierre => {
  const f = { ...formularioDeCierre(undefined, HOY, 'casa'), ...cambios };
  // Known amounts are worked out after the changes are applied, because they depend on the type of
  // close. They replace those of a form passed in, while its typed montos survive.
  return { ...f, conocidos: montosDelDia(dia, f.tipo), calculado: true, propinas: 0 };
};

test('a close holds the figures of its day, and what was typed over them', () => {
  // The drawer should hold 0 + 1234.50 - 5.00 = 1229.50, which is what is typed here, so it
  // balances.
  const f = alCerrar({ porPiezas: false, totalContado: '1229.50' });
  const delDia = {
    venta_gravada: 1248.8,
    efectivo: 1234.5,
    tarjeta: 0.3,
    transferencia: 9,
    fondo_inicial: 0,
    retiros: 5,
  };
  expect(camposDelCierre(f, null)).toMatchObject({ ...delDia, efectivo_contado: 1229.5 });
  // $5.00 of them nobody said how: that is no mistake of whoever closes.
  expect(cuentasDe(f)).toMatchObject({ noCoinciden: false, cuadre: { estado: 'cuadra' } });
  expect(loQueFaltaParaCerrar(f, cuentasDe(f))).toBeNull();

  // The typed card amount outlives the change of day and its comma is read as thousands; the
  // untouched cash follows the new day. Now 1003 is collected against 3 sold, and the new day has
  // no unstated money to account for the gap.
  const otro = alCerrar(conMonto(f, 'tarjeta', '1,000'), unDia({ '01': 3, fondo_inicial: 20 }));
  expect(camposDelCierre(otro, null)).toMatchObject({
    efectivo: 3,
    tarjeta: 1000,
    fondo_inicial: 20,
  });
  expect(cuentasDe(otro).noCoinciden).toBe(true);
});

test.each<[string, Partial<FormularioDeCierre>, number | null]>([
  ['nothing', {}, null],
  ['no piece', { conteo: { 20: 0 } }, 0],
  ['a total of 0', { porPiezas: false, totalContado: '0' }, 0],
  ['no total', { porPiezas: false, totalContado: '' }, null],
])('an empty drawer is counted by typing 0: %s', (_, cambios, contado) => {
  const f = alCerrar(cambios, unDia({}));
  expect(cuentasDe(f).cuadre.contado).toBe(contado);
  // The day has no sales, but its known amounts read "0.00", which counts as text. The question
  // about payments is thus passed, and the drawer is the one thing left to ask for.
  expect(loQueFaltaParaCerrar(f, cuentasDe(f))).toBe(
    contado === null ? 'Cuenta el cajón para cerrar.' : null,
  );
});

test("sales that have their own documents are not declared as a register's tickets", () => {
  const deCaja = alCerrar({ tipo: '97' });
  // Three closes of the same day: an ordinary one, a register's with nothing typed, and a
  // register's with 113 typed. The second stores 0 since the known sales are withheld from it.
  const vendido = [alCerrar({}), deCaja, alCerrar(conMonto(deCaja, 'venta_gravada', '113'))].map(
    (f) => camposDelCierre(f, { del: '1', al: '20' }).venta_gravada,
  );
  expect(vendido).toEqual([1248.8, 0, 113]);
  // For a register a known 0 becomes an empty text, so unlike an ordinary close this one is asked
  // for its payments before its drawer.
  const sinVentas = alCerrar({ tipo: '97' }, unDia({}));
  expect(loQueFaltaParaCerrar(sinVentas, cuentasDe(sinVentas))).toMatch(/^Escribe cuánto entró/);
});

test('an edit keeps a close where it is, and a drawer that balances after all carries no excuse', () => {
  // The null place must survive although 'casa' is offered below. The two receipt numbers try a
  // prefix with leading zeros and a number made of zeros alone.
  const editado = unCierre({
    location_id: null,
    tipo_documento: '97',
    doc_del: 'A-007',
    doc_al: '000',
    efectivo_contado: 10,
    notas: 'Lluvia',
  });
  const escrito = formularioDeCierre(editado, HOY, 'casa');
  const f = {
    ...escrito,
    conocidos: montosDelCierre(editado, escrito, null),
    calculado: false,
    propinas: 0,
    porPiezas: false,
    explicacion: 'No sé',
  };
  // What follows the last dash is kept and its leading zeros go, but one digit has to remain:
  // '000' is '0', not an empty text, which would undo the range.
  expect(f.aMano).toEqual({ del: '7', al: '0' });
  expect(camposDelCierre(f, f.aMano)).toMatchObject({
    location_id: null,
    tipo_documento: '97',
    notas: 'Lluvia',
  });
  // With 7.50 counted against 10.00 expected there is a difference again, so the same explanation
  // now enters the note, ahead of what was there.
  expect(camposDelCierre({ ...f, totalContado: '7.5' }, null).notas).toBe(
    'Diferencia de caja ($-2.50): No sé · Lluvia',
  );
});

test('an edit starts from what was typed, and from the day itself once that has gone on', () => {
  const editado = unCierre({
    location_id: 'casa',
    venta_exenta: 2,
    venta_no_sujeta: 0,
    cantidad: 1,
  });
  const escrito = formularioDeCierre(editado, HOY, null);
  const alEditar = (montos: Record<string, number>, cambios = {}) =>
    montosDelCierre(editado, { ...escrito, ...cambios }, unDia(montos));
  const comoEstaba = { venta_gravada: '10', venta_exenta: '2', efectivo: '10' };
  // One sale on the day against a stored cantidad of 1: nothing has happened since, so the stored
  // 10 stands although the day's payments say 30.
  expect(alEditar({ '01': 30 })).toMatchObject(comoEstaba);
  // A second sale no longer agrees with the stored cantidad, so the day is taken anew. Its 34 less
  // the exempt 2, which is kept, leaves 32 taxed.
  expect(alEditar({ '01': 30, '02': 4 })).toMatchObject({
    ...{ venta_gravada: '32', venta_exenta: '2', efectivo: '30', tarjeta: '4' },
  });
  // With another date chosen the day is not the close's own, so its sales must not replace the
  // stored amounts.
  expect(alEditar({ '01': 30, '02': 4 }, { fecha: HOY })).toMatchObject(comoEstaba);
});

test('a recount declares the receipts that were issued after the close, and no other day’s', () => {
  const recibo = (correlativo: number, fecha_sv: string) =>
    ({ id: `${correlativo}`, correlativo, fecha_sv }) as ReciboDelDia;
  const dia = armarDiaDeCaja({
    dtes: [],
    pagos: [{ id: 'p', payment_method: '01', amount: 3.5 } as PagoDelDia],
    fsv: [recibo(4, '2026-03-02'), recibo(5, '2026-03-02'), recibo(9, '2026-03-03')],
  });
  const rango = (cambios: Partial<Cierre>) => columnasDelReconteo(unCierre(cambios), dia);
  const guardado = { tipo_documento: '02', doc_del: '1', doc_al: '4' } as const;
  // The stored first number is kept, though receipt 1 is not among the day's, and the last moves
  // from 4 to 5. Receipt 9 belongs to the next day and stays out.
  expect(rango(guardado)).toMatchObject({ ...guardado, doc_al: '5' });
  // Without a stored type there is no range to extend, so both ends come from the day's receipts.
  expect(rango({ tipo_documento: null })).toMatchObject({ doc_del: '4', doc_al: '5' });
});

// The pair 9 and 10 makes sure that numbers are compared, not texts: as text "10" comes before
// "9".
test.each([
  ['', '', true],
  ['9', '10', true],
  ['5', '', false],
  ['10', '9', false],
])('receipts from "%s" to "%s" pass: %s', (del, al, sirven) => {
  expect(revisarNumeros({ del, al }).sirven).toBe(sirven);
});

test('a chosen day exists and has come', () => {
  expect(fechaElegida({ anio: 2025, mes: 4, dia: 31 }, HOY)).toBe('2025-04-30');
  expect(fechaElegida({ anio: 2026, mes: 12, dia: 1 }, HOY)).toBe(HOY);
});

test('a month: the open day is in its total, and a day that nobody counted did not balance', () => {
  // Expected cash is 10 in each close, so the counted ones differ by +5.00 and -2.50, which gives
  // +$2.50 and one day short. The third is not counted and adds to neither.
  const cierres = [
    unCierre({ efectivo_contado: 15 }),
    unCierre({ efectivo_contado: 7.5 }),
    unCierre({}),
    unCierre({ fecha: '2026-02-28' }),
  ];
  const enCurso = { cantidad: 1, venta_gravada: 4.2 };
  const meses = mesesDelHistorial({ cierres, hoy: HOY, enCurso });
  expect(
    meses.map((m) => [
      m.label,
      m.total,
      m.contados,
      m.rows.length,
      m.conFalta,
      diferenciaDelMes(m),
    ]),
  ).toEqual([
    ['Marzo 2026', 34.2, 2, 3, 1, '+$2.50'],
    ['Febrero 2026', 10, 0, 1, 0, 'Sin contar'],
  ]);
  // Here today already has closes, so the running day is not added on top: the total is 30 and not
  // 34.20.
  expect(mesesDelHistorial({ cierres, hoy: '2026-03-02', enCurso })[0]).toMatchObject({
    abierto: null,
    total: 30,
  });
});
