/*
 * Follows the home screen and the settings through a sale, a lost connection, failed reads and a
 * change of credentials. The journeys seed the data, sign in with `entrarComo`, and compare what
 * the page says with what the database holds. `manos` supplies the shared locators and a sum of
 * today's sales worked out in SQL, independent of the app's own figure. Routes that fail or hang
 * are set before the load they are meant to disturb.
 */
import { strict as assert } from 'node:assert';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import type { Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const CAJA = 'caja@ejemplo.test';

/**
 * Locators are looked up anew at each use, so they can be made before the page has opened and stay
 * good after a reload.
 */
const manos = ({ pagina, respaldo }: Viaje) => ({
  // Names match in part, so several buttons can fit; the last in the document is taken. 'Cerrar
  // sesión' also fits 'Cerrar sesión en este aparato', and this picks the one that comes later.
  boton: (name: string | RegExp) => pagina.getByRole('button', { name }).last(),
  /** The figure under "Ventas de hoy", as it is read aloud. */
  deHoy: pagina.getByLabel(/^Ventas de hoy: /),
  /** What the stored rows add up to. */
  async vendidoHoy(): Promise<string> {
    // Documents of type '05' subtract and the other listed types add; then come completed payments
    // that have no `dte_id`, so a sale with both is not counted twice. Documents of 100 and, as
    // '05', 20 with a loose payment of 15 give 95. Both halves compare days through `dia_sv`, and
    // `coalesce` turns a day without rows into 0.
    const [suma] = await respaldo.base.consulta<{ total: string }>(
      `select (select coalesce(sum(case document_type when '05' then -total else total end), 0)
                 from dtes where company_id = $1 and status in ('accepted', 'transitorio')
                  and document_type in ('01', '03', '05', '06', '11')
                  and privado.dia_sv(created_at) = privado.dia_sv(now()))
            + (select coalesce(sum(amount), 0) from payments p
                 left join fsv_documentos f on f.id = p.fsv_documento_id
                where p.company_id = $1 and dte_id is null and anulado_at is null
                  and payment_status = 'completed' and payment_method ~ '^[0-9]'
                  and privado.dia_sv(p.created_at) = privado.dia_sv(now())) as total`,
      [DEMO.panaderia],
    );
    // Drops the currency sign, because the label says the unit in words: '$1,050.00' becomes
    // '1,050.00'.
    return formatCurrency(Number(suma!.total)).slice(1);
  },
});

/** The day's sales, a new one, a lost connection, and the way out. */
export async function unDiaEnInicio(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  const { boton, deHoy, vendidoHoy } = manos(viaje);
  await sembrarDemo(respaldo);
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  const antes = await vendidoHoy();
  await pagina.getByLabel(`Ventas de hoy: ${antes} dólares`).waitFor();
  await foto('1-inicio');

  // Looks inside the Home route and takes the first match, where `boton` would search the whole
  // page and take the last.
  await pagina
    .getByTestId('ruta-Home')
    .getByRole('button', { name: 'Crear factura' })
    .first()
    .click();
  await boton(/^Factura\. /).click();
  await boton(/^Continuar a/).click();
  await boton(/^Agregar Semita alta/).click();
  await boton('Agregar item').click();
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await boton('Volver al inicio').click();
  await enRuta(pagina, 'Home');
  const despues = await vendidoHoy();
  // Without this the wait below could pass on the old figure, and the sale would prove nothing.
  assert.notEqual(despues, antes);
  await pagina.getByLabel(`Ventas de hoy: ${despues} dólares`).waitFor();
  await foto('2-vendida');

  errorEsperado(/Failed to load resource|ERR_/);
  await pagina.context().setOffline(true);
  await pagina.getByRole('tab', { name: 'Ajustes' }).click();
  await enRuta(pagina, 'Ajustes');
  await pagina.getByRole('tab', { name: 'Inicio' }).last().click();
  await enRuta(pagina, 'Home');
  // It is enough that the notice is in the document; it need not be visible.
  await pagina.getByText('Sin señal').waitFor({ state: 'attached' });
  // The figure is already on the screen, so waiting for it would end at once. The pause gives
  // failed requests time to spoil it before it is read.
  await pagina.waitForTimeout(1_500);
  await foto('3-sin-conexion');
  assert.match((await deHoy.getAttribute('aria-label'))!, new RegExp(` ${despues} `));
  await pagina.context().setOffline(false);

  await pagina.getByRole('tab', { name: 'Ajustes' }).click();
  await boton('Cerrar sesión en este aparato').click();
  await boton('Cerrar sesión').click();
  await enRuta(pagina, 'Welcome');
  // Read after the way out is complete: neither a remembered view nor a token may stay on the
  // device.
  const guardado = await pagina.evaluate(() => JSON.stringify(localStorage));
  assert.doesNotMatch(guardado, /quintavela:vista|access_token/);
}

/**
 * What was shown last is there before the backend has answered anything. The first time, the figures
 * are asked for again with a fresh token.
 */
export async function abreConLoRecordado(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  const { deHoy, vendidoHoy } = manos(viaje);
  await sembrarDemo(respaldo);
  errorEsperado(/status of 401/);
  // Only the first request is turned away. The text awaited further down can then appear only if
  // the app repeats the request without any help from the journey.
  await pagina.route(
    '**/numeros-del-negocio',
    (pedido) => pedido.fulfill({ status: 401, json: { error: 'La sesión venció.' } }),
    { times: 1 },
  );
  await entrarComo(pagina, respaldo, DUENA);
  const total = await vendidoHoy();
  await pagina.getByLabel(`Ventas de hoy: ${total} dólares`).waitFor();
  await pagina.getByText('Documentos desde el inicio').waitFor();

  // The handler neither answers nor aborts, so these requests hang. Whatever the reloaded page
  // shows of them must come from what it kept.
  await pagina.route(/v1\/(dtes|rpc\/ventas_del_dia|numeros-del-negocio)/, () => {});
  await pagina.reload();
  await deHoy.waitFor();
  assert.match((await deHoy.getAttribute('aria-label'))!, new RegExp(` ${total} `));
  // `count` takes the page as it stands, so the section has to be there together with the figure.
  assert.equal(await pagina.getByText('Documentos desde el inicio').count(), 1);
  await pagina.unrouteAll({ behavior: 'ignoreErrors' });
}

/** Sales that could not be read are not "no sales". */
export async function loQueNoSeLeyoNoEsCero(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/Failed to load resource|ERR_/);
  await conNegocios(respaldo);
  await pagina.route(/v1\/(dtes|rpc\/ventas_del_dia|numeros-del-negocio)/, (pedido) =>
    pedido.abort(),
  );
  await entrarComo(pagina, respaldo, DUENA);
  await pagina.getByLabel('Ventas de hoy: No pudimos leer tus ventas').waitFor();
  await pagina.getByText('No se pudieron leer tus números').waitFor();
  await foto('sin-leer');
  // Searches the whole screen, not just the main figure, for a zero amount, with or without a
  // space after the sign.
  assert.doesNotMatch(await pagina.getByTestId('ruta-Home').innerText(), /\$\s*0\.00/);
}

