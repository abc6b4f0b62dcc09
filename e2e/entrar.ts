import type { Page } from 'playwright-core';
import { entrarComo as sesionDe } from '@/backend/pruebas/clienteDePrueba';
import { sembrarNegocios } from '@/backend/seed/negocios';
import type { Respaldo } from './viaje';

export { sesionDe };

/** The people and businesses of the demo, without their sales. */
export const conNegocios = ({ base, ajustes }: Respaldo) =>
  base.transaccion((tx) => sembrarNegocios(tx, ajustes));

/** Opens the app with somebody already signed in, without the sign-in screens. */
export async function entrarComo(pagina: Page, respaldo: Respaldo, correo: string) {
  const cliente = await sesionDe(respaldo, correo);
  const { data } = await cliente.auth.getSession();
  // A page of the same host where the app does not run yet.
  const vacia = `${respaldo.url}/pagina-vacia`;
  const body = '<link rel="icon" href="data:,">';
  await pagina.route(vacia, (pedido) => pedido.fulfill({ contentType: 'text/html', body }));
  await pagina.goto(vacia);
  await pagina.evaluate(
    (sesion) => localStorage.setItem('quintavela.sesion', sesion),
    JSON.stringify(data.session),
  );
  await pagina.goto('/');
  return cliente;
}

/** Waits until a route's screen shows: its frame stands there before the screen's file has come. */
export const enRuta = (pagina: Page, ruta: string) =>
  pagina.getByTestId(`ruta-${ruta}`).locator('> *').first().waitFor({ state: 'visible' });

/** The team's tab, read whole: who is at work comes in above the rest, and would move it from under a press. */
export async function enElTablero(pagina: Page) {
  await enRuta(pagina, 'QuintavelaTesmo');
  const cargando = pagina.getByRole('progressbar', { name: 'Cargando' }).filter({ visible: true });
  await cargando.first().waitFor({ state: 'hidden' });
}
