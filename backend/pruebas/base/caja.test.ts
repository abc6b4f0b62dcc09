/*
 * Checks that the app's TypeScript and the database's SQL functions give the same cash figures for
 * a day, and that cuts and closes of the drawer keep their rules. A pair of businesses is made
 * before the tests and shared, so tests stay apart by using different dates, the other business or
 * a pair of their own. Small builders plant documents, payments and receipts. `cuadran` then reads
 * a day's rows, sums them with the app's code and holds that sum and the SQL results against one
 * set of expected figures. Later tests cover places, undone sales, cashier cuts, who may close or
 * correct, and the arrival of a first place.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { insertar, LUGAR } from '@/backend/seed/crear';
import type { Fila, Persona } from '@/backend/server/base';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import { columnasDelDia, cuadreDelCierre } from '@/lib/caja/cierre';
import type { FilasDelDia } from '@/lib/caja/filasDelDia';
import { FORMAS_DE_PAGO } from '@/lib/fiscal/catalogos/formasDePago';
import { round2 } from '@/lib/utils/dinero/round2';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';

let n: DosNegocios;
let sucursal: string;
/**
 * Raised before each row of the shift test, so that every row asks `dosNegocios` for a different
 * pair in the same database.
 */
let numero = 0;
/**
 * Plants a row for the shared business and hands back its id, which is how payments, documents and
 * receipts get linked. `valores` is spread last, so whatever a caller passes wins over the
 * default.
 */
const en = async (tabla: string, valores: Fila) =>
  (await insertar(n.base, tabla, { company_id: n.empresa, ...valores })).id as string;

beforeAll(async () => {
  n = await dosNegocios();
  sucursal = await en('locations', {
    ...LUGAR,
    name: 'Sucursal',
    tipo_establecimiento: '01',
    cod_establecimiento: 'S001',
  });
});
afterAll(() => n.base.cerrar());

/** The business on one day: times are El Salvador's, `dias` moves a row to another day. */
function jornada(fecha: string) {
  // A bare date is parsed as UTC and `toISOString` writes UTC, so adding whole days of 86,400,000
  // ms cannot slip by an hour: '2023-01-15' with -7 gives '2023-01-08'.
  const dia = (dias = 0) =>
    new Date(Date.parse(fecha) + dias * 86_400_000).toISOString().slice(0, 10);
  // The explicit offset fixes the instant whatever zone the machine or the database runs in.
  // '23:59:59' is already 05:59:59 of the next date in UTC, so a sum that split days by UTC would
  // fail the cases near midnight.
  const hora = (reloj: string, dias = 0) => `${dia(dias)}T${reloj}-06:00`;
  const pago = (amount: number, payment_method: string, mas: Fila = {}) =>
    en('payments', {
      amount,
      payment_method,
      location_id: n.lugar,
      created_at: hora('12:00'),
      ...mas,
    });
  // `dias` moves the issue date and the creation time together; it and `condicion` are taken out
  // of the rest so that they don't reach the insert as columns. `mas` comes last: a case that
  // passes its own `dte_json` replaces the whole object, and then `pagos` and `condicion` have no
  // effect.
  const documento = (
    total: number,
    pagos: unknown,
    { dias = 0, condicion = 1, ...mas }: Fila = {},
  ) =>
    en('dtes', {
      document_type: '01',
      status: 'accepted',
      total,
      location_id: n.lugar,
      emission_date: dia(dias as number),
      created_at: hora('12:00', dias as number),
      dte_json: { resumen: { condicionOperacion: condicion, pagos } },
      ...mas,
    });
  // A receipt and the cash paid for it, in that order because the payment carries the receipt's
  // id. For a receipt of another place the payment is left without a place, so its money can reach
  // that place's sum only through the receipt.
  const recibo = async (correlativo: number, total: number, mas: Fila = {}) => {
    const fila = {
      correlativo,
      total,
      fecha_sv: fecha,
      location_id: n.lugar,
      documento: {},
      ...mas,
    };
    const fsv_documento_id = await en('fsv_documentos', fila);
    await pago(total, '01', {
      fsv_documento_id,
      location_id: fila.location_id === n.lugar ? n.lugar : null,
    });
  };
  return { dia, hora, pago, documento, recibo };
}

const con = (codigo: string, montoPago: unknown) => ({ codigo, montoPago });
/**
 * Every figure a day is compared on, at zero. Cases name just what differs, and since the
 * comparison is exact, money that lands in an unexpected column fails the test too.
 */
const NADA = {
  cantidad: 0,
  venta_gravada: 0,
  efectivo: 0,
  tarjeta: 0,
  transferencia: 0,
  digital: 0,
  credito: 0,
  desconocido: 0,
  fondo_inicial: 0,
  retiros: 0,
};
type Cifras = Partial<typeof NADA> & { notas?: number };
const enEfectivo = (monto: number) => ({ cantidad: 1, venta_gravada: monto, efectivo: monto });

/**
 * Calls an SQL function as the employee, so the result is what that user gets to see. The company
 * is put in front of the values: `$1` in `llamada` is the company and the caller's own values
 * start at `$2`.
 */
async function pedir<R>(llamada: string, ...valores: unknown[]): Promise<R> {
  const [fila] = await n.base.como(n.empleado, (tx) =>
    tx.consulta<{ r: R }>(`select to_json(x) as r from ${llamada} x`, [n.empresa, ...valores]),
  );
  return fila!.r;
}

