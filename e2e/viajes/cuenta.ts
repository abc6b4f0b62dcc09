/*
 * Browser journeys through an owner's account: her open sessions, her address, her notices, and
 * the deletion of the account with what blocks or undoes it. Each journey seeds the database
 * through respaldo, signs in, waits for Home and then works the screens by their visible Spanish
 * labels. What the screen claims is checked against the database or a client of the same person,
 * and some requests are broken on purpose to see how the app recovers. The seeding has to come
 * before the sign-in, and a fault has to be set up just before the step it is meant for.
 */
import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { pagarCobro, pedirCobro, unaVenta } from '@/backend/pruebas/cobrosDePrueba';
import { insertar } from '@/backend/seed/crear';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { mesDeHoy, mesEnPalabras, otroMes } from '@/lib/utils/fechas/mes';
import { conNegocios, enRuta, entrarComo, sesionDe } from '../entrar';
import { irA } from '../irA';
import { hastaQue } from '../manos';
import type { Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const CAJA = 'caja@ejemplo.test';
/**
 * A code that surely differs from the right one yet keeps its six digits: '000041' gives '000042',
 * and '999999' wraps round to '000000' instead of growing to seven digits.
 */
const otro = (codigo: string) => String((Number(codigo) + 1) % 1_000_000).padStart(6, '0');

/** The next such request arrives, and its answer is lost. */
const perderRespuesta = (pagina: Page, a: RegExp) =>
  pagina.route(
    a,
    async (pedido) => {
      // The request is carried out first, so its effect on the server stands; aborting without
      // this fetch would test a request that never arrived.
      await pedido.fetch();
      await pedido.abort();
    },
    { times: 1 },
  );

/** An owner closes a device of her own and one of her staff; both are out at once. */
export async function cerrarAparatos(viaje: Viaje) {
  const { pagina, respaldo, otroNavegador, errorEsperado, foto } = viaje;
  // The browser logs a refused request as an error, and the sessions closed below may be answered
  // with 401 or 403.
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  // A second session of the owner without any browser. It stands for the other device, and its
  // client shows later whether the server itself refuses it.
  const tableta = await sesionDe(respaldo, DUENA);
  const telefonoDeAna = await otroNavegador();
  await entrarComo(telefonoDeAna.pagina, respaldo, CAJA);
  await enRuta(telefonoDeAna.pagina, 'Home');

  await irA(pagina, 'Sesiones');
  await pagina.getByText('Este aparato').waitFor();
  await foto('1-mios');
  // Playwright refuses to click when a name matches several elements, so this step also relies on
  // the owner having exactly one other session.
  await pagina.getByRole('button', { name: /^Cerrar la sesión de/ }).click();
  await pagina.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
  await pagina.getByText('Tu cuenta sólo está abierta en este aparato').waitFor();
  // The error code is what counts: an empty list without an error would not prove that the session
  // was closed.
  assert.equal((await tableta.from('companies').select('id')).error?.code, 'sesion_cerrada');

  await pagina.getByRole('radio', { name: 'Mi equipo' }).click();
  await pagina.getByRole('button', { name: 'Cerrar todas las sesiones de Ana de Caja' }).waitFor();
  await foto('2-equipo');
  await pagina.getByRole('button', { name: 'Cerrar todas las sesiones de Ana de Caja' }).click();
  await pagina.getByText('¿Sacar a Ana de Caja de Quintavela?').waitFor();
  await pagina.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
  // Nobody touches the phone after its sign-in, so the notice has to appear there without a click
  // or a reload.
  await telefonoDeAna.pagina.getByText('Se cerró tu sesión').waitFor();
  await pagina.getByText('Empleado · sin sesiones abiertas').first().waitFor();
}

/** Both addresses prove themselves; after a mistyped second code only that one is asked again. The change
 * stands although the last answer is lost. */
export async function cambiarDeCorreo({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  // ERR_FAILED and Failed to fetch are what the browser reports for the answer that is aborted
  // further down.
  errorEsperado(/status of 403|ERR_FAILED|Failed to fetch/);
  const nuevo = 'marta@panaderia.test';
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Ajustes');
  await pagina.getByRole('button', { name: /^Tu correo/ }).click();
  // Typed with a leading space and capitals on purpose. The code, the field label and the company
  // row are all looked up under the trimmed, lower-case address, so the app has to normalise it.
  await pagina.getByLabel('Nuevo correo').fill(' Marta@Panaderia.test');
  await foto('1-direccion');
  await pagina.getByRole('button', { name: 'Cambiar correo' }).click();
  await pagina.getByText('Confirma desde los dos correos').waitFor();
  // Read after the confirmation screen has appeared, when both codes have been asked for. Each
  // address has its own code.
  const [codigoDeAntes, codigoNuevo] = [
    await codigoPara(respaldo, DUENA),
    await codigoPara(respaldo, nuevo),
  ];
  await pagina.getByLabel(`Código que llegó a ${DUENA}`).fill(codigoDeAntes);
  const segundo = pagina.getByLabel(`Código que llegó a ${nuevo}`);
  // The first code is right and the second is one off, so the refusal has to name the new address
  // alone.
  await segundo.fill(otro(codigoNuevo));
  const confirmar = pagina.getByRole('button', { name: 'Confirmar el cambio' });
  await confirmar.click();
  await pagina.getByText('El código del correo nuevo no sirvió').waitFor();
  await foto('2-equivocado');
  await segundo.fill(codigoNuevo);
  // Set up after the mistyped attempt because it works for one request; placed earlier, that
  // attempt could have used it up and the good code would get a normal answer.
  await perderRespuesta(pagina, /\/auth\/v1\/verify/);
  await confirmar.click();
  await pagina.getByText(`Desde ahora entras con ${nuevo}, y es el contacto`).waitFor();
  await pagina.getByRole('button', { name: 'OK' }).click();
  // The address is sought inside the settings button, so the same text elsewhere on the page does
  // not satisfy the wait.
  await pagina
    .getByRole('button', { name: /^Tu correo/ })
    .getByText(nuevo)
    .waitFor();
  const [empresa] = await respaldo.base.consulta('select email from companies where id = $1', [
    DEMO.panaderia,
  ]);
  assert.deepEqual(empresa, { email: nuevo });
}

/** The owner takes the documents along; while signed ones wait for the authority, nobody leaves. */
export async function conDocumentosPendientes({ pagina, respaldo, foto }: Viaje) {
  await sembrarDemo(respaldo);
  // Two signed drafts that differ in environment and number. The one in '01' has to block the
  // deletion, while the one in '00' must not even be listed.
  for (const [ambiente, numero] of [
    ['00', 7],
    ['01', 8],
  ])
    await respaldo.base.consulta(
      `insert into dtes (company_id, document_type, status, signature, environment, control_number, total)
       values ($1, '01', 'draft', 'x', $2, $3, 25)`,
      [DEMO.panaderia, ambiente, `DTE-01-M009P009-00000000000000${numero}`],
    );
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'EliminarCuenta');
  await pagina.getByRole('button', { name: 'Descargar mis documentos' }).click();
  await pagina.getByText(/^Lista: \d+ documentos.* MB\. El enlace dura 7 días\.$/).waitFor();
  await pagina.getByRole('button', { name: 'Abrir la descarga' }).waitFor();
  await foto('descarga');
  const eliminar = pagina.getByRole('button', { name: 'Eliminar mi cuenta' });
  assert.ok(await eliminar.isDisabled());
  await pagina.getByText('DTE-01-M009P009-000000000000008').scrollIntoViewIfNeeded();
  // A count does not wait for the page, so it means something here because the line above has
  // already waited for the list to show the other document.
  assert.equal(await pagina.getByText('DTE-01-M009P009-000000000000007').count(), 0);
  await foto('pendiente');
  await pagina.getByText('DTE-01-M009P009-000000000000008').click();
  await enRuta(pagina, 'InvoiceDetail');
  // Settles both drafts by the signature they were inserted with, while the page is still showing
  // the detail of one of them.
  await respaldo.base.consulta(`update dtes set status = 'accepted' where signature = 'x'`);
  await pagina.getByRole('button', { name: 'Volver' }).last().click();
  // The click waits for an enabled button, so coming back has to reread the pending documents; the
  // page is not reloaded in between.
  await eliminar.and(pagina.locator(':enabled, :not([aria-disabled=true])')).click();
  await pagina.getByLabel('Código de 6 dígitos').waitFor();
}

/** The business stops when its owner asks for the deletion, and runs again when she stays. */
export async function eliminarYConservar({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  // A read still under way when the person leaves.
  errorEsperado(/status of 401|ERR_FAILED/);
  await conNegocios(respaldo);
  const cliente = await entrarComo(pagina, respaldo, DUENA);
  // Asks for a document number as the owner and returns the refusal's message, or undefined when
  // the number is granted. The same question is put before and after the deletion is requested.
  const pedirNumero = async () =>
    (
      await cliente.rpc('next_dte_number', {
        p_company_id: DEMO.panaderia,
        p_establecimiento: null,
      })
    ).error?.message;
  assert.equal(await pedirNumero(), undefined);
  const { intentId } = await pedirCobro(cliente, DEMO.panaderia, unaVenta(25));
  await respaldo.base.consulta(`update payment_intents set mode = 'cuenta_por_cobrar'`);
  // An invoice of last month that is still undeclared. The 15th exists in every month, and the
  // label built from the month is looked for both before the request and after the return.
  const mes = otroMes(mesDeHoy(), -1);
  const anterior = `${mesEnPalabras(mes)} · simplificadas`;
  await insertar(respaldo.base, 'fsv_documentos', {
    company_id: DEMO.panaderia,
    correlativo: 1,
    total: 5,
    fecha_sv: `${mes}-15`,
    documento: {},
  });
  await enRuta(pagina, 'Home');
  await irA(pagina, 'EliminarCuenta');
  await pagina.getByText(anterior).scrollIntoViewIfNeeded();
  await foto('1-pedir');
  await pagina.getByRole('button', { name: 'Eliminar mi cuenta' }).click();
  const campo = pagina.getByLabel('Código de 6 dígitos');
  await campo.waitFor();
  const codigo = await codigoPara(respaldo, DUENA);
  await campo.fill(otro(codigo));
  await campo.press('Enter');
  await pagina.getByText('Ese código no es correcto.').waitFor();
  await foto('2-codigo');
  // The right code typed in pairs, so '123456' goes in as '12 34 56' and has to be accepted all
  // the same.
  await campo.fill(`${codigo.slice(0, 2)} ${codigo.slice(2, 4)} ${codigo.slice(4)}`);
  await campo.press('Enter');
  await pagina.getByText(/^Tu cuenta se elimina el/).waitFor();
  await foto('3-pedida');
  assert.match((await pedirNumero())!, /está por eliminarse/);
  // The gateway lets go of the link; money that comes all the same is told.
  const cancelado = `select from payment_intents where status = 'cancelled'`;
  // Polled, since the link may be cancelled some time after the screen confirms the request. The
  // payment below has to come after it, or it would not be late money.
  await hastaQue(
    async () => (await respaldo.base.consulta(cancelado)).length,
    'the cancelled link',
  );
  await pagarCobro(respaldo, intentId);
  const [carta] = await respaldo.base.consulta<{ texto: string }>(
    `select texto from privado.buzon where para = $1 and asunto like 'Un pago entró%'`,
    [DUENA],
  );
  // The $25.00 is the sale for which the link was made; the letter has to name both the amount and
  // the coming deletion.
  assert.match(carta!.texto, /\$25\.00 .*está por eliminarse/);
  await pagina.getByRole('button', { name: 'Salir' }).click();
  await enRuta(pagina, 'Welcome');

  // A new client for the new session. The earlier one belongs to the session that was left with
  // 'Salir'.
  const otraVez = await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'CuentaEnEliminacion');
  await pagina.getByText(/^Faltan 30 días/).waitFor();
  await foto('4-vuelve');
  // A stopped business can still declare what it issued earlier, so this row has to lead to the
  // declaration from here too.
  await pagina.getByText(anterior).click();
  await enRuta(pagina, 'DeclaracionEOE');
  await foto('5-declara');
  await pagina.getByRole('button', { name: 'Volver' }).last().click();
  // The server keeps the account although the app reports a failure. The second press therefore
  // meets an account that is already kept, and has to succeed all the same.
  await perderRespuesta(pagina, /conservar_mi_cuenta/);
  await pagina.getByRole('button', { name: 'Conservar mi cuenta' }).click();
  await pagina.getByText('No se pudo conservar tu cuenta').waitFor();
  await pagina.getByRole('button', { name: 'OK' }).click();
  await pagina.getByRole('button', { name: 'Conservar mi cuenta' }).click();
  await pagina.getByText('Tu negocio vuelve a emitir.').waitFor();
  await enRuta(pagina, 'Home');
  const { error } = await otraVez.rpc('next_dte_number', {
    p_company_id: DEMO.panaderia,
    p_establecimiento: null,
  });
  assert.equal(error, null);
}

/** A switch writes its own choice: what another device has changed meanwhile stays. */
export async function elegirAvisos({ pagina, respaldo, errorEsperado }: Viaje) {
  errorEsperado(/Failed to load resource/);
  await conNegocios(respaldo);
  // Reads the whole table without a filter, so the comparison below also proves that saving
  // updated the existing row and added no second one.
  const elegidas = () =>
    respaldo.base.consulta(
      'select acceso_equipo, entrada_equipo, salida_equipo from preferencias_de_avisos',
    );
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Avisos');
  const entrada = pagina.getByRole('switch', { name: 'Cuando alguien marca entrada' });
  // Written behind the page's back, as another device would do it. The row leaves entrada_equipo
  // out, so that column takes its default.
  await respaldo.base.consulta(
    'insert into preferencias_de_avisos (user_id, acceso_equipo, salida_equipo) values ($1, false, true)',
    [DEMO.duena],
  );
  // Tying the click to the checked state makes it wait for a switch that is on, so the click is
  // sure to turn it off.
  await entrada.and(pagina.locator('[aria-checked=true]')).click();
  await entrada.and(pagina.locator('[aria-checked=false]')).waitFor();
  // The false and the true around entrada_equipo come from the insert above. A switch that saved
  // the whole screen would have overwritten them with what the page had read.
  assert.deepEqual(await elegidas(), [
    { acceso_equipo: false, entrada_equipo: false, salida_equipo: true },
  ]);

  // Aborted without being fetched, so this time the write never reaches the server and the switch
  // has to fall back to off, the value still stored.
  await pagina.route('**/preferencias_de_avisos*', (pedido) => pedido.abort());
  await entrada.click();
  await pagina.getByText('No se guardó').waitFor();
  await entrada.and(pagina.locator('[aria-checked=false]')).waitFor();
}
