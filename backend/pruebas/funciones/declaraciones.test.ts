/*
 * Drives the evento-operaciones-especiales function from the outside: a test fills the book with
 * receipts, closes or Z cuts, declares items as the owner, then compares the reply with what the
 * simulated authority sealed and what dte_events recorded. The backend is shared by the tests,
 * while the business is new for each, so documents are looked up by its NIT or company id. Rules
 * in simulador.hacienda decide how the authority answers; they belong to no business and must be
 * cleared between tests. Declaring the same items twice is expected to return the first reply, not
 * a second seal.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { type Correccion, type ItemEOE, itemDeCorreccion } from '@/lib/caja/declaracion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes, mesDeHoy, otroMes } from '@/lib/utils/fechas/mes';
import { objecionesIndependientes } from '@/validation/pruebas/validadorIndependiente';

/**
 * The last finished month, because a month still running is refused. Both constants follow today's
 * date, so expected dates must be built from them.
 */
const MES = otroMes(mesDeHoy(), -1);
const ANTERIOR = otroMes(MES, -1);
const YA_DECLARADOS = expect.stringContaining('Esos comprobantes ya se declararon');

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
});
afterAll(() => respaldo.cerrar());
// Rules go first, since one left by an earlier test would change the next answers. Receipts 1, 2
// and 4 add up to 3.77 + 3.77 + 3.76 = 11.30, which is 10.00 plus 13% VAT, the figures libro()
// declares. Number 3 is left free for a test that needs a gap.
beforeEach(async () => {
  await sinReglas();
  negocio = await negocioQueEmite(respaldo);
  for (const [correlativo, total] of [
    [1, 3.77],
    [2, 3.77],
    [4, 3.76],
  ] as const)
    await vender(correlativo, { total });
});

/**
 * The defaults put a sale of 1 on the fifth of MES; `mas` comes last, so it can override the date,
 * the total or any other column.
 */
const vender = (correlativo: number, mas = {}) =>
  insertar<{ id: string }>(respaldo.base, 'fsv_documentos', {
    company_id: negocio.empresa.id,
    correlativo,
    total: 1,
    fecha_sv: `${MES}-05`,
    documento: {},
    ...mas,
  });

/** Puts the cuts into the Z book that these items tell. */
async function capturar(items: ItemEOE[], mas = {}) {
  for (const item of items)
    await insertar(respaldo.base, 'cortes_z', {
      company_id: negocio.empresa.id,
      fecha: item.fechaEmision,
      doc_del: item.docDel,
      doc_al: item.docAl,
      cantidad: item.cantidad,
      venta_gravada: item.ventaGravada,
      venta_exenta: item.ventaExenta,
      gravada_es_bruta: false,
      veredicto: 'verificado',
      ...mas,
    });
}

/**
 * Deletes the rules of the whole simulator, not those of one business.
 */
const sinReglas = () => respaldo.base.consulta('delete from simulador.hacienda');
const regla = (para: string, modo: string, mas = {}) =>
  insertar(respaldo.base, 'simulador.hacienda', { para, modo, ...mas });

/** The month's book, as its receipts tell it. */
const libro = (cambios: Partial<ItemEOE> = {}): ItemEOE => ({
  tipoDocumento: '02',
  numDocumento: null,
  fechaEmision: limitesDelMes(MES).ultimo,
  cantidad: 3,
  descripcion: 'Ventas simplificadas',
  docDel: '1',
  docAl: '4',
  precioUni: 3.33,
  ventaNoSuj: 0,
  ventaExenta: 0,
  ventaGravada: 10,
  ...cambios,
});
/**
 * The day is glued in front of the numbers, so day 1 has tickets 101 to 150 and day 7 has 701 to
 * 750. It must be a single digit, or the date would be malformed.
 */
const tiquetes = (dia: number, cambios: Partial<ItemEOE> = {}) =>
  libro({
    tipoDocumento: '97',
    fechaEmision: `${MES}-0${dia}`,
    docDel: `${dia}01`,
    docAl: `${dia}50`,
    ventaGravada: 3.5,
    ...cambios,
  });
/**
 * By default receipt 2 is corrected by 4.00 before VAT, dated today in El Salvador.
 */
