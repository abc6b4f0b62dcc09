/*
 * Works through the product catalogue as a shop would: creating, editing and deleting a product,
 * two people changing the same one, removing a category and searching a very long list. The
 * journeys seed the demo business, open the catalogue through a shared helper and act on the page.
 * Where the stored result matters, they read the product's row by name and compare it with what
 * the cards show.
 */
import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import { negocioGrande } from '../negocioGrande';
import type { Respaldo, Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const CAJA = 'caja@ejemplo.test';

/**
 * Returns the client of whoever signed in, so that a journey can also call the backend as that
 * person.
 */
async function abrirCatalogo(pagina: Page, respaldo: Respaldo, correo = DUENA) {
  const cliente = await entrarComo(pagina, respaldo, correo);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Catalogo');
  return cliente;
}

/**
 * The ! is there for the compiler alone: a name without a row gives undefined, and the test fails
 * at the first column it reads.
 */
const producto = async ({ base }: Respaldo, nombre: string) =>
  (await base.consulta('select * from public.products where name = $1', [nombre]))[0]!;

/** A new product with its photo, price, discount and a new category; then its removal. */
export async function unProductoDePrincipioAFin({ pagina, respaldo, foto }: Viaje) {
  await sembrarDemo(respaldo);
  await abrirCatalogo(pagina, respaldo);
  const { boton, campo } = manos(pagina);

  await boton('Nuevo producto').click();
  await boton('Guardar').click();
  await pagina.getByText('Nombre requerido').waitFor();
  await boton('OK').click();
  await campo('Nombre').fill('Torta de elote');
  await campo('Precio con IVA').pressSequentially('1250');
  // In the middle, the second digit follows the first although a comma has come in.
  for (const tecla of ['ArrowLeft', 'ArrowLeft', '7', '8']) await pagina.keyboard.press(tecla);
  // 1250 is shown as 1,250 and two steps left put the cursor before the 50. Typing 7 gives 12,750
  // and 8 gives 127,850; a cursor thrown off by the moving comma would put the 8 somewhere else.
  assert.equal(await campo('Precio con IVA').inputValue(), '127,850');
  await campo('Precio con IVA').fill('1.00');
  await boton('Usar $0.99').click();

  await boton('Cambiar imagen').click();
  // Listening starts before the click, since the file chooser may open before a later wait could
  // notice it.
  const eligiendo = pagina.waitForEvent('filechooser');
  await boton('Galería').click();
  await (await eligiendo).setFiles('assets/icono.png');

  await pagina.getByRole('switch', { name: 'Descuento automático' }).click();
  await campo('Porcentaje').fill('10');
  await boton('+12').click();
  await boton(/^Categoría/).click();
  await campo('Nueva categoría').fill('Antojos');
  await boton('Agregar').click();
  // The new category has to be in the list, still empty, and already chosen for this product.
  await pagina
    .getByRole('radio', { name: 'Antojos. Vacía' })
    .and(pagina.locator('[aria-checked=true]'))
    .waitFor();
  await foto('categorias');
  await boton('Listo').click();
  await foto('editor');
  await boton('Guardar').click();

  // 0.99 less 10 % is 0.891, shown as $0.89. The row keeps the full 0.99, as the check below
  // expects.
  const tarjeta = boton('Torta de elote, $0.89');
  await tarjeta.waitFor();
  const guardado = await producto(respaldo, 'Torta de elote');
  assert.match(String(guardado.image_url), /product-images\/[^/]+\/\d+\.png$/);
  // Fetching the address proves that the photo was really uploaded and is served as a PNG, not
  // just that a link was stored.
  assert.equal((await fetch(String(guardado.image_url))).headers.get('content-type'), 'image/png');
  assert.deepEqual([Number(guardado.price), guardado.stock], [0.99, 12]);
  await foto('catalogo');

  await tarjeta.click();
  // Saving without touching anything must simply close the editor. Its button has to be gone
  // before the card is pressed again.
  await boton('Guardar').click();
  await boton('Guardar').waitFor({ state: 'detached' });
  await tarjeta.click();
  await boton('Eliminar producto').click();
  await boton('Eliminar').click();
  await tarjeta.waitFor({ state: 'detached' });
}

/** Nobody undoes what another till or another person did to a product that was open. */
export async function dosPersonasElMismoProducto(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  await sembrarDemo(respaldo);
  const { pagina: otra } = await viaje.otroNavegador();
  const abrir = async (quien: Page, correo: string) => {
    const cliente = await abrirCatalogo(quien, respaldo, correo);
    await quien.getByRole('button', { name: /^Quesadilla/ }).click();
    return cliente;
  };
  // Both open the product before either saves, so the owner's form goes on holding the old price
  // and stock.
  await abrir(pagina, DUENA);
  const caja = await abrir(otra, CAJA);

  await otra.getByLabel('Precio con IVA').fill('1.90');
  await otra.getByRole('button', { name: 'Guardar' }).click();
  await otra.getByRole('button', { name: 'Quesadilla, $1.90' }).waitFor();
  // Four units leave the stock as in a sale, without passing through any open form.
  await caja.rpc('decrement_stock', { p_product_id: DEMO.producto(7), p_quantity: 4 });
  await pagina.getByLabel('Nombre', { exact: true }).fill('Quesadilla grande');
  await pagina.getByRole('button', { name: 'Guardar' }).click();
  await pagina.getByRole('button', { name: 'Quesadilla grande, $1.90' }).waitFor();
  const { price, stock } = await producto(respaldo, 'Quesadilla grande');
  // The name is the owner's, the price is the other person's and the stock is what the sale left.
  // Writing the owner's whole form back would have undone the last two.
  assert.deepEqual([Number(price), stock], [1.9, 26]);
}

/** A category that is taken away leaves its products, and the filter that named it. */
export async function quitarUnaCategoria({ pagina, respaldo }: Viaje) {
  await sembrarDemo(respaldo);
  await abrirCatalogo(pagina, respaldo);
  const { boton } = manos(pagina);
  await boton('Bebidas, 3').click();
  // The product is open while its category is removed, so its form still has to let go of the old
  // id before saving.
  await boton(/^Horchata/).click();
  await boton(/^Categoría/).click();
  await boton('Quitar Bebidas').click();
  await pagina.getByText('3 productos quedan sin categoría. No se borra lo que vendes.').waitFor();
  await boton('Quitar').click();
  await boton('Quitar Bebidas').waitFor({ state: 'detached' });
  await boton('Listo').click();
  await boton('Guardar').click();
  // Pan francés is not one of the drinks: seeing it means that the filter went away together with
  // its category.
  await boton(/^Pan francés/).waitFor();
  assert.equal((await producto(respaldo, 'Horchata')).category_id, null);
}

/** Two thousand products: found while typing, only the near ones drawn. */
export async function dosMilProductos({ pagina, respaldo, foto }: Viaje) {
  await sembrarDemo(respaldo);
  await negocioGrande(respaldo);
  await abrirCatalogo(pagina, respaldo);
  // The cards are told apart from the other buttons by the price in their name.
  const tarjetas = pagina.getByRole('button', { name: /\$/ });
  await tarjetas.first().waitFor();
  await foto('lista');
  // Far fewer than the two thousand that exist, because the list draws just what is near the
  // visible part.
  assert.ok((await tarjetas.count()) < 80);
  // The code is typed in small letters, key by key, and has to leave a single card.
  await pagina.getByLabel('Buscar productos').pressSequentially('sku-1999');
  await pagina.getByRole('button', { name: /^Jugo de naranja recién exprimido 1999/ }).waitFor();
  assert.equal(await tarjetas.count(), 1);
}
