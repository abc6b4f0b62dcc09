/*
 * Plays whole sales at the till in a real browser and then checks what the backend kept of them.
 * Each journey opens the till with alMostrador, which hands back finders for buttons, fields and
 * texts along with checks such as unaSolaVenta. Failures are staged from outside, by a row for the
 * simulator, an intercepted request or a charge settled through pagarCobro, and must be in place
 * before the click that is to meet them. The finders go by the Spanish wording and the prices on
 * screen, so a change to a label, a price or the demo's products shows up here as a wait that
 * never ends well.
 */
import { strict as assert } from 'node:assert';
import { pagarCobro, pasarSinTelefono } from '@/backend/pruebas/cobrosDePrueba';
import { insertar } from '@/backend/seed/crear';
import { enRuta } from '../entrar';
import { irA } from '../irA';
import { hastaQue } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

const SIN_CORREO = 'Consumidor final — seguir sin correo';
/**
 * Product numbers for m.existencias. The expected stocks depend on the units sold in a journey:
 * three semitas leave 37 and two leave 38, so changing a clickCount means changing the stock check
 * as well.
 */
const [SEMITA, CANASTA] = [3, 13];

/** Cash with change. The authority refuses at first: the paid ticket is locked, and never charged again. */
export async function enEfectivoYRechazada(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, campo, texto } = m;
  // Three clicks in quick succession must count as three units, which the stock of 37 confirms
  // further down. The total is not the plain sum of the labels: 3 × 1.25 + 4.50 would be 8.25,
  // while the sale comes to 7.80.
  await boton('Semita alta, $1.25').click({ clickCount: 3 });
  // The case, the accent and the word order all differ from the product's label, and the search
  // must still find exactly one.
  await campo('Buscar producto o código').fill('libra GALLÉTAS');
  await texto('1 producto · en todo el catálogo').waitFor();
  await boton('Galletas surtidas, libra, $4.50').click();
  await boton('Borrar búsqueda').click();
  await foto('vitrina');
  await boton('Ver ticket').click();
  await foto('ticket');
  await boton(/^Cobrar FC/).click();
  // A bare name is no address, so the next click has to be stopped with a notice; the address then
  // comes from the known client that the name brings up.
  await campo('Correo del cliente').fill('Carmen');
  await boton('Continuar al cobro').click();
  await texto('Revisa el correo').waitFor();
  await foto('correo');
  await boton(/^Usar el correo de Carmen Flores/).click();
  await boton('Continuar al cobro').click();
  await boton('Te pagó con 10 dólares').click();
  // 10.00 - 7.80 = 2.20.
  await texto('Cambio $2.20').waitFor();
  await foto('efectivo');

  // The refusal has to be waiting before the cash is noted, because noting it sends the document.
  // With veces at 1 only one submission is refused, and the second Cobrar below can go through.
  await insertar(respaldo.base, 'simulador.hacienda', { modo: 'rechaza', veces: 1 });
  // The second click of the pair must not note the cash again; unaSolaVenta later expects a single
  // payment of 7.80.
  await boton('Cobrado en efectivo').dblclick();
  await boton('OK').click();
  await pagina.goBack();
  await boton('Semita alta, $1.25').click();
  await texto(/^El ticket ya no se puede cambiar/).waitFor();
  await boton('OK').click();
  await foto('pagada');
  // The money is already noted, so this goes straight to the success screen without asking again
  // how the customer pays.
  await boton('Cobrar').click();
  await enRuta(pagina, 'InvoiceSuccess');

  // The arguments are the sale's total and its payments in order, as pairs of method code and
  // amount.
  await m.unaSolaVenta(7.8, [['01', 7.8]]);
  // The stock and the mail may settle after the success screen appears, so both are waited for
  // instead of being read once.
  await hastaQue(async () => (await m.existencias(SEMITA)) === 37, 'the stock');
  await hastaQue(async () => (await m.documentos())[0]!.email_sent_to === 'carmen@ejemplo.test');
  // On a small phone too: the customer waits for the change, and the next one for the till.
  await pagina.setViewportSize({ width: 360, height: 640 });
  await foto('cambio');
  for (const aLaVista of [texto('Entrega $2.20 de cambio'), boton('Nueva venta')]) {
    // The box is measured from the top of the viewport, so the check demands that the element is
    // in sight without scrolling. A hidden element has no box, and taking null apart throws, which
    // fails the journey too.
    const { y, height } = (await aLaVista.boundingBox())!;
    assert.ok(y >= 0 && y + height <= 640);
  }
  await boton('Nueva venta').click();
  await texto('FC · 0 artículos').waitFor();
  await pagina.goBack();
  await m.inicioSuma(7.8);
}

