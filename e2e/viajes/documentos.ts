/*
 * Browser journeys through the documents of a demo bakery: sending and correcting them, returning
 * goods, invalidating, delivering receipts and working through a contingency. A shared helper
 * seeds the data, signs in and hands out shortcuts that find a document by a SQL condition, open
 * it and read it again after the app has acted. The journeys set faults in simulador.hacienda or
 * lose answers in the browser, then check that the screen and the row agree on the outcome. A
 * fault has to be placed right before the step it is meant for, because some of them work for a
 * single request.
 */
import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import type { Fila } from '@/lib/api/filas';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Viaje } from '../viaje';

const SIN_RED = /Failed to load resource|ERR_/;
/**
 * A condition for documento, recent and without any event, so the factura has no return or
 * invalidation yet. It names dtes.id and therefore fits queries that read from dtes without an
 * alias.
 */
const FACTURA_LIMPIA = `document_type = '01' and status = 'accepted' and created_at > now() - interval '20 days'
  and not exists (select from dte_events where dte_id = dtes.id)`;

/** The demo's bakery at Home, and the hands to go through its documents. */
async function enLaPanaderia(viaje: Viaje, correo = 'duena@ejemplo.test') {
  const { pagina, respaldo } = viaje;
  await sembrarDemo(respaldo);
  await sembrarDocumentos(respaldo);
  const cliente = await entrarComo(pagina, respaldo, correo);
  await enRuta(pagina, 'Home');
  const { boton, campo, texto } = manos(pagina);
  // Takes the match with the highest total, which makes the choice repeatable. The condition is
  // pasted into the SQL as it is, so it has to be a text written in the tests. Without a match the
  // result is undefined despite its type, and the journey breaks at the first use of the row.
  const documento = async (condicion: string) => {
    const [fila] = await respaldo.base.consulta<Fila<'dtes'>>(
      `select * from dtes where company_id = $1 and ${condicion} order by total desc limit 1`,
      [DEMO.panaderia],
    );
    return fila!;
  };
  // Pictures are taken when CAPTURAS is set; otherwise a run is spared the 900 ms pause before
  // each one.
  const foto = async (nombre: string) => {
    if (!process.env.CAPTURAS) return;
    await pagina.waitForTimeout(900);
    await viaje.foto(nombre);
  };
  return {
    cliente,
    boton,
    campo,
    texto,
    documento,
    foto,
    // Rows already read do not follow later changes, so comparing before and after needs this
    // second reading by id.
    ahora: ({ id }: { id: string }) => documento(`id = '${id}'`),
    // Returns the row as it was before the app touched it, which the journeys keep to compare with
    // later.
    abrir: async (condicion: string) => {
      const fila = await documento(condicion);
      await irA(pagina, 'InvoiceDetail', { invoiceId: fila.id });
      return fila;
    },
    /** Waits for an alert and closes it. */
    aviso: async (dice: string | RegExp, con = 'OK') => {
      await texto(dice).waitFor();
      await boton(con).click();
    },
    /** The next call of a function is carried out, and its answer lost. */
    perderRespuesta: (funcion: string) =>
      pagina.route(
        `**/functions/v1/${funcion}`,
        (pedido) => pedido.fetch().then(() => pedido.abort()),
        { times: 1 },
      ),
  };
}

/** A refusal is corrected in its own row, a taken number is replaced, a saved draft gets its first. */
export async function loQueNoTieneSelloSeEnvia(viaje: Viaje) {
  const { pagina } = viaje;
  const { boton, texto, abrir, ahora, aviso, foto } = await enLaPanaderia(viaje);

  const borrador = await abrir(`status = 'draft' and control_number is null`);
  await boton('Enviar a Hacienda').click();
  await aviso('Factura enviada');
  await texto('Sellada por Hacienda').waitFor();
  // A draft that still has no number counts as an empty text here, so it fails the match with a
  // readable message.
  assert.match((await ahora(borrador)).control_number ?? '', /^DTE-03-/);
  await boton('Volver').click();

  // This one goes first because the next search takes any rejected document. Once it is accepted,
  // that search can no longer pick it.
  const tomado = await abrir(`status = 'rejected' and mh_response ->> 'codigoMsg' = '004'`);
  await texto('Sólo falta reenviarla').waitFor();
  await boton('Reenviar a Hacienda').click();
  await aviso('Factura enviada');
  const reenviado = await ahora(tomado);
  assert.equal(reenviado.status, 'accepted');
  // The taken number has to be replaced; sending the same one again would repeat the refusal.
  assert.notEqual(reenviado.control_number, tomado.control_number);
  await boton('Volver').click();

  const rechazado = await abrir(`status = 'rejected'`);
  await texto('NRC del cliente').waitFor();
  // The saved clients never come: nobody is asked whether to save one of them again.
  await pagina.route('**/rest/v1/clients*', () => undefined);
  await boton('Corregir y reenviar').click();
  await enRuta(pagina, 'ClientInfo');
  await foto('correccion');
  await pagina.getByLabel(/^NRC/).fill('7654321');
  await boton(/^Continuar a/).click();
  await enRuta(pagina, 'AddItems');
  await boton(/^(Revisar|Continuar)/).click();
  await enRuta(pagina, 'ReviewInvoice');
  await boton(/Hacienda/).click();
  await enRuta(pagina, 'InvoiceSuccess');
  const corregido = await ahora(rechazado);
  // Read by the id of the refused row, so the accepted status and the unchanged generation code
  // together show that no second document was made.
  assert.deepEqual(
    [corregido.status, corregido.generation_code],
    ['accepted', rechazado.generation_code],
  );
  // The number is typed as bare digits and may be stored as 7654321 or as 765432-1.
  assert.match(corregido.client_nrc ?? '', /^765432-?1$/);
}

