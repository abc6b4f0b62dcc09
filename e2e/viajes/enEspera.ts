import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { pagarCobro } from '@/backend/pruebas/cobrosDePrueba';
import { pasarA } from '@/backend/pruebas/negocioDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { enRuta } from '../entrar';
import { irA } from '../irA';
import { hastaQue } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

const SIN_CORREO = 'Consumidor final — seguir sin correo';
const PEDIDOS = /\/(rest|functions)\/v1\//;

/** A customer pays cash without a connection, the app is closed, the next one pays, and the line comes back. */
export async function cobradasSinConexion(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_INTERNET_DISCONNECTED|ERR_FAILED/);
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton } = m;
  const pagarEnEfectivo = async (producto: string) => {
    await boton(producto).click();
    await boton('Cobrar').click();
    await boton(SIN_CORREO).click();
    await boton('Cobrado en efectivo').click();
    await boton('OK').click();
    await pagina.goBack();
  };
  await boton('Horchata, $1.00').waitFor();
  await pagina.route(PEDIDOS, (pedido) => pedido.abort());
  await pagarEnEfectivo('Semita alta, $1.25');
  await foto('pagada');
  await boton('Otra venta').click();
  await pagina.goto('/');
  await boton('Vender sin conexión').click();
  await enRuta(pagina, 'Home');
  await irA(pagina, 'PuntoDeVenta');
  await pagarEnEfectivo('Horchata, $1.00');
  await pagina.goBack();
  await pagina.unroute(PEDIDOS);

  await boton(/^Cobraste \$2\.25 y faltan 2 facturas/).waitFor();
  await foto('inicio');
  // Whoever counts the drawer hears of them too.
  await boton('Cierre').click();
  for (const _ of [1, 2]) await boton('Siguiente').click();
  await boton(/^Cobraste \$2\.25/).click();
  await boton(/^\$1\.25 · falta su factura/).click();
  await enRuta(pagina, 'InvoiceSuccess');
  await boton('Nueva venta').click();
  await boton(/^Cobraste \$1\.00 y falta su factura/).click();
  await boton(/^\$1\.00 · falta su factura/).click();
  await enRuta(pagina, 'InvoiceSuccess');
  await hastaQue(async () => (await m.pagos()).length === 2, 'two payments');
  const documentos = await m.documentos();
  assert.deepEqual(
    documentos.map(({ status, total }) => [status, total]),
    [
      ['accepted', 1.25],
      ['accepted', 1],
    ],
  );
  await boton('Volver al inicio').click();
  await m.inicioSuma(2.25);
}

/**
 * The server has another build than the open page: a paid sale can't open its last step, and goes out once after
 * all. A list that a form lacks is told too, and not awaited for ever.
 */
export async function abiertaDesdeAntes(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/status of 404/);
  const perder = (archivo: RegExp) =>
    pagina.route(archivo, (pedido) => pedido.fulfill({ status: 404 }));
  const actualizar = () =>
    pagina.route('/', (pedido) =>
      pedido.fulfill({ body: '<script src="/_expo/static/js/web/entrada-0.js"></script>' }),
    );
  await perder(/\/ReviewInvoiceScreen-/);
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, campo, texto } = m;
  await actualizar();
  await boton('Semita alta, $1.25').click();
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();
  await boton('Cobrado en efectivo').click();
  await texto(/^Hay una versión nueva de Quintavela/).waitFor();
  await foto('nueva');
  await pagina.unrouteAll();
  await boton('Cargar de nuevo').click();
  await boton(/^Cobraste \$1\.25 y falta su factura/).click();
  await boton(/^\$1\.25 · falta su factura/).click();
  await enRuta(pagina, 'InvoiceSuccess');
  await m.unaSolaVenta(1.25, [['01', 1.25]]);

  await perder(/\/actividades-/);
  await actualizar();
  await irA(pagina, 'InvoiceType');
  await boton(/^Crédito fiscal\. /).click();
  await campo('Nombre del cliente').fill('Comedor');
  await texto('Falta cargar la versión nueva').waitFor();
  await boton('Cargar de nuevo').waitFor();
}