/** $250 in three parts, with the sheet left in between and the answer to a part lost. */
export async function enTresPartes(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  // The abort further down makes the browser report ERR_FAILED. The journey declares that error as
  // expected before causing it.
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, campo, texto, radio } = m;
  await boton('Artículo suelto').click();
  await campo('Qué es').fill('Pastel de boda');
  await campo('Cuánto cuesta').pressSequentially('250');
  await foto('suelto');
  await boton('Agregar al ticket').click();
  await boton('Cobrar').click();
  // The spaces at the ends and in the middle are deliberate: the stored name must come out as "Ana
  // Pérez".
  await campo('Nombre del cliente').fill('  Ana   Pérez ');
  await campo('DUI').fill('03456789-8');
  await foto('cliente');
  await boton('Listo, ya puedo cobrar').click();
  await radio('Pago dividido').click();
  await boton('Dividir en 3 partes iguales').click();
  await foto('partes');
  // 250 / 3 is not a whole number of cents, so the first part carries the spare one: 83.34 + 83.33
  // + 83.33 = 250.00.
  await boton('Cobrar la parte 1, $83.34').click();
  await boton('Cambiar el monto').click();
  // More than what is due must be turned down; the 100 typed afterwards fits within the 250.
  await campo('Monto de esta parte').fill('1,250.00');
  await texto('Sólo faltan $250.00').waitFor();
  await foto('parte');
  await campo('Monto de esta parte').fill('100');

  const pagos = /\/rest\/v1\/payments/;
  // The request does reach the server, and only then is its answer dropped. The part is therefore
  // stored while the app believes that it failed. Aborting without the fetch would test a
  // different case, in which nothing was stored.
  await pagina.route(pagos, (pedido) => pedido.fetch().then(() => pedido.abort()));
  await boton('Cobrado en efectivo').click();
  await texto('No se anotó esta parte').waitFor();
  // The interception has to go before the retry, or that answer would be lost as well.
  await pagina.unroute(pagos);
  await boton('OK').click();
  await boton('Volver').click();
  // While one part is in doubt the sale may not switch to a single payment, since that could
  // charge the same money twice.
  await radio('Método único').click();
  await texto('Falta confirmar una parte').waitFor();
  await boton('OK').click();
  // The button offers 83.34 again, but what counts is the part already stored with 100.00. That is
  // why 150.00 is still due afterwards, and not 166.66.
  await boton('Cobrar la parte 1, $83.34').click();
  await boton('Cobrado en efectivo').click();
  await texto('Esta parte ya estaba anotada').waitFor();
  await boton('OK').click();
  // The first Salir only brings up the warning; the second one confirms it.
  await boton('Salir').click();
  await texto(/^Faltan \$150\.00\. Si sales/).waitFor();
  await boton('Salir').click();
  // The ticket and its part outlive the app.
  await pagina.goto('/');
  await boton(/^Cobraste \$100\.00 y falta su factura/).click();
  await boton(/^\$100\.00 · falta su factura\. .* de \$250\.00 · Pastel de boda/).click();
  await texto('Ya cobraste $100.00 de esta venta').waitFor();

  await boton('Cobrar').click();
  await foto('a-medias');
  // The 150.00 left is shared anew between the two remaining parts, 75.00 each.
  await boton('Cobrar la parte 2, $75.00').click();
  await radio('Tarjeta').click();
  await boton(/^Cobrar con QR o link/).click();
  const cobro = await m.cobroEnPantalla();
  await foto('qr');
  await pagarCobro(respaldo, cobro);
  await boton(/^Cobrar parte 3/).click();
  await radio('Transferencia').click();
  await boton('Transferencia recibida').click();
  await enRuta(pagina, 'InvoiceSuccess');

  // Cash, card and transfer, in the order they were taken. The same list checks the stored
  // payments and the ones written in the document, so the order matters in both.
  const partes: [string, number][] = [
    ['01', 100],
    ['02', 75],
    ['05', 75],
  ];
  const { dte_json, client_name, id } = await m.unaSolaVenta(250, partes);
  assert.equal(client_name, 'Ana Pérez');
  assert.deepEqual(
    dte_json.resumen.pagos.map(({ codigo, montoPago }) => [codigo, montoPago]),
    partes,
  );
  // Union drops duplicates, so a single row means that the three payments and the document carry
  // the same location.
  const lugares = await m.sql(
    `select location_id from payments where dte_id = $1 union select location_id from dtes where id = $1`,
    id,
  );
  assert.equal(lugares.length, 1);
  await boton('Volver al inicio').click();
  await m.inicioSuma(250);
}