const correccion = (referencia: string, cambios: Partial<Correccion> = {}) =>
  itemDeCorreccion(
    { tipo: '02', referencia, del: '2', al: '2', monto: 4, motivo: '', ...cambios },
    diaSV(Date.now()),
  );

/**
 * `items` is unknown so that malformed input can be sent too. The default for `quien` is read at
 * call time, after beforeEach has set the current business. Refusals come back in the returned
 * data as success false with an error text.
 */
async function declarar(items: unknown, quien = negocio.duena) {
  const { data } = await quien.cliente.functions.invoke('evento-operaciones-especiales', {
    body: { company_id: negocio.empresa.id, items },
  });
  return data;
}

/** What the authority has sealed of this business, oldest first. */
const sellados = async () =>
  (
    await respaldo.base.consulta<{ documento: { cuerpoDocumento: ItemEOE[] } }>(
      `select documento from simulador.documentos where nit = $1 and estado = 'aceptado' order by id`,
      [negocio.nit],
    )
  ).map(({ documento }) => documento);

test("a month's book is declared as the authority reads it, and covers its receipts and closes", async () => {
  const company_id = negocio.empresa.id;
  // Receipt 5 and one of the closes belong to the month before, and the type 97 close below is of
  // another kind; none of them may be marked as covered by the book of MES.
  await vender(5, { fecha_sv: `${ANTERIOR}-05` });
  for (const mes of [MES, ANTERIOR]) {
    const fecha = `${mes}-05`;
    const cierre = { company_id, fecha, tipo_documento: '02', doc_del: '1', doc_al: '1' };
    await insertar(respaldo.base, 'cierres_caja', cierre);
  }
  const deCaja = {
    company_id,
    fecha: `${MES}-06`,
    tipo_documento: '97',
    doc_del: '1',
    doc_al: '9',
  };
  await insertar(respaldo.base, 'cierres_caja', deCaja);

  // An owner who is leaving still has to declare.
  await respaldo.base.consulta(
    `insert into privado.eliminaciones (user_id, se_borra_el)
     select owner_id, now() + interval '1 day' from companies where id = $1`,
    [company_id],
  );
  const respuesta = await declarar([libro()]);
  expect(respuesta).toMatchObject({ success: true, seal: expect.any(String) });
  const [evento] = await sellados();
  // A second validator, apart from the function's own reply, must find nothing to object to in the
  // sealed document.
  expect(objecionesIndependientes('operaciones-especiales', evento)).toEqual([]);
  // The item said 3.33 for the price, yet 10 / 3 goes out with eight decimals, so the unit price
  // is worked out again. VAT is 10 × 0.13 = 1.30.
  expect(evento).toMatchObject({
    identificacion: { fecEmi: limitesDelMes(MES).ultimo },
    cuerpoDocumento: [
      { codigoGeneracionRef: null, fechaEmision: null, precioUni: 3.33333333, tributos: ['20'] },
    ],
    resumen: { totalGravada: 10, tributos: [{ valor: 1.3 }], total: 11.3 },
  });
  // `distinct` folds the three receipts of the same day into one date. Closes are not folded, so
  // one covered by mistake would show up as an extra date.
  const cubiertos = await respaldo.base.consulta(
    `select periodo, tipo_documento,
            (select json_agg(distinct fecha_sv) from fsv_documentos where eoe_event_id = e.id) as recibos,
            (select json_agg(fecha) from cierres_caja where dte_event_id = e.id) as cierres
       from dte_events e where company_id = $1`,
    [company_id],
  );
  const dia = [`${MES}-05`];
  expect(cubiertos).toEqual([{ periodo: MES, tipo_documento: '02', recibos: dia, cierres: dia }]);

  // The same book gets the stored reply back. A different one for that month is refused, even with
  // numbers 5 to 9, which the first declaration did not include.
  expect(await declarar([libro()])).toEqual(respuesta);
  for (const otro of [{ ventaGravada: 9 }, { docDel: '5', docAl: '9' }])
    expect(await declarar([libro(otro)])).toEqual({ success: false, error: YA_DECLARADOS });
  // This makes a correct book for ANTERIOR: 1 + 1.13 = 2.13, and 2.13 / 1.13 rounds to 1.88. It is
  // refused all the same, since its range of 3 to 5 runs into the 1 to 4 already sealed.
  await vender(3, { fecha_sv: `${ANTERIOR}-05`, total: 1.13 });
  const repetido = libro({
    fechaEmision: limitesDelMes(ANTERIOR).ultimo,
    cantidad: 2,
    docDel: '3',
    docAl: '5',
    ventaGravada: 1.88,
  });
  expect((await declarar([repetido])).error).toContain('YA FUE INFORMADO');
  expect(await sellados()).toHaveLength(1);
});

