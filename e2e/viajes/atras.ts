import { strict as assert } from 'node:assert';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue } from '../manos';
import type { Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';

/** The browser's buttons know the screens that are open, and none that the app has left behind. */
export async function loDejadoAtrasNoVuelve({ pagina, respaldo, errorEsperado }: Viaje) {
  // The business has no document to show yet.
  errorEsperado(/status of 406/);
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  const rutas = () =>
    pagina
      .locator('[data-testid^="ruta-"]')
      .evaluateAll((todas) => todas.map((una) => una.getAttribute('data-testid')!.slice(5)));
  const quietas = async (...esperadas: string[]) => {
    await hastaQue(async () => String(await rutas()) === String(esperadas), `${esperadas}`);
    await pagina.waitForTimeout(300);
    assert.deepEqual(await rutas(), esperadas);
  };

  await irA(pagina, 'Clientes');
  await irA(pagina, 'ClienteForm');
  await pagina.goBack();
  await quietas('Home', 'Clientes');
  await pagina.goForward();
  await quietas('Home', 'Clientes');

  await irA(pagina, 'Cliente', { clientId: DEMO.cliente(2) });
  await irA(pagina, 'Catalogo');
  await irA(pagina, 'InvoiceSuccess', {});
  await pagina.getByRole('button', { name: 'Volver al inicio' }).click();
  await quietas('Home');
  await pagina.goForward();
  await quietas('Home');

  // An open sheet takes the button, as on a phone.
  await irA(pagina, 'Ajustes');
  await pagina.getByRole('button', { name: 'Cerrar sesión en este aparato' }).click();
  const pregunta = pagina.getByRole('dialog').getByText('En tus otros aparatos');
  await pregunta.waitFor();
  await pagina.goBack();
  await pregunta.waitFor({ state: 'detached' });
  await quietas('Home', 'Ajustes');

  await pagina.reload();
  await enRuta(pagina, 'Home');
  await pagina.goForward();
  await quietas('Home');
  await pagina.goBack();
  assert.match(pagina.url(), /pagina-vacia$/);
}