/** Two returns take a factura back to the cent; a lost answer makes no third, and nothing typed is lost. */
export async function dosRetornosAlCentavo(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  errorEsperado(SIN_RED);
  const { cliente, boton, campo, texto, abrir, aviso, foto, perderRespuesta } = await enLaPanaderia(
    viaje,
    'caja@ejemplo.test',
  );
  // Has to be in place before the document opens, as it spoils the first reading of the events.
  // The retry gets through because it works once.
  await pagina.route('**/rest/v1/dte_events*', (pedido) => pedido.abort(), { times: 1 });
  const factura = await abrir(FACTURA_LIMPIA);
  await texto('No pudimos leer sus retornos').waitFor();
  // Without knowing the earlier returns the app cannot tell how much is left, so it must not offer
  // a new one.
  assert.equal(await boton('Registrar un retorno').count(), 0);
  await boton('Reintentar').click();
  await boton('Registrar un retorno').waitFor();
  assert.equal(await boton('Anular esta factura').count(), 0);
  // The missing button is not enough: the function is also called directly with the cashier's own
  // session, and the server has to refuse it.
  const { data } = await cliente.functions.invoke('anular-dte', { body: { dte_id: factura.id } });
  assert.equal(data.error, 'Tu usuario no puede anular documentos.');

  // Goes from the document to the amount field and ticks its first line. The button says 'un' for
  // the first return and 'otro' afterwards, and the pattern takes both.
  const empezar = async () => {
    await boton(/^Registrar (un|otro) retorno$/).click();
    await foto('que-paso');
    await boton(/^Una devolución o un ajuste/).click();
    await foto('por-que');
    await boton(/^Retorno de bienes/).click();
    await pagina.getByRole('checkbox').first().click();
  };
  await empezar();
  await campo('Monto a devolver').fill('1.01');
  await insertar(respaldo.base, 'simulador.hacienda', {
    para: 'evento',
    modo: 'rechaza',
    veces: 1,
  });
  await boton('Enviar el retorno a Hacienda').click();
  await aviso('No se pudo registrar el retorno');
  // A refusal must leave the sheet as it was typed, so the same return can be sent again at once.
  assert.equal(await campo('Monto a devolver').inputValue(), '1.01');
  // Placed after the refused attempt, so it hits the second one: the return is registered, its
  // answer is lost, and the app has to find that out.
  await perderRespuesta('evento-retorno');
  await boton('Enviar el retorno a Hacienda').click();
  await aviso('Retorno registrado');
  await texto('Ya no se puede anular').waitFor();

  const resto = factura.total - 1.01;
  await empezar();
  // One cent more than is left. With a total of 25.00 the rest is 23.99, so 24.00 is held back
  // here and 23.99 is sent below. Fixing two decimals also removes any leftovers of binary
  // subtraction.
  await campo('Monto a devolver').fill((resto + 0.01).toFixed(2));
  await texto('Supera lo disponible').waitFor();
  await foto('cuanto');
  await campo('Monto a devolver').fill(resto.toFixed(2));
  // This time the authority itself says nothing: the backend finds out, and the open sheet tells it.
  for (const [para, modo] of [
    ['evento', 'acepta_y_calla'],
    ['consulta', 'sin_respuesta'],
  ])
    await insertar(respaldo.base, 'simulador.hacienda', { para, modo });
  // The authority takes the event but answers neither the sending nor the query, so at this point
  // nobody can say whether the return exists.
  await boton('Enviar el retorno a Hacienda').click();
  await aviso('Hacienda no ha contestado');
  // The simulator has to be able to answer again before the backend asks, or the doubt would
  // remain.
  await respaldo.base.consulta('delete from simulador.hacienda');
  // Makes the sending look two minutes old without the test having to wait that long.
  await respaldo.base.consulta(
    `update privado.eventos_enviados set enviado_en = now() - interval '2 minutes'`,
  );
  // Called with the service key and not by the page. The sheet is still open, and the success
  // notice awaited next has to reach it without a click.
  await fetch(`${respaldo.url}/functions/v1/aclarar-eventos`, {
    method: 'POST',
    headers: { authorization: `Bearer ${respaldo.ajustes.claveDeServicio}` },
  });
  await aviso('Retorno registrado');
  await texto('Retornada en su totalidad.').scrollIntoViewIfNeeded();
  await foto('retornada');
  assert.equal(await boton('Registrar otro retorno').count(), 0);
  // The server is asked for one more cent directly, since the vanished button proves nothing about
  // its own limit.
  const tercero = await cliente.functions.invoke('evento-retorno', {
    body: { dte_id: factura.id, motivo: 'retorno_bienes', items: [{ compra: 0.01 }] },
  });
  assert.equal(tercero.data.error, 'Lo más que se puede retornar son $0.00.');
}

