/*
 * Runs the invalidation and return functions end to end against a test backend whose simulated
 * authority can be told to fall silent, delay or refuse. Tests seal documents through sellado, act
 * on them with anular or retornar, and read what was recorded in dte_events. The authority's
 * behaviour comes from rows in simulador.hacienda, inserted before the call they are meant for and
 * deleted to bring it back to normal. The backend and the business are shared by all the tests,
 * and privado.eventos_enviados holds events whose outcome is still open, so a test that counts
 * that table needs the earlier ones to have settled theirs.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import {
  type DocumentoDePrueba,
  documentoFirmado,
  type PorFirmar,
} from '@/backend/pruebas/documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import {
  type PersonaDePrueba,
  pararElReloj,
  type Respaldo,
  respaldoDePrueba,
} from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { objecionesIndependientes } from '@/validation/pruebas/validadorIndependiente';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
beforeAll(async () => {
  pararElReloj();
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
});
afterAll(() => respaldo.cerrar());
// A row left here would make the authority misbehave in the next test too, so each one starts with
// none.
beforeEach(() => respaldo.base.consulta('delete from simulador.hacienda'));

/**
 * A refusal in words arrives as data with success false. An HTTP failure is reduced to its status,
 * so it can never pass for a refusal: there is no error text in it to match.
 */
async function llamar(nombre: string, body: object, quien: PersonaDePrueba = negocio.duena) {
  const { data, error } = await quien.cliente.functions.invoke(nombre, { body });
  return error ? { estado: error.context.status } : data;
}

/**
 * Signs and then submits, and fails on the spot if the authority does not accept, so a later
 * failure in a test is about the event and not about the document. What it returns is the document
 * as it was signed, with the id and code that the events refer to.
 */
async function sellado(tipo: string, como?: PorFirmar): Promise<DocumentoDePrueba> {
  const documento = await documentoFirmado(negocio, tipo, como);
  const respuesta = await llamar('submit-to-mh', {
    dteId: documento.id,
    companyId: negocio.empresa.id,
    ambiente: '00',
  });
  expect(respuesta).toMatchObject({ success: true });
  return documento;
}

/**
 * Leaving out quien passes undefined on, which makes llamar fall back to the owner.
 */
const anular = ({ id }: DocumentoDePrueba, quien?: PersonaDePrueba) =>
  llamar(
    'anular-dte',
    {
      dte_id: id,
      tipo_anulacion: 2,
      motivo: 'Anulación solicitada por el emisor',
      codigo_generacion_r: null,
      nombre_responsable: 'Ana Rivas',
      tip_doc_responsable: '13',
      num_doc_responsable: '012345678',
      nombre_solicita: 'Ana Rivas',
      tip_doc_solicita: '13',
      num_doc_solicita: '012345678',
    },
    quien,
  );

/** Of the document as a whole, or of one of its lines. */
type Devuelto = number | { numItem: number; compra: number };

/**
 * A bare number becomes an item with just an amount; an object also names the line it belongs to.
 * So retornar(documento, 0, 11.3) sends two items, of 0 and of 11.3. No solicitud_id goes along,
 * so a repeat made through here can be recognised only by what it asks for.
 */
const retornar = ({ id, codigo }: DocumentoDePrueba, ...montos: Devuelto[]) =>
  llamar('evento-retorno', {
    dte_id: id,
    motivo: 'retorno_bienes',
    items: montos.map((uno) => ({
      codigoGeneracion: codigo,
      ...(typeof uno === 'number' ? { compra: uno } : uno),
    })),
  });

/**
 * In the order of creation, because tests compare the list with the returns they made one after
 * another.
 */
const eventosDe = ({ id }: DocumentoDePrueba) =>
  respaldo.base.consulta<{ event_type: string; status: string; evento: { resumen: object } }>(
    `select event_type, status, event_json as evento from dte_events
      where dte_id = $1 order by created_at`,
    [id],
  );
/**
 * The assignment goes into the SQL as text because it holds a column and an expression such as
 * now() - interval '4 months', which a bound parameter cannot carry. Only the id is bound.
 */
