import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { enRuta, entrarComo } from '../entrar';
import { irA, tocarUnAviso } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Viaje } from '../viaje';

const CAJA = 'caja@ejemplo.test';
const DESIGNADA = { donatario: true };
const LA_CEIBA = 'Restaurante La Ceiba';
const SEMITA = DEMO.producto(3);

interface Documento {
  id: string;
  status: string;
  seal: string | null;
  total: number;
  generation_code: string;
  is_contingency: boolean;
  // biome-ignore lint/suspicious/noExplicitAny: the authority's document, which the cases look into.
  dte_json: any;
}

/** The demo's bakery at the wizard's first step, and the hands to go through it. */
async function abrirAsistente(viaje: Viaje, capacidades = {}) {
  const { pagina, respaldo } = viaje;
  await sembrarDemo(respaldo);
  await respaldo.base.consulta(
    'update companies set fiscal_capabilities = fiscal_capabilities || $2 where id = $1',
    [DEMO.panaderia, capacidades],
  );
  await entrarComo(pagina, respaldo, CAJA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'InvoiceType');

  const sql = <F>(texto: string, ...valores: unknown[]) =>
    respaldo.base.consulta<F & object>(texto, valores);
  const { boton, campo } = manos(pagina);
  const antes = (await sql<Documento>('select id from dtes')).map(({ id }) => id);
  return {
    sql,
    boton,
    campo,
    /** On to the lines of a new document; without a client where the type needs none. */
    async empezar(tipo: TipoDte, cliente?: string, propio?: () => Promise<unknown>) {
      await boton(new RegExp(`^${tiposDte[tipo].nombres.corto}\\. `)).click();
      if (cliente) await boton(new RegExp(`^Usar a ${cliente}`)).click();
      await propio?.();
      await boton(/^Continuar a/).click();
      await enRuta(pagina, 'AddItems');
    },
    elegir: async (lista: string, opcion: string) => {
      await boton(new RegExp(`^${lista}.*:`)).click();
      await pagina.getByRole('radio', { name: opcion }).first().click();
    },
    async agregar(producto: string, cantidad?: string) {
      await boton(new RegExp(`^Agregar ${producto}`)).click();
      if (cantidad) await campo('Cantidad').fill(cantidad);
      await boton('Agregar item').click();
    },
    async escribir(descripcion: string, cantidad: string, precio: string) {
      await campo('Descripción').fill(descripcion);
      await campo('Cantidad').fill(cantidad);
      await pagina.getByPlaceholder('0.00').last().fill(precio);
      await boton('Agregar item').click();
    },
    /** Sends what the last step shows, and answers it as it was stored. */
    async enviar(nombre: string, total: string) {
      await pagina
        .getByTestId('ruta-ReviewInvoice')
        .getByText(total, { exact: true })
        .first()
        .waitFor();
      await boton(nombre).click();
      await enRuta(pagina, 'InvoiceSuccess');
      const [ultimo] = await sql<Documento>('select * from dtes order by created_at desc limit 1');
      assert.ok(ultimo?.seal);
      return ultimo;
    },
    documentos: () =>
      sql<Documento>('select * from dtes where id <> all($1) order by created_at', antes),
    pagos: (id: string) =>
      sql<{ amount: number; payment_method: string }>(
        'select amount::float, payment_method from payments where dte_id = $1',
        id,
      ),
    /** Pictures wait for what fades in. */
    async foto(nombre: string) {
      if (!process.env.CAPTURAS) return;
      await pagina.waitForTimeout(900);
      await viaje.foto(nombre);
    },
  };
}

/**
 * The business goes live while a phone shows an invoice as a test: its sender is asked first. A notice that
 * is tapped meanwhile asks before it takes the invoice away.
 */
