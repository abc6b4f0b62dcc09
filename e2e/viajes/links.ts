import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { pagarCobro, pedirCobro, ultimoCobro, unaVenta } from '@/backend/pruebas/cobrosDePrueba';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta, entrarComo, sesionDe } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Respaldo, Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const CAJA = 'caja@ejemplo.test';

const widgetDe = (pagina: Page) => pagina.getByRole('region', { name: 'Links de pago' });

async function verWidget({ foto }: Viaje, pagina: Page, dice: string | RegExp, nombre: string) {
  await manos(widgetDe(pagina)).texto(dice).waitFor();
  await widgetDe(pagina).evaluate((carta) => carta.scrollIntoView({ block: 'center' }));
  await foto(nombre, pagina);
}

async function sinWompi(respaldo: Respaldo) {
  await conNegocios(respaldo);
  await respaldo.base.consulta(
    'update companies set payments_enabled = false, cobros_enabled = false',
  );
  await respaldo.base.consulta('delete from privado.llaves_wompi');
  await respaldo.base.consulta('delete from consent_records');
}

/** From no gateway to a first link that is paid with the browser closed. */
export async function elPrimerLink(viaje: Viaje) {
  const { pagina, respaldo, otroNavegador, foto } = viaje;
  const { base } = respaldo;
  const { boton, campo, texto } = manos(pagina);
  await sinWompi(respaldo);
  await insertar(base, 'products', {
    company_id: DEMO.panaderia,
    name: 'Silla',
    price: 35,
    stock: 10,
  });
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'MetodoCobros');
  await foto('1-inactivos');
  await boton('Conectar mi Wompi y activar cobros').click();
  await campo('App ID').fill(' mi-app ');
  await campo('API Secret').fill('mi-secreto ');
  await foto('2-llaves');
  await insertar(base, 'simulador.wompi', { modo: 'llaves_malas' });
  await boton('Conectar y activar cobros').click();
  await texto(/^Wompi no reconoció esas llaves/).waitFor();
  assert.equal(await campo('API Secret').inputValue(), 'mi-secreto ');
  await foto('3-rechazadas');
  await base.consulta('delete from simulador.wompi');
  await boton('Conectar y activar cobros').click();
  await texto('Listo: ya cobras con tarjeta').waitFor();
  await foto('4-listo');
  assert.ok(!(await pagina.evaluate(() => JSON.stringify(localStorage))).includes('mi-secreto'));
  await boton('Listo').click();
  await texto('Wompi conectado').waitFor();
  await boton('Volver').click();

  await verWidget(viaje, pagina, 'Mandar mi primer link', '5-primero');
  await boton('Mandar mi primer link').click();
  await boton(/^Punto de Venta\. Con tus/).waitFor();
  await foto('6-desde-donde');
  await boton(/^Punto de Venta\. Con tus/).click();
  await boton('Silla, $35.00').click({ clickCount: 2 });
  await boton('Cobrar').click();
  await boton(/^Consumidor final/).click();
  await pagina.context().route('https://wa.me/**', (pedido) => pedido.fulfill({ body: '' }));
  const chat = pagina.context().waitForEvent('page');
  await boton(/^Mandar link/).click();
  await (await chat).waitForURL(/Paga%20tu%20compra%20de%20%2470\.00/);
  await foto('7-link');
  await boton('Seguir vendiendo').click();
  await texto('Quedó como cuenta por cobrar.').waitFor();
  await pagina.close();

  const cliente = (await otroNavegador()).pagina;
  await cliente.goto(`/pagar/${await ultimoCobro(respaldo)}`);
  await manos(cliente).campo('Tu correo').fill('ana@ejemplo.test');
  await foto('8-pagar', cliente);
  await manos(cliente).boton('Pagar').click();
  await manos(cliente).texto('Pago aprobado').waitFor();

  const despues = (await otroNavegador()).pagina;
  await entrarComo(despues, respaldo, DUENA);
  await despues.getByLabel('Cobrado hoy: $70.00').waitFor();
  await despues.getByLabel('Ventas de hoy: 70.00 dólares').waitFor();
  await verWidget(viaje, despues, 'Pagado', '9-pagado');
  const correos = `select from privado.buzon where para = 'ana@ejemplo.test'`;
  await hastaQue(async () => (await base.consulta(correos)).length, 'the invoice in the outbox');
  assert.deepEqual(
    await base.consulta(
      `select d.document_type, d.status, d.total, p.amount, (select stock from products where name = 'Silla'),
              (select count(*) from privado.buzon where para = 'ana@ejemplo.test') as correos
         from dtes d full join payments p on p.dte_id = d.id`,
    ),
    [{ document_type: '01', status: 'accepted', total: 70, amount: 70, stock: 8, correos: 1 }],
  );
}