/** The first part's card comes to nothing, twice over, and the customer pays that part in cash: one sale. */
export async function laPrimeraParteSinTarjeta(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, texto, radio } = m;
  await boton('Pastel de tres leches, $18.50').click({ clickCount: 2 });
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();
  await radio('Pago dividido').click();
  await boton('Dividir en 2 partes iguales').click();
  // Starts from the list of parts, so the caller has to return there with Volver before using it a
  // second time.
  const conQr = async () => {
    await boton('Cobrar la parte 1, $18.50').click();
    await radio('Tarjeta').click();
    await boton(/^Cobrar con QR o link/).click();
    return m.cobroEnPantalla();
  };
  await conQr();
  await boton('Cancelar esta parte').click();
  await foto('cancelada');
  await boton('Volver').click();
  await pagarCobro(respaldo, await conQr(), { resultado: 'declined' });
  await texto('No se pudo cobrar esta parte').waitFor();
  await boton('OK').click();
  await foto('rechazada');
  // After the refusal the sheet is still on part 1, so the method can be changed on the spot.
  await radio('Efectivo').click();
  await boton('Cobrado en efectivo').click();
  await boton(/^Cobrar (la )?parte 2/).click();
  await boton('Cobrado en efectivo').click();
  await enRuta(pagina, 'InvoiceSuccess');
  // Two halves of 2 × 18.50 = 37.00, both in cash. Neither the cancelled charge nor the declined
  // one may leave a payment behind.
  await m.unaSolaVenta(37, [
    ['01', 18.5],
    ['01', 18.5],
  ]);
}