test('only what the book says right now is declared, each authorised range apart', async () => {
  const { id: correlative_authorization_id } = await insertar<{ id: string }>(
    respaldo.base,
    'correlative_authorizations',
    {
      company_id: negocio.empresa.id,
      tipo_documento: '02',
      rango_desde: 2001,
      rango_hasta: 3000,
      siguiente: 2002,
    },
  );
  // 226 with VAT is 200 without it. Having its own authorisation, this receipt must form its own
  // item instead of stretching the first range.
  const { id } = await vender(2001, { total: 226, correlative_authorization_id });
  const otro = libro({ docDel: '2001', docAl: '2001', cantidad: 1, ventaGravada: 200 });
  const cambio = {
    success: false,
    error: 'El libro cambió: revísalo y declara otra vez.',
    errorCode: 'BOOK_CHANGED',
  };
  const unSoloRango = libro({ docAl: '2001', cantidad: 4, ventaGravada: 210 });
  // In turn: a range left out, both ranges merged into one, a range sent twice, a wrong amount and
  // a wrong count. Each must match the book exactly or the whole declaration is turned down.
  for (const items of [
    [libro()],
    [unSoloRango],
    [libro(), otro, otro],
    [libro(), { ...otro, ventaGravada: 5000 }],
    [libro({ cantidad: 2 }), otro],
  ])
    expect(await declarar(items)).toEqual(cambio);

  // Voided on another phone while the owner was reading.
  await regla('evento', 'acepta', { demora_ms: 1500 });
  const anular = (cual: string) =>
    negocio.duena.cliente.rpc('anular_fsv', { p_fsv_id: cual, p_motivo: 'Se cobró dos veces' });
  // Receipt 2001 has not been declared, so voiding it needs no correction. It does leave the book,
  // which makes the two items read earlier out of date.
  expect((await anular(id)).data).toMatchObject({ requiere_correccion: false });
  expect(await declarar([libro(), otro])).toEqual(cambio);
  expect(await sellados()).toEqual([]);

  // Deliberately not awaited, because the voiding below has to happen before the authority
  // answers.
  const declarando = declarar([libro()]);
  const [primera] = await respaldo.base.consulta<{ id: string }>(
    'select id from fsv_documentos where company_id = $1 and correlativo = 1',
    [negocio.empresa.id],
  );
  const enCamino = 'select from privado.eventos_enviados where company_id = $1';
  // Waits until the event is noted as sent; voiding earlier could win the race and change the book
  // instead. The select names no columns, as the number of rows is all that matters.
  await expect.poll(() => respaldo.base.consulta(enCamino, [negocio.empresa.id])).toHaveLength(1);
  expect((await anular(primera!.id)).error?.message).toContain('se está declarando');
  expect(await declarando).toMatchObject({ success: true });
  // Once sealed, the receipt can be voided again, but now the declaration that includes it must be
  // corrected.
  expect((await anular(primera!.id)).data).toMatchObject({ requiere_correccion: true });
  expect(await sellados()).toMatchObject([{ cuerpoDocumento: [{ docDel: '1', docAl: '4' }] }]);
});

