import { strict as assert } from 'node:assert';
import { conNegocios, enRuta, entrarComo, sesionDe } from '../entrar';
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
  await pagina.getByText('Se cerró tu sesión').waitFor({ timeout: 8_000 });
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
