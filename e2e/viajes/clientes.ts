/*
 * Follows clients from the first search to their removal, and checks the totals worked out from
 * their documents. The journeys sign in as the owner and reach the list through one helper, after
 * preparing the business they need: the demo one, one without clients or one with thousands. Rows
 * are inserted or read in the database where the screen alone cannot prove a figure or a stored
 * value. Locators are often tied to one route, because several screens can be in the page at once.
 */
import { strict as assert } from 'node:assert';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import { negocioGrande } from '../negocioGrande';
import type { Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';

async function abrirClientes({ pagina, respaldo }: Viaje) {
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'Clientes');
}

/** From a search that finds nobody to a new client, its correction and its removal. */
export async function unClienteDePrincipioAFin(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  await abrirClientes(viaje);
  const { boton } = manos(pagina);
  // Fields are looked up inside the form, while buttons are looked up in the whole page, where the
  // option lists open.
  const { campo } = manos(pagina.getByTestId('ruta-ClienteForm'));
  // The exact name matters: «San Salvador» is also the beginning of «San Salvador Centro», and a
  // loose match would find both.
  const elegir = async (lista: string, opcion: string) => {
    await boton(new RegExp(`^${lista}:`)).click();
    await pagina.getByRole('radio', { name: opcion, exact: true }).click();
    await boton('Seguir').click();
  };
  const fila = async () =>
    (await respaldo.base.consulta(`select * from public.clients where name like 'Farmacia%'`))[0];

  // The spaces around the search must not reach the button or the name that the form starts with.
  await pagina.getByLabel('Buscar por nombre, NIT o NRC').fill(' Farmacia Ñandú ');
  await boton('Agregar a «Farmacia Ñandú»').click();
  await enRuta(pagina, 'ClienteForm');
  assert.equal(await campo('Nombre o razón social').inputValue(), 'Farmacia Ñandú');
  // Ten digits of fourteen, hence the four that the message asks for.
  await campo('NIT').fill('0614100798');
  await boton('Guardar cliente').click();
  await pagina.getByText('El NIT tiene 14 dígitos; faltan 4.').waitFor();
  await campo('NIT').fill('06141007981031');
  // The dashes are put in while typing, in groups of 4, 6, 3 and 1.
  assert.equal(await campo('NIT').inputValue(), '0614-100798-103-1');
  await campo('Correo').fill('hola@nandu.test');
  await elegir('Departamento', 'San Salvador');
  await elegir('Municipio', 'San Salvador Centro');
  await elegir('Distrito', 'San Salvador');
  await boton('Guardar cliente').click();
  await pagina.getByText('Cliente guardado').waitFor();
  await foto('guardado');
  await enRuta(pagina, 'Cliente');
  const { department, municipality, distrito } = (await fila())!;
  // The table keeps the codes of the three places, not the names chosen on screen.
  assert.deepEqual([department, municipality, distrito], ['06', '23', '14']);

  await boton('Editar cliente').click();
  await enRuta(pagina, 'ClienteForm');
  await campo('Correo').fill('');
  // Another department makes the old municipality and district meaningless, so both must end up
  // null. The emptied mail is stored as null too, not as an empty string.
  await elegir('Departamento', 'Santa Ana');
  await boton('Guardar cliente').click();
  await enRuta(pagina, 'Cliente');
  await pagina.getByText('hola@nandu.test').waitFor({ state: 'detached' });
  assert.deepEqual(
    await fila().then((f) => [f!.email, f!.department, f!.municipality, f!.distrito]),
    [null, '02', null, null],
  );

  await boton('Editar cliente').click();
  await boton('Eliminar cliente').click();
  await pagina.getByText('¿Eliminar a Farmacia Ñandú?').waitFor();
  await pagina.waitForTimeout(300);
  await foto('eliminar');
  await boton('Eliminar').click();
  await enRuta(pagina, 'Clientes');
  // The list comes back with the earlier search still in place, now without a match.
  await pagina.getByText('No hay clientes con «Farmacia Ñandú»').waitFor();
  assert.equal(await fila(), undefined);
}