/** The day as the app sums it, in the columns of a close. */
function segunLaApp(filas: FilasDelDia) {
  // Puts the app's summary into the shape of `NADA`. The app keeps cards inside
  // `porDestino.banco`, so transfers are what remains after taking the card column away, rounded
  // because subtracting decimals leaves binary residue. Sales of zero or less stay out of the
  // count.
  const dia = armarDiaDeCaja(filas);
  const { total, ventas, porDestino, fondoInicial, retiros } = dia.resumen;
  const { tarjeta } = columnasDelDia(dia);
  return {
    cantidad: ventas.filter(({ monto }) => monto > 0).length,
    venta_gravada: total,
    efectivo: porDestino.caja,
    tarjeta,
    transferencia: round2(porDestino.banco - tarjeta),
    digital: porDestino.digital,
    credito: porDestino.credito,
    desconocido: porDestino.desconocido,
    fondo_inicial: fondoInicial,
    retiros,
  };
}

/** `notas`: what credit notes take off Home's figure, which also holds what was sold on credit. */
async function cuadran(
  fecha: string,
  { notas = 0, ...cifras }: Cifras,
  lugar: string | null = null,
) {
  const filas = await pedir<FilasDelDia>('dia_de_caja($1, $2)', fecha);
  const esperado = { ...NADA, ...cifras };
  expect(segunLaApp(lugar ? filasDelLugar(filas, lugar) : filas)).toEqual(esperado);
  // `ventas_del_dia` takes no place, so it is checked just for the whole business. For a day with
  // 113 on credit and nothing else it must give 113, although `venta_gravada` is 0; a credit note
  // of 20 alone makes it -20.
  if (!lugar)
    expect(await pedir('ventas_del_dia($1, $2)', fecha)).toMatchObject({
      total: round2(esperado.venta_gravada + esperado.credito - notas),
      count: esperado.cantidad,
    });
  expect(await pedir('cierre_del_dia($1, $2, $3)', fecha, lugar)).toEqual({
    ...esperado,
    location_id: lugar,
  });
}

/** The last figures are those of the day before, when it had money of these sales too. */
type Caso = [string, (j: ReturnType<typeof jornada>) => Promise<unknown>, Cifras, Cifras?];
/**
 * Each case plants its rows around day 0 and states the figures of that day, and of the day before
 * if it had money. The other days looked at must come out at zero.
 */