const cambiar = ({ id }: DocumentoDePrueba, asignacion: string) =>
  respaldo.base.consulta(`update dtes set ${asignacion} where id = $1`, [id]);

test.each(CODIGOS_DTE)('a document of type %s is sealed and withdrawn', async (tipo) => {
  const documento = await sellado(tipo);
  expect(await anular(documento)).toEqual({ success: true });
  // Read straight from the table, so that what counts is the stored row and not the answer of the
  // function.
  const [fila] = await respaldo.base.consulta('select * from dtes where id = $1', [documento.id]);
  expect(fila).toMatchObject({
    status: 'cancelled',
    invalidation_code: expect.any(String),
    invalidation_date: expect.any(String),
    invalidation_reason: 'Anulación solicitada por el emisor',
  });
  const [evento] = await eventosDe(documento);
  expect(evento).toMatchObject({ event_type: 'invalidacion', status: 'accepted' });
  // An empty list means that the second validator, too, finds nothing to object to in the event as
  // it was stored.
  expect(objecionesIndependientes('invalidacion', evento!.evento)).toEqual([]);
});

test('what cannot be withdrawn says why', async () => {
  // Luis belongs to the business but may not withdraw; the stranger further down does not belong
  // to it at all. The two get different messages.
  const colega = await respaldo.persona();
  await insertar(respaldo.base, 'company_users', {
    company_id: negocio.empresa.id,
    user_id: colega.id,
    full_name: 'Luis',
  });
  const documento = await sellado('01');
  expect((await anular(documento, colega)).error).toBe('Tu usuario no puede anular documentos.');
  expect((await anular(documento, await respaldo.persona())).error).toBe(
    'No tienes acceso a este negocio.',
  );
  expect((await anular(await documentoFirmado(negocio))).error).toBe(
    'Sólo se anula un documento aceptado por Hacienda.',
  );
  // The response date is moved back past the deadline and then to the present again. Without that
  // second step the next refusal would still be about the deadline and would not show that a
  // return blocks the withdrawal.
  await cambiar(documento, `mh_responded_at = now() - interval '4 months'`);
  expect((await anular(documento)).error).toBe('El plazo para anular este documento ya venció.');
  await cambiar(documento, 'mh_responded_at = now()');
  await retornar(documento, 1);
  expect((await anular(documento)).error).toBe(
    'Tiene un retorno registrado y ya no se puede anular.',
  );

  // The credit note points at the sealed credito by its code and issue date, and that relation is
  // what holds back the withdrawal of credito.
  const credito = await sellado('03');
  const nota = await sellado('05', {
    solicitud: {
      items: [{ description: 'Devolución', quantity: 1, unitPrice: 1 }],
      documentosRelacionados: [
        {
          tipoDocumento: '03',
          tipoGeneracion: 2,
          numeroDocumento: credito.codigo,
          fechaEmision: credito.documento.identificacion.fecEmi,
        },
      ],
    },
  });
  // The last 15 digits of the control number are the sequence, and Number drops the zeros in
  // front: 000000000000007 is shown as 7.
  expect((await anular(credito)).error).toBe(
    `Para anularlo, anula primero la Nota de Crédito N.º ${Number(nota.numero.slice(-15))}.`,
  );
  // The order matters: the note goes first, and only then is credito free to be withdrawn.
  for (const uno of [nota, credito]) expect(await anular(uno)).toMatchObject({ success: true });
});