test("a register's days go once each, with the VAT taken on their sum", async () => {
  const dias = [1, 2, 3, 4, 5, 6].map((dia) => tiquetes(dia));
  const exento = tiquetes(7, { ventaGravada: 0, ventaExenta: 5 });
  await capturar([...dias, exento]);
  // Six days of 3.50 make 21.00, and 21 × 0.13 = 2.73. Rounding each day apart would give 0.46 six
  // times, or 2.76.
  expect(await declarar(dias)).toMatchObject({ success: true });
  // The six declared days are sent again along with the exempt one. They are skipped, so the
  // second event holds ticket range 701 alone and has no VAT.
  expect(await declarar([...dias, exento])).toMatchObject({ success: true });
  const eventos = await sellados();
  for (const evento of eventos)
    expect(objecionesIndependientes('operaciones-especiales', evento)).toEqual([]);
  expect(eventos).toMatchObject([
    { resumen: { totalGravada: 21, tributos: [{ valor: 2.73 }], total: 23.73 } },
    { cuerpoDocumento: [{ docDel: '701', tributos: null }], resumen: { tributos: null, total: 5 } },
  ]);
  // Other amounts, and a cut that has taken the place of a declared close, down to one shared ticket.
  for (const otro of [
    { ventaGravada: 4 },
    { docAl: '149' },
    { docDel: '150', docAl: '199' },
    { docDel: '51', docAl: '101' },
  ])
    expect((await declarar([tiquetes(1, otro)])).error).toEqual(
      expect.stringMatching(/ya se declararon.* Son los de: \S+-01\.$/),
    );
  const enOtroDia = await declarar([tiquetes(1, { fechaEmision: `${MES}-09` })]);
  expect(enOtroDia.error).toContain('ya se declararon');
  // Numbers 120 to 130 lie within the declared 101 to 150, but they come from another register.
  // They are refused while no cut backs them and accepted once the Z book has them under caja 2.
  const otraCaja = tiquetes(1, { docDel: '120', docAl: '130' });
  expect((await declarar([...dias, otraCaja])).error).toContain('El libro cambió');
  await capturar([otraCaja], { caja: '2' });
  expect(await declarar([...dias, otraCaja])).toMatchObject({ success: true });
});

test('a tape that tells a declared day otherwise keeps no forgotten day from going', async () => {
  // A close keeps its sales with VAT, so 113 here answers to the 100 in conCeros, and its ticket
  // numbers carry a leading zero.
  const cerrar = (dia: number, mas = {}) =>
    insertar<{ id: string }>(respaldo.base, 'cierres_caja', {
      company_id: negocio.empresa.id,
      fecha: `${MES}-0${dia}`,
      tipo_documento: '97',
      doc_del: `0${dia}01`,
      doc_al: `0${dia}50`,
      venta_gravada: 113,
      ...mas,
    });
  const conCeros = (dia: number) =>
    tiquetes(dia, { docDel: `0${dia}01`, docAl: `0${dia}50`, cantidad: 50, ventaGravada: 100 });
  for (const dia of [1, 2]) await cerrar(dia);
  expect(await declarar([conCeros(1), conCeros(2)])).toMatchObject({ success: true });

  // Days 1 and 2 are now told by tapes without the leading zeros and with a count of 3 instead of
  // 50, the second also a cent lower. They must be taken as declared already, so that day 3 can go
  // by itself.
  const igual = tiquetes(1, { ventaGravada: 100 });
  const otroCentavo = tiquetes(2, { ventaGravada: 99.99 });
  const olvidado = conCeros(3);
  await capturar([igual, otroCentavo]);
  await cerrar(3);
  // Another register's cut has no ticket in common with this close: its day waits, and stays open.
  const enDuda = await cerrar(4);
  await capturar([tiquetes(4, { docDel: '9001', docAl: '9050' })]);
  expect(await declarar([igual, otroCentavo, olvidado])).toMatchObject({ success: true });
  expect(await sellados()).toMatchObject([
    { cuerpoDocumento: { length: 2 } },
    { cuerpoDocumento: [{ docDel: '0301' }] },
  ]);
  // Closes with no event are still open. Day 4 alone remains, because nothing ties the cut 9001 to
  // 9050 to its tickets 0401 to 0450.
  const abiertos = 'select id from cierres_caja where company_id = $1 and dte_event_id is null';
  expect(await respaldo.base.consulta(abiertos, [negocio.empresa.id])).toEqual([{ id: enDuda.id }]);
});

