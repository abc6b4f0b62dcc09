/*
 * Tests charges by card from connecting the gateway to the document that the server issues when no
 * phone does. The gateway and the tax authority are simulated, and a row in `simulador.wompi` or
 * `simulador.hacienda` changes how they behave for one business. A test usually makes a charge as
 * the cashier, pays it as a customer with `pagarCobro`, runs the scheduled work by hand and then
 * compares the rows and mails of the business. The backend is shared, but each test gets a new
 * business with a cashier and a connected gateway.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { insertar, LUGAR } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import type { PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import {
  avisoDePago,
  conWompi,
  darCuerda,
  pagarCobro,
  pasarSinTelefono,
  pedirCobro,
  unaVenta,
} from '../cobrosDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '../negocioDePrueba';
import {
  type PersonaDePrueba,
  pararElReloj,
  type Respaldo,
  respaldoDePrueba,
} from '../respaldoDePrueba';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
let empresa: string;
let cajera: PersonaDePrueba;

const sql = (texto: string, ...valores: unknown[]) => respaldo.base.consulta(texto, valores);
/**
 * Fills in the business of the running test. The values come last, so a test can name another.
 */
const poner = (tabla: string, valores: Fila) =>
  insertar<{ id: string }>(respaldo.base, tabla, { company_id: empresa, ...valores });
/**
 * Oldest first, which is the order in which the lists below expect their rows.
 */
const suyas = (columnas: string, tabla: string) =>
  sql(`select ${columnas} from ${tabla} where company_id = $1 order by created_at`, empresa);
const leer = async (id: string) =>
  (await sql('select * from payment_intents where id = $1', id))[0]!;
/**
 * The subjects are enough for the tests to tell which mail was sent and how often.
 */
const correosA = async (para: string) =>
  (await sql('select asunto from privado.buzon where para = $1', para)).map(({ asunto }) => asunto);
const funcion = async (nombre: string, body: object, quien = cajera) =>
  (await quien.cliente.functions.invoke(nombre, { body: { company_id: empresa, ...body } })).data;
const cancelar = (intent_id: string) =>
  funcion('wompi-merchant-charge', { action: 'cancel', intent_id });
const conectar = (api_secret: string, quien = negocio.duena) =>
  funcion('wompi-merchant-connect', { app_id: empresa, api_secret }, quien);
const paginaDe = async (ruta: string) => (await fetch(respaldo.url + ruta)).text();

/**
 * A charge that has to succeed. Tests about refusals call `pedirCobro` themselves, because this
 * helper fails on an error.
 */
async function cobro(venta = unaVenta(10), cambios: Partial<PedidoDeCobro> = {}) {
  const { intentId, error } = await pedirCobro(cajera.cliente, empresa, venta, cambios);
  expect(error).toBeUndefined();
  return intentId;
}
/**
 * Makes an ordinary charge and then lets the cashier turn it into one to be collected later.
 */
async function paraDespues(venta?: DTERequest, cambios?: Partial<PedidoDeCobro>) {
  const id = await cobro(venta, cambios);
  await cajera.cliente.from('payment_intents').update({ mode: 'cuenta_por_cobrar' }).eq('id', id);
  return id;
}

beforeAll(async () => {
  // Stopped before the backend starts, so that scheduled work runs when a test asks for it with
  // `darCuerda` or `pasarSinTelefono`.
  pararElReloj();
  respaldo = await respaldoDePrueba();
});
afterAll(() => respaldo.cerrar());
// New for each test, so the rows and the owner's mail start without leftovers from the one before.
beforeEach(async () => {
  negocio = await negocioQueEmite(respaldo);
  empresa = negocio.empresa.id;
  cajera = await respaldo.persona();
  await poner('company_users', { full_name: 'Caja', user_id: cajera.id });
  await conWompi(respaldo, empresa);
});

