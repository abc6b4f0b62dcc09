import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { documentoFirmado, type PorFirmar } from '@/backend/pruebas/documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { insertar } from '@/backend/seed/crear';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Respaldo, Viaje } from '../viaje';

type Parametros = Parameters<typeof irA<'InvoiceSuccess'>>[2];

const filaDe = async ({ base }: Respaldo, id: string) =>
  (await base.consulta('select * from public.dtes where id = $1', [id]))[0]!;

const cartasPara = async ({ url }: Respaldo, para: string) =>
  (await fetch(`${url}/simulador/buzon?para=${para}`)).json();

async function sellado(negocio: NegocioQueEmite, pedido?: PorFirmar): Promise<string> {
  const { id } = await documentoFirmado(negocio, '01', pedido);
  const { data } = await negocio.duena.cliente.functions.invoke('submit-to-mh', {
    body: { dteId: id, companyId: negocio.empresa.id, ambiente: '00' },
  });
  assert.ok(data?.success, data?.error);
  return id;
}

/** Pictures show the screen at rest; without them nobody waits. */
const quieta =
  ({ pagina, foto }: Viaje) =>
  async (nombre: string) => {
    if (!process.env.CAPTURAS) return;
    await pagina.waitForTimeout(1_000);
    await foto(nombre);
  };

async function abrirExito(
  pagina: Page,
  respaldo: Respaldo,
  negocio: NegocioQueEmite,
  parametros: Parametros,
) {
  await entrarComo(pagina, respaldo, negocio.duena.email);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'InvoiceSuccess', parametros);
}

/** From the seal to the hands of a client who has no account: mail, chat, receipt page, PDF. */
export async function facturaEnManosDelCliente(viaje: Viaje) {
  const { pagina, respaldo, otroNavegador } = viaje;
  const foto = quieta(viaje);
  const negocio = await negocioQueEmite(respaldo, { legal_name: 'Panadería Sol, S.A. de C.V.' });
  const invoiceId = await sellado(negocio, {
    solicitud: { clientName: 'Ana Cruz', clientEmail: 'ana@cliente.test' },
    fila: { client_phone: '+503 7123-4567' },
  });
  await insertar(respaldo.base, 'payments', {
    company_id: negocio.empresa.id,
    dte_id: invoiceId,
    amount: 11.3,
    payment_method: '02',
    wompi_transaction_id: 'a1b2c3',
  });
  const { boton } = manos(pagina);

  await abrirExito(pagina, respaldo, negocio, { invoiceId, correoDestino: 'ana@cliente.test' });
  await pagina.getByText('Sellada por Hacienda.').waitFor();
  await pagina.getByText('Tarjeta · ref a1b2c3').waitFor();
  await pagina.getByLabel('Entregada a su correo, ana@cliente.test: listo').waitFor();
  await foto('sellada');
  await boton('Volver al inicio').scrollIntoViewIfNeeded();
  await foto('sellada-abajo');
  const cartas = await cartasPara(respaldo, 'ana@cliente.test');
  assert.equal(cartas.length, 1);
  assert.match(cartas[0].texto, /Hola, Ana Cruz/);

  await boton('WhatsApp').click();
  const numero = pagina.getByLabel('Número de WhatsApp de tu cliente');
  assert.equal(await numero.inputValue(), '7123-4567');
  await numero.fill('81234567');
  await boton('Enviar').click();
  await pagina.getByText('El número debe comenzar con 2, 6 o 7').waitFor();
  await foto('whatsapp');
  await numero.fill('22345678');
  await pagina.context().route('https://wa.me/**', (pedido) => pedido.fulfill({ body: 'Chat' }));
  const chat = pagina.waitForEvent('popup');
  await boton('Enviar').click();
  const direccion = new URL((await chat).url());
  assert.equal(direccion.pathname, '/50322345678');
  const mensaje = direccion.searchParams.get('text')!;
  assert.match(mensaje, /^Hola Ana Cruz 👋\n\nTu comprobante electrónico de \*Panadería Sol/);
  await numero.waitFor({ state: 'detached' });

  const { pagina: deAna, contexto } = await otroNavegador();
  await deAna.goto(/https?:\S+\/r\/\S+/.exec(mensaje)![0]);
  await deAna.getByText('Panadería Sol, S.A. de C.V.').first().waitFor();
  await viaje.foto('recibo', deAna);
  const enlace = await deAna.getByRole('link', { name: 'Descargar PDF' }).getAttribute('href');
  const pdf = await contexto.request.get(enlace!);
  assert.equal(pdf.headers()['content-type'], 'application/pdf');
  assert.equal((await pdf.body()).subarray(0, 5).toString(), '%PDF-');

  await boton('Correo').click();
  const correo = pagina.getByLabel('Correo de tu cliente');
  await correo.fill('Contador@Gmail.com');
  await pagina.getByText('Gmail', { exact: true }).waitFor();
  await foto('correo');
  await boton('Enviar').click();
  await pagina.getByText('La factura ha sido enviada a contador@gmail.com').waitFor();
  await foto('correo-enviado');
  await boton('OK').click();
  await pagina.getByLabel('Entregada a su correo, contador@gmail.com: listo').waitFor();

  await boton('Crear otra factura').click();
  await enRuta(pagina, 'InvoiceType');
  await pagina.goBack();
  await enRuta(pagina, 'Home');
}