/** One link is paid under its cancel dialog, one cancelled at the second try, one runs out. */
export async function losLinksTerminan(viaje: Viaje) {
  const { pagina, respaldo, otroNavegador, foto } = viaje;
  const { boton, texto } = manos(pagina);
  await conNegocios(respaldo);
  await pagina.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await pagina.clock.install();
  const cliente = await sesionDe(respaldo, DUENA);
  const links: string[] = [];
  for (const monto of [11, 22, 33, 44])
    links.push((await pedirCobro(cliente, DEMO.panaderia, unaVenta(monto))).intentId);
  const [pagado, cancelado, , quedan] = links as [string, string, string, string];
  await entrarComo(pagina, respaldo, CAJA);
  await texto('Ver 1 más').waitFor();
  await verWidget(viaje, pagina, '4 esperando', '1-esperando');

  await boton(/^\$11\.00, le quedan/).click();
  await boton('Copiar link').click();
  await boton('Copiado').waitFor();
  assert.ok((await pagina.evaluate(() => navigator.clipboard.readText())).endsWith(pagado));
  await foto('2-hoja');
  await boton('Mostrar QR').click();
  await pagina
    .getByRole('img', { name: 'Código QR del link de $11.00' })
    .waitFor({ state: 'attached' });
  await foto('3-qr');
  await boton('Cancelar este link').click();
  await pagarCobro(respaldo, pagado);
  await foto('4-dialogo');
  await boton('Sí, cancelarlo').click();
  await texto('Tu cliente lo pagó antes de que se cancelara.').waitFor();
  await foto('5-pagado');
  await boton('Cerrar').click();

  await boton(/^\$22\.00, le quedan/).click();
  await insertar(respaldo.base, 'simulador.wompi', { modo: 'sin_respuesta' });
  await boton('Cancelar este link').click();
  await boton('Sí, cancelarlo').click();
  await texto('No se canceló').waitFor();
  await respaldo.base.consulta('delete from simulador.wompi');
  await boton('Cancelar este link').click();
  await boton('Sí, cancelarlo').click();
  await texto('En vivo · 2').waitFor();
  const pagador = (await otroNavegador()).pagina;
  await pagador.goto(`/pagar/${cancelado}`);
  await manos(pagador).texto('Este link se canceló y ya no se puede pagar.').waitFor();

  await pagarCobro(respaldo, quedan, { resultado: 'declined' });
  await texto('En vivo · 1').waitFor();
  await respaldo.base.consulta(
    `update payment_intents set created_at = created_at - interval '23 hours 50 minutes' where amount = 33`,
  );
  await texto(/ · vence pronto$/).waitFor();
  await foto('6-vence-pronto');
  await pagina.clock.fastForward('15:00');
  await texto('Ningún link esperando').waitFor();
  await texto('Sin pagar').click();
  for (const estado of ['Venció', 'Cancelado', 'Rechazado']) await texto(estado).waitFor();
  await foto('7-sin-pagar');
  await boton('Volver').click();
  await verWidget(viaje, pagina, 'Todo cobrado', '8-todo-cobrado');
}

/** The fee is the owner's to accept, is owed on real money, and is never shown as zero when unread. */
export async function laTarifa(viaje: Viaje) {
  const { pagina, respaldo, otroNavegador, errorEsperado, foto } = viaje;
  const { base } = respaldo;
  const { boton, texto } = manos(pagina);
  await conNegocios(respaldo);
  await base.consulta('update companies set cobros_enabled = false');
  const caja = (await otroNavegador()).pagina;
  await entrarComo(caja, respaldo, CAJA);
  await manos(caja).texto('Falta que el dueño acepte la tarifa').waitFor();
  await irA(caja, 'ConectaWompi');
  await manos(caja).texto('Esto lo activa el dueño del negocio').waitFor();
  await foto('1-empleada', caja);

  const cliente = await entrarComo(pagina, respaldo, DUENA);
  await verWidget(viaje, pagina, 'Un paso más: acepta tu tarifa', '2-tarifa');
  await boton('Aceptar y activar').click();
  await boton('Mandar mi primer link').waitFor();

  const cobrar = async (monto: number) =>
    pagarCobro(respaldo, (await pedirCobro(cliente, DEMO.panaderia, unaVenta(monto))).intentId);
  await cobrar(150);
  await cobrar(40.5);
  await insertar(base, 'simulador.wompi', { modo: 'de_prueba' });
  await cobrar(99);
  await cobrar(9);
  await base.transaccion(async (tx) => {
    // No trigger lets the instant of a payment be moved.
    await tx.consulta('set local session_replication_role = replica');
    await tx.consulta(
      `update payment_intents set created_at = antes, updated_at = antes
         from (select date_trunc('month', now() - interval '6 hours') - interval '5 days' as antes) x
        where amount > 50`,
    );
    await tx.consulta('select privado.facturar_cobros(id, $1) from companies', [
      respaldo.ajustes.porcentajeDeCobros,
    ]);
  });

  errorEsperado(/ERR_FAILED/);
  await pagina.route('**/rest/v1/payment_intents*', (pedido) => pedido.abort());
  await irA(pagina, 'MetodoCobros');
  await texto('$150.00 en 1 venta · 1.00%').waitFor();
  await texto('$1.50').waitFor();
  await hastaQue(async () => (await pagina.getByText('—', { exact: true }).count()) === 3);
  await pagina.unroute('**/rest/v1/payment_intents*');
  await base.consulta('delete from simulador.wompi');
  await cobrar(10);
  await texto('$50.50').waitFor();
  await texto('$0.51').waitFor();
  await foto('3-metodos');
  await texto('Comisiones facturadas').scrollIntoViewIfNeeded();
  await foto('4-metodos-abajo');

  await caja.route('**/rest/v1/payment_intents*', (pedido) => pedido.abort());
  await caja.evaluate(() => {
    for (const clave of Object.keys(localStorage))
      if (clave.includes(':links:')) localStorage.removeItem(clave);
  });
  await caja.goto('/');
  await enRuta(caja, 'Home');
  await irA(caja, 'LinksDePago');
  await manos(caja).texto('No pudimos leer tus links').waitFor();
  await foto('5-sin-leer', caja);
}
