/*
 * Follows sales whose document the authority refuses after the money was taken, until that money
 * has another document or goes back to the customer. The refusal is staged with rechazar just
 * before sending, and the sale is then picked up again from the draft, the till, the home screen
 * or the document's detail. Both journeys open a second browser for another person, so that two
 * sessions act on the same sale and the later one has to learn what the other did. The checks come
 * down to one rule: the money counts once in the day's sum until it is noted as returned.
 */
import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

/**
 * Refuses one submission only, as veces is 1, so it has to be called again before each send that
 * should fail.
 */
const rechazar = ({ respaldo }: Viaje) =>
  insertar(respaldo.base, 'simulador.hacienda', {
    modo: 'rechaza',
    codigo_msg: '020',
    observaciones: ['[receptor.nrc] NO CORRESPONDE AL NIT'],
    veces: 1,
  });

/**
 * A Crédito fiscal in cash is refused for its client's NRC, and left; then the customer takes a Factura instead. Two
 * people make it: the second one is told.
 */
export async function otraFacturaConElMismoDinero(viaje: Viaje) {
  const { pagina, foto, respaldo, otroNavegador } = viaje;
  const m = await alMostrador(viaje, 'InvoiceType', { correo: 'duena@ejemplo.test' });
  const { boton, campo, texto } = m;
  await boton(/^Crédito fiscal\./).click();
  await campo('Nombre del cliente').fill('ceiba');
  await boton(/^Usar a Restaurante La Ceiba/).click();
  await boton(/^Continuar a/).click();
  await boton(/^Agregar Pastel de tres leches/).click();
  await boton('Agregar item').click();
  await boton(/^Revisar/).click();
  await rechazar(viaje);
  await boton('Enviar a Hacienda').click();
  await boton('OK').click();

  // Walks back through the steps one by one, waiting for each, because the same Volver button
  // appears on every one of them.
  for (const paso of ['AddItems', 'ClientInfo']) {
    await boton('Volver').click();
    await enRuta(pagina, paso);
  }
  await boton('Volver').click();
  // Discarding the draft does not discard the money: the app must still ask about the 18.50
  // already taken.
  await boton('Sí, descartar').click();
  await texto('Ya cobraste $18.50 de esta venta').waitFor();
  await foto('su-dinero');
  await boton('Dejarla rechazada').click();
  await enRuta(pagina, 'InvoiceType');
  // The default is evaluated only when the list is empty, so a missing document fails here instead
  // of passing undefined on as the id.
  const [{ id: invoiceId } = assert.fail()] = await m.documentos();
  const ana = await otroNavegador();
  await entrarComo(ana.pagina, respaldo, 'caja@ejemplo.test');
  await enRuta(ana.pagina, 'Home');
  const suyas = manos(ana.pagina);
  // Both people reach the review before either of them sends, so each holds a ready draft for the
  // same 18.50.
  for (const [una, suya] of [
    [pagina, m],
    [ana.pagina, suyas],
  ] as const) {
    await irA(una, 'InvoiceDetail', { invoiceId });
    await suya.boton('Hacer otro documento').click();
    if (una === pagina) await foto('tipos');
    await suya.boton(/^Factura\./).click();
    await suya.boton(/^Continuar a/).click();
    await suya.boton(/^Revisar/).click();
  }
  await boton('Enviar a Hacienda').click();
  await enRuta(pagina, 'InvoiceSuccess');
  // The first Factura has taken the money by now, so this send must produce a notice and no third
  // document.
  await suyas.boton('Enviar a Hacienda').click();
  await suyas.texto('Esta venta ya tiene su factura').waitFor();
  await foto('ya-la-tiene', ana.pagina);
  await suyas.boton('Ver el documento').click();
  await suyas.texto('Sellada por Hacienda').waitFor();
  const [rechazada, factura] = await m.documentos();
  // The payment was not repeated but moved: there is still one, and it now points to the Factura
  // instead of the refused document.
  assert.deepEqual(await m.pagos(), [{ amount: 18.5, payment_method: '01', dte_id: factura!.id }]);
  await boton('Volver al inicio').click();
  await m.inicioSuma(18.5);

  await irA(pagina, 'InvoiceDetail', { invoiceId: rechazada!.id });
  await texto('Su venta salió en otro documento').waitFor();
  await foto('paso-a-otro');
  // Sending the refused document again would invoice the same sale twice, so the button must be
  // gone.
  assert.equal(await boton('Corregir y reenviar').count(), 0);
  await boton('Verlo').click();
  await texto('Sellada por Hacienda').waitFor();
}