/** At the keypad a line that is down holds up nobody: each sale waits, and the next customer pays. */
export async function elTecladoSinConexion(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_INTERNET_DISCONNECTED/);
  const m = await alMostrador(viaje, 'VentaRapida');
  const { boton, texto } = m;
  await texto(/^Factura simplificada · N°/).waitFor();
  await pagina.context().setOffline(true);
  for (const tecla of '53') {
    for (const una of `${tecla}00`) await boton(una).click();
    await boton(`Cobrar $${tecla}.00`).click();
    await boton('Cobrar en efectivo').click();
    await foto(`cobrada-${tecla}`);
    await boton('Siguiente venta').click();
  }
  await pagina.context().setOffline(false);
  for (const queda of [/^Cobraste \$8\.00 y faltan 2 facturas/, /^Cobraste \$\d\.00 y falta su/]) {
    await boton(queda).click();
    await boton(/^\$\d\.00 · falta su factura/).click();
    await texto('Venta lista.').waitFor();
    await boton('Nueva venta').click();
  }
  await pagina.goto('/');
  await m.inicioSuma(8);
}

/** Refused in the tests at the till, at the keypad and for a table: each asks once, and goes out as a real one. */
export async function deLasPruebasAProduccion(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/status of 4/);
  const m = await alMostrador(viaje, 'PuntoDeVenta', {
    antes: 'update correlative_authorizations set rango_hasta = siguiente - 1',
  });
  const { boton, texto } = m;
  const rechazar = (veces: number) =>
    m.sql(
      `insert into simulador.hacienda (modo, codigo_msg, veces) values ('rechaza', '020', $1)`,
      veces,
    );
  await rechazar(3);
  const cobrar = async () => {
    await boton(SIN_CORREO).click();
    await boton('Cobrado en efectivo').click();
    await boton('OK').click();
    await pagina.goBack();
  };
  await boton('Horchata, $1.00').click();
  await boton('Cobrar').click();
  await cobrar();
  await irA(pagina, 'Mesa', { tableId: DEMO.mesa(2), numero: '2' });
  await boton(/^10% de propina de Tía/).tap();
  await boton('Cobrar una cuenta').click();
  await boton(/^Cobrar a Tía/).click();
  await boton(/^Cobrar FC/).click();
  await cobrar();
  await irA(pagina, 'VentaRapida');
  for (const tecla of '500') await boton(tecla).click();
  await boton('Cobrar $5.00').click();
  await boton('Cobrar en efectivo').click();
  await boton(SIN_CORREO).click();
  await boton('Siguiente venta').click();

  await pasarA(respaldo.base, '01');
  const emitir = async (monto: RegExp) => {
    await boton(/^Cobraste \$/).click();
    await boton(monto).click();
    await texto('Ahora es un documento real').waitFor();
    await boton('Emitir').click();
  };
  for (const monto of [/^\$1\.00 · falta/, /^\$2\.72 · falta/]) {
    await emitir(monto);
    await texto(/^Sellada por Hacienda/).waitFor();
    await boton('Volver al inicio').click();
  }
  // Refused as a real one too, it asks no more, and whoever gives it up hears of its money.
  await rechazar(1);
  await emitir(/^\$5\.00 · falta/);
  await boton('Siguiente venta').click();
  await boton(/^Cobraste \$/).click();
  await boton('Descartar').click();
  await texto('Ya cobraste $5.00 de esta venta').waitFor();
  await foto('otra-vez');
  await boton('Cancelar').click();
  await boton(/^\$5\.00 · falta/).click();
  await texto(/^Sellada por Hacienda/).waitFor();
  await pagina.goto('/');
  // A real document leaves the tip out.
  await pagina.getByLabel('Ventas de hoy: 8.47 dólares').waitFor();
  const reales = await m.sql(
    `select total::float, (select sum(amount)::float from payments where dte_id = d.id) as pagado,
            (select nombre from mesa_cuentas where dte_id = d.id) as cuenta
       from dtes d where environment = '01' order by total`,
  );
  assert.deepEqual(reales, [
    { total: 1, pagado: 1, cuenta: null },
    { total: 2.47, pagado: 2.47, cuenta: 'Tía' },
    { total: 5, pagado: 5, cuenta: null },
  ]);
}