describe('connecting', () => {
  test('only the owner, with keys that the gateway takes; its silence is not a wrong key', async () => {
    expect(await conectar('nuevo', cajera)).toEqual({ success: false, error: 'Forbidden' });
    await poner('simulador.wompi', { modo: 'llaves_malas' });
    expect((await conectar('nuevo')).code).toBe('invalid_credentials');
    expect((await pedirCobro(cajera.cliente, empresa, unaVenta(1))).code).toBe('not_connected');
    await poner('simulador.wompi', { modo: 'sin_respuesta' });
    // No `code` comes with this answer, unlike with wrong keys: a gateway that says nothing has
    // not judged them. The stored keys survive both failures, as the count below shows.
    expect(await conectar('nuevo')).toEqual({ success: false, error: expect.any(String) });
    expect(
      await sql('select from privado.llaves_wompi where company_id = $1', empresa),
    ).toHaveLength(1);
  });

  test('new keys lie encrypted and leave waiting links payable', async () => {
    const id = await cobro();
    expect(await conectar('un-secreto-nuevo')).toEqual({ success: true });
    const nuevo = await cobro();
    await sql('select privado.olvidar_llaves()');
    // The first link was made under the former keys and the second under the new ones; both have
    // to be payable after the change.
    for (const uno of [id, nuevo]) await pagarCobro(respaldo, uno);
    expect(await suyas('status', 'payment_intents')).toEqual([
      { status: 'paid' },
      { status: 'paid' },
    ]);
    // Looks for a piece of the new secret in the whole rows, where it would stand if it were kept
    // in plain text.
    expect(JSON.stringify(await sql('select * from privado.llaves_wompi'))).not.toContain(
      'secreto',
    );
  });

  test('an employee switches nothing on, pays nothing and speaks for nobody', async () => {
    const id = await cobro();
    // Both switches are turned off directly, so that the cashier's attempts would make a visible
    // difference.
    await sql(
      'update companies set payments_enabled = false, cobros_enabled = false where id = $1',
      empresa,
    );
    const { cliente } = cajera;
    // The answers of these writes are not looked at. Under row rights an update can touch no rows
    // and still report no error, so the test reads the rows themselves at the end.
    await cliente.from('companies').update({ payments_enabled: true }).eq('id', empresa);
    await cliente.from('companies').update({ cobros_enabled: true }).eq('id', empresa);
    await cliente.from('payment_intents').update({ status: 'paid' }).eq('id', id);
    await cliente.from('payments').insert({ id, company_id: empresa, amount: 0.01 });
    const vecino = await negocioQueEmite(respaldo);
    // The neighbour uses the id of this charge, which is the id that its payment will have. Taking
    // it first could keep the true payment from being noted.
    const delVecino = { id, company_id: vecino.empresa.id, amount: 0.01 };
    expect((await vecino.duena.cliente.from('payments').insert(delVecino)).error?.message).toMatch(
      'se anota solo',
    );
    const consentimiento = { company_id: empresa, consent_type: 'otro', tos_version: '1' };
    await cliente.from('consent_records').insert({ ...consentimiento, user_id: negocio.duena.id });
    expect(
      await sql(
        'select payments_enabled or cobros_enabled as algo from companies where id = $1',
        empresa,
      ),
    ).toEqual([{ algo: false }]);
    expect((await leer(id)).status).toBe('pending');
    expect(await suyas('id', 'payments')).toEqual([]);
    // One consent was there already; the cashier's, written in the owner's name, is not added.
    expect(await suyas('id', 'consent_records')).toHaveLength(1);
    expect((await cliente.functions.invoke('emitir-cobros')).error?.context.status).toBe(401);
  });
});