test('an event whose answer was lost is found, and neither repeated nor forgotten', async () => {
  const documento = await sellado('01');
  // Two rows are needed. The first makes the authority register the event without answering; the
  // second keeps the follow-up query silent as well, since otherwise the function could find the
  // event at once and nothing would be lost.
  const perder = async () => {
    await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', modo: 'acepta_y_calla' });
    await insertar(respaldo.base, 'simulador.hacienda', {
      para: 'consulta',
      modo: 'sin_respuesta',
    });
  };
  const recuperar = () => respaldo.base.consulta('delete from simulador.hacienda');

  await perder();
  expect(await retornar(documento, 4)).toMatchObject({
    success: false,
    errorCode: 'MH_UNAVAILABLE',
  });
  // The authority has the return, but the business has no confirmation of it, so it must not show
  // as an event yet.
  expect(await eventosDe(documento)).toEqual([]);
  // Nobody asks on with a password that the authority refuses: that is what has to be told.
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'consulta', modo: 'credenciales' });
  expect(await retornar(documento, 4)).toEqual({
    success: false,
    error: expect.stringContaining('contraseña de la API'),
  });
  await recuperar();
  // The request is now for 8 while the lost one was for 4. The answer tells of the $4.00 that
  // turned up, and the 8 is not carried out on top of it: the single event below is the one of 4.
  expect((await retornar(documento, 8)).error).toMatch(
    /^Ya había quedado registrado un retorno de \$4\.00/,
  );
  expect(await eventosDe(documento)).toHaveLength(1);

  // The same loss with an invalidation. Here the repeat asks for exactly what was lost, so finding
  // it counts as success, again with a single event.
  const otro = await sellado('01');
  await perder();
  expect(await anular(otro)).toMatchObject({ success: false });
  await recuperar();
  expect(await anular(otro)).toEqual({ success: true });
  expect(await eventosDe(otro)).toHaveLength(1);
});

test('an invalidation whose answer was lost is settled with nobody at the phone', async () => {
  const [recibida, perdida] = [await sellado('01'), await sellado('01')];
  // This row stays for both documents, so neither withdrawal can be cleared up while it is being
  // asked for.
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'consulta', modo: 'sin_respuesta' });
  for (const [documento, modo] of [
    [recibida, 'acepta_y_calla'],
    [perdida, 'sin_respuesta'],
  ] as const) {
    // With veces at 1 each document meets its own mode: the event of recibida is registered in
    // silence, the one of perdida never arrives. To the caller both look the same, MH_UNAVAILABLE.
    await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', modo, veces: 1 });
    expect(await anular(documento)).toMatchObject({ errorCode: 'MH_UNAVAILABLE' });
  }
  await respaldo.base.consulta('delete from simulador.hacienda');

  // Time passes by moving enviado_en back instead of waiting. Clearing preguntado_en makes the
  // event look as if nobody had asked about it yet, so an earlier round does not hold back the
  // next. The update has no condition and ages every pending event. The function is called with
  // the service key, as no user takes part.
  const pasar = async (hace: string) => {
    await respaldo.base.consulta(
      'update privado.eventos_enviados set preguntado_en = null, enviado_en = now() - $1::interval',
      [hace],
    );
    await fetch(`${respaldo.url}/functions/v1/aclarar-eventos`, {
      method: 'POST',
      headers: { authorization: `Bearer ${respaldo.ajustes.claveDeServicio}` },
    });
  };
  // Gives the status of each document and its number of pending events, as in "accepted 1". The
  // rows are sorted by status, not by document, so the expected pairs read alphabetically.
  const estados = async () =>
    (
      await respaldo.base.consulta(
        `select status, (select count(*)::int from privado.eventos_enviados where asunto = d.id::text) as pendientes
           from dtes d where id = any ($1) order by status`,
        [[recibida.id, perdida.id]],
      )
    ).map(({ status, pendientes }) => `${status} ${pendientes}`);
  // After 30 seconds nothing is decided. After 2 minutes the registered invalidation is found and
  // its document cancelled, while the other is still awaited. After 11 minutes that one is given
  // up: its document stays accepted and nothing is pending, so it could be withdrawn anew.
  await pasar('30 seconds');
  expect(await estados()).toEqual(['accepted 1', 'accepted 1']);
  await pasar('2 minutes');
  expect(await estados()).toEqual(['accepted 1', 'cancelled 0']);
  await pasar('11 minutes');
  expect(await estados()).toEqual(['accepted 0', 'cancelled 0']);
});