export async function pasaAProduccionALaMitad(viaje: Viaje) {
  const { pagina } = viaje;
  const { boton, sql, foto, documentos, ...a } = await abrirAsistente(viaje);
  await a.empezar('01');
  await a.agregar('Semita alta');
  await tocarUnAviso(pagina);
  await pagina.getByText('Tu documento está a medias').waitFor();
  await foto('aviso');
  await boton('Seguir aquí').click();
  await boton(/^Revisar/).click();
  await enRuta(pagina, 'ReviewInvoice');
  await pagina.getByText('Se envía en ambiente de pruebas').waitFor();
  await sql(`update companies set mh_environment = '01' where id = $1`, DEMO.panaderia);
  await boton('Enviar a Hacienda').click();
  await pagina.getByText('Ahora es un documento real').waitFor();
  await foto('pregunta');
  assert.equal((await documentos()).length, 0);
  await boton('Ahora no').click();
  await pagina.getByText('Se envía a Hacienda').waitFor();

  await tocarUnAviso(pagina);
  await boton('Salir').click();
  await enRuta(pagina, 'Home');
  assert.equal(await pagina.getByText('Tu documento está a medias').count(), 0);
}

/** A cashier's sale, from the type to the seal; two quick presses send one document. */
export async function unaFacturaDelCatalogo(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, agregar, boton, documentos, pagos, sql, foto } = await abrirAsistente(viaje);
  await empezar('01');
  await foto('vacia');
  await agregar('Semita alta', '3');
  await agregar('Pan francés');
  await boton('Tarjeta').click();
  await foto('agregada');
  await boton(/^Revisar/).click();
  await foto('revisar');
  await boton('Enviar a Hacienda').dblclick();
  await enRuta(pagina, 'InvoiceSuccess');
  await foto('lista');

  const [factura, ...otras] = await documentos();
  assert.ok(factura?.seal);
  assert.deepEqual(otras, []);
  assert.equal(factura.total, 3.9);
  const { resumen, cuerpoDocumento, receptor } = factura.dte_json;
  assert.equal(receptor, null);
  assert.deepEqual(
    [resumen.totalPagar, resumen.totalIva, resumen.pagos[0].codigo, cuerpoDocumento.length],
    [3.9, 0.45, '02', 2],
  );
  await hastaQue(async () => (await pagos(factura.id)).length, 'its payment');
  assert.deepEqual(await pagos(factura.id), [{ amount: 3.9, payment_method: '02' }]);
  const [semita] = await sql<{ stock: number }>('select stock from products where id = $1', SEMITA);
  assert.equal(semita?.stock, 37);

  // Nothing leads back to the button that sent it.
  await pagina.goBack();
  await enRuta(pagina, 'Home');
  assert.equal(await pagina.getByRole('button', { name: 'Enviar a Hacienda' }).count(), 0);
}

/** The second tap of a double one presses nothing of what the first has brought under the finger. */
export async function dosToques(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, boton, campo, enviar, sql } = await abrirAsistente(viaje);
  await sql("update companies set sector = 'combustibles' where id = $1", DEMO.panaderia);
  await pagina.reload();
  await enRuta(pagina, 'Home');
  const tocarDosVeces = async (nombre: RegExp) => {
    await boton(nombre).click({ trial: true });
    const caja = await boton(nombre).boundingBox();
    await pagina.mouse.dblclick(caja!.x + caja!.width / 2, caja!.y + caja!.height / 2);
  };
  await irA(pagina, 'InvoiceType');
  await empezar('01');
  await pagina.getByRole('switch', { name: 'Modo Gasolinera' }).click();
  await campo('MONTO PAGADO').fill('20');
  await campo('GALONES').fill('5.123');
  // "Crédito" comes to lie where it stood.
  await tocarDosVeces(/^✓ Agregar/);
  await tocarDosVeces(/^Revisar/);
  const { dte_json } = await enviar('Enviar a Hacienda', '$20.00');
  assert.deepEqual([dte_json.resumen.condicionOperacion, dte_json.cuerpoDocumento.length], [1, 1]);
}