describe('making a charge', () => {
  test('books it where the cashier works, whatever place it names', async () => {
    const sucursal = { name: 'Sucursal', tipo_establecimiento: '01', cod_establecimiento: 'S001' };
    const otro = await poner('locations', { ...LUGAR, ...sucursal });
    const venta = unaVenta(10, { locationId: otro.id });
    // Reads the place twice, from the column and from the stored request, because the document is
    // built from the request and both must agree.
    const lugares = async () => {
      const { location_id, solicitud } = await leer(await cobro(venta));
      return [location_id, (solicitud as DTERequest).locationId];
    };
    expect(await lugares()).toEqual([otro.id, otro.id]);
    // Now the cashier is bound to the first place. The same sale still names the second one, and
    // it is corrected rather than refused.
    await sql('update company_users set assigned_locations = $2 where company_id = $1', empresa, [
      negocio.locationId,
    ]);
    expect(await lugares()).toEqual([negocio.locationId, negocio.locationId]);
  });

  // Setting `mode` to undefined takes away the helper's default and makes it a charge for a
  // simplified invoice, whose limit 12.01 exceeds by a cent. The sale of 10.00 fails with 9.99 and
  // also with 10.001, which is not a whole number of cents.
  test.each<[string, DTERequest, Partial<PedidoDeCobro>, string]>([
    ['another amount than the sale’s', unaVenta(10), { amount: 9.99 }, 'la venta suma $10.00'],
    ['a fraction of a cent', unaVenta(10), { amount: 10.001 }, 'centavos enteros'],
    ['no sale', unaVenta(10), { solicitud: undefined }, 'faltan datos'],
    ['$200 for nobody', unaVenta(200), {}, 'nombre del cliente'],
    [
      'a Crédito fiscal without NIT',
      unaVenta(10, { documentType: '03', clientName: 'A' }),
      {},
      'NIT',
    ],
    ['a simplified invoice over its limit', unaVenta(12.01), { mode: undefined }, '$12.00'],
    ['somebody else’s place', unaVenta(10), { location_id: randomUUID() }, 'lugar'],
  ])('is refused before anybody pays: %s', async (_, venta, cambios, frase) => {
    expect((await pedirCobro(cajera.cliente, empresa, venta, cambios)).error).toContain(frase);
    expect(await suyas('id', 'payment_intents')).toEqual([]);
  });

  test('one sale waits under one charge, and is not charged again once paid', async () => {
    const venta = unaVenta(10);
    const primero = await cobro(venta);
    // Asking again for the same sale cancels the first charge, here even though the new one takes
    // another rail and has no link.
    const segundo = await cobro(venta, { rail: 'quickpay' });
    expect(await leer(primero)).toMatchObject({ status: 'cancelled' });
    expect(await leer(segundo)).toMatchObject({
      url_enlace: null,
      location_id: negocio.locationId,
    });
    await pagarCobro(respaldo, segundo);
    // Once paid, a third request gets no new charge but the id of the one that was paid.
    expect(await pedirCobro(cajera.cliente, empresa, venta)).toMatchObject({
      code: 'paid',
      intentId: segundo,
    });
  });

  test('a cancel tells the truth, and the pay page follows it', async () => {
    const [id, pagado] = [await cobro(), await cobro()];
    await pagarCobro(respaldo, pagado);
    expect((await cancelar(pagado)).code).toBe('paid');
    // While the gateway is silent nobody knows whether its link was closed. The cancel must say
    // that it failed, and the page must go on offering the payment.
    await poner('simulador.wompi', { modo: 'sin_respuesta' });
    expect((await cancelar(id)).success).toBe(false);
    expect(await paginaDe(`/pagar/${id}`)).toContain('Paga $10.00');
    await poner('simulador.wompi', { modo: 'normal' });
    // Cancelling twice is no error; the second time it is already done.
    expect([await cancelar(id), await cancelar(id)]).toEqual([
      { success: true },
      { success: true },
    ]);
    expect(await paginaDe(`/pagar/${id}`)).toContain('se canceló');
  });

  test('the permanent address leads only to the charge that waits at the counter', async () => {
    // Made 16 minutes ago, this charge is too old to belong to a customer at the counter. The next
    // one was left for later and does not belong there either.
    const viejo = await cobro(unaVenta(1));
    await sql(
      `update payment_intents set created_at = now() - interval '16 minutes' where id = $1`,
      viejo,
    );
    await paraDespues(unaVenta(2));
    const sinCobro = await paginaDe(`/t/${empresa}`);
    expect(sinCobro).toContain('No hay un cobro pendiente.');
    // An address without a business shows the very same page, so the page does not tell which
    // businesses exist.
    expect(await paginaDe('/t/nadie')).toBe(sinCobro);
    // Marked as sent to the customer, this charge is paid elsewhere. Its $80.00 must not turn up
    // at the counter.
    const mandado = await cobro(unaVenta(80));
    await cajera.cliente
      .from('payment_intents')
      .update({ mandado_en: new Date().toISOString() })
      .eq('id', mandado);
    await cobro(unaVenta(3));
    // With one charge waiting, the address leads straight to it. With two it shows a list to
    // choose from, the newest first.
    expect(await paginaDe(`/t/${empresa}`)).toContain('Paga $3.00');
    const otraCaja = await cobro(unaVenta(5));
    const varios = await paginaDe(`/t/${empresa}`);
    expect(varios).toMatch(new RegExp(`/pagar/${otraCaja}">\\$5\\.00[^]*">\\$3\\.00`));
    expect(varios).not.toContain('$80.00');
  });
});