/** What a client has bought, and what the screens say when that cannot be read. */
export async function historialDeUnCliente(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  await sembrarDemo(respaldo);
  // Four documents, each a day older than the one before: two sales, a credit note and a cancelled
  // one. They are tied to the client by the NIT alone.
  await respaldo.base.consulta(
    `insert into public.dtes (company_id, document_type, status, control_number, client_nit, total,
       emission_date, emission_time)
     select $1, tipo, estado, 'DTE-' || tipo || '-M001P001-' || lpad(i::text, 15, '0'),
       '05112205101019', total, current_date - i, '10:30'
     from (values (1, '03', 'accepted', 1200.50), (2, '05', 'accepted', 200.25),
       (3, '01', 'cancelled', 999), (4, '03', 'accepted', 99.75)) as d (i, tipo, estado, total)`,
    [DEMO.panaderia],
  );
  await abrirClientes(viaje);
  const ceiba = pagina.getByRole('button', { name: /La Ceiba/ });
  // 1,200.50 − 200.25 + 99.75 = 1,100.00. The credit note subtracts, and the cancelled 999.00
  // counts neither in the total nor among the three documents.
  await ceiba.getByText('$1,100.00').waitFor();
  await ceiba.getByText('NRC 203311-8 · 3 documentos').waitFor();
  await foto('lista');
  await ceiba.click();
  const cliente = pagina.getByTestId('ruta-Cliente');
  await cliente.getByText('$1,100', { exact: true }).waitFor();
  // The average is taken over the two sales: 1,100.00 / 2. The credit note lowers the total
  // without being a purchase.
  await cliente.getByText('$550.00', { exact: true }).waitFor();
  await cliente.getByText('-$200.25').waitFor();
  await foto('cliente');
  // The 99.75 is the oldest of the four and stays out until the whole list is asked for. That list
  // does include the cancelled one.
  assert.equal(await cliente.getByText('$99.75').count(), 0);
  await cliente.getByText('Ver los 4').click();
  await cliente.getByText('$99.75').waitFor();

  errorEsperado(/Failed to load resource/);
  // Just the totals and the documents are cut; the clients themselves can still be read, so the
  // rows remain.
  await pagina.route(/resumen_de_clientes|documentos_del_cliente/, (pedido) => pedido.abort());
  await cliente.getByRole('button', { name: 'Volver' }).click();
  await pagina.getByText('Los totales vuelven al recargar').waitFor();
  // An old total must not stay on screen as if it were current.
  assert.equal(await pagina.getByTestId('ruta-Clientes').getByText('$1,100.00').count(), 0);
  await ceiba.click();
  await pagina.getByRole('button', { name: 'Editar cliente' }).click();
  await enRuta(pagina, 'ClienteForm');
  // The way through the form and back shows the client again while its documents still cannot be
  // read.
  await pagina.getByTestId('ruta-ClienteForm').getByRole('button', { name: 'Volver' }).click();
  await pagina.getByText('No pudimos cargar sus documentos').waitFor();
  await foto('sin-documentos');
  // Lifted before trying again, or the retry would fail in the same way.
  await pagina.unroute(/resumen_de_clientes|documentos_del_cliente/);
  await pagina.getByRole('button', { name: 'Reintentar' }).click();
  await cliente.getByText('$1,100', { exact: true }).waitFor();
}

/** A business that has nobody yet. */
export async function sinClientes(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  // Deleting after the seed leaves a complete business that merely has no clients.
  await respaldo.base.consulta('delete from public.clients');
  await abrirClientes(viaje);
  await pagina.getByText('Aún no tienes clientes').waitFor();
  await foto('vacio');
  await pagina.getByRole('button', { name: 'Agregar cliente' }).click();
  await enRuta(pagina, 'ClienteForm');
  await pagina.getByRole('button', { name: 'Guardar cliente' }).click();
  await pagina.getByText('Escribe el nombre del cliente').waitFor();
  await foto('formulario');
}

/** Two thousand clients with ten thousand documents: found while typing, only the near ones drawn. */
export async function dosMilClientes(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  await negocioGrande(respaldo);
  await abrirClientes(viaje);
  // The rows are recognised by the tax number in their name, within the list's own route.
  const filas = pagina.getByTestId('ruta-Clientes').getByRole('button', { name: /NRC|NIT/ });
  await pagina.getByText('7 documentos').first().waitFor();
  await foto('lista');
  assert.ok((await filas.count()) < 120);
  // Typed without capitals, accents or ñ, yet it has to find «Ángeles de la Montaña» and nothing
  // else.
  await pagina
    .getByLabel('Buscar por nombre, NIT o NRC')
    .pressSequentially('angeles de la montana 1999');
  await pagina.getByText('Farmacia Los Ángeles de la Montaña 1999').waitFor();
  assert.equal(await filas.count(), 1);
}