const CASOS: Caso[] = [
  [
    'a split payment',
    async ({ documento, pago }) => {
      // The document's own split decides the columns: 10.1 + 5.2 + 6.3 + 8.4 = 30. The text '5.20'
      // has to be read as a number.
      const dte_id = await documento(30, [
        con('01', 10.1),
        con('03', '5.20'),
        con('04', 6.3),
        con('11', 8.4),
      ]);
      // Both payments say cash and add up to the same 30, yet cash must stay at 10.1, so the sale
      // is neither counted twice nor moved to the form on the payments.
      for (const monto of [10.1, 19.9]) await pago(monto, '01', { dte_id });
    },
    {
      cantidad: 1,
      venta_gravada: 30,
      efectivo: 10.1,
      tarjeta: 5.2,
      transferencia: 6.3,
      digital: 8.4,
    },
  ],
  [
    'forms without amounts share the total, the last takes the rest',
    async ({ documento }) => {
      // Zero, null and text are no amounts, so 10 is split in three: 3.33 cash, 3.33 card, and
      // 3.34 by transfer, the last one taking the odd cent.
      await documento(10, [con('01', 0), con('02', null), con('05', 'x')]);
      // The entry with an empty code gets no share in spite of its 5. The 2.01 is halved between
      // the other two: 1.005 rounds to 1.01 for '08', and '99' takes the remaining 1.00 as
      // unknown.
      await documento(2.01, [con('08', 0), con('', 5), con('99', 0)]);
    },
    {
      cantidad: 2,
      venta_gravada: 12.01,
      efectivo: 3.33,
      tarjeta: 3.33,
      transferencia: 3.34,
      digital: 1.01,
      desconocido: 1,
    },
  ],
  [
    'nobody says how it was paid',
    async ({ documento, pago }) => {
      // None of the three entries names a form, so the whole 2 is unknown rather than lost; the
      // payment with an empty form adds its 1 there.
      await documento(2, [null, 7, con(' ', 2)]);
      await pago(1, '');
    },
    { cantidad: 2, venta_gravada: 3, desconocido: 3 },
  ],
  // A new one stands in `formasDePago.ts`, in `privado.columna_del_cobro` and, if it is a card, in `cierre.ts`.
  [
    'each form of payment of the catalogue',
    async ({ pago }) => {
      // Powers of two make each sum show which forms went into it: 6 can only be 2 + 4. The twelve
      // amounts add up to 4095, and without the 512 on credit that leaves the 3583 of
      // `venta_gravada`.
      for (const [i, forma] of [...FORMAS_DE_PAGO.keys()].entries()) await pago(2 ** i, forma);
    },
    {
      cantidad: 12,
      venta_gravada: 3583,
      efectivo: 1,
      tarjeta: 6,
      transferencia: 1048,
      digital: 480,
      credito: 512,
      desconocido: 2048,
    },
  ],
  [
    'drafts: nobody has paid the first, the second was paid before it had a document',
    async ({ documento, pago }) => {
      // A draft is no sale by itself: it names 40 in cash, but no payment stands behind it.
      await documento(40, [con('01', 40)], { status: 'draft' });
      // Here the payment exists first and the draft points to it through `solicitud.cierre.pagos`.
      // Payment and draft must count as one sale of 4.
      const solicitud = { cierre: { cobrada: true, pagos: [await pago(4, '02')] } };
      await documento(4, null, { status: 'draft', dte_json: null, emission_date: null, solicitud });
    },
    { cantidad: 1, venta_gravada: 4, tarjeta: 4 },
  ],
  [
    'a sale on credit that names cash',
    ({ documento }) => documento(113, [con('01', 113)], { document_type: '03', condicion: 2 }),
    { cantidad: 1, credito: 113 },
  ],
  [
    'a purchase, a donation, a credit note and a voided invoice',
    async ({ documento, pago }) => {
      // None of these types adds a sale. The credit note is what brings the total of
      // `ventas_del_dia` to -20, hence `notas: 20` with all other figures at zero.
      for (const document_type of ['14', '15', '05'])
        await documento(20, [con('01', 20)], { document_type });
      // Voiding the invoice also takes out the payment linked to it, which would otherwise still
      // show as 9 in cash.
      await pago(9, '01', { dte_id: await documento(9, [con('01', 9)], { status: 'cancelled' }) });
    },
    { notas: 20 },
  ],
  [
    'voided receipts, one of them dated the day before',
    async ({ recibo, hora, dia }) => {
      await recibo(1, 3.5);
      await recibo(2, 8, { anulado_at: hora('13:00') });
      // The receipt is dated the day before and its payment is of today, so a sum that missed the
      // voiding on either side would put 6 on one of the two days.
      await recibo(3, 6, { anulado_at: hora('13:00'), fecha_sv: dia(-1) });
    },
    enEfectivo(3.5),
  ],
  [
    'a prepaid sale whose document was refused three days later',
    async ({ documento, pago }) => {
      // The list mixes a real payment with text that is no id and an id that matches nothing. Both
      // must be passed over without an error, and the 15 stays on the day it was paid, not on the
      // day of the refused document.
      const solicitud = {
        cierre: { cobrada: true, pagos: [await pago(15, '01'), 'x', randomUUID()] },
      };
      await documento(15, [con('01', 15)], { status: 'rejected', solicitud, dias: 3 });
    },
    enEfectivo(15),
  ],
  [
    'a cash sale refused on its day and sealed on the next, beside one on credit that stays refused',
    async ({ documento, pago }) => {
      // The money counts on the day it was taken, and the document sealed the next day must not
      // count it again there.
      await pago(8, '01', { dte_id: await documento(8, [con('01', 8)], { dias: 1 }) });
      await documento(30, null, { status: 'rejected', condicion: 2 });
    },
    enEfectivo(8),
  ],
  [
    'paid documents that were rewritten before they went out, two of them over one payment',
    async ({ documento, pago }) => {
      const reescrito = { status: 'draft', location_id: sucursal };
      // The payment decides, not the rewritten document: 8 is counted although the document now
      // says 0.01 by transfer at another place.
      await pago(8, '01', { dte_id: await documento(0.01, [con('05', 0.01)], reescrito) });
      const solicitud = { cierre: { cobrada: true, pagos: [await pago(5, '01')] } };
      // Two drafts name the same payment of 5. It counts once, and neither the 99 nor a third sale
      // appears: 8 + 5 = 13 in two sales.
      for (const total of [5, 99])
        await documento(total, [con('01', total)], { ...reescrito, solicitud });
    },
    { cantidad: 2, venta_gravada: 13, efectivo: 13 },
  ],
  [
    'a sale begun the day before, paid off in the last minute and documented the next day',
    async ({ documento, pago, hora }) => {
      // The document falls on the next day, but all its money came earlier. It is split by when it
      // was paid, 7 the day before and 5 on the day, and nothing is left for the document's own
      // date.
      const dte_id = await documento(12, [con('01', 12)], { dias: 1 });
      await pago(7, '01', { dte_id, created_at: hora('23:59:59', -1) });
      await pago(5, '01', { dte_id, created_at: hora('23:59:59') });
    },
    enEfectivo(5),
    enEfectivo(7),
  ],
  [
    'a deposit of the day before, by link, and the rest at two places, one of which nobody noted',
    async ({ documento, pago, hora }) => {
      // Worked out from the document's 25: the 10 by card stays on the day before, which leaves
      // 15. Of that, 9 was noted in cash, and the 6 nobody noted goes to the request's
      // `paymentMethod`, '05', a transfer.
      const adelanto = await pago(10, '02', { created_at: hora('12:00', -1) });
      const solicitud = { paymentMethod: '05', cierre: { cobrada: false, pagos: [adelanto] } };
      const dte_id = await documento(25, [con('02', 10), con('01', 15)], { solicitud });
      await pago(9, '01', { dte_id, location_id: sucursal });
    },
    { cantidad: 1, venta_gravada: 15, efectivo: 9, transferencia: 6 },
    { cantidad: 1, venta_gravada: 10, tarjeta: 10 },
  ],
  [
    'sales that name a cent of the day before: one beside its money, one instead of it',
    async ({ documento, pago, hora }) => {
      // Both sales must give 49.99 today and 0.01 the day before. With `resto` 49.99 a payment of
      // today says so; with 0 only the cent exists, and the other 49.99 follows from the
      // document's total of 50. Two of each make 99.98 and 0.02.
      for (const resto of [49.99, 0]) {
        const pagos = [await pago(0.01, '01', { created_at: hora('12:00', -1) })];
        if (resto) pagos.push(await pago(resto, '01'));
        await documento(50, [con('01', 50)], { solicitud: { cierre: { cobrada: true, pagos } } });
      }
    },
    { cantidad: 2, venta_gravada: 99.98, efectivo: 99.98 },
    { cantidad: 2, venta_gravada: 0.02, efectivo: 0.02 },
  ],
  [
    'a sale that names an earlier float, and a refused one that was rewritten to an earlier cent',
    async ({ documento, pago, hora }) => {
      // Hides the outer `con` within this case, which is why the form of payment below is written
      // out as an object.
      const con = (...pagos: string[]) => ({ solicitud: { cierre: { cobrada: true, pagos } } });
      const fondo = await pago(50, 'fondo_inicial', { created_at: hora('12:00', -2) });
      // A float is no payment of a sale, so naming one takes nothing off: the full 50 counts
      // today.
      await documento(50, [{ codigo: '01', montoPago: 50 }], con(fondo));
      const ajeno = { created_at: hora('12:00', -1), location_id: sucursal };
      const centavo = con(await pago(0.01, '01', ajeno));
      // The document shrank to the cent it names, while 8 was paid against it today. The cent
      // stays on the day before and the 8 counts here, giving 50 + 8 = 58.
      const dte_id = await documento(0.01, null, {
        ...centavo,
        status: 'rejected',
        dte_json: null,
      });
      await pago(8, '01', { dte_id });
    },
    { cantidad: 2, venta_gravada: 58, efectivo: 58 },
    enEfectivo(0.01),
  ],
  [
    'cash under a sale that was documented on credit',
    async ({ documento, pago }) => {
      // Linked by `venta_id` and not by `dte_id`, the cash does not settle the credit document.
      // Both stand: 8 in cash and 8 owed, as two sales.
      await pago(8, '01', { venta_id: await documento(8, null, { condicion: 2 }) });
    },
    { ...enEfectivo(8), cantidad: 2, credito: 8 },
  ],
  [
    'an order of which three parts are paid',
    async ({ pago }) => {
      // No document exists, so the shared `venta_id` is all that makes these three payments one
      // sale.
      const venta_id = randomUUID();
      for (const forma of ['01', '02', '05']) await pago(2, forma, { venta_id });
    },
    { cantidad: 1, venta_gravada: 6, efectivo: 2, tarjeta: 2, transferencia: 2 },
  ],
  [
    'a draft of last week that is issued today',
    ({ documento, hora }) => documento(6, [con('01', 6)], { created_at: hora('09:00', -7) }),
    enEfectivo(6),
  ],
  [
    'a sale paid twice, and one whose second payment was handed back',
    async ({ documento, pago, hora }) => {
      // The document's 8 in cash is covered by the first payment. The second names the same sale
      // with a card and must not raise it to 16, and the one with `devuelto_en` on the same day
      // does not count at all.
      const venta_id = await documento(8, [con('01', 8)]);
      await pago(8, '01', { dte_id: venta_id, venta_id });
      await pago(8, '02', { venta_id });
      await pago(5, '02', { devuelto_en: hora('13:00') });
    },
    enEfectivo(8),
  ],
  [
    'rows of the other environment',
    async ({ documento, pago }) => {
      // Neither row may reach a sum. The empty expectation means that every figure stays at zero.
      await documento(6, [con('01', 6)], { environment: '01' });
      await pago(6, '01', { environment: '01' });
    },
    {},
  ],
  [
    'a corrected float, a withdrawal and a cut',
    async ({ pago, hora }) => {
      // The float with the latest time wins, not the one inserted last: 08:00 beats 00:00, so it
      // is 50. The cut's 2.5 counts as money taken out along with the withdrawal, 12.5 in all.
      await pago(50, 'fondo_inicial', { created_at: hora('08:00') });
      await pago(80, 'fondo_inicial', { created_at: hora('00:00') });
      await pago(10, 'retiro');
      await pago(2.5, 'corte_caja');
    },
    { fondo_inicial: 50, retiros: 12.5 },
  ],
  [
    'a float at each of two places, one of them corrected',
    async ({ pago, hora }) => {
      // A correction replaces the float of its own place only: 60 takes over from 50, and the
      // other place's 80 is added to make 140.
      await pago(50, 'fondo_inicial', { created_at: hora('08:00') });
      await pago(80, 'fondo_inicial', { created_at: hora('09:00'), location_id: sucursal });
      await pago(60, 'fondo_inicial', { created_at: hora('10:00') });
    },
    { fondo_inicial: 140 },
  ],
];