/** A large sale asks who buys, and leads there and back. */
export async function unaVentaGrande(viaje: Viaje) {
  const { empezar, escribir, boton, enviar, foto } = await abrirAsistente(viaje);
  await empezar('01');
  await escribir('Banquete', '1', '250');
  await boton(/^Revisar/).click();
  await boton('Completar datos').waitFor();
  await foto('falta');
  await boton(/^Agrega el nombre del cliente/).click();
  await boton(new RegExp(`^Usar a ${LA_CEIBA}`)).click();
  await boton(/^Continuar a/).click();
  await boton(/^Revisar/).click();
  const { dte_json } = await enviar('Enviar a Hacienda', '$250.00');
  assert.equal(dte_json.receptor.numDocumento, '05112205101019');
}

/** The authority refuses; what was wrong is put right, and the same document goes out. */
export async function rechazadaYCorregida(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const { empezar, agregar, boton, campo, documentos, pagos, foto } = await abrirAsistente(viaje);
  await insertar(respaldo.base, 'simulador.hacienda', {
    modo: 'rechaza',
    codigo_msg: '020',
    descripcion_msg: 'VALOR DEL CAMPO DESCRIPCIÓN NO PERMITIDO',
    veces: 1,
  });
  await empezar('01', LA_CEIBA);
  await agregar('Semita alta');
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await boton('OK').waitFor();
  await foto('rechazada');
  await boton('OK').click();

  await boton('Editar los productos').click();
  await boton('Editar Semita alta').click();
  await campo('Descripción').fill('Semita alta de piña');
  await boton('Guardar cambios').click();
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await enRuta(pagina, 'InvoiceSuccess');

  const enviados = await documentos();
  assert.deepEqual(
    enviados.map(({ status, total, dte_json }) => [
      status,
      total,
      dte_json.cuerpoDocumento[0].descripcion,
    ]),
    [['accepted', 1.25, 'Semita alta de piña']],
  );
  await hastaQue(async () => (await pagos(enviados[0]!.id)).length === 1, 'its one payment');
}

/** The authority does not answer: the customer leaves with a valid document all the same. */
export async function haciendaNoContesta(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const { empezar, agregar, boton, documentos, pagos } = await abrirAsistente(viaje);
  await insertar(respaldo.base, 'simulador.hacienda', { modo: 'sin_respuesta' });
  await empezar('01');
  await agregar('Semita alta');
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await enRuta(pagina, 'InvoiceSuccess');
  const [factura] = await documentos();
  assert.deepEqual([factura?.is_contingency, factura?.seal, factura?.total], [true, null, 1.25]);
  await hastaQue(async () => (await pagos(factura!.id)).length === 1, 'its one payment');
}

/** Sold to a company, then partly credited and charged anew: the price holds its VAT first, and then has it added. */
export async function creditoFiscalYSusNotas(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, agregar, escribir, boton, enviar, foto } = await abrirAsistente(viaje);
  await empezar('03', LA_CEIBA);
  await agregar('Pastel de tres leches', '2');
  await foto('credito');
  await boton(/^Revisar/).click();
  const credito = await enviar('Enviar a Hacienda', '$37.00');
  const { totalGravada, tributos, totalPagar } = credito.dte_json.resumen;
  assert.deepEqual([totalGravada, tributos[0].valor, totalPagar], [32.74, 4.26, 37]);

  await boton('Crear otra factura').click();
  const sobreElCredito = () => pagina.getByRole('checkbox', { name: /La Ceiba/ }).click();
  // The document that it is about says all of its receptor.
  await empezar('05', undefined, sobreElCredito);
  await pagina.getByText('Corrigiendo CCF').waitFor();
  await agregar('Pastel de tres leches');
  await pagina.getByRole('switch', { name: 'IVA Retenido 1%' }).click();
  await foto('nota');
  await boton(/^Revisar/).click();
  await pagina.getByText('Si devuelves efectivo').waitFor();
  await foto('revisar-nota');
  const nota = await enviar('Emitir nota de crédito', '$18.34');
  const { montoTotalOperacion, ivaRete } = nota.dte_json.resumen;
  assert.deepEqual([montoTotalOperacion, ivaRete, nota.total], [18.5, 0.16, 18.34]);
  assert.equal(nota.dte_json.documentoRelacionado[0].numeroDocumento, credito.generation_code);

  await boton('Crear otra factura').click();
  await empezar('06', LA_CEIBA, sobreElCredito);
  await escribir('Intereses por mora', '1', '10');
  await boton(/^Revisar/).click();
  await enviar('Emitir nota de débito', '$11.30');
}

