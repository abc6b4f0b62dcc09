import { strict as assert } from 'node:assert';
import { enRuta } from '../entrar';
import { hastaQue } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

const SIN_CORREO = 'Consumidor final — seguir sin correo';
const PEDIDOS = /\/(rest|functions)\/v1\//;

/** Two customers pay cash without a connection, the app is closed, and the line comes back. */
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
  await pagarEnEfectivo('Horchata, $1.00');
  await pagina.unroute(PEDIDOS);

  await pagina.goto('/');
  await boton(/^Cobraste \$2\.25 y faltan 2 facturas/).click();
  await foto('inicio');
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