/**
 * At the till two of them are refused. One goes on as a Factura that comes to the same $5.99; the money of the
 * other goes back, as the owner notes on her phone, and the till asks before it sends that one again.
 */
export async function rechazadasEnLaCaja(viaje: Viaje) {
  const { pagina, respaldo, foto, otroNavegador } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, texto, radio } = m;
  // Stops right after the cash is noted and leaves the notice of the refusal open, since the two
  // callers answer it differently.
  const venderRechazada = async (...productos: string[]) => {
    for (const producto of productos) await boton(producto).click();
    await boton('Ver ticket').click();
    await radio('Crédito fiscal').click();
    await boton(/^Cobrar CCF/).click();
    await boton(/Restaurante La Ceiba/).click();
    await boton('Continuar al cobro').click();
    await rechazar(viaje);
    await boton('Cobrado en efectivo').click();
  };
  await venderRechazada('Horchata, $1.00', 'Canasta básica de la alcaldía, $5.00');
  await boton('Siguiente venta').click();
  await venderRechazada('Pastel de tres leches, $18.50');
  await boton('OK').click();
  await pagina.goBack();
  await boton('Ver ticket').click();
  // Neither emptying the ticket nor changing its type may drop a sale that is already paid. Both
  // only ask, and both are cancelled here, so the sale stays refused for the steps below.
  await boton('Vaciar').click();
  await texto('Ya cobraste $18.50 de esta venta').waitFor();
  await foto('vaciar');
  await boton('Cancelar').click();
  await radio('Factura').click();
  await boton('Hacer otro documento').waitFor();
  await boton('Cancelar').click();
  await boton('Cerrar').click();

  await boton(/^Cobraste \$5\.99 y falta su factura/).click();
  await boton('Descartar').click();
  await boton('Hacer otro documento').click();
  await boton(/^Factura\./).click();
  await boton(/^Continuar a/).click();
  await boton(/^Revisar/).click();
  await foto('otro-documento');
  await boton('Enviar a Hacienda').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await boton('Volver al inicio').click();
  // The 18.50 still counts although its document was refused, because the money is in the till:
  // 5.99 + 18.50 = 24.49.
  await m.inicioSuma(5.99 + 18.5);

  // Documents come in the order they were made, so the second is the refused 18.50; the Factura
  // for the 5.99 comes after it.
  const [, { id: dejada } = assert.fail()] = await m.documentos();
  await irA(pagina, 'InvoiceDetail', { invoiceId: dejada });
  await texto('Ya cobraste $18.50').waitFor();
  // The cashier's session is not offered the refund; the owner's is, a few lines below. The text
  // is waited for first because count() does not wait.
  assert.equal(await boton('Los devolví, o tiene otra factura').count(), 0);
  await pagina.goBack();
  await boton(/^Cobraste \$18\.50 y falta su factura/).waitFor();
  const duena = await otroNavegador();
  await entrarComo(duena.pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(duena.pagina, 'Home');
  await irA(duena.pagina, 'InvoiceDetail', { invoiceId: dejada });
  const suyas = manos(duena.pagina);
  await foto('rechazada', duena.pagina);
  await suyas.boton('Los devolví, o tiene otra factura').click();
  await foto('devolver', duena.pagina);
  await suyas.boton(/^Se los devolví/).click();
  await suyas.texto('$18.50 ya no cuentan como venta').waitFor();
  // The till's page was opened before the refund and still shows the old notice. Following it must
  // reveal that the sale no longer expects a document.
  await boton(/^Cobraste \$18\.50 y falta su factura/).click();
  await boton(/^\$18\.50 · falta su factura/).click();
  await texto('Esta venta ya no espera su factura').waitFor();
  await foto('devuelta');
  await boton('Soltarla').click();
  // The returned 18.50 leaves the sum, and the 5.99 stays.
  await m.inicioSuma(5.99);
  assert.equal(await boton(/^Cobraste/).count(), 0);
}