describe('the app and the backend sum a day alike, and nothing of it falls on another', () => {
  test.each(
    CASOS.map(
      ([caso, vivir, cifras, vispera = {}], mes) =>
        [
          caso,
          vivir,
          { 0: cifras, [-1]: vispera },
          new Date(Date.UTC(2023, mes, 15)).toISOString().slice(0, 10),
        ] as const,
    ),
  )('%s', async (_, vivir, cifras: Record<number, Cifras>, fecha) => {
    // Cases share one business and are never cleaned up, so each gets the 15th of its own month,
    // from January 2023 on. The days looked at, -7 to 3, stay inside that month. A twenty-seventh
    // case would fall on 2025-03-15, which a test below uses.
    const j = jornada(fecha);
    await vivir(j);
    for (const dias of [-7, -1, 0, 1, 3]) await cuadran(j.dia(dias), cifras[dias] ?? {});
    // Days that hold only floats or withdrawals are not listed, because the filter goes by
    // `cantidad`. The order, day before first, is part of what is checked.
    expect(await pedir('dias_con_ventas($1, $2, $3)', j.dia(-7), j.dia(3))).toEqual(
      [-1, 0].filter((dias) => cifras[dias]!.cantidad).map(j.dia),
    );
  });
});

test('each place has its own day, and the night closes those that nobody closed, once', async () => {
  const fecha = '2025-03-10';
  const { documento, pago, recibo } = jornada(fecha);
  // Its money lies where it was taken, whoever made the document.
  const dte_id = await documento(14, [con('01', 14)], { location_id: sucursal });
  await pago(10, '01', { dte_id });
  await pago(4, '01', { dte_id, location_id: sucursal });
  await pago(40, 'fondo_inicial', { location_id: sucursal });
  await recibo(11, 2, { location_id: sucursal });
  await recibo(14, 3, { location_id: sucursal });
  // Money without a place belongs to neither of the two, so it must be missing from both checks
  // below and turn up in a close of its own.
  for (const forma of ['05', '08']) await pago(1, forma, { location_id: null });
  await cuadran(fecha, enEfectivo(10), n.lugar);
  // 4 paid there plus the receipts of 2 and 3 make 9 in three sales. The 10 of the same document
  // stays with the place that took it.
  await cuadran(fecha, { ...enEfectivo(9), cantidad: 3, fondo_inicial: 40 }, sucursal);

  await en('cierres_caja', { fecha, location_id: n.lugar, venta_gravada: 99, notas: 'A mano' });
  // Run twice to show that the second pass adds nothing: three rows are expected, and the close
  // made by hand keeps its 99 and its note.
  for (const _ of [1, 2]) await n.base.consulta('select privado.cerrar_dias($1)', [fecha]);
  const cierres = await n.base.consulta(
    'select to_json(c) as c from cierres_caja c where fecha = $1 order by venta_gravada',
    [fecha],
  );
  const solo = {
    notas: 'Cierre automático',
    cerrado_por: null,
    efectivo_contado: null,
    environment: '00',
  };
  // Sorted by `venta_gravada`: 2 without a place, 9 at the branch, 99 by hand. The receipt range
  // runs from the first to the last number, 11 to 14, though only those two exist; without
  // receipts it is null.
  expect(cierres.map(({ c }) => c)).toMatchObject([
    {
      ...solo,
      location_id: null,
      tipo_documento: null,
      doc_del: null,
      cantidad: 2,
      transferencia: 2,
      digital: 1,
    },
    {
      ...solo,
      location_id: sucursal,
      tipo_documento: '02',
      doc_del: '11',
      doc_al: '14',
      efectivo: 9,
      fondo_inicial: 40,
    },
    { location_id: n.lugar, notas: 'A mano', venta_gravada: 99, cantidad: 1 },
  ]);
});