test('a return that is asked for again is made once, wherever its answer was lost', async () => {
  const documento = await sellado('01');
  // The solicitud_id marks the repeats of one request. The same id with the same content gets the
  // first code back; the same id with 3 instead of 2 is refused, because it would be a different
  // return under an old name.
  const pedido = {
    dte_id: documento.id,
    motivo: 'retorno_bienes',
    items: [{ compra: 2 }],
    solicitud_id: crypto.randomUUID(),
  };
  const primera = await llamar('evento-retorno', pedido);
  expect(await llamar('evento-retorno', pedido)).toEqual({
    success: true,
    codigoGeneracion: primera.codigoGeneracion,
  });
  expect(await llamar('evento-retorno', { ...pedido, items: [{ compra: 3 }] })).toMatchObject({
    success: false,
  });

  // The authority has it and says nothing; the repeat comes from a screen that was opened anew.
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', modo: 'acepta_y_calla' });
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'consulta', modo: 'sin_respuesta' });
  expect(await retornar(documento, 1)).toMatchObject({ success: false });
  await respaldo.base.consulta('delete from simulador.hacienda');
  // This repeat has no solicitud_id, yet it must settle the lost return of 1 and not add another.
  // The count at the end shows it.
  expect(await retornar(documento, 1)).toMatchObject({ success: true });

  // It has not arrived yet: the repeat bears its code.
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', modo: 'sin_respuesta' });
  expect(await retornar(documento, 3)).toMatchObject({ success: false });
  const enCamino = () =>
    respaldo.base.consulta<{ event_code: string }>(
      'select event_code from privado.eventos_enviados where asunto = $1',
      [documento.id],
    );
  // The code has to be read before the repeat, because the pending row is gone once the return is
  // settled.
  const [perdido] = await enCamino();
  await respaldo.base.consulta('delete from simulador.hacienda');
  expect(await retornar(documento, 3)).toEqual({
    success: true,
    codigoGeneracion: perdido!.event_code,
  });
  expect(await enCamino()).toEqual([]);
  // One event each for the returns of 2, 1 and 3. A fourth would mean that some repeat was carried
  // out twice.
  expect(await eventosDe(documento)).toHaveLength(3);
});

test('a few days past the last one the authority decides on an invalidation', async () => {
  const documento = await sellado('01');
  // Four months are refused without more ado in the test above, while three months and five days
  // go through to the authority. The cut made on this side therefore lies somewhere between the
  // two.
  await cambiar(documento, `mh_responded_at = now() - interval '3 months 5 days'`);
  expect(await anular(documento)).toEqual({ success: true });
  // Withdrawing what is already withdrawn answers success again, but adds no second event.
  expect(await anular(documento)).toEqual({ success: true });
  expect(await eventosDe(documento)).toHaveLength(1);
});

test('a second press while the authority takes its time leaves the first one standing', async () => {
  const documento = await sellado('01');
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', demora_ms: 1500 });
  // Not awaited on purpose. The poll waits until the first request has left its pending row, since
  // a second press before that would find nothing to collide with. It counts the whole table, so a
  // row left by another test would upset it. The select has no columns because only the number of
  // rows matters.
  const primera = anular(documento);
  await expect
    .poll(() => respaldo.base.consulta('select from privado.eventos_enviados'))
    .toHaveLength(1);
  expect((await anular(documento)).error).toContain('Ya se está registrando otro cambio');
  expect(await primera).toEqual({ success: true });
  expect(await eventosDe(documento)).toMatchObject([{ status: 'accepted' }]);
});

