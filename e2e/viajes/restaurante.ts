import { strict as assert } from 'node:assert';
import type { Locator, Page } from 'playwright-core';
import { pagarCobro } from '@/backend/pruebas/cobrosDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

const MESA_2 = { tableId: DEMO.mesa(2), numero: '2' };

async function abrirCuenta(pagina: Page, nombre: string) {
  const { boton, campo } = manos(pagina);
  await boton('+ cuenta').click();
  await campo('Nombre de la cuenta').fill(nombre);
  await boton('Abrir').click();
}

/** From the table to the point of sale's last button. */
async function irACobrar(pagina: Page, nombre: string, alPreguntar?: string) {
  const { boton } = manos(pagina);
  await boton('Cobrar una cuenta').click();
  await boton(new RegExp(`^Cobrar a ${nombre}`)).click();
  if (alPreguntar) await boton(alPreguntar).click();
  await boton(/^Cobrar FC/).click();
  await boton('Consumidor final — seguir sin correo').click();
  return boton('Cobrado en efectivo');
}

async function alerta(pagina: Page, texto: string | RegExp) {
  const caja = pagina.getByRole('alertdialog');
  await manos(caja).texto(texto).waitFor();
  await manos(caja).boton('OK').click();
}

async function centroDe(elemento: Locator) {
  const { x, y, width, height } = (await elemento.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Three friends at a new restaurant's first table; one pays and the others leave. */
export async function tresCuentasYUnaPaga(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const m = await alMostrador(viaje, 'PuntoDeVenta', {
    antes: `with a as (delete from mesa_lineas), b as (delete from mesa_cuentas), c as (delete from bookings),
      d as (delete from restaurant_tables) insert into products (company_id, name, price, discount_active, discount_percent)
      values ('${DEMO.panaderia}', 'Parrillada', 25, false, 0), ('${DEMO.panaderia}', 'Cerveza', 2.5, true, 10)`,
  });
  const { boton, campo, texto } = m;
  await boton('Salón').click();
  await boton('Agregar la primera mesa').click();
  await foto('1-nueva-mesa');
  await boton('Agregar').click();
  await boton('Abrir primera cuenta').click();
  await texto('Sin cuentas abiertas').waitFor();
  await foto('2-vacia');
  for (const nombre of ['Ana', 'Beto', 'Caro']) {
    await abrirCuenta(pagina, nombre);
    await boton(`${nombre}, 1 persona`).waitFor();
  }
  await boton('Tomar la orden').click();
  await boton('Compartir, entre 3').tap();
  await campo('Buscar en la carta…').fill('parri');
  await boton('Agregar uno de Parrillada').tap();
  await boton('Ana, 1 persona').tap();
  await campo('Buscar en la carta…').fill('');
  await boton('Agregar uno de Café de olla').click();
  await boton('Agregar uno de Cerveza').click({ clickCount: 3 });
  await texto('5 platos en la mesa').waitFor();
  await foto('3-carta');
  await boton('Listo').click();
  await texto('Compartida — $8.34 + $8.33 + $8.33').waitFor();
  await boton(/^Café de olla/).click({ delay: 900 });
  await boton('Quitar').click();
  await texto('$15.09 + $8.33 + $8.33 = $31.75').waitFor();
  await boton('10% de propina de Ana').tap();
  await texto('+ $1.51 de propina · entrega $16.60').waitFor();
  await foto('4-orden');

  await (await irACobrar(pagina, 'Ana')).click();
  await enRuta(pagina, 'InvoiceSuccess');
  const { id, client_name } = await m.unaSolaVenta(16.6, [['01', 16.6]]);
  assert.equal(client_name, 'Ana');
  await boton('Volver al inicio').click();
  await m.inicioSuma(16.6);

  await irA(pagina, 'Salon');
  await texto('3 cuentas abiertas · 1 ya con documento · $1.51 de propina').waitFor();
  await boton('Ver las cuentas').click();
  await boton('Beto, 1 persona').click();
  await foto('5-cobrada');
  await boton(/^3 × Cerveza/).click();
  await alerta(pagina, '«Ana» ya tiene su documento.');
  await boton('Cerrar esta cuenta').click();
  await alerta(pagina, /^«Ana» comparte «Parrillada» con otra cuenta abierta/);
  await boton('Liberar sin cobrar…').click();
  await foto('6-que-paso');
  await boton(/^Se fue sin pagar/).click();
  await texto('Libre · 4 lugares').waitFor();
  assert.deepEqual(
    await m.sql(`select dte_id, motivo_cierre, (select count(*)::int from mesa_lineas l
      where l.cerrada_en = c.cerrada_en) as platos from mesa_cuentas c order by nombre`),
    [
      { dte_id: id, motivo_cierre: 'todas_pagaron', platos: 2 },
      { dte_id: null, motivo_cierre: 'se_fue_sin_pagar', platos: 2 },
      { dte_id: null, motivo_cierre: 'se_fue_sin_pagar', platos: 2 },
    ],
  );
}

/** No real document holds the tip: it is taken beside the account, and the close knows whose it is. */
export async function laPropinaDeVerdad(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const m = await alMostrador(viaje, 'Mesa', {
    parametros: MESA_2,
    antes: `with pagos as (delete from payments) update companies set mh_environment = '01'`,
  });
  const { boton, campo, texto } = m;
  await boton('10% de propina de Mamá').click();
  await texto('+ $0.68 de propina · entrega $7.51').waitFor();
  const cobrado = await irACobrar(pagina, 'Mamá', 'OK');
  await texto('$6.83 + $0.68 de propina = $7.51').waitFor();
  await boton('Otro monto').click();
  await campo('Otro monto').fill('7');
  await texto('Faltan $0.51').waitFor();
  assert.ok(await cobrado.isDisabled());
  await campo('Otro monto').fill('10');
  await foto('1-cobro');
  await cobrado.click();
  await texto('Entrega $2.49 de cambio').waitFor();
  await foto('2-cambio');
  await m.unaSolaVenta(6.83, [['01', 6.83]]);

  await irA(pagina, 'CierreDeCaja');
  for (const _ of [1, 2]) await boton('Siguiente').click();
  await boton('Escribir el total').click();
  await campo('Contaste').fill('7.52');
  await texto('Explica la diferencia para cerrar.').waitFor();
  await campo('Contaste').fill('7.51');
  await texto('Tus mesas dejaron $0.68 de propina en efectivo.').waitFor();
  await foto('3-cierre');
  await boton('Cerrar la caja').click();
  await alerta(pagina, 'Caja cerrada');

  await irA(pagina, 'QuintavelaTesmo');
  await boton('Cerrar mi turno').click();
  await campo('¿Cuánto efectivo entregas? (opcional)').fill('7.51');
  await boton('Confirmar cierre de turno').click();
  await alerta(pagina, 'Turno cerrado');
  await texto('+0.68').waitFor();
  await texto('Hoy tus mesas dejaron $0.68 de propina en efectivo.').scrollIntoViewIfNeeded();
  await foto('4-corte');
}

/** Two waiters at one table: one name, one document, and no release over the other's guests. */
export async function dosMeserosEnUnaMesa(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  errorEsperado(/status of 40[09]/);
  const m = await alMostrador(viaje, 'Mesa', { parametros: MESA_2 });
  const { pagina: otra } = await viaje.otroNavegador();
  await entrarComo(otra, respaldo, 'encargado@ejemplo.test');
  await enRuta(otra, 'Home');
  await irA(otra, 'Mesa', MESA_2);
  const { boton, campo, texto } = manos(otra);
  await texto('2 cuentas · 3 personas').waitFor();

  await abrirCuenta(pagina, 'Barra');
  await m.texto('3 cuentas · 4 personas').waitFor();
  await abrirCuenta(otra, 'barra');
  await texto('Ya hay una cuenta «barra» — alguien la abrió desde otro aparato.').waitFor();
  assert.equal(await campo('Nombre de la cuenta').inputValue(), 'barra');
  await viaje.foto('gemela', otra);
  await boton('Cancelar').click();
  await boton('Liberar sin cobrar…').click();
  await boton(/^Fue cortesía/).click();
  await alerta(otra, 'La mesa cambió en otro aparato. Revísala y vuelve a intentarlo.');
  await texto('3 cuentas · 4 personas').waitFor();

  const enLaCaja = await irACobrar(pagina, 'Mamá');
  await boton('Cobrar una cuenta').click();
  await boton(/^Cobrar a Mamá/).click();
  await texto(/^«Mamá» está en la caja de /).waitFor();
  await viaje.foto('en-otra-caja', otra);
  await boton('Cancelar').last().click();
  await boton('Cancelar').click();
  await boton(/^2 × Café/)
    .first()
    .click({ delay: 900 });
  await boton('Quitar').click();
  // That phone may have died.
  await texto(/^«Mamá» está en la caja de /).waitFor();
  await boton('Cancelar').click();
  await (await irACobrar(otra, 'Mamá', 'Seguir')).click();
  await enRuta(otra, 'InvoiceSuccess');
  await enLaCaja.click();
  await m
    .texto(/^El documento de esta venta ya había salido, por \$6\.83, con otro pago/)
    .waitFor();
  await viaje.foto('cobrada-dos-veces');
  await m.boton('Entendido').click();
  await m.unaSolaVenta(6.83, [['01', 6.83]]);
}

/** Half of a bill by card as the phone dies, the other half on another phone: one document of both. */
export async function laMitadEnOtroTelefono(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  // The account is at the other phone's register still.
  errorEsperado(/status of 400/);
  const m = await alMostrador(viaje, 'Mesa', { parametros: MESA_2 });
  await irACobrar(pagina, 'Mamá');
  await m.radio('Pago dividido').click();
  await m.boton(/^Cobrar la parte 1/).click();
  await m.radio('Tarjeta').click();
  await m.boton(/^Cobrar con QR o link/).click();
  const cobro = await m.cobroEnPantalla();
  await pagina.close();
  await pagarCobro(respaldo, cobro);

  const { pagina: otra } = await viaje.otroNavegador();
  const { boton, texto } = manos(otra);
  await entrarComo(otra, respaldo, 'duena@ejemplo.test');
  await enRuta(otra, 'Home');
  await irA(otra, 'QuintavelaTesmo', { vista: 'caja' });
  await boton(/^\$3\.42 sin comprobante/).click();
  await texto('Es una parte de la cuenta «Mamá»').waitFor();
  await foto('1-tablero', otra);
  await boton('Cancelar').click();
  await irA(otra, 'Mesa', MESA_2);
  await boton('Cobrar una cuenta').click();
  await boton(/^Cobrar a Mamá/).click();
  await boton('Seguir').click();
  await foto('2-ticket', otra);
  await boton(/^Cobrar lo que falta/).click();
  await boton('Consumidor final — seguir sin correo').click();
  await foto('3-falta', otra);
  await boton(/^Cobrar parte 2/).click();
  await boton('Cobrado en efectivo').click();
  await enRuta(otra, 'InvoiceSuccess');
  await m.unaSolaVenta(6.83, [
    ['02', 3.42],
    ['01', 3.41],
  ]);
}

/** A refused document is taken up where it was left; then its answer is lost, and it counts all the same. */
export async function rechazadaYSinRespuesta(viaje: Viaje) {
  const { pagina, errorEsperado } = viaje;
  errorEsperado(/Failed to load resource|ERR_/);
  const m = await alMostrador(viaje, 'Mesa', { parametros: MESA_2 });
  const { boton } = m;
  const volverALaMesa = async () => {
    await pagina.reload();
    await enRuta(pagina, 'Home');
    await irA(pagina, 'Mesa', MESA_2);
  };
  // With no account chosen this moves nothing, as the total below shows.
  await boton(/^Chocolate caliente/).click();
  await m.sql(`insert into simulador.hacienda (modo, veces) values ('rechaza', 1)`);
  await (await irACobrar(pagina, 'Tía')).click();
  await boton('OK').click();
  await volverALaMesa();
  await boton('Cobrar una cuenta').click();
  await viaje.foto('cual');
  await boton(/^Cobrar a Tía/).click();
  await enRuta(pagina, 'ReviewInvoice');

  const backend = /\/(rest|functions)\/v1\//;
  let cortada = false;
  await pagina.route(backend, async (pedido) => {
    if (!cortada && !pedido.request().url().includes('submit-to-mh')) return pedido.continue();
    if (!cortada) await pedido.fetch();
    cortada = true;
    await pedido.abort();
  });
  await boton(/Hacienda$/).click();
  await m.unaSolaVenta(2.47, [['01', 2.47]]);
  await hastaQue(() => cortada);
  await pagina.goto('about:blank');
  await pagina.unroute(backend);
  await pagina.goto('/');
  await volverALaMesa();
  await manos(pagina.getByTestId('cuenta-Tía')).texto('cobrada').waitFor();
}

/** Tables stay where a mouse or a finger left them; a reservation waits, holds and expires. */
export async function elPlanoYUnaReserva(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const m = await alMostrador(viaje, 'Salon');
  const { boton, campo, texto } = m;
  const dedo = await pagina.context().newCDPSession(pagina);
  const conElDedo = async ({ x, y }: { x: number; y: number }, dx: number, dy: number) => {
    for (const [i, type] of (
      ['touchStart', 'touchMove', 'touchMove', 'touchMove'] as const
    ).entries())
      await dedo.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: [{ x: x + (dx * i) / 3, y: y + (dy * i) / 3 }],
      });
    await dedo.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
  const quedaEn = (mesa: number, lugar: string) =>
    hastaQue(async () => {
      const filas = await m.sql(
        `select from restaurant_tables where id = $1 and position_x || ',' || position_y = $2`,
        DEMO.mesa(mesa),
        lugar,
      );
      return filas.length;
    }, `table ${mesa} at ${lugar}`);
  const [tres, terraza] = [boton(/^Mesa 3,/), boton(/^Terraza,/)];

  await boton('Ver de cerca').click();
  await foto('1-de-cerca');
  await conElDedo(await centroDe(tres), 88, 0);
  await quedaEn(3, '330,22');
  await texto(/^1 mesa queda fuera de la vista/).waitFor();
  await conElDedo(
    await centroDe(pagina.getByTestId('plano')).then(({ x, y }) => ({ x: x + 160, y })),
    -150,
    0,
  );
  await texto(/^2 mesas quedan fuera de la vista/).waitFor();
  await boton('Ver todo el salón').click();
  await boton('Ver de cerca').waitFor();
  // Zoomed out, the same way on the screen is a longer one on the plan.
  const { x, y } = await centroDe(terraza);
  await pagina.mouse.move(x, y);
  await pagina.mouse.down();
  await pagina.mouse.move(x + 114, y + 34, { steps: 5 });
  await pagina.mouse.up();
  await quedaEn(6, '462,198');
  await pagina.reload();
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Salon');
  await boton('Ver de cerca').waitFor();
  assert.ok(Math.abs((await centroDe(terraza)).x - x - 114) < 2);

  await tres.tap();
  const hoy = await pagina.evaluate(() => new Date().toLocaleDateString('en-CA'));
  const aLas = async (hora: string) => {
    await pagina.clock.setFixedTime(`${hoy}T${hora}:00-06:00`);
    await boton('Actualizar el salón').click();
  };
  await aLas('19:10');
  await boton('Reservar esta mesa').click();
  await boton('Reservar').click();
  await texto('La reserva necesita el nombre de quien viene.').waitFor();
  await campo('¿A nombre de quién?').fill('Doña Tita');
  await foto('2-reservar');
  await boton('Reservar').click();
  await texto('Faltan 50 min. La mesa se puede seguir usando.').waitFor();
  await aLas('19:30');
  await boton('Mesa 3, reservada').waitFor();
  await foto('3-retenida');
  await aLas('20:25');
  await texto('No llegó · Doña Tita · 8:00 PM · 2 personas').waitFor();
  await boton('No llegó').click();
  await boton('Reservar esta mesa').waitFor();
}