/** A factura behind the newest 500 is found and, just past its last day, still invalidated. */
export async function unaAntiguaSeBuscaYSeAnula(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, otroNavegador } = viaje;
  errorEsperado(SIN_RED);
  const { boton, campo, texto, documento, aviso, foto, perderRespuesta } =
    await enLaPanaderia(viaje);
  await respaldo.base.consulta(
    `insert into dtes (company_id, document_type, total) select $1, '01', i from generate_series(1, 500) i`,
    [DEMO.panaderia],
  );
  // Chosen before it is backdated, because the condition wants a document younger than 20 days and
  // would no longer find this one afterwards.
  const factura = await documento(FACTURA_LIMPIA);
  await respaldo.base.consulta(
    `update dtes set created_at = $2, mh_responded_at = $2 where id = $1`,
    [factura.id, new Date(Date.now() - 97 * 86_400_000)],
  );
  await irA(pagina, 'MisFacturas');
  // Part of the generation code, in lower case: the search has to find a fragment and ignore
  // capitals.
  await campo('Busca por cliente o número').fill(
    factura.generation_code!.slice(0, 13).toLowerCase(),
  );
  await texto('1 documento').waitFor();
  await boton(/, Aceptada$/).click();
  await boton('Anular esta factura').click();
  await foto('plazo');
  // The passed deadline is a warning and not a bar, so the way on has to stay open.
  await aviso('Plazo de anulación vencido', 'Intentarlo de todos modos');
  // Sends the form while it is empty, and both messages have to show together instead of one after
  // the other.
  await campo('Número de documento').press('Enter');
  await texto('Ingresa el nombre de quien solicita la anulación').waitFor();
  await texto('Ingresa un DUI válido (9 dígitos)').waitFor();
  await foto('anular');
  await campo('Nombre completo o empresa').fill('Ana Rivas');
  await campo('Número de documento').fill('012345678');
  // Set up after the empty attempt and right before the real one, whose result then has to be
  // reported although its answer is lost.
  await perderRespuesta('anular-dte');
  await boton('Anular factura').click();
  await aviso(/^Tu documento \(Factura\) quedó anulado ante Hacienda/, 'Todavía no sé');
  await texto('Anulada ante Hacienda').waitFor();
  await boton('Volver').click();
  await boton(/, Anulada$/).waitFor();

  // A browser of its own without a sign-in, as a customer would open the link: the token in the
  // address has to be enough.
  const { pagina: delCliente } = await otroNavegador();
  await delCliente.goto(`${respaldo.url}/r/${factura.token}`);
  await delCliente.getByText(/^Anulado el /).waitFor();
  await viaje.foto('recibo-anulado', delCliente);
}

