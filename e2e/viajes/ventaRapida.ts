/*
 * Drives the quick-sale keypad from the amount to the finished document, then checks the database
 * and the sum on the home screen. The scenarios share one shape: alMostrador opens the screen,
 * optionally after some SQL that sets the company's mode or its remaining numbers, and the helpers
 * it returns press, read and query. Payments by QR or link are completed from outside with
 * pagarCobro, using the charge read off the screen. Where an answer has to be lost,
 * perderRespuestas lets the server do its work and cuts the page off until the connection is
 * restored.
 */
import { strict as assert } from 'node:assert';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { pagarCobro } from '@/backend/pruebas/cobrosDePrueba';
import { hastaQue, manos } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

/**
 * Has no condition, so it switches every company in the test's database. Sales then come out as
 * Facturas and not as simplified invoices.
 */
const SOLO_FACTURAS = `update companies set fiscal_profile = 'solo_dte'`;
/**
 * Moves the end of the range so that this many numbers remain. With the next number at 5,
 * quedan(2) ends it at 6, leaving 5 and 6; quedan(0) ends it at 4, before the next one, so none is
 * left.
 */
const quedan = (cuantos: number) =>
  `update correlative_authorizations set rango_hasta = siguiente + ${cuantos} - 1`;

/** Types an amount, "3.50", and opens the ways to pay it. */
async function cobrar(pagina: Page, monto: string) {
  const { boton } = manos(pagina);
  // Drops the point and presses digit by digit: "3.50" becomes 3, 5, 0. The amount needs both
  // decimals, since "12" would be typed as 0.12.
  for (const tecla of monto.replace('.', '')) await boton(tecla).click();
  await boton(`Cobrar $${monto}`).click();
}

/** The next such request arrives, and no answer comes until the function that this answers is called. */
async function perderRespuestas(pagina: Page, desde: RegExp) {
  const todo = /\/(rest|functions)\/v1\//;
  let caida = false;
  await pagina.route(todo, async (pedido) => {
    if (caida) return pedido.abort();
    if (!desde.test(pedido.request().url())) return pedido.continue();
    // The request does reach the server, so the sale is stored there although the page sees a
    // failure. Aborting without this fetch would test a sale that never arrived.
    await pedido.fetch();
    // From here on, further calls fail as well, so the page cannot learn the outcome by asking
    // again until the route is removed.
    caida = true;
    await pedido.abort();
  });
  return () => pagina.unroute(todo);
}

/** Cash with change; the last two numbers of a range, one with its answer lost; then a Factura. */
export async function losUltimosDelRango(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  // Aborted requests show up in the browser as ERR_FAILED, so that error is announced beforehand.
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'VentaRapida', {
    antes: quedan(2),
    parametros: { canal: 'pedidosya' },
  });
  const { boton, texto } = m;
  await texto('Te quedan 2 números').waitFor();
  await foto('teclado');
  await cobrar(pagina, '3.50');
  await boton('Te pagó con 5 dólares').click();
  await foto('eleccion');
  // A double press must still make one sale; the three payments counted at the end would otherwise
  // be four.
  await boton('Cobrar en efectivo').dblclick();
  await texto('Entrega $1.50 de cambio').waitFor();
  await foto('lista');
  await boton('Nueva venta').click();

  await cobrar(pagina, '12.00');
  await boton(/^Tarjeta en mi terminal/).click();
  await foto('terminal');
  // One number is left at this point. The first press uses it up and loses the answer, so the
  // second has to find that same sale and not ask for another number.
  const reparar = await perderRespuestas(pagina, /emitir_fsv/);
  await boton('Registrar la venta').click();
  await boton('Entendido').click();
  await reparar();
  await boton('Registrar la venta').click();
  await texto('0 números').waitFor();
  await boton('Nueva venta').click();

  await texto('Mientras tanto, cada venta sale como Factura de consumidor final.').waitFor();
  await cobrar(pagina, '20.00');
  await boton('Cobrar en efectivo').click();
  await m.campo('Correo del cliente').fill('nadie@ejemplo.test');
  // An address was typed, but the choice is to go on without mail, so the Factura must be stored
  // with no client_email.
  await boton('Consumidor final — seguir sin correo').click();
  await texto('Sellada por Hacienda').waitFor();

  const [factura] = await m.documentos();
  assert.equal(factura?.client_email, null);
  await hastaQue(async () => (await m.pagos()).length === 3, 'three payments');
  assert.deepEqual(await m.pagos(), [
    { amount: 3.5, payment_method: '01', dte_id: null },
    { amount: 12, payment_method: '02', dte_id: null },
    { amount: 20, payment_method: '01', dte_id: factura.id },
  ]);
  // count(column) skips nulls: three payments have a place, and the two simplified ones have a
  // receipt. The casts to int give plain numbers to compare.
  assert.deepEqual(
    await m.sql(
      `select count(*)::int as pagos, count(fsv_documento_id)::int as recibos, count(location_id)::int as lugares
         from payments where channel = 'pedidosya' and created_at > now() - interval '10 minutes'`,
    ),
    [{ pagos: 3, recibos: 2, lugares: 3 }],
  );
  await boton('Cerrar').click();
  await m.inicioSuma(35.5);
}