test("a tape captured after its month's end goes in one of the two months", async () => {
  /** One of the month's last closes, as an item, and its tape under the first day of the next. */
  const cerrar = async (dia: number, docDel: string, docAl: string) => {
    const fechaEmision = `${ANTERIOR}-${dia}`;
    await insertar(respaldo.base, 'cierres_caja', {
      company_id: negocio.empresa.id,
      fecha: fechaEmision,
      tipo_documento: '97',
      doc_del: docDel,
      doc_al: docAl,
      venta_gravada: 113,
    });
    const cinta = tiquetes(1, { docDel, docAl, cantidad: 50, ventaGravada: 100 });
    return { cierre: { ...cinta, fechaEmision }, cinta };
  };
  const ya = await cerrar(27, '101', '150');
  const otro = await cerrar(28, '151', '200');
  await capturar([otro.cinta]);
  // The tape for 151 to 200 is already captured, so those tickets now belong to MES and their
  // close can no longer go with ANTERIOR.
  expect(await declarar([ya.cierre, otro.cierre])).toMatchObject({ errorCode: 'BOOK_CHANGED' });
  expect(await declarar([ya.cierre])).toMatchObject({ success: true });
  await capturar([ya.cinta]);
  // The other way round: 101 to 150 were declared through their close, so their late tape adds
  // nothing to MES and must not be declared with it.
  expect(await declarar([ya.cinta, otro.cinta])).toMatchObject({ errorCode: 'BOOK_CHANGED' });
  expect(await declarar([otro.cinta])).toMatchObject({ success: true });
  expect(await sellados()).toMatchObject([
    { cuerpoDocumento: [{ docDel: '101' }] },
    { cuerpoDocumento: [{ docDel: '151' }] },
  ]);
});

test('a correction names a declaration, is dated today, declares no month and goes once', async () => {
  const { codigoGeneracion } = await declarar([libro()]);
  const respuesta = await declarar([correccion(codigoGeneracion)]);
  expect(await declarar([correccion(codigoGeneracion)])).toEqual(respuesta);
  // The first sealed document is the book itself. `otros` must be empty, which shows that the
  // repeated correction was not sent again.
  const [, evento, ...otros] = await sellados();
  expect([objecionesIndependientes('operaciones-especiales', evento), otros]).toEqual([[], []]);
  expect(evento).toMatchObject({
    identificacion: { fecEmi: diaSV(Date.now()) },
    cuerpoDocumento: [{ codigoGeneracionRef: codigoGeneracion, docDel: '2' }],
    resumen: { total: 4.52 },
  });
  const [fila] = await respaldo.base.consulta(
    'select periodo from dte_events where event_code = $1',
    [respuesta.codigoGeneracion],
  );
  // With a null period the correction does not pass for the declaration of a month.
  expect(fila).toEqual({ periodo: null });

  // The declaration held 10.00 and the first correction took 4.00, so 6.01 is one cent more than
  // the 6.00 left. The other cases fail on an amount already corrected for receipt 2, numbers
  // never reported, a different type and an unknown reference.
  const negadas: [ItemEOE, string][] = [
    [correccion(codigoGeneracion, { monto: 5 }), 'ya se declararon'],
    [correccion(codigoGeneracion, { del: '3', al: '3', monto: 6.01 }), 'le quedan $6.00'],
    [correccion(codigoGeneracion, { del: '8', al: '9' }), 'NO FUE INFORMADO'],
    [correccion(codigoGeneracion, { tipo: '97' }), 'Sólo se corrige'],
    [correccion(randomUUID().toUpperCase()), 'Sólo se corrige'],
  ];
  for (const [item, error] of negadas) expect((await declarar([item])).error).toContain(error);
  // Three months in a row have at most 92 days, so 93 is too old whatever today's date is. The
  // late correction asks for 4.00 of the 6.00 left, which leaves age as the reason to refuse it.
  await respaldo.base.consulta(`update dte_events set created_at = now() - interval '93 days'`);
  const tardia = correccion(codigoGeneracion, { del: '3', al: '3' });
  expect((await declarar([tardia])).error).toContain('últimos 3 meses');
});