test('what was undone on a later day lay in the drawer that evening, and a credit note lowers what is owed', async () => {
  const fecha = '2025-03-15';
  const { documento, pago, recibo, hora } = jornada(fecha);
  // A cash sale that is voided at 18:00, `dias` days after it was made.
  const anulada = async (monto: number, dias: number) =>
    pago(monto, '01', {
      dte_id: await documento(monto, [con('01', monto)], {
        status: 'cancelled',
        invalidation_date: hora('18:00', dias),
      }),
    });
  await anulada(12, 1);
  await anulada(5, 0);
  await recibo(21, 2, { anulado_at: hora('10:00', 2) });
  const rechazada = await documento(1, null, { status: 'rejected' });
  // Document and payment share one id here, and the money was handed back the next morning.
  await pago(1, '01', { id: rechazada, dte_id: rechazada, devuelto_en: hora('09:00', 1) });
  const generation_code = randomUUID().toUpperCase();
  await documento(50, null, { condicion: 2, generation_code });
  const nota = { cuerpoDocumento: [{ numeroDocumento: generation_code }] };
  // The note names the invoice by its generation code and is dated a day later, yet it lowers the
  // credit of the invoice's day: 50 - 20 = 30.
  await documento(20, null, { document_type: '05', dte_json: nota, dias: 1 });

  const dia = armarDiaDeCaja(await pedir('dia_de_caja($1, $2)', fecha));
  expect(dia.resumen).toMatchObject({ total: 0, porDestino: { credito: 30 } });
  // The drawer held 12 + 2 + 1 = 15, all undone on later days. The 5 voided the same evening is
  // left out, while the day's total is 0 because none of these sales stands any more.
  const cierre = { tipo_documento: null, efectivo: 15, fondo_inicial: 0, retiros: 0 };
  expect(cuadreDelCierre({ ...cierre, efectivo_contado: 15 }, dia).estado).toBe('cuadra');
});