/** Lets such a request arrive, and ends the line with its answer. The function that this answers mends it. */
async function cortarTras(pagina: Page, ultimo: RegExp) {
  let cortada = false;
  await pagina.route(PEDIDOS, async (pedido) => {
    if (cortada) return pedido.abort();
    if (!ultimo.test(pedido.request().url())) return pedido.continue();
    cortada = true;
    await pedido.fetch();
    await pedido.abort();
  });
  return () => pagina.unroute(PEDIDOS);
}

/** The seal's answer is lost with the line: back at the till, the ticket knows that its invoice is out. */
export async function selladaSinQueSeSupiera(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'PuntoDeVenta');
  const { boton, texto } = m;
  await boton('Horchata, $1.00').click();
  await boton('Cobrar').click();
  await boton(SIN_CORREO).click();
  const reparar = await cortarTras(pagina, /submit-to-mh/);
  await boton('Cobrado en efectivo').click();
  await boton('OK').click();
  await reparar();
  await pagina.goBack();
  await texto('FC · 0 artículos').waitFor();
  await foto('salio');
  await boton(/^La factura de \$1\.00 sí salió/).click();
  await boton(/^\$1\.00 · su factura sí salió/).click();
  await texto('Sellada por Hacienda').waitFor();
  await m.unaSolaVenta(1, [['01', 1]]);
}

/** On the keypad, a try without an answer is cleared and its amount typed anew: it stays one sale. */
export async function tecleadaDeNuevo(viaje: Viaje) {
  const { pagina, errorEsperado, foto } = viaje;
  errorEsperado(/ERR_FAILED/);
  const m = await alMostrador(viaje, 'VentaRapida');
  const { boton, texto } = m;
  const cobrar = async () => {
    for (const tecla of '500') await boton(tecla).click();
    await boton('Cobrar $5.00').click();
  };
  const sinRespuesta = async (ultimo: RegExp) => {
    await cobrar();
    const reparar = await cortarTras(pagina, ultimo);
    await boton('Cobrar en efectivo').click();
    if (ultimo.test('sign-dte')) await boton(SIN_CORREO).click();
    await boton('Entendido').click();
    await reparar();
    await pagina.goBack();
    await boton('Borrar todo').click();
  };
  await sinRespuesta(/emitir_fsv/);
  await texto('Venta lista.').waitFor();
  await boton('Nueva venta').click();

  await m.sql(`update correlative_authorizations set rango_hasta = siguiente - 1`);
  await pagina.goBack();
  await enRuta(pagina, 'Home');
  await irA(pagina, 'VentaRapida');
  await sinRespuesta(/sign-dte/);
  await boton(/^Cobraste \$5\.00 y falta su factura/).waitFor();
  await cobrar();
  await foto('la-misma');
  await boton('Es la misma: terminarla').click();
  await texto('Sellada por Hacienda').waitFor();
  await hastaQue(async () => (await m.pagos()).length === 2, 'two payments');
  assert.equal((await m.documentos()).length, 1);
}

/**
 * A cancelled QR is paid late with the range's last number, the till can't ask about it, and cash gets no
 * Factura beside that receipt.
 */
export async function pagadaTardeConElUltimoNumero(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  errorEsperado(/status of 400|ERR_FAILED/);
  const m = await alMostrador(viaje, 'VentaRapida', {
    antes: 'update correlative_authorizations set rango_hasta = siguiente',
  });
  const { boton, texto } = m;
  for (const tecla of '500') await boton(tecla).click();
  await boton('Cobrar $5.00').click();
  await boton(/^QR en pantalla/).click();
  const cobro = await m.cobroEnPantalla();
  await boton('Otro método').click();
  await boton('Cobrar en efectivo').waitFor();
  await pagarCobro(respaldo, cobro);
  await pagina.route(/payment_intents.*status=eq\.paid/, (pedido) => pedido.abort());
  // The range is read again when the screen comes back to the front.
  await irA(pagina, 'Ajustes');
  await pagina.goBack();
  await texto('Factura de consumidor final').waitFor();
  await boton('Cobrar en efectivo').click();
  await boton(SIN_CORREO).click();
  await texto(/^Esta venta ya se pagó: tiene su Factura Simplificada/).waitFor();
  await boton('Nueva venta').click();
  await pagina.goBack();
  await m.inicioSuma(5);
  assert.equal(await boton(/^Cobraste/).count(), 0);
  assert.deepEqual([(await m.documentos()).length, (await m.pagos()).length], [0, 1]);
}
