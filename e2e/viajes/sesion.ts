import { strict as assert } from 'node:assert';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta, entrarComo, sesionDe } from '../entrar';
import { irA } from '../irA';
import { alMostrador } from '../mostrador';
import { enElInstante } from '../reloj';
import type { Viaje } from '../viaje';

const LUIS = 'encargado@ejemplo.test';
const ANA = 'caja@ejemplo.test';

const guardado = (viaje: Viaje) =>
  viaje.pagina.evaluate(() => Object.entries(localStorage).join('\n'));

/** A reload finds the session, and the address bar tells nothing of the person. */
export async function alRecargarSigueAdentro({ pagina, respaldo, foto }: Viaje) {
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, LUIS);
  await foto('marca');
  await enRuta(pagina, 'Home');
  await pagina.reload();
  await enRuta(pagina, 'Home');
  assert.equal(new URL(pagina.url()).pathname, '/');
}

/** Closed from another device, it ends here within seconds, with one alert, and for good. */
export async function cerradaDesdeOtroAparato(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  const aqui = await entrarComo(pagina, respaldo, LUIS);
  await enRuta(pagina, 'Home');
  const otra = await sesionDe(respaldo, LUIS);
  await otra.auth.signOut({ scope: 'others' });
  await pagina.getByText('Se cerró tu sesión').waitFor();
  await foto('aviso');
  await pagina.getByRole('button', { name: 'OK' }).click();
  await enRuta(pagina, 'Welcome');
  assert.equal(await pagina.getByText('Se cerró tu sesión').count(), 0);
  assert.doesNotMatch(await guardado(viaje), /encargado@ejemplo|access_token/);
  const { error } = await aqui.from('companies').select('id');
  assert.equal(error?.code, 'sesion_cerrada');
}

/** Without a connection at start the panel shows, and the app goes on by itself when it returns. */
export async function sinConexionAlAbrir({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/Failed to load resource|ERR_/);
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, LUIS);
  await enRuta(pagina, 'Home');
  const backend = /\/(auth|rest|functions)\/v1\//;
  await pagina.route(backend, (pedido) => pedido.abort('internetdisconnected'));
  await pagina.reload();
  await pagina.getByText('No pudimos conectar').waitFor();
  await foto('panel');
  // Only the backend is to be missing: the app's own files have come by now.
  await pagina.waitForLoadState('networkidle');
  await pagina.context().setOffline(true);
  await pagina.waitForTimeout(300);
  await pagina.unroute(backend);
  await pagina.context().setOffline(false);
  await enRuta(pagina, 'Home');
}

/** The next person on the same browser finds nothing of the one before. */
export async function otraPersonaEmpiezaVacia(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  const luis = await entrarComo(pagina, respaldo, LUIS);
  await enRuta(pagina, 'Home');
  await luis.auth.signOut({ scope: 'local' });
  await pagina.getByText('Se cerró tu sesión').waitFor();
  await entrarComo(pagina, respaldo, ANA);
  await enRuta(pagina, 'Home');
  assert.doesNotMatch(await pagina.locator('body').innerText(), /Luis Encargado/);
  assert.doesNotMatch(await guardado(viaje), /encargado@ejemplo|Luis Encargado/);
}

/** Somebody else signs in in another tab: the first one goes on as that person, with nothing of the other. */
export async function dosPersonasEnDosPestanas({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/status of 403/);
  await conNegocios(respaldo);
  const otra = await pagina.context().newPage();
  await otra.goto('/');
  await otra.getByRole('button', { name: 'Iniciar sesión' }).click();
  await entrarComo(pagina, respaldo, LUIS);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Ajustes');
  await pagina.getByText(LUIS).waitFor();
  await otra.getByLabel('Correo electrónico').fill(ANA);
  await otra.keyboard.press('Enter');
  await enRuta(otra, 'OTPVerify');
  const codigo = await codigoPara(respaldo, ANA);
  await otra.keyboard.type(
    codigo.replace(/^./, (cifra) => String((+cifra + 1) % 10)),
    { delay: 20 },
  );
  await otra.getByText('Ese código no es válido o ya venció.').waitFor();
  // A wrong code ends nobody's session; what was asked of the first person goes with them.
  await pagina.getByRole('button', { name: /link de cobro/i }).click();
  await pagina.getByRole('alertdialog').waitFor();
  await otra.keyboard.type(codigo, { delay: 20 });
  await enRuta(otra, 'Home');
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Ajustes');
  await pagina.getByText(ANA).waitFor();
  assert.equal(await pagina.getByRole('alertdialog').count(), 0);
  await foto('laOtra');
  assert.doesNotMatch(await pagina.locator('body').innerText(), /encargado@ejemplo|Luis Encargado/);
}

/** Who is let go is told so, with the app open and at its next start, and is not asked to register. */
export async function deBajaConLaAppAbierta({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  const activa = (si: boolean) =>
    respaldo.base.consulta('update company_users set is_active = $2 where user_id = $1', [
      DEMO.caja,
      si,
    ]);
  const deBaja = async () => {
    await pagina.getByText('Ya no tienes acceso a este negocio').waitFor();
    await pagina.getByRole('button', { name: 'OK' }).click();
    await enRuta(pagina, 'Welcome');
  };
  await entrarComo(pagina, respaldo, ANA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Explorar');
  await activa(false);
  await pagina.getByRole('button', { name: 'Volver' }).last().click();
  await pagina.getByText('Ya no tienes acceso a este negocio').waitFor();
  await foto('aviso');
  await deBaja();

  await activa(true);
  await entrarComo(pagina, respaldo, ANA);
  await enRuta(pagina, 'Home');
  await activa(false);
  await pagina.reload();
  await deBaja();
}

/** On the day that was asked for, an open app says that the account is gone, and suspects nobody. */
export async function cuentaEliminadaConLaAppAbierta({ pagina, respaldo, errorEsperado }: Viaje) {
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  await respaldo.base.consulta('select privado.borrar_cuenta($1)', [DEMO.duena]);
  // The app may have heard of it already, and left.
  for (const ruta of ['Ajustes', 'Sesiones'] as const)
    await irA(pagina, ruta).catch(() => undefined);
  await pagina.getByText('Tu cuenta se eliminó').waitFor();
}

/** On a device whose clock is slow, an hour after signing in: the shop sells on. */
export async function conElRelojAtrasado(viaje: Viaje) {
  viaje.errorEsperado(/status of 401/);
  const { boton, texto } = await alMostrador(viaje, 'VentaRapida', {
    antes: `update companies set fiscal_profile = 'solo_dte'`,
  });
  // Only the backend's clock moves on: its hour is over when the device still counts minutes.
  await enElInstante([], Date.now() + 65 * 60_000, async () => {
    for (const tecla of '2000') await boton(tecla).click();
    await boton('Cobrar $20.00').click();
    await boton('Cobrar en efectivo').click();
    await boton('Consumidor final — seguir sin correo').click();
    await texto('Sellada por Hacienda').waitFor();
    await viaje.foto('sellada');
  });
}