test('a cut holds what its cashier took, whatever its sender says, and a split bill is one sale', async () => {
  const { pago, documento, hora } = jornada('2025-03-20');
  const suyo = { created_by: n.id(n.empleado) };
  const dte_id = await documento(30, [con('01', 10), con('02', 20)]);
  await pago(10, '01', { ...suyo, dte_id });
  await pago(20, '02', { ...suyo, dte_id });
  const venta_id = randomUUID();
  for (const forma of ['05', '04', '08']) await pago(2, forma, { ...suyo, venta_id });
  // Credit adds to the number of sales but to none of the sums, which is why the cut shows three
  // sales and 36.
  await pago(50, '13', suyo);
  await pago(3, 'retiro', suyo);
  // Neither 99 may enter the cut: this one has no `created_by`, and the next falls exactly on
  // `closed_at`, which is outside the cut.
  await pago(99, '01');
  await pago(99, '01', { ...suyo, created_at: hora('20:00') });
  // The insert sends a wrong name and 1 for the sums, and the row must come back with the real
  // ones. In a cut '08' is added to the transfers, so the three parts of 2 give 6.
  expect(
    await intentar(
      n.base,
      n.empleado,
      `insert into cortes_caja (company_id, cashier_id, cashier_name, opened_at, closed_at, efectivo, ventas_total)
       values ($1, $2, 'Otra', $3, $4, 1, 1) returning cashier_name = 'Otra' as otra, cantidad,
         concat_ws(' ', efectivo, tarjeta, transferencia, ventas_total, retiros) as montos`,
      [n.empresa, n.id(n.empleado), hora('08:00'), hora('20:00')],
    ),
  ).toEqual([{ otra: false, cantidad: 3, montos: '10.00 20.00 6.00 36.00 3.00' }]);
});

/**
 * Moments are written as day of March and time, '03T09:00'. Left out, `otro` is 03T11:00.
 */
interface Trabajo {
  /**
   * Clocking in and, once the shift has ended, clocking out.
   */
  turno?: [string, string?];
  /**
   * A second clock-in, still open. After a pause from 06:10 to 08:00 the cut still begins with the
   * first shift at 22:00; after one from 02:00 to 10:00 it begins with the new shift.
   */
  vuelve?: string;
  ventas: string[];
  /**
   * When an earlier cut closed. What was sold up to then belongs to that cut and may not be
   * counted again.
   */
  corte?: string;
  otro?: string;
}
/**
 * What one person did on 3 March: when they began and ended to work and came back, sold, cut, and cut again,
 * usually at 11:00.
 */
test.each<[string, Trabajo, string]>([
  ['with a sale before the shift', { turno: ['03T10:00'], ventas: ['03T09:00'] }, '03T09:00'],
  ['with the shift', { turno: ['03T08:00'], ventas: ['03T09:00'] }, '03T08:00'],
  ['without a shift', { ventas: ['02T23:00', '03T09:00'] }, '03T09:00'],
  [
    'where the last one ended, whenever the next shift began',
    { turno: ['03T10:00'], ventas: ['03T06:00', '03T09:30'], corte: '03T09:00' },
    '03T09:00',
  ],
  ['before midnight, in a night shift', { turno: ['02T22:00'], ventas: ['02T23:00'] }, '02T22:00'],
  [
    'before midnight, after that shift',
    { turno: ['02T22:00', '03T06:10'], ventas: ['02T23:00'] },
    '02T22:00',
  ],
  [
    'before midnight, after a break of that shift',
    { turno: ['02T22:00', '03T06:10'], vuelve: '03T08:00', ventas: ['02T23:00'] },
    '02T22:00',
  ],
  [
    'with the next shift, whatever the night took',
    {
      turno: ['02T18:00', '03T02:00'],
      vuelve: '03T10:00',
      ventas: ['02T23:00', '03T01:00', '03T10:30'],
    },
    '03T10:00',
  ],
  [
    'before midnight, when the count ends after it',
    { turno: ['02T14:00', '02T23:50'], ventas: ['02T23:00'], otro: '03T00:10' },
    '02T14:00',
  ],
  [
    'before midnight, without what was sold before that shift',
    { turno: ['02T22:00', '03T06:10'], ventas: ['02T21:30', '02T23:00'] },
    '02T22:00',
  ],
  [
    'with the next sale, whatever a night without a shift took',
    { ventas: ['02T21:00', '02T23:50', '03T01:00', '03T10:30'] },
    '03T10:30',
  ],
  [
    'with the next sale, whatever the last shift took',
    { turno: ['02T18:00', '03T02:00'], ventas: ['03T01:00', '03T10:30'] },
    '03T10:30',
  ],
])('a cut begins %s, however late its sender says', async (_, hecho, inicio) => {
  const { turno, vuelve, ventas, corte, otro = '03T11:00' } = hecho;
  // A new pair for each row keeps one person's shifts and sales from moving the start of another's
  // cut.
  const suyo = await dosNegocios(n.base, ++numero);
  const en = (momento: string) => `2026-03-${momento}:00-06:00`;
  const fila = (tabla: string, valores: Fila) =>
    insertar(suyo.base, tabla, { company_id: suyo.empresa, ...valores });
  const persona = suyo.id(suyo.empleado);
  // Leaves out the shift or the return that a row does not have; a return has no second element,
  // so its `clock_out` stays empty.
  for (const [entra, sale] of [turno, vuelve && [vuelve]].filter((uno) => !!uno))
    await fila('time_entries', {
      user_id: persona,
      clock_in: en(entra!),
      clock_out: sale && en(sale),
      created_at: en(entra!),
    });
  for (const venta of ventas)
    await fila('payments', {
      amount: 5,
      payment_method: '01',
      created_by: persona,
      created_at: en(venta),
    });
  // Tries a cut with the given limits and reports whether the stored start is the expected one,
  // whatever was sent as `opened_at`.
  const cortar = (desde: string, hasta: string) =>
    intentar(
      suyo.base,
      suyo.empleado,
      `insert into cortes_caja (company_id, cashier_id, opened_at, closed_at) values ($1, $2, $3, $4)
       returning opened_at = $5 as justo, cantidad`,
      [suyo.empresa, persona, en(desde), en(hasta), en(inicio)],
    );
  if (corte)
    await fila('cortes_caja', {
      cashier_id: persona,
      opened_at: en('03T00:00'),
      closed_at: en(corte),
    });
  const [visto] = await suyo.base.como(suyo.empleado, (tx) =>
    tx.consulta<{ cifras: { desde: string; cantidad: number } }>(
      'select ventas_de_mi_turno($1, null, $2) as cifras',
      [suyo.empresa, en(otro)],
    ),
  );
  // Compared as instants, since the same moment can be written with different offsets.
  expect(Date.parse(visto!.cifras.desde)).toBe(Date.parse(en(inicio)));
  // The sender claims that the cut began the moment it ended. The stored start must still be the
  // right one, and the count must match what the cashier was shown before cutting.
  expect(await cortar(otro, otro)).toEqual([{ justo: true, cantidad: visto!.cifras.cantidad }]);
  // Each row is built so that exactly one sale falls inside the cut. A start that is too early or
  // too late would change that number.
  expect(visto!.cifras.cantidad).toBe(1);
});