describe('the gateway’s notice', () => {
  test('counts only with its business’s signature and its amount', async () => {
    const id = await cobro();
    const vecino = (await negocioQueEmite(respaldo)).empresa.id;
    await conWompi(respaldo, vecino);
    // `de` is the business whose key signs the notice. With null the headers are emptied, so the
    // notice comes without a signature.
    const avisar = async (monto: number, de: string | null) => {
      const aviso = { ...avisoDePago(de ?? empresa, id, monto), ...(!de && { headers: {} }) };
      return (await fetch(respaldo.ajustes.wompiAvisoUrl, aviso)).status;
    };
    expect([await avisar(10, null), await avisar(10, vecino), await avisar(1, empresa)]).toEqual([
      401, 401, 401,
    ]);
    expect((await leer(id)).status).toBe('pending');
    // A repeated notice is also answered with 200, but a single payment is noted, under the id of
    // the charge.
    expect([await avisar(10, empresa), await avisar(10, empresa)]).toEqual([200, 200]);
    expect(await suyas('id, amount, payment_method, created_by', 'payments')).toEqual([
      { id, amount: 10, payment_method: '02', created_by: cajera.id },
    ]);
  });

  test('a decline ends the link; money that comes after it is noted all the same', async () => {
    const id = await cobro();
    await pagarCobro(respaldo, id, { resultado: 'declined' });
    expect((await leer(id)).status).toBe('declined');
    expect(await paginaDe(`/pagar/${id}`)).toContain('ya no se puede pagar');
    await pagarCobro(respaldo, id);
    // A decline that comes after the money does not undo the payment.
    await pagarCobro(respaldo, id, { resultado: 'declined' });
    expect((await leer(id)).status).toBe('paid');
    expect(await suyas('id', 'payments')).toEqual([{ id }]);
  });

  test('that is late or never comes is made up for once: before a cancel, and by the clock', async () => {
    const [cancelado, abandonado, tardio, sinPagar] = [
      await cobro(),
      await paraDespues(),
      await cobro(),
      await cobro(),
    ];
    // The customer pays, but the notice comes a second later. The poll waits until the gateway has
    // the transaction; otherwise the cancel could get there before the payment.
    const tarde = pagarCobro(respaldo, cancelado, { demora_ms: 1000 });
    await expect
      .poll(() =>
        sql(
          `select from simulador.transacciones t join simulador.enlaces e on e.id = enlace_id where referencia = $1`,
          cancelado,
        ),
      )
      .toHaveLength(1);
    // The cancel asks the gateway first, finds the money and answers that the charge is paid. The
    // late notice that follows must not note it again.
    expect((await cancelar(cancelado)).code).toBe('paid');
    await tarde;

    // One of these is paid after its cancel and the other is not. Neither gets a notice, so only
    // asking the gateway can tell them apart.
    for (const id of [tardio, sinPagar]) await cancelar(id);
    for (const id of [abandonado, tardio]) await pagarCobro(respaldo, id, { avisos: 0 });
    const pasar = async () => {
      // Brings the next question forward to now, without waking charges that are no longer to be
      // asked about.
      await sql('update payment_intents set consultar_en = now() where consultar_en is not null');
      await darCuerda(respaldo, 'consultar-cobros');
    };
    await poner('simulador.wompi', { modo: 'sin_respuesta' });
    // The gateway does not answer this round. The charges must stay in line, so that the next
    // round can still find their money.
    await pasar();
    await poner('simulador.wompi', { modo: 'normal' });
    await pasar();
    const estados = [cancelado, abandonado, tardio, sinPagar].map((id) => leer(id));
    expect(await Promise.all(estados)).toMatchObject([
      { status: 'paid' },
      { status: 'paid', dte_id: expect.any(String) },
      { status: 'paid' },
      { status: 'cancelled', consultar_en: null },
    ]);
    // Three of the four were paid, and each is noted once.
    expect(await suyas('amount', 'payments')).toHaveLength(3);
  });

  test('a lost notice is asked for though a neighbour’s many links came first', async () => {
    const columnas = `company_id, created_by, amount, status, mode, rail, descripcion, solicitud, id_enlace, vence_en`;
    const vecino = await negocioQueEmite(respaldo);
    await conWompi(respaldo, vecino.empresa.id);
    const { intentId } = await pedirCobro(vecino.duena.cliente, vecino.empresa.id, unaVenta(1));
    // Copies the neighbour's link a hundred times, each due an hour ago. Strictly by age they
    // would all be asked about before this business's own.
    await sql(
      `insert into payment_intents (${columnas}, consultar_en)
       select ${columnas}, now() - interval '1 hour' from payment_intents, generate_series(1, 100) where id = $1`,
      intentId,
    );
    const id = await cobro();
    await pagarCobro(respaldo, id, { avisos: 0 });
    await sql('update payment_intents set consultar_en = now() where id = $1', id);
    // A single round has to reach the charge in spite of them.
    await darCuerda(respaldo, 'consultar-cobros');
    expect((await leer(id)).status).toBe('paid');
  });

  test('test money pays nothing in production', async () => {
    await poner('simulador.wompi', { modo: 'de_prueba' });
    await sql(`update companies set mh_environment = '01' where id = $1`, empresa);
    const id = await paraDespues();
    // Two notices of the same test payment, and the owner is still written to once.
    await pagarCobro(respaldo, id, { avisos: 2 });
    expect((await leer(id)).status).toBe('declined');
    expect(await suyas('id', 'payments')).toEqual([]);
    expect(await correosA(negocio.duena.email)).toEqual(['Tu Wompi está en modo de pruebas']);
  });

  test('a simplified sale takes the range’s last number, also left for later; the next gets a Factura', async () => {
    // The range holds one number, 7. The sale of $5.00 gets it; the one of $6.00 finds none left
    // and becomes a Factura.
    await poner('correlative_authorizations', {
      tipo_documento: '02',
      rango_desde: 7,
      rango_hasta: 7,
      siguiente: 7,
    });
    const ultimo = await paraDespues(unaVenta(5), { mode: undefined });
    const sinNumero = await cobro(unaVenta(6), { mode: undefined });
    // The notice comes three times and the number is used once.
    await pagarCobro(respaldo, ultimo, { avisos: 3 });
    await pagarCobro(respaldo, sinNumero);
    expect(await suyas('correlativo, dte_id is not null as factura', 'payment_intents')).toEqual([
      { correlativo: 7, factura: false },
      { correlativo: null, factura: true },
    ]);
    expect(await suyas('amount, correlativo', 'payments')).toEqual([
      { amount: 5, correlativo: 7 },
      { amount: 6, correlativo: null },
    ]);
    expect(await suyas('total, status', 'dtes')).toEqual([{ total: 6, status: 'accepted' }]);
  });
});