/** A mail whose answer is lost shows as sent; one that did not go can be sent again. */
export async function correoQueNoContesta(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado } = viaje;
  const foto = quieta(viaje);
  errorEsperado(/Failed to load resource/);
  const negocio = await negocioQueEmite(respaldo);
  const [uno, otro] = [await sellado(negocio), await sellado(negocio)];
  const destino = 'ana@cliente.test';
  const { boton } = manos(pagina);
  const correos = '**/functions/v1/send-invoice-email';
  await pagina.route(correos, async (pedido) => {
    await pedido.fetch();
    await pedido.abort();
  });
  await abrirExito(pagina, respaldo, negocio, { invoiceId: uno, correoDestino: destino });
  await pagina.getByLabel(`Entregada a su correo, ${destino}: listo`).waitFor();
  await boton('Cerrar').click();
  await enRuta(pagina, 'Home');

  await pagina.unroute(correos);
  await pagina.route(correos, (pedido) => pedido.abort());
  await irA(pagina, 'InvoiceSuccess', { invoiceId: otro, correoDestino: destino });
  await pagina.getByText('Vuelve a intentarlo, o mándasela por WhatsApp.').waitFor();
  await foto('no-salio');
  await pagina.unroute(correos);
  await boton('Reintentar').click();
  await pagina.getByLabel('Correo de tu cliente').fill(destino);
  await boton('Enviar').click();
  await boton('OK').click();
  await pagina.getByLabel(`Entregada a su correo, ${destino}: listo`).waitFor();
  assert.equal((await cartasPara(respaldo, destino)).length, 2);

  // Looked at again once it was invalidated, it is not to be handed over.
  await respaldo.base.consulta(`update dtes set status = 'cancelled' where id = $1`, [uno]);
  await irA(pagina, 'InvoiceSuccess', { invoiceId: uno });
  await pagina.getByText('Factura anulada.', { exact: true }).waitFor();
  assert.equal(await pagina.getByText('Compartir con tu cliente').count(), 0);
  await foto('anulada');
}

/** Documents without their seal: handed over in contingency, and a draft that lacks the signature. */
export async function sinSelloTodavia(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const foto = quieta(viaje);
  const negocio = await negocioQueEmite(respaldo);
  await insertar(respaldo.base, 'simulador.hacienda', { modo: 'sin_respuesta' });
  const { id } = await documentoFirmado(negocio, '03', {
    contingencia: 1,
    fila: { status: 'transitorio', transitorio_desde: new Date().toISOString() },
  });
  const { boton } = manos(pagina);
  await abrirExito(pagina, respaldo, negocio, {
    invoiceId: id,
    avisoDeNumeracion: 'Tu factura salió con el número 8, porque el 7 ya estaba ocupado.',
  });
  await pagina.getByText('Avísale a tu cliente').waitFor();
  await pagina.getByText('¿A dónde se la mando?').waitFor();
  await foto('contingencia');
  await boton('Volver al inicio').scrollIntoViewIfNeeded();
  await foto('contingencia-abajo');
  await boton('Ver la factura').click();
  await enRuta(pagina, 'InvoiceDetail');
  await pagina.goBack();
  await boton('Volver al inicio').click();
  await enRuta(pagina, 'Home');

  const borrador = await documentoFirmado(negocio, '01');
  assert.equal((await filaDe(respaldo, borrador.id)).status, 'draft');
  await irA(pagina, 'InvoiceSuccess', { invoiceId: borrador.id, needsCertificate: true });
  await pagina.getByText('Falta tu firma', { exact: true }).waitFor();
  await foto('borrador');
  await boton('Activar').click();
  await enRuta(pagina, 'Firma');
}