/** A transfer of $250 whose answer is lost: the second press finds the one Factura, mailed once. */
export async function unaFacturaAunqueSePierdaLaRespuesta(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_FAILED/);
  // The amount and the method come in as parameters, so this scenario skips the keypad.
  const parametros = { montoInicial: 250, metodo: '05' };
  const m = await alMostrador(viaje, 'VentaRapida', { antes: SOLO_FACTURAS, parametros });
  const { boton, campo, texto } = m;
  await boton('Faltan los datos de tu cliente').waitFor();
  await foto('falta');
  await boton(/^Desde \$200/).click();
  await campo('Nombre del cliente').fill('Carmen Flores');
  await campo('DUI').fill('034567898');
  await campo('Correo (opcional)').fill('Carmen@Ejemplo.test');
  await boton('Listo, ya puedo cobrar').click();
  await texto('Factura para Carmen Flores').waitFor();
  await boton('Cobrar $250.00').click();

  // The loss comes at the step that submits the Factura, when the document may already exist. The
  // repeated press has to settle on that one.
  const reparar = await perderRespuestas(pagina, /submit-to-mh/);
  await boton('Registrar la venta').click();
  await boton('Entendido').click({ timeout: 30_000 });
  await reparar();
  await boton('Registrar la venta').click();
  await texto('Sellada por Hacienda').waitFor();
  assert.equal((await m.unaSolaVenta(250, [['05', 250]])).client_name, 'Carmen Flores');
  // The address was typed with capitals and is expected in lower case. Polled, because the mail
  // may go out after the seal is shown.
  await hastaQue(async () => (await m.documentos())[0]!.email_sent_to === 'carmen@ejemplo.test');
  await pagina.goBack();
  await m.inicioSuma(250);
}

/** A QR declined, then paid: the phone issues the Factura, and one mail goes to whoever paid. */
export async function qrRechazadoYPagado(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'VentaRapida', { antes: SOLO_FACTURAS });
  const { boton, texto } = m;
  await cobrar(pagina, '18.75');
  await boton(/^QR en pantalla/).click();
  await pagarCobro(respaldo, await m.cobroEnPantalla(), { resultado: 'declined' });
  await texto('Pago rechazado').waitFor();
  await boton('OK').click();
  await boton(/^QR en pantalla/).click();
  // Read again after the decline, so that the payment goes to the charge now on the screen.
  const cobro = await m.cobroEnPantalla();
  await foto('qr');
  await pagarCobro(respaldo, cobro, { correo: 'paga@ejemplo.test', avisos: 2 });
  await texto('Sellada por Hacienda').waitFor();
  await foto('pagada');
  await m.unaSolaVenta(18.75, [['02', 18.75]]);
  // Selects no columns: the number of rows is what matters here.
  const correos = () => m.sql(`select from privado.buzon where para = 'paga@ejemplo.test'`);
  await hastaQue(async () => (await correos()).length === 1, 'one mail');
  await boton('Cerrar').click();
  await m.inicioSuma(18.75);
}