/** A Crédito fiscal with an exempt line, whose card is declined and then pays. */
export async function creditoFiscalConQr(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, texto, radio } = m;
  await boton('Horchata, $1.00').click();
  await boton('Canasta básica de la alcaldía, $5.00').click();
  await boton('Ver ticket').click();
  await radio('Crédito fiscal').click();
  // The horchata's 1.00 includes its tax: 1.00 / 1.13 gives 0.88, and 13% of that is 0.11. The
  // basket's 5.00 is exempt, so the net is 5.88 and the total 5.99, one cent under the labels.
  await texto('Suma de etiquetas $6.00. Crédito fiscal: $5.88 + $0.11 de IVA = $5.99.').waitFor();
  await foto('ticket');
  await boton(/^Cobrar CCF/).click();
  // This client lacks the district that a Crédito fiscal needs, so the till must refuse it before
  // another one is chosen.
  await boton(/Contadores Asociados/).click();
  await texto(/^El Crédito Fiscal exige el distrito/).waitFor();
  await foto('contribuyente');
  await boton(/Restaurante La Ceiba/).click();
  await boton('Continuar al cobro').click();

  const links = pagina.getByRole('button', { name: /link/ });
  const conQr = async () => {
    await radio('Tarjeta').click();
    // count() looks at the page at once without waiting. The QR option has to be there first, or
    // zero links could just mean that the sheet was not drawn yet.
    await boton(/^QR en pantalla/).waitFor();
    await foto('tarjeta');
    assert.equal(await links.count(), 0);
    await boton(/^QR en pantalla/).click();
    const cobro = await m.cobroEnPantalla();
    assert.equal(await links.count(), 0);
    return cobro;
  };
  await pagarCobro(respaldo, await conQr(), { resultado: 'declined' });
  await texto('Pago rechazado').waitFor();
  await boton('OK').click();
  await boton('Cobrar').click();
  // avisos is 2 here, and the sale must still end with one payment of 5.99.
  await pagarCobro(respaldo, await conQr(), { avisos: 2 });
  await enRuta(pagina, 'InvoiceSuccess');

  const { dte_json } = await m.unaSolaVenta(5.99, [['02', 5.99]]);
  assert.equal(dte_json.resumen.totalExenta, 5);
  await hastaQue(async () => (await m.existencias(CANASTA)) === 19, 'the stock');
  await boton('Volver al inicio').click();
  await m.inicioSuma(5.99);
}

/** Cancels: while the charge is made, without an answer, and in the instant that the customer pays. */
export async function pagadaAlCancelar(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'PuntoDeVenta', { parametros: { cobrarCon: 'link' } });
  const { boton, texto } = m;
  // Matches both the request that makes a charge and the one that cancels it, so the handlers
  // below stage either.
  const funcion = /wompi-merchant-charge/;
  await boton('Semita alta, $1.25').click();
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();

  // The promise runs its callback immediately, so by the time of the call below this empty
  // function has been replaced by the one that releases the request.
  let dejarPasar = () => {};
  const retenido = new Promise<void>((seguir) => {
    dejarPasar = seguir;
  });
  // Holds the charge half made while the cashier walks away. Once released, it must end up
  // cancelled even though nobody is on that screen any more.
  await pagina.route(funcion, (pedido) => retenido.then(() => pedido.continue()));
  await boton(/^QR en pantalla/).click();
  await texto('Esperando el pago…').waitFor();
  await pagina.goBack();
  await boton('Cobrar').waitFor();
  dejarPasar();
  await hastaQue(async () => (await m.cobros())[0]?.status === 'cancelled', 'the late cancel');

  await boton('Cobrar').click();
  await boton(/^Banco o QuickPay/).click();
  const cobro = await m.cobroEnPantalla();
  await foto('quickpay');
  // Playwright tries the newest matching handler first, so this one takes over without removing
  // the earlier one, and the next does the same to it.
  await pagina.route(funcion, (pedido) => pedido.abort());
  await boton('Cancelar').click();
  await texto('No se canceló').waitFor();
  await boton('Seguir esperando').click();

  // The payment is settled before the cancel is let through, so the cancel arrives too late and
  // the sale must stand as paid by card.
  await pagina.route(funcion, (pedido) =>
    pagarCobro(respaldo, cobro).then(() => pedido.continue()),
  );
  await boton('Cancelar').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await m.unaSolaVenta(1.25, [['02', 1.25]]);
}

/** Up to the charging sheet, open again after its QR was given up. Answers that charge. */
async function cancelarElQr(m: Awaited<ReturnType<typeof alMostrador>>) {
  const { boton } = m;
  await boton('Semita alta, $1.25').click();
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();
  await m.radio('Tarjeta').click();
  await boton(/^QR en pantalla/).click();
  // The charge is read while its QR is on screen, since callers pay it after it has been
  // cancelled.
  const cobro = await m.cobroEnPantalla();
  await boton('Cancelar').click();
  await boton('Cobrar').click();
  return cobro;
}