describe('a close', () => {
  // Of no place in particular, as the drawer that is counted here.
  beforeAll(() =>
    n.base.consulta(`update company_users set assigned_locations = '{}' where id = $1`, [
      n.equipo.empleado.id,
    ]),
  );
  // The owner is named as signer whoever asks, so a returned `cerrado_por` of somebody else proves
  // that the database set it. `rango` is pasted in as SQL text: document type, first number, last
  // number.
  const cerrar = (quien: Persona, fecha: string, rango = 'null, null, null') =>
    intentar(
      n.base,
      quien,
      `insert into cierres_caja (company_id, fecha, cerrado_por, efectivo_contado, tipo_documento, doc_del, doc_al)
       values ($1, $2, $3, 0, ${rango}) returning cerrado_por, environment, cantidad`,
      [n.empresa, fecha, n.id(n.duena)],
    );
  // Three outcomes can be told apart: the changed row, an empty list when the user's update
  // reaches no row, and a message when the change is refused.
  const cambiar = (quien: Persona, id: string, cambio: string) =>
    intentar(
      n.base,
      quien,
      `update cierres_caja set ${cambio} where id = $1 returning cerrado_por`,
      [id],
    );

  test('is signed by whoever asks, counts a register’s tickets, and is made once in each environment', async () => {
    await en('cierres_caja', { fecha: '2025-04-01', environment: '01' });
    // The range is counted as numbers, leading zero or not: 150 - 101 + 1 = 50. The close already
    // made in environment '01' does not stand in the way.
    expect(await cerrar(n.empleado, '2025-04-01', `'97', '0101', '150'`)).toEqual([
      { cerrado_por: n.id(n.empleado), environment: '00', cantidad: 50 },
    ]);
    expect(await cerrar(n.empleado, '2025-04-01', `'97', '9', '8'`)).toMatch(/^Revisa el primer/);
    expect(await cerrar(n.empleado, '2999-01-01')).toMatch(/todavía no llega/);
    // Rows inserted through `intentar` do not stay, so the day is still open here and needs a
    // lasting close for the next attempt to run into.
    await en('cierres_caja', { fecha: '2025-04-01' });
    expect(await cerrar(n.duena, '2025-04-01')).toMatch(/duplicate key/);
  });

  test('gives way to a later count: the last one that sold to everybody, an older one to who directs', async () => {
    // Two days ago, yesterday, and today, which somebody has closed already.
    const hoy = diaSV(Date.now());
    // Older day first; the destructuring into `viejo` and `ultimo` below relies on that order.
    const dias = [2, 1].map((atras) => jornada(hoy).dia(-atras));
    for (const dia of dias) {
      await jornada(dia).documento(80, [con('01', 80)], { location_id: null });
      await n.base.consulta('select privado.cerrar_dias($1)', [dia]);
    }
    // Already counted, with 0, so today's close is not one that gives way.
    const deHoy = { fecha: hoy, cerrado_por: n.id(n.duena), efectivo_contado: 0 };
    const hecho = await en('cierres_caja', deHoy);
    const [viejo, ultimo] = dias as [string, string];
    const ceden = (quien: Persona, dia: string) =>
      n.base.como(quien, (tx) =>
        tx.consulta('select json_array_length(cierres_que_ceden($1, $2)) as cuantos', [
          n.empresa,
          dia,
        ]),
      );
    expect(await ceden(n.empleado, viejo)).toEqual([{ cuantos: 0 }]);
    expect(await cerrar(n.empleado, viejo)).toMatch(/duplicate key/);
    expect(await ceden(n.empleado, ultimo)).toEqual([{ cuantos: 1 }]);
    // Skipped for its id, it takes nobody's place.
    const repetido = n.base.como(n.empleado, (tx) =>
      tx.consulta(
        `insert into cierres_caja (id, company_id, fecha, efectivo_contado) values ($1, $2, $3, 0)
         on conflict do nothing`,
        [hecho, n.empresa, ultimo],
      ),
    );
    // The id is already taken by today's close, so `on conflict do nothing` skips the row. This
    // has to fail as a whole; otherwise the automatic close of `ultimo` could be gone with nothing
    // in its place.
    await expect(repetido).rejects.toThrow('El cierre no se guardó');
    const contar = (cuanto: number | null) =>
      n.base.consulta('update cierres_caja set efectivo_contado = $2 where fecha = $1', [
        ultimo,
        cuanto,
      ]);
    // What gives way is a close that nobody has counted. With 10 in it the employee is refused,
    // and with null again the same request goes through.
    await contar(10);
    expect(await cerrar(n.empleado, ultimo)).toMatch(/duplicate key/);
    await contar(null);
    expect(await cerrar(n.empleado, ultimo)).toMatchObject([{ cerrado_por: n.id(n.empleado) }]);
    expect(await ceden(n.supervisora, viejo)).toEqual([{ cuantos: 1 }]);
    expect(await cerrar(n.supervisora, viejo)).toHaveLength(1);
  });

  test('is corrected by owner and supervisor, and by nobody once it is declared', async () => {
    const id = await en('cierres_caja', { fecha: '2025-04-02', cerrado_por: n.id(n.empleado) });
    // No error, just no row changed, whereas naming `efectivo` in the next line is refused with a
    // message.
    expect(await cambiar(n.empleado, id, 'efectivo_contado = 5')).toEqual([]);
    expect(await cambiar(n.empleado, id, 'efectivo = 5')).toMatch(/^Tu usuario no puede cambiar/);
    // The figure may be corrected but the signature may not: `cerrado_por = null` is ignored and
    // the employee remains the signer.
    expect(await cambiar(n.supervisora, id, 'efectivo = 5, cerrado_por = null')).toEqual([
      { cerrado_por: n.id(n.empleado) },
    ]);
    const evento = await en('dte_events', {
      event_type: '17',
      status: 'accepted',
      event_code: 'X',
    });
    // From here on the close counts as declared, and even the owner, who could correct it before,
    // is turned away.
    await n.base.consulta('update cierres_caja set dte_event_id = $2 where id = $1', [id, evento]);
    for (const quien of [n.duena, n.empleado])
      expect(await cambiar(quien, id, 'efectivo_contado = 5')).toMatch(/ya llegó a Hacienda/);
  });
});

