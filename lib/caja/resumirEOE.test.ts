/*
 * Checks the month that is declared from simplified receipts: its totals, its split into
 * authorised ranges and the notices shown beforehand. `resumirEOE` sums the month, and its answer
 * goes on to `itemsDelLibro` and `revisionAntesDeDeclarar`. The last test covers the days that
 * sold without a close.
 */
import { expect, test } from 'vitest';
import { coberturaDeCierres } from './coberturaDeCierres';
import { itemsDelLibro } from './declaracion';
import { resumirEOE, revisionAntesDeDeclarar } from './resumirEOE';

test('a voided receipt widens the range of a month, not its totals', () => {
  const mes = resumirEOE({
    fsv: [
      { correlativo: 1, total: 4 },
      { correlativo: 2, total: 6 },
      { correlativo: 4, total: 20, anulado_at: '2026-03-02' },
    ],
    cobros: [
      { amount: 4, payment_method: '01', fsv_documento_id: 'a' },
      { amount: 6, payment_method: '01', fsv_documento_id: 'b' },
      { amount: 20, payment_method: '05', fsv_documento_id: 'c' },
      { amount: 1234.5, payment_method: '01' },
    ],
  });
  // Receipts 1 and 2 make 10, with a base of 10 / 1.13 = 8.85. The voided number 4 still ends the
  // range, so just 3 is missing. `porMetodo` follows the payments and keeps the 20 of the voided
  // receipt.
  expect(mes).toMatchObject({
    cantidad: 2,
    totalBruto: 10,
    baseGravada: 8.85,
    iva: 1.15,
    porMetodo: [
      { etiqueta: 'Transferencia', monto: 20 },
      { etiqueta: 'Efectivo', monto: 10 },
    ],
  });
  expect(revisionAntesDeDeclarar(mes)).toEqual([
    expect.stringMatching(/^Hay \$1,234\.50 cobrados en 1 operación sin/),
    expect.stringMatching(/^El rango 1–4 abarca 4 correlativos pero sólo hay 3 documentos/),
  ]);
});

test('each authorised range is declared apart, and the parts come to the month', () => {
  const recibo = (correlativo: number, rango: string, total = 0.1) => ({
    correlativo,
    total,
    correlative_authorization_id: rango,
  });
  const mes = resumirEOE({
    fsv: [
      recibo(2001, 'b'),
      { ...recibo(1, 'c'), anulado_at: '2026-03-02' },
      recibo(499, 'a'),
      recibo(2002, 'b'),
      recibo(500, 'a'),
    ],
  });
  const items = itemsDelLibro('2026-03', mes);
  expect(items).toMatchObject([
    { docDel: '499', docAl: '500', cantidad: 2, fechaEmision: '2026-03-31' },
    { docDel: '2001', docAl: '2002', cantidad: 2 },
  ]);
  // Each range sold 0.20, which alone rounds to 0.18, but the month's 0.40 gives 0.35. The second
  // range takes 0.17 so that the parts add up. Range `c`, with nothing but a voided receipt, makes
  // no item.
  expect(items.map((item) => item.ventaGravada)).toEqual([0.18, 0.17]);
  expect(mes.baseGravada).toBe(0.35);
  expect(revisionAntesDeDeclarar(mes)).toEqual([]);
});

test('registers that may not stand beside electronic documents are told first, each text once', () => {
  const caja = (vigenciaDesde?: string, emiteDte = true) => ({
    tipo: '97',
    emiteDte,
    vigenciaDesde,
  });
  const sistemas = [
    caja(),
    caja('mayo'),
    caja('2026-05-25'),
    caja('2026-05-24'),
    caja('2020-01-01', false),
    { ...caja('2020-01-01'), tipo: '02' },
  ];
  // The missing date and the unreadable `mayo` give the same text, told once. The 25th of May
  // passes and the 24th does not; a register that issues no electronic documents, or is of another
  // type, raises nothing.
  expect(revisionAntesDeDeclarar(resumirEOE({}), sistemas)).toEqual([
    expect.stringMatching(/^Falta la fecha/),
    expect.stringMatching(/es del 2026-05-24, anterior/),
    expect.stringMatching(/No hay nada que declarar/),
  ]);
});

test('days that sold before today are due, and a close of another day makes up for none', () => {
  const dias = (...numeros: string[]) => numeros.map((numero) => `2025-03-${numero}`);
  const cobertura = (diasConCierre: string[]) =>
    coberturaDeCierres({
      diasConVentas: dias('05', '01', '02', '02', '10', '03T10:00'),
      diasConCierre,
      hoy: '2025-03-10',
    });
  // Due are the 1st, 2nd and 5th: the repeated 2nd counts once, today is told apart, and the entry
  // with an hour in it is not counted. Two of three closed is 67 percent, and the close of the 4th
  // helps no other day.
  expect(cobertura(dias('01', '04', '05'))).toEqual({
    diasQueDebianCerrar: 3,
    diasConCierre: 2,
    atrasados: dias('02'),
    hoyPendiente: true,
    porcentaje: 67,
    senal: 'ambar',
    dice: '1 día vendió y no cerró',
  });
  expect(cobertura(dias('10'))).toMatchObject({ senal: 'rojo', hoyPendiente: false });
});