test('what is wrong is refused before anything is signed', async () => {
  // Each case breaks one rule and is matched by a piece of its own message, so a refusal for
  // another reason fails the test. In the docDel case the range runs backwards, from 9 to 4.
  const casos: [unknown, string][] = [
    [[], 'nada que declarar'],
    [[libro({ fechaEmision: diaSV(Date.now()) })], 'El mes todavía no termina'],
    [[libro(), tiquetes(1)], 'un solo tipo'],
    [[tiquetes(1), tiquetes(2, { fechaEmision: `${ANTERIOR}-02` })], 'un solo mes'],
    [[libro({ fechaEmision: '2026-02-30' })], 'una fecha que no se puede leer'],
    [[libro({ ventaExenta: -1 })], 'no pueden ser negativos'],
    [[{ ...libro(), ventaGravada: 'diez' }], 'un monto que no se puede leer'],
    [[libro({ docDel: '9' })], 'el primer y el último número'],
    [Array(2001).fill(tiquetes(1)), 'como máximo 2000'],
  ];
  for (const [items, error] of casos) expect((await declarar(items)).error).toContain(error);
  const colega = await respaldo.persona();
  expect((await declarar([libro()], colega)).error).toBe('No tienes acceso a este negocio.');
  // Belonging to the business gets the colleague past the access check, but not as far as
  // declaring.
  await insertar(respaldo.base, 'company_users', {
    company_id: negocio.empresa.id,
    user_id: colega.id,
    full_name: 'Luis',
  });
  expect((await declarar([libro()], colega)).error).toContain('Tu usuario no puede declarar');
  // Unlike sellados(), this does not filter by estado, so a document that arrived and was rejected
  // would be found too.
  const recibidos = 'select from simulador.documentos where nit = $1';
  expect(await respaldo.base.consulta(recibidos, [negocio.nit])).toEqual([]);
});

test('a refusal and a missing authorisation leave the month to be declared', async () => {
  // With `veces: 1` the rule serves for one answer, so the next attempts need no clearing. After
  // both refusals the same book must still be accepted.
  await regla('evento', 'rechaza', { descripcion_msg: 'NIT INACTIVO', veces: 1 });
  expect(await declarar([libro()])).toEqual({ success: false, error: 'NIT INACTIVO' });
  await regla('evento', 'rechaza', { codigo_msg: 'MH_NOT_AUTHORIZED_EVENT', veces: 1 });
  expect(await declarar([libro()])).toMatchObject({ errorCode: 'MH_NOT_AUTHORIZED_EVENT' });
  expect(await declarar([libro()])).toMatchObject({ success: true });
});

// The authority itself would take a register's tickets twice.
test.each(['acepta_y_calla', 'sin_respuesta'])(
  'tickets go once though the authority %s and the owner presses again',
  async (modo) => {
    await capturar([tiquetes(1), tiquetes(2)]);
    await regla('evento', modo);
    // The status query goes unanswered as well, so the function cannot learn what became of the
    // event and has to report the authority as unavailable.
    await regla('consulta', 'sin_respuesta');
    expect(await declarar([tiquetes(1)])).toMatchObject({ errorCode: 'MH_UNAVAILABLE' });
    await sinReglas();
    // While the first event is unresolved, a different list containing its tickets must wait.
    // Repeating the very same list is what settles it below.
    if (modo === 'sin_respuesta')
      expect((await declarar([tiquetes(1), tiquetes(2)])).error).toContain(
        'esperando la respuesta',
      );
    const respuesta = await declarar([tiquetes(1)]);
    expect(respuesta).toMatchObject({ success: true });
    expect(await declarar([tiquetes(1)])).toEqual(respuesta);
    expect(await sellados()).toHaveLength(1);
    // Looks at every event of the business whatever its status: the retry must finish the first
    // record, not leave a second one beside it.
    const anotados = 'select status from dte_events where company_id = $1';
    expect(await respaldo.base.consulta(anotados, [negocio.empresa.id])).toEqual([
      { status: 'accepted' },
    ]);
  },
);

test('two phones at once get the same seal', async () => {
  await capturar([tiquetes(1)]);
  // Holding the answer back for 400 ms makes the two calls overlap.
  await regla('evento', 'acepta', { demora_ms: 400 });
  const [una, otra] = await Promise.all([declarar([tiquetes(1)]), declarar([tiquetes(1)])]);
  // The whole replies are compared, so the second phone gets the same seal and code as the first,
  // not a mere success.
  expect([una.success, otra]).toEqual([true, una]);
  expect(await sellados()).toHaveLength(1);
});