// Uses the other business of the pair, which has no place yet when its rows are planted.
test('the first place takes over what the day has brought so far, and its count; the next one nothing', async () => {
  const { base, otra: company_id } = n;
  const suya = async (tabla: string, valores: Fila) =>
    (await insertar(base, tabla, { company_id, ...valores })).id as string;
  const ayer = await suya('payments', {
    amount: 9,
    payment_method: '01',
    created_at: new Date(Date.now() - 86_400_000),
  });
  const hoy = diaSV(Date.now());
  await suya('payments', { amount: 50, payment_method: 'fondo_inicial' });
  await suya('dtes', {
    document_type: '01',
    status: 'accepted',
    total: 7,
    emission_date: hoy,
    dte_json: { resumen: { condicionOperacion: 2, pagos: [con('13', 7)] } },
  });
  await suya('payments', { amount: 5, payment_method: '01', environment: '01' });
  await suya('payments', { amount: 20, payment_method: '01' });
  // The count of 70 is the float of 50 plus 20 in cash.
  await suya('cierres_caja', { fecha: hoy, venta_gravada: 20, efectivo: 20, efectivo_contado: 70 });

  // Creating the place is the step under test: it must draw in what is already there for today, so
  // the rows above have to be planted before it.
  const lugar = await suya('locations', LUGAR);
  // A phone that has not heard of it names no place.
  for (const fila of [
    `dtes (company_id, document_type) values ($1, '01')`,
    `payments (company_id, amount, payment_method) values ($1, 1, '01')`,
    `cierres_caja (company_id, fecha) values ($1, '2026-01-05')`,
  ])
    expect(
      await intentar(base, n.vecino, `insert into ${fila} returning location_id`, [company_id]),
    ).toEqual([{ location_id: lugar }]);
  // The second place comes after the first has taken everything, and the sums below must still lie
  // with the first alone.
  await suya('locations', { ...LUGAR, tipo_establecimiento: '01', cod_establecimiento: 'S001' });
  const sumas = await base.consulta(
    'select to_json(s) as s from privado.sumar_dia($1, $2) s where cantidad > 0 or fondo_inicial > 0',
    [company_id, hoy],
  );
  // The 20 in cash and the 7 on credit are the two sales. The 5 of environment '01' is not in
  // these sums, nor are the trial rows inserted through `intentar`.
  expect(sumas).toEqual([
    {
      s: {
        ...NADA,
        cantidad: 2,
        location_id: lugar,
        venta_gravada: 20,
        efectivo: 20,
        credito: 7,
        fondo_inicial: 50,
      },
    },
  ]);
  // The close moved along with the day, and its `credito`, which was not given on insert, must
  // hold some value other than null.
  expect(
    await base.consulta('select location_id, credito from cierres_caja where company_id = $1', [
      company_id,
    ]),
  ).toEqual([{ location_id: lugar, credito: expect.anything() }]);
  // Today's payment moves to the place in the other environment as well, while yesterday's stays
  // without one, since that day is over.
  expect(
    await base.consulta(
      'select amount::int, location_id from payments where company_id = $1 and (id = $2 or environment = $3) order by 1',
      [company_id, ayer, '01'],
    ),
  ).toEqual([
    { amount: 5, location_id: lugar },
    { amount: 9, location_id: null },
  ]);
});