/** The other types with priced lines, each with what only it has, up to its seal. */
export async function losDemasTipos(viaje: Viaje) {
  const { pagina } = viaje;
  const manos = await abrirAsistente(viaje, DESIGNADA);
  const { empezar, agregar, escribir, boton, campo, elegir, enviar, foto } = manos;
  const sigue = async (nombre: string) => {
    await boton(/^Revisar/).click();
    await foto(nombre);
  };
  const otra = () => boton('Crear otra factura').click();

  await empezar('04', LA_CEIBA);
  await agregar('Semita alta', '10');
  await sigue('remision');
  await enviar('Emitir nota de remisión', '$12.54');

  await otra();
  await empezar('11', LA_CEIBA, async () => {
    await elegir('País del comprador', 'GUATEMALA');
    await campo('Flete ($)').fill('50');
  });
  await agregar('Pastel de tres leches', '2');
  await sigue('exportacion');
  const exportada = await enviar('Emitir factura de exportación', '$82.74');
  assert.equal(exportada.dte_json.resumen.flete, 50);

  await otra();
  await empezar('14', 'Carmen Flores', async () => {
    await elegir('Departamento', 'La Libertad');
    await elegir('Municipio', 'La Libertad Sur');
    await elegir('Distrito', 'Santa Tecla');
    await campo('Dirección del vendedor (obligatorio)').fill('Calle 5');
  });
  await escribir('Limpieza del local', '2', '50');
  await pagina.getByRole('switch', { name: 'Retención de Renta' }).click();
  await pagina.getByRole('radio', { name: /^5%/ }).click();
  await sigue('compra');
  await pagina.getByText('Retención de Renta 5%:').waitFor();
  const compra = await enviar('Crear comprobante de compra', '$95.00');
  assert.equal(compra.dte_json.resumen.reteRenta, 5);

  await otra();
  await empezar('15', LA_CEIBA);
  await elegir('Tipo de donación', 'Bienes');
  await escribir('Horno usado', '1', '1,250.00');
  await sigue('donacion');
  await enviar('Registrar donación', '$1,250.00');
}

/** Without a certificate there is no document yet, but nothing is lost. */
export async function sinCertificado(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, agregar, boton, documentos, sql, foto } = await abrirAsistente(viaje);
  await sql('update certificates set is_active = false');
  await empezar('01');
  await agregar('Semita alta');
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await foto('alerta');
  await boton('Guardar como Borrador').click();
  await enRuta(pagina, 'InvoiceSuccess');
  await foto('guardada');
  const [borrador] = await documentos();
  assert.deepEqual([borrador?.status, borrador?.total], ['draft', 1.25]);
}

/** A sale that is already paid sends its document by itself, once. */
export async function unaVentaYaCobrada(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, agregar, documentos } = await abrirAsistente(viaje);
  await empezar('01');
  await agregar('Semita alta');
  await irA(pagina, 'ReviewInvoice', { autoEmitir: true });
  await enRuta(pagina, 'InvoiceSuccess');
  assert.equal((await documentos()).length, 1);
}

