/*
 * Drives the help and explore screens in a real browser and checks what they show and send. Both
 * journeys start from one shared step that signs in as the owner, goes from Home to the wanted
 * route and hands back the locators. The help journey sends the same form twice, first with the
 * request cut and then with it let through, and ends by reading the stored message from the
 * database.
 */
import { strict as assert } from 'node:assert';
import { CATEGORIAS } from '@/screens/home/explorar/funciones';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Viaje } from '../viaje';

async function abrir({ pagina, respaldo }: Viaje, ruta: 'Soporte' | 'Explorar') {
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  await irA(pagina, ruta);
  return manos(pagina);
}

/** A search finds an answer; a question reaches support, or the mail app while the backend is down. */
export async function pedirAyuda(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/Failed to load resource/);
  const { boton, campo, texto } = await abrir(viaje, 'Soporte');
  await texto('Tu cuenta está lista para facturar').waitFor();
  await foto('soporte');
  await boton('Certificado digital, 3 preguntas').click();
  await campo('Buscar ayuda').fill('anul ');
  await boton('¿Cómo anulo una factura?').click();
  await texto(/^Ábrela en «Mis facturas»/).waitFor();
  await foto('busqueda');
  // The answer quotes «marciano» without the spaces typed around it, so the search has to trim
  // before it shows the term.
  await campo('Buscar ayuda').fill(' marciano ');
  await texto(/^No encontramos nada con «marciano»/).waitFor();
  await boton('Borrar la búsqueda').click();
  await boton('¿Cómo subo mi certificado?').waitFor();

  await campo('Tu correo').fill('marta@ejemplo.test');
  await campo('Cuéntanos qué pasó').fill(' No me sale el PDF & ya. ');
  await pagina.route('**/support-request', (pedido) => pedido.abort());
  // The stub keeps the address and returns an object, as a window that opened would; null is what
  // a blocked popup gives.
  await pagina.evaluate('window.open = (direccion) => ((window.abierto = direccion), {})');
  await boton('Enviar solicitud').click();
  // The variable stays undefined until the app opens the mail link, hence the wait. In a mailto
  // address the pathname is the recipient.
  const carta = new URL(await hastaQue(() => pagina.evaluate<string>('window.abierto')));
  assert.equal(carta.pathname, respaldo.ajustes.correoDeSoporte);
  assert.match(carta.searchParams.get('subject')!, /^Soporte Quintavela — Panadería Ejemplo/);
  // A bare & would end the body parameter there, so finding the words after it proves that the
  // text was encoded.
  assert.match(
    carta.searchParams.get('body')!,
    /^ No me sale el PDF & ya\. \n\n—\nVersión de la app: ./,
  );
  await foto('formulario');

  // The fields are not filled again: the failed sending must have left the text in place.
  await pagina.unroute('**/support-request');
  await boton('Enviar solicitud').click();
  await texto('¡Mensaje recibido!').waitFor();
  // One row, although the button was pressed twice, since the aborted request never got through.
  // The stored message has lost the outer spaces that the mail kept.
  assert.deepEqual(
    await respaldo.base.consulta(
      `select split_part(texto, E'\\n', 1) as mensaje, datos ->> 'responderA' as de
         from privado.buzon where para = $1`,
      [respaldo.ajustes.correoDeSoporte],
    ),
    [{ mensaje: 'No me sale el PDF & ya.', de: 'marta@ejemplo.test' }],
  );
  await boton('Enviar otro mensaje').click();
  assert.equal(await campo('Cuéntanos qué pasó').inputValue(), '');
}

/** Each screen that a card names opens from it. */
export async function explorarTodo(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const { boton } = await abrir(viaje, 'Explorar');
  await foto('explorar');
  const vistas = new Set<string>();
  for (const { label, tarjetas } of CATEGORIAS) {
    await boton(new RegExp(`^${label},? ?${tarjetas.length}$`)).click();
    for (const { description, ruta } of tarjetas) {
      // Several cards may lead to the same route; it is visited once.
      if (vistas.has(ruta)) continue;
      vistas.add(ruta);
      await pagina.getByText(description).click();
      await enRuta(pagina, ruta);
      await pagina.goBack();
      await enRuta(pagina, 'Explorar');
    }
    if (label === 'Tesmo') await foto('tarjetas');
  }
}