/** A cancelled QR is paid before the cashier notes cash: the till says so, and takes the card's money. */
export async function pagadaAntesDelEfectivo(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, texto } = m;
  const cobro = await cancelarElQr(m);
  // The sheet must already be offering cash when the card's payment lands; otherwise the till
  // might learn of it before the cashier presses.
  await boton('Cobrado en efectivo').waitFor();
  await pagarCobro(respaldo, cobro);
  await boton('Cobrado en efectivo').click();
  await texto('Tu cliente ya pagó con tarjeta').waitFor();
  await boton('Entendido').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await m.unaSolaVenta(1.25, [['02', 1.25]]);
}

/** A QR is cancelled, cash seals the sale, and the card pays late: one document, and money to hand back. */
export async function pagadaDosVeces(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta', { correo: 'duena@ejemplo.test' });
  const { boton, texto } = m;
  const cobro = await cancelarElQr(m);
  await boton('Cobrado en efectivo').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await m.unaSolaVenta(1.25, [['01', 1.25]]);
  // The cash sale is sealed by now, so this payment has no document left to go to.
  await pagarCobro(respaldo, cobro);
  await pasarSinTelefono(respaldo);

  await irA(pagina, 'QuintavelaTesmo');
  await texto('1 pago por devolver').scrollIntoViewIfNeeded();
  await foto('1-panel');
  await boton('Ver').last().click();
  const fila = boton(/^Un pago de más · Tarjeta/);
  await fila.scrollIntoViewIfNeeded();
  await foto('2-caja');
  await fila.click();
  await foto('3-pregunta');
  await boton('Ya lo devolví').click();
  await fila.waitFor({ state: 'detached' });
  // Noting the refund removes neither payment. The cash keeps its document and the late card
  // payment stays without one; only the presence of dte_id is compared.
  assert.deepEqual(
    (await m.pagos()).map(({ amount, dte_id }) => [amount, !!dte_id]),
    [
      [1.25, true],
      [1.25, false],
    ],
  );
  assert.equal((await m.documentos()).length, 1);
}

/** A link left for later and paid with the browser closed: the backend issues and mails the sale. */
export async function linkPagadoSinLaApp(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta', { parametros: { cobrarCon: 'link' } });
  const { boton, texto } = m;
  // Sending the link must not open another window. The replacement lasts only as long as the
  // loaded page, so it has to come after the till is open.
  await pagina.evaluate('window.open = () => null');
  await boton('Semita alta, $1.25').click({ clickCount: 2 });
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();
  await boton(/^Mandar link/).click();
  await texto('Esperando que te pague').waitFor();
  await foto('link');
  await boton('Seguir vendiendo').click();
  await texto('El enlace de $2.50 vive 24 horas. Tú sigues vendiendo.').waitFor();
  await foto('por-cobrar');
  await boton('Seguir vendiendo').click();
  await texto('FC · 0 artículos').waitFor();
  // Unloads the app, so that nothing in the browser can finish the sale and the backend has to.
  await pagina.goto('about:blank');

  await pagarCobro(respaldo, (await m.cobros())[0]!.id, { correo: 'paga@ejemplo.test' });
  await m.unaSolaVenta(2.5, [['02', 2.5]]);
  await hastaQue(async () => (await m.existencias(SEMITA)) === 38, 'the stock');
  // The select names no columns because only the number of rows matters.
  const correos = () => m.sql(`select from privado.buzon where para = 'paga@ejemplo.test'`);
  await hastaQue(async () => (await correos()).length === 1, 'the invoice in the outbox');
  await pagina.goto('/');
  await m.inicioSuma(2.5);
}