/** A card is charged and the authority refuses the Factura: the seller is led to it. */
export async function pagadaYRechazada(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const m = await alMostrador(viaje, 'VentaRapida', { antes: SOLO_FACTURAS });
  const { boton, texto } = m;
  await cobrar(pagina, '6.50');
  await boton(/^QR en pantalla/).click();
  const cobro = await m.cobroEnPantalla();
  // Set before the payment, because paying is what sets off the Factura that must be refused.
  await m.sql(`insert into simulador.hacienda (modo, veces) values ('rechaza', 1)`);
  await pagarCobro(respaldo, cobro);
  await boton('Entendido').click();
  await texto('El pago entró, pero Hacienda rechazó la factura').waitFor();
  await foto('rechazada');
  await boton('Abrir la factura').click();
  await texto('Rechazada por Hacienda').waitFor();
}

/** Simplified invoices by QR: one with its ticket's picture, and one whose range runs out before it is paid. */
export async function simplificadaPorQr(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'VentaRapida');
  const { boton, texto } = m;
  await cobrar(pagina, '4.25');
  await boton(/^Banco o QuickPay/).click();
  await pagarCobro(respaldo, await m.cobroEnPantalla());
  await boton('Entregar').click();
  await foto('entrega');
  // With the PDF request cut off, sharing has to fall back on the picture, which arrives as a
  // download.
  await pagina.route(/generate-fsv-pdf/, (pedido) => pedido.abort());
  const bajada = pagina.waitForEvent('download');
  await boton(/Compartir el comprobante/).click();
  const imagen = await readFile(await (await bajada).path());
  assert.match((await bajada).suggestedFilename(), /^Factura-Simplificada-\d+\.png$/);
  // A PNG stores its width at byte 16 and its height at byte 20, both big-endian, so this checks
  // for 600 × 680 without decoding the image.
  assert.deepEqual([imagen.readUInt32BE(16), imagen.readUInt32BE(20)], [600, 680]);
  if (process.env.CAPTURAS) await (await bajada).saveAs(`${process.env.CAPTURAS}/tiquete.png`);
  await texto(/^Entrégale su/).waitFor({ state: 'hidden' });
  await boton('Nueva venta').click();

  await cobrar(pagina, '6.00');
  await boton(/^QR en pantalla/).click();
  const cobro = await m.cobroEnPantalla();
  // The range is emptied while the QR is already on the screen. The payment therefore finds no
  // number left and ends in a Factura, which its dte_id shows.
  await m.sql(quedan(0));
  await pagarCobro(respaldo, cobro);
  await texto('Sellada por Hacienda').waitFor();
  await hastaQue(async () => (await m.pagos()).some(({ dte_id }) => dte_id), 'the linked payment');
  const [factura, ...otras] = await m.documentos();
  assert.deepEqual(otras, []);
  assert.deepEqual(await m.pagos(), [
    { amount: 4.25, payment_method: '02', dte_id: null },
    { amount: 6, payment_method: '02', dte_id: factura!.id },
  ]);
  await boton('Cerrar').click();
  await m.inicioSuma(10.25);
}

/** Left to be collected later in simplified mode: it still gets a simplified invoice. */
export async function cobrarDespues(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const m = await alMostrador(viaje, 'VentaRapida');
  const { boton, texto } = m;
  await cobrar(pagina, '7.30');
  await boton(/^QR en pantalla/).click();
  // Noted while the QR is showing, since the screen is left before the charge is paid.
  const cobro = await m.cobroEnPantalla();
  await boton('Cobrar después').click();
  await texto('Quedó como cuenta por cobrar').waitFor();
  await boton('OK').click();
  await boton('Escribe el monto').waitFor();
  await boton(/^\d links? esperando pago/).waitFor();
  await pagarCobro(respaldo, cobro);
  const recibos = await m.sql(
    'select total::float from fsv_documentos where solicitud_id = $1',
    cobro,
  );
  // One simplified invoice tied to this charge and no Factura: paying later doesn't change the
  // kind of document.
  assert.deepEqual([recibos, await m.documentos()], [[{ total: 7.3 }], []]);
  await pagina.goBack();
  await m.inicioSuma(7.3);
}