describe('issuing without a phone', () => {
  // With 'acepta_y_calla' the authority accepts but its answer is lost, and the document still has
  // to end as accepted. Without any answer it stays handed over without its seal.
  test.each([
    ['acepta', 'accepted'],
    ['acepta_y_calla', 'accepted'],
    ['sin_respuesta', 'transitorio'],
  ])('one document, one payment, stock once, one mail: the authority %s', async (modo, status) => {
    const silla = await poner('products', { name: 'Silla', price: 20, stock: 5 });
    const venta = unaVenta(0, {
      items: [
        {
          description: 'Silla',
          quantity: 2,
          unitPrice: 20,
          iva_inclusive: true,
          product_id: silla.id,
        },
      ],
    });
    const id = await paraDespues(venta);
    await poner('simulador.hacienda', { modo });
    const correo = `${id}@ejemplo.test`;
    // Three notices and the round after them all try to finish the same sale. Stock goes from 5 to
    // 3 for the two chairs, and not lower.
    await pagarCobro(respaldo, id, { correo, avisos: 3 });
    await pasarSinTelefono(respaldo);
    // The document takes the id that the sale chose beforehand, which is how a repeated attempt
    // meets the one already made.
    expect(await suyas('id, status, total, created_by_user_id as de', 'dtes')).toEqual([
      { id: venta.dteId, status, total: 40, de: cajera.id },
    ]);
    expect(await suyas('id, dte_id', 'payments')).toEqual([{ id, dte_id: venta.dteId }]);
    expect((await leer(id)).dte_id).toBe(venta.dteId);
    expect(await suyas('stock', 'products')).toEqual([{ stock: 3 }]);
    expect(await correosA(correo)).toHaveLength(1);
  });

  test('the charge of an older phone, with the tourism tax on the VAT too, pays for its sale', async () => {
    const venta = unaVenta(100);
    venta.items[0]!.tributos_especificos = [{ codigo: '59' }];
    // Five per cent of the whole 100.00 gives 105.00. The document takes the tax on the price
    // without VAT, 100 / 1.13 = 88.50, which gives 4.43 and a total of 104.43. The difference must
    // not keep the payment from its sale.
    const id = await cobro(venta, { amount: 105 });
    await pagarCobro(respaldo, id);
    await pasarSinTelefono(respaldo);
    expect(await suyas('total, status', 'dtes')).toEqual([{ total: 104.43, status: 'accepted' }]);
    expect(await suyas('amount, dte_id', 'payments')).toEqual([
      { amount: 105, dte_id: venta.dteId },
    ]);
  });

  test('a phone gets a minute, its claim two, and the document’s turn is respected', async () => {
    const venta = unaVenta(10, { clientEmail: `mostrador-${empresa}@ejemplo.test` });
    const id = await cobro(venta);
    // Whether the server considers that it is its turn to issue for this charge.
    const toca = async () =>
      (await sql('select from privado.cobros_por_emitir where id = $1', id)).length > 0;
    await pagarCobro(respaldo, id, { correo: 'otro@ejemplo.test' });
    expect(await toca()).toBe(false);
    await cajera.cliente.rpc('reclamar_emision_del_cobro', { p_intent_id: id, p_quien: 'app' });
    expect(await toca()).toBe(false);
    // Somebody else holds the turn for this document, so the round that follows must leave it
    // alone.
    await sql(`select privado.tomar_emision($1, 'servidor ajeno')`, venta.dteId);
    await pasarSinTelefono(respaldo);
    expect(await suyas('id', 'dtes')).toEqual([]);

    // Whoever had the turn took a number and died.
    await sql(`select privado.numerar_dte($1, 'M001P001', $2)`, empresa, `${venta.dteId} `);
    // With the turn free again, the document is issued under 001, the number already taken for it,
    // so none is lost. Its mail goes to the address on the sale and not to the one given when
    // paying.
    await sql('delete from privado.emisiones');
    await pasarSinTelefono(respaldo);
    expect(await suyas('right(control_number, 3) as numero, email_sent_to', 'dtes')).toEqual([
      { numero: '001', email_sent_to: venta.clientEmail },
    ]);
  });

  // Each case brings a function that gets in the way of issuing. They are functions because this
  // table is built before `beforeEach` has chosen the business, whose id they read when they run.
  test.each<[string, (venta: DTERequest) => Promise<unknown>, string[], string]>([
    [
      'the authority refuses',
      () => poner('simulador.hacienda', { modo: 'rechaza', veces: 1 }),
      ['rejected'],
      'su factura no salió',
    ],
    [
      'the certificate is gone',
      () => sql('delete from certificates where company_id = $1', empresa),
      [],
      'su factura no salió',
    ],
    [
      'the sale was paid otherwise',
      ({ dteId }) =>
        poner('dtes', { id: dteId, document_type: '01', status: 'accepted', total: 10 }),
      ['accepted'],
      'dos veces',
    ],
    [
      'the sale waits for a document over other money',
      ({ dteId }) => poner('dtes', { id: dteId, document_type: '01', total: 10 }),
      ['draft'],
      'su factura no salió',
    ],
  ])('is left to the owner, who is told once: %s', async (_, estorbar, estados, asunto) => {
    const venta = unaVenta(10);
    const id = await paraDespues(venta);
    // The obstacle comes after the charge was made and before the customer pays, so the charge
    // itself cannot be refused for it.
    await estorbar(venta);
    await pagarCobro(respaldo, id);
    await pasarSinTelefono(respaldo);
    expect((await suyas('status', 'dtes')).map(({ status }) => status)).toEqual(estados);
    // The money is to be given back only where an accepted document already shows the sale as
    // paid. In the other cases it still waits for its document.
    expect(
      await suyas('id, dte_id, privado.por_devolver(payments) as devolver', 'payments'),
    ).toEqual([{ id, dte_id: null, devolver: estados[0] === 'accepted' }]);
    expect(await correosA(negocio.duena.email)).toEqual([expect.stringContaining(asunto)]);
  });

  test('a receipt of a cent under its sale makes no charge one that was paid twice', async () => {
    const rango = { tipo_documento: '02', rango_desde: 1, rango_hasta: 9, siguiente: 1 };
    await poner('correlative_authorizations', rango);
    // The sale of 33 is for a Factura and the one of 9 for a simplified invoice. Each gets a
    // receipt of one cent under its id before it is paid.
    for (const [monto, cambios] of [[33], [9, { mode: undefined }]] as const) {
      const venta = unaVenta(monto);
      const id = await cobro(venta, cambios);
      await sql(
        `select privado.numerar_fsv($1, 0.01, '{}', current_date, null, $2)`,
        empresa,
        venta.dteId,
      );
      await pagarCobro(respaldo, id);
    }
    // A receipt of 0.01 does not cover the sale, so the card's money is not taken for a second
    // payment.
    expect(await suyas('privado.por_devolver(payments) as devolver', 'payments')).toEqual([
      { devolver: false },
      { devolver: false },
    ]);
    await pasarSinTelefono(respaldo);
    // The total of whichever kind of document the payment points to, to compare it with the money
    // received.
    const documentos =
      'coalesce((select total from dtes d where d.id = dte_id), (select total from fsv_documentos f where f.id = fsv_documento_id))';
    expect(await suyas(`amount, ${documentos} as documentado`, 'payments')).toEqual([
      { amount: 33, documentado: 33 },
      { amount: 9, documentado: 9 },
    ]);
    expect(await correosA(negocio.duena.email)).toEqual([]);
  });

  test('a smaller invoice under its sale takes no card money out of the day, whole or in parts', async () => {
    const [entera, enPartes, simple] = [unaVenta(33), unaVenta(33), unaVenta(9)];
    const pagar = async (venta: DTERequest, cambios?: Partial<PedidoDeCobro>) =>
      pagarCobro(respaldo, await cobro(venta, cambios));
    // Puts an accepted document with a smaller total under the sale's own id, where its true
    // document would go.
    const colar = ({ dteId: id }: DTERequest, total: number) =>
      poner('dtes', { id, document_type: '01', status: 'accepted', total });
    await pagar(entera);
    const parte = { mode: 'porcion_dividida', amount: 11, venta_id: enPartes.dteId } as const;
    // Three parts of 11 make up the 33 of the sale.
    for (const _ of [1, 2, 3]) await pagar(enPartes, parte);
    const rango = { tipo_documento: '02', rango_desde: 1, rango_hasta: 9, siguiente: 1 };
    await poner('correlative_authorizations', rango);
    // The charge exists before the small document is put under its sale, and is paid after it.
    const cobroSimple = await cobro(simple, { mode: undefined });
    await colar(simple, 0.01);
    await pagarCobro(respaldo, cobroSimple);
    await colar(entera, 0.01);
    await colar(enPartes, 11);
    const sueltos = 'dte_id is null and fsv_documento_id is null as suelto';
    const dinero = () =>
      suyas(`amount, ${sueltos}, privado.por_devolver(payments) as devolver`, 'payments');
    const suelta = { amount: 11, suelto: true, devolver: false };
    const recibo = { amount: 9, suelto: false, devolver: false };
    // Right after the payments the simplified sale has its receipt and the other money is loose.
    // None of it is marked to be given back.
    expect(await dinero()).toEqual([{ ...suelta, amount: 33 }, suelta, suelta, suelta, recibo]);

    await pasarSinTelefono(respaldo, { minutos: 20 });
    // The whole payment has received an invoice of 33 in spite of the planted one. The parts stay
    // loose, since parts are not issued by the server.
    const conFactura = { amount: 33, suelto: false, devolver: false };
    expect(await dinero()).toEqual([conFactura, suelta, suelta, suelta, recibo]);
    expect(await suyas('total', 'dtes')).toContainEqual({ total: 33 });
    // One mail for each of the three parts, and none for the payments that have their document.
    await expect
      .poll(() => correosA(negocio.duena.email))
      .toEqual(Array(3).fill('Un pago sigue sin factura'));
    // The parts can be documented together, under an id that is free.
    const libres = `select count(distinct venta_id)::int as ventas from payments p where company_id = $1
      and amount = 11 and not exists (select from dtes where id = p.venta_id)`;
    // The three parts still share one sale id, and no document stands under it. The id that they
    // started with is taken by the planted document of 11.
    expect(await sql(libres, empresa)).toEqual([{ ventas: 1 }]);
  });

  test('a part of a split is noted and never issued; the owner hears of one that stays without a document', async () => {
    // 83.34 is a third of 250.00 rounded up to the cent.
    const id = await cobro(unaVenta(250), { mode: 'porcion_dividida', amount: 83.34 });
    await pagarCobro(respaldo, id);
    await pasarSinTelefono(respaldo, { minutos: 10 });
    // Ten minutes are too soon to trouble the owner, who may still be collecting the other parts.
    // After another ten the mail is sent.
    expect(await correosA(negocio.duena.email)).toEqual([]);
    await pasarSinTelefono(respaldo, { minutos: 10 });
    await expect.poll(() => correosA(negocio.duena.email)).toEqual(['Un pago sigue sin factura']);
    expect(await suyas('amount, dte_id', 'payments')).toEqual([{ amount: 83.34, dte_id: null }]);
    expect(await suyas('id', 'dtes')).toEqual([]);
  });
});