/** Only a chat that opened counts as a delivery; the invalidated receipt stays in the list. */
export async function simplificadaEntregadaYAnulada(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const { boton, campo, texto, aviso, foto } = await enLaPanaderia(viaje);
  // Clears the deliveries that came with the seeded receipts, so whatever entregadas finds later
  // was written by this journey.
  await respaldo.base.consulta('update fsv_documentos set entregado_at = null, entregado_a = null');
  const entregadas = () =>
    respaldo.base.consulta('select entregado_a from fsv_documentos where entregado_at is not null');
  await irA(pagina, 'MisFacturas');
  await foto('lista');
  await boton('Simplificadas').click();
  // Waits until the filter has taken effect; before that the list still mixes in other documents.
  await boton(/, Aceptada$/).waitFor({ state: 'hidden' });
  // A locator is looked up anew each time it is used. Its second use below relies on the delivered
  // receipt still being the first one marked 'Emitida'.
  const primera = pagina.getByRole('button', { name: /, Emitida$/ }).first();
  await primera.click();
  await foto('opciones');
  await boton('Enviar al cliente').click();
  await campo('Su WhatsApp').fill('503 7123 4567');
  await foto('entrega');
  // An opener that returns null is how a blocked window looks to the app. The closing 0 matters,
  // because Playwright calls the result of an evaluated text when it is a function.
  await pagina.evaluate('window.abrir = window.open; window.open = () => null; 0');
  await boton('Enviar por WhatsApp').click();
  await aviso('No se pudo abrir WhatsApp');
  assert.deepEqual(await entregadas(), []);

  await pagina.evaluate('window.open = window.abrir; 0');
  // Set on the context because the chat opens in a new page, which a route on this page would not
  // cover. The answer is made up locally, so nothing goes out to WhatsApp.
  await pagina.context().route('https://wa.me/**', (pedido) => pedido.fulfill({ body: 'Chat' }));
  await boton('Enviar por WhatsApp').click();
  await texto('Entregada').waitFor();
  // The number typed as '503 7123 4567' is stored with a plus sign and no spaces, and on one
  // receipt alone.
  assert.deepEqual(await entregadas(), [{ entregado_a: '+50371234567' }]);

  await primera.click();
  await boton('Anular').click();
  await campo('¿Por qué se anula?').fill('Se cobró de más');
  await foto('anular');
  // The same label as the button that opened this sheet, but now it confirms with the reason
  // filled in.
  await boton('Anular').click();
  await aviso('Factura anulada');
  await texto(/^Anulada el .* · Se cobró de más$/).waitFor();
  await foto('anulada');
}

/** Opened by hand, sold through, refused once, reported: everything ends sealed. */
export async function contingenciaDePrincipioAFin(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const { boton, texto, abrir, ahora, aviso, foto } = await enLaPanaderia(viaje);
  // The first press opens the choice of cause and the second confirms it. It ends once the
  // contingency is seen to be open, so callers can go on at once.
  const activar = async () => {
    await boton('Activar contingencia').click();
    await pagina.getByRole('radio', { name: 'Falla en suministro de energía eléctrica' }).click();
    await foto('causa');
    await boton('Activar contingencia').click();
    await texto('Te quedan para transmitir').waitFor();
  };
  // The opening button is a parameter because it has another label after a failed attempt; the
  // confirmation stays the same.
  const transmitir = async (con: string) => {
    await boton(con).click();
    await boton('Transmitir').click();
  };
  await pagina.getByRole('tab', { name: /^Contingencia/ }).click();
  await texto('Todo en orden').waitFor();
  await foto('calma');
  await activar();
  // Closing a contingency in which nothing was issued: there is nothing to report, and the app has
  // to return to calm without sending an event.
  await transmitir('Finalizar y transmitir');
  await aviso('No hay nada que informar', 'Cerrar sin transmitir');
  await texto('Todo en orden').waitFor();

  await activar();
  const venta = await abrir(`status = 'draft' and control_number is null`);
  await boton('Enviar a Hacienda').click();
  await aviso('Quedó pendiente del sello');
  await texto('Entregable, sin sello').waitFor();
  await foto('sin-sello');
  // The 4 goes with the power failure chosen as the cause when the contingency was opened.
  assert.equal((await ahora(venta)).tipo_contingencia, 4);
  await boton('Volver').click();

  // No number of times is given, and the refusal is lifted by the delete below before the retry.
  await insertar(respaldo.base, 'simulador.hacienda', { para: 'evento', modo: 'rechaza' });
  await transmitir('Finalizar y transmitir');
  await aviso('No se pudo transmitir');
  await texto('El último intento falló').waitFor();
  await foto('fallo');
  await respaldo.base.consulta('delete from simulador.hacienda');
  await transmitir('Reintentar transmisión');
  await texto(
    'Hacienda aceptó el informe y selló el documento que emitiste en contingencia.',
  ).waitFor();
  await foto('procesada');
  // Polled, since the row may take its seal a moment after the screen announces it.
  await hastaQue(async () => (await ahora(venta)).status === 'accepted');
  await boton('Entendido').click();
  await texto('Todo en orden').waitFor();
}