test('returns add up to the document and no further, each amount as what it was sold as', async () => {
  const items = [
    { description: 'Café', quantity: 1, unitPrice: 22.6 },
    { description: 'Libro exento', quantity: 1, unitPrice: 11.35, taxable: false },
  ];
  const documento = await sellado('01', { solicitud: { items } });
  // The document comes to 22.60 + 11.35 = 33.95. One cent more is refused, and so is 20 + 14 = 34,
  // which shows that the sum counts. 0.004 does not reach a cent, and -1 is refused although -1 +
  // 5 would be positive.
  const negados: [number[], string][] = [
    [[33.96], 'Lo más que se puede retornar son $33.95.'],
    [[20, 14], 'Lo más que se puede retornar son $33.95.'],
    [[0, 0.004], 'Escribe cuánto se devuelve.'],
    [[-1, 5], 'El monto a devolver no puede ser negativo.'],
  ];
  for (const [montos, error] of negados)
    expect(await retornar(documento, ...montos)).toEqual({ success: false, error });

  // An item of 0 is accepted as long as another one has an amount. After 11.30 there are 33.95 -
  // 11.30 = 22.65 left, so 22.66 fails and 22.65 empties the document.
  expect(await retornar(documento, 0, 11.3)).toMatchObject({
    success: true,
    codigoGeneracion: expect.stringMatching(/^[0-9A-F-]{36}$/),
  });
  expect(await retornar(documento, 22.66)).toMatchObject({
    error: 'Lo más que se puede retornar son $22.65.',
  });
  expect(await retornar(documento, 22.65)).toMatchObject({ success: true });
  expect(await retornar(documento, 0.01)).toMatchObject({
    error: 'Lo más que se puede retornar son $0.00.',
  });

  const eventos = await eventosDe(documento);
  // The first 11.30 comes wholly out of the taxed 22.60 and contains 1.30 of VAT on 10.00. The
  // second takes the taxed 11.30 that is left and then the exempt 11.35, together 22.65.
  expect(eventos.map(({ evento }) => evento.resumen)).toMatchObject([
    { totalGravada: 11.3, totalIva: 1.3, totalExenta: 0, montoTotalOperacion: 11.3 },
    { totalGravada: 11.3, totalIva: 1.3, totalExenta: 11.35, montoTotalOperacion: 22.65 },
  ]);
  for (const { evento } of eventos) expect(objecionesIndependientes('retorno', evento)).toEqual([]);
});

test('a line goes back as it was sold, with its share of the taxes that came on top', async () => {
  const items = [
    { description: 'Noche', quantity: 1, unitPrice: 100, tributos_especificos: [{ codigo: '59' }] },
    { description: 'Libro exento', quantity: 1, unitPrice: 11.35, taxable: false },
  ];
  const documento = await sellado('01', { solicitud: { items } });
  // The exempt line goes first, and then the taxed one in two uneven parts that make up its 100
  // exactly, so that rounding the tax has to work out over both.
  for (const devuelto of [
    { numItem: 2, compra: 11.35 },
    { numItem: 1, compra: 33.33 },
    { numItem: 1, compra: 66.67 },
  ])
    expect(await retornar(documento, devuelto)).toMatchObject({ success: true });
  const eventos = await eventosDe(documento);
  const noche = (valor: number) => [expect.objectContaining({ codigo: '59', valor })];
  // The tax comes on top of the amount returned: 33.33 + 1.48 = 34.81 and 66.67 + 2.95 = 69.62.
  // The two shares add up to 4.43, with no cent lost or gained. The exempt line carries no tax,
  // hence null.
  expect(eventos.map(({ evento }) => evento.resumen)).toMatchObject([
    { totalGravada: 0, totalExenta: 11.35, tributos: null, montoTotalOperacion: 11.35 },
    { totalGravada: 33.33, tributos: noche(1.48), montoTotalOperacion: 34.81 },
    { totalGravada: 66.67, tributos: noche(2.95), montoTotalOperacion: 69.62 },
  ]);
});

test('exports and purchases go back whole, without VAT; other types have no returns', async () => {
  // Each type keeps its amount under a different total, so the name of the field goes with it.
  for (const [tipo, total] of [
    ['11', 'totalGravada'],
    ['14', 'totalCompraExcluidos'],
  ] as const) {
    const documento = await sellado(tipo, { solicitud: { enableRetencionRenta: true } });
    expect(await retornar(documento, 11.3)).toMatchObject({ success: true });
    const [retorno] = await eventosDe(documento);
    // In an invoice 11.30 would contain 1.30 of VAT; here it stays whole and totalIva is 0. Nor
    // does the withholding requested for the document reduce totalPagar.
    expect(retorno!.evento.resumen).toMatchObject({ [total]: 11.3, totalIva: 0, totalPagar: 11.3 });
    expect(objecionesIndependientes('retorno', retorno!.evento)).toEqual([]);
  }
  expect((await retornar(await sellado('03'), 1)).error).toContain('sólo admite retornos');
});