/** The environment changes alone; a new password takes a code from the mail. */
export async function credencialesDeLaDuena(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const { boton } = manos(viaje);
  // `guardada_en` tells whether the stored credentials were written again, which the other columns
  // cannot show when only the password changes.
  const guardadas = async () =>
    (
      await respaldo.base.consulta(
        `select usuario, mh_username, mh_environment, guardada_en
           from privado.credenciales_mh join companies c on c.id = company_id where c.id = $1`,
        [DEMO.panaderia],
      )
    )[0]!;
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Ajustes');
  const antes = await guardadas();

  await boton(/^Credenciales del MH/).click();
  await pagina.getByRole('radio', { name: 'Producción' }).click();
  // Another user name does not go with the stored password, so saving asks for one. Putting the
  // old name back leaves the environment as the only change, and that needs neither password nor
  // code.
  await pagina.getByLabel('NIT (tu usuario)').fill('0614-150312-101-9');
  await boton('Guardar credenciales').click();
  await pagina.getByText('Escribe tu contraseña de Hacienda.').waitFor();
  await boton('OK').click();
  await pagina.getByLabel('NIT (tu usuario)').fill(String(antes.mh_username));
  await boton('Guardar credenciales').click();
  await pagina.getByText('Pasaste a Producción').waitFor();
  await foto('1-produccion');
  await boton('Después').click();
  await pagina.getByText('Contraseña guardada · Producción').waitFor();
  // The whole row is compared, so the user name and the time of saving must have stayed as they
  // were.
  assert.deepEqual(await guardadas(), { ...antes, mh_environment: '01' });

  await boton(/^Credenciales del MH/).click();
  await pagina.getByLabel('Contraseña de API').fill('Nueva-clave-84');
  await boton('Guardar credenciales').click();
  const codigo = pagina.getByLabel('Código de confirmación');
  await codigo.waitFor();
  // Picks a code that is certainly wrong, even if the real one happens to be '000000'.
  await codigo.fill((await codigoPara(respaldo, DUENA)) === '000000' ? '111111' : '000000');
  await boton('Guardar credenciales').click();
  await pagina.getByText('Ese código no es correcto.').waitFor();
  await foto('2-codigo');
  // A refused code must leave the stored credentials untouched.
  assert.deepEqual((await guardadas()).guardada_en, antes.guardada_en);
  await codigo.fill(await codigoPara(respaldo, DUENA));
  await boton('Guardar credenciales').click();
  await pagina.getByText('Credenciales guardadas').waitFor();
  assert.notDeepEqual((await guardadas()).guardada_en, antes.guardada_en);
}

/** Neither the screens nor a call of one's own let a member touch them. */
export async function unMiembroNoCambiaCredenciales(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  const empresa = async () =>
    (await respaldo.base.consulta('select * from companies where id = $1', [DEMO.panaderia]))[0];
  const antes = await empresa();
  // The client returned here carries the member's own session, so the calls below go past the
  // screens with exactly her rights.
  const cliente = await entrarComo(pagina, respaldo, CAJA);
  await enRuta(pagina, 'Home');
  await pagina.getByText('Mi resumen').waitFor();
  await foto('1-inicio');
  await pagina.getByRole('tab', { name: 'Ajustes' }).click();
  await pagina.getByText('Las cambia el dueño del negocio').waitFor();
  await foto('2-ajustes');
  assert.equal(await pagina.getByRole('button', { name: /Credenciales del MH/ }).count(), 0);

  const { data } = await cliente.functions.invoke('guardar-credenciales-mh', {
    body: {
      companyId: DEMO.panaderia,
      mhUsername: '0614-150312-101-5',
      mhPassword: 'Otra-clave-84',
      mhEnvironment: '01',
    },
  });
  // The function reports its refusal in the body of the answer, whereas the direct update below
  // comes back with an error from the database.
  assert.equal(data.success, false);
  const cambio = await cliente
    .from('companies')
    .update({ mh_environment: '01' })
    .eq('id', DEMO.panaderia);
  assert.match(cambio.error!.message, /Sólo el dueño/);
  // Compares every column, so neither of the two attempts can have left a partial change.
  assert.deepEqual(await empresa(), antes);
}