/** A note takes its whole receptor from its document, lets go of it for another NIT, and stays within it. */
export async function unaNotaNoCambiaDeCliente(viaje: Viaje) {
  const { pagina } = viaje;
  const { boton, campo, escribir, enviar, sql, foto } = await abrirAsistente(viaje);
  const { texto } = manos(pagina);
  await sembrarDocumentos(viaje.respaldo);
  const creditos = await sql<{ control_number: string; client_nit: string; total: number }>(
    `select control_number, client_nit, total::float from dtes d
      where document_type = '03' and status = 'accepted' and not exists (
        select from dtes n where n.dte_json -> 'documentoRelacionado' -> 0 ->> 'numeroDocumento' = d.generation_code)
      order by total`,
  );
  const mismos = (nit: string) => creditos.filter(({ client_nit }) => client_nit === nit);
  const [chico, grande] = creditos.map((uno) => mismos(uno.client_nit)).find(([, dos]) => dos)!;
  const ajeno = creditos.find(({ client_nit }) => client_nit !== chico!.client_nit)!;
  await sql('update dtes set client_email = null where client_nit = $1', chico!.client_nit);
  await sql(
    `update dtes set client_email = 'otro@ejemplo.test' where client_nit = $1`,
    ajeno.client_nit,
  );
  const tocar = (numero: string) => pagina.getByRole('checkbox', { name: numero }).click();

  await boton(/^Nota de crédito\. /).click();
  await tocar(ajeno.control_number);
  assert.equal(await campo(/^Email/).inputValue(), 'otro@ejemplo.test');
  await tocar(ajeno.control_number);
  await tocar(chico!.control_number);
  assert.equal(await campo(/^Email/).inputValue(), '');
  await tocar('DTE-07');
  await texto(/es de otro cliente|no puede referenciar a la vez/).waitFor();

  await campo(/^NIT del receptor/).fill(ajeno.client_nit);
  await boton(/^Continuar a/).click();
  await texto(/son de otro NIT y se quitaron de la nota/).waitFor();
  await foto('otro-nit');
  await boton('Entendido').click();
  await tocar(chico!.control_number);
  await tocar(grande!.control_number);
  await foto('dos');
  await boton(/^Continuar a/).click();
  await escribir('Devolución', '1', chico!.total.toFixed(2));
  await boton(/^Revisar/).click();
  await boton('Emitir nota de crédito').click();
  await texto(/se aplican al primer documento/).waitFor();
  await foto('excede');
  await boton('Editar items').click();
  await boton('Editar Devolución').click();
  await campo('Precio unit.').fill('1');
  await boton('Guardar cambios').click();
  await boton(/^Revisar/).click();
  const nota = await enviar('Emitir nota de crédito', '$1.13');
  assert.equal(nota.dte_json.receptor.correo, null);
}

/** What is typed is read as typed, told at its field when it won't do, and not lost to a reload. */
export async function loEscritoSeLeeBien(viaje: Viaje) {
  const { pagina } = viaje;
  const { empezar, boton, campo, enviar, foto } = await abrirAsistente(viaje);
  const { texto } = manos(pagina);
  const preguntaAlRecargar = () =>
    pagina.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })));
  await boton(/^Factura\. /).click();
  await enRuta(pagina, 'ClientInfo');
  assert.equal(await preguntaAlRecargar(), false);
  await boton('Volver').click();
  await enRuta(pagina, 'InvoiceType');

  await empezar('01');
  await texto('Faltan la descripción, la cantidad y el precio.').waitFor();
  await campo('Descripción').fill('Queso por libra');
  await campo('Precio unit.').fill('380');
  await campo('Cantidad').fill('1 1/2');
  await texto('Escribe un número, como 2 o 1.5').waitFor();
  await texto('Falta la cantidad.').waitFor();
  await foto('cantidad');
  await campo('Cantidad').fill('0.123456789');
  await boton('Agregar item').click();
  await texto('La cantidad admite hasta 8 decimales').waitFor();
  await campo('Cantidad').fill('0,500');
  await boton('Agregar item').click();
  await campo('Observaciones (opcional)').fill('x'.repeat(3001));
  await texto('Hacienda admite hasta 3000 caracteres: sobran 1.').waitFor();
  await campo('Observaciones (opcional)').fill('');
  assert.equal(await preguntaAlRecargar(), true);
  await boton(/^Revisar/).click();
  const factura = await enviar('Enviar a Hacienda', '$190.00');
  assert.equal(factura.dte_json.receptor, null);
  assert.equal(await preguntaAlRecargar(), false);
}
