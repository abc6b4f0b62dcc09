import { strict as assert } from 'node:assert';
import { mostrarCodigo } from '../camara';
import { enRuta } from '../entrar';
import { hastaQue } from '../manos';
import { alMostrador } from '../mostrador';
import type { Viaje } from '../viaje';

const LECHE = '7411000310014';
const UPC_A = '036000291452';

/** A scanned code lands on the ticket that was begun; an unknown one is created, and the ticket waits. */
export async function unCodigoEnElTicket(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const deFuera: string[] = [];
  pagina.on('request', (pedido) => {
    if (/^http/.test(pedido.url()) && !pedido.url().startsWith(respaldo.url))
      deFuera.push(pedido.url());
  });
  const m = await alMostrador(viaje, 'PuntoDeVenta', {
    antes: `update products set sku = '${UPC_A}' where name = 'Horchata'`,
  });
  const { boton, campo, texto } = m;
  await boton('Semita alta, $1.25').click();
  mostrarCodigo(`0${UPC_A}`);
  await boton('Escanear').click();
  await texto('FC · 2 artículos').waitFor();

  mostrarCodigo(LECHE);
  await boton('Escanear').click();
  await texto('Producto no encontrado').waitFor();
  await foto('desconocido');
  await boton('Crear producto').click();
  assert.equal(await campo('SKU / código').inputValue(), LECHE);
  await pagina.keyboard.press('Escape');
  await boton('Volver').click();

  await boton('Cobrar').click();
  await boton(/^Consumidor final/).click();
  await boton('Cobrado en efectivo').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await m.unaSolaVenta(2.25, [['01', 2.25]]);
  await boton('Volver al inicio').click();
  await m.inicioSuma(2.25);
  assert.deepEqual(deFuera, []);
}

/** A code of the shared database fills in a new product, and is known from then on. */
export async function unProductoDesdeSuCodigo(viaje: Viaje) {
  const { foto } = viaje;
  const { boton, texto, sql } = await alMostrador(viaje, 'Catalogo');
  mostrarCodigo(LECHE);
  await boton('Escanear código de barras').click();
  await texto('Del Valle · Leche entera 1 L').waitFor();
  await foto('hallazgo');
  await boton('Usar datos').click();
  await foto('editor');
  await boton('Guardar').click();
  const creado = async () =>
    (await sql('select name, price::float from products where sku = $1', LECHE))[0];
  assert.deepEqual(await hastaQue(creado), { name: 'Leche entera 1 L', price: 1.65 });

  await boton('Escanear código de barras').click();
  await texto('"Leche entera 1 L" ya está en tu catálogo.').waitFor();
  await boton('Ver producto').click();
  await boton('Eliminar producto').waitFor();
}
