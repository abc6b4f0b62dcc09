import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { textoDelPdf } from '@/backend/pruebas/textoDelPdf';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta, entrarComo, sesionDe } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

const CORREO = 'nueva@ejemplo.test';
const DUENA = 'duena@ejemplo.test';

/** From the welcome to the first question about the business, with a code from the mail. */
async function entrarPorPrimeraVez({ pagina, respaldo, foto }: Viaje) {
  const { boton, campo } = manos(pagina);
  await pagina.goto('/');
  await boton('Comenzar').click();
  await pagina.getByText('Sí, ya las tengo').click();
  await campo('Correo electrónico').fill(CORREO);
  await boton('Continuar').click();
  await enRuta(pagina, 'OTPVerify');
  await foto('00-codigo');
  await pagina.keyboard.type(await codigoPara(respaldo, CORREO));
  await enRuta(pagina, 'CompanyInfo');
}

async function elegirLogo(pagina: Page) {
  const { boton } = manos(pagina);
  await boton(/logo$/).click();
  const eligiendo = pagina.waitForEvent('filechooser');
  await boton('Galería').click();
  await (await eligiendo).setFiles('assets/icono.png');
}

/** On a computer, on its own page, with its own two codes. */
async function subirElCertificado({ respaldo, otroNavegador, foto }: Viaje) {
  const { pagina } = await otroNavegador();
  const { boton } = manos(pagina);
  const codigo = async () => {
    await pagina.locator('input.codigo:visible').fill(await codigoPara(respaldo, CORREO));
    await pagina.keyboard.press('Enter');
  };
  await pagina.goto('/certificado');
  await pagina.getByLabel('Correo').fill(CORREO);
  await boton('Mandarme el código').click();
  await pagina.locator('#entrada').waitFor();
  await codigo();
  await boton('Crear un certificado de prueba').click();
  await foto('certificado', pagina);
  await boton('Continuar').click();
  await pagina.locator('#confirmar').waitFor();
  await codigo();
  await pagina.getByText('Tu firma está activa').waitFor();
}

/** Refused for its credentials once, then sealed, mailed, and read by a client without an account. */
async function primeraFactura({ pagina, respaldo, otroNavegador, foto }: Viaje) {
  const { boton, campo } = manos(pagina);
  const cliente = 'marta@cliente.test';
  await insertar(respaldo.base, 'simulador.hacienda', { modo: 'credenciales', veces: 1 });
  await boton('Crear factura').click();
  await boton(/^Factura\. /).click();
  await campo('Nombre del cliente').fill('Marta López');
  await boton('Agregar más datos (opcional)').click();
  await campo('Email (opcional)').fill(cliente);
  await boton('Continuar a los productos').click();
  await campo('Descripción').fill('Pastel de tres leches');
  await campo('Cantidad').fill('2');
  await campo('Precio unit.').fill('12.50');
  await boton('Agregar item').click();
  await boton(/^Revisar/).click();
  await boton('Enviar a Hacienda').click();
  await boton('Seguir sin contestar').click();
  await pagina.getByText(/Hacienda no aceptó tu usuario o tu contraseña de la API/).waitFor();
  await foto('80-rehusada');
  await boton('OK').click();
  await boton('Enviar a Hacienda').click();
  await pagina.getByText('Sellada por Hacienda.').waitFor();
  await pagina.getByLabel(`Entregada a su correo, ${cliente}: listo`).waitFor();
  await foto('81-sellada');

  const cartas = await (await fetch(`${respaldo.url}/simulador/buzon?para=${cliente}`)).json();
  assert.equal(cartas.length, 1);
  const { pagina: deMarta, contexto } = await otroNavegador();
  await deMarta.goto(/https?:\S+\/r\/\S+/.exec(cartas[0].texto)![0]);
  await deMarta.getByText('Pastel de tres leches').waitFor();
  await foto('82-recibo', deMarta);
  const enlace = await deMarta.getByRole('link', { name: 'Descargar PDF' }).getAttribute('href');
  const pdf = await textoDelPdf(await (await contexto.request.get(enlace!)).body());
  for (const dato of ['DTE-01-M001P001-000000000000001', '0614-280390-112-1', '$25.00'])
    assert.ok(pdf.includes(dato), `The PDF lacks ${dato}:\n${pdf}`);
}

/** Everything between a person nobody knows and an invoice in a client's hands. */
export async function deLaBienvenidaALaPrimeraFactura(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const { boton, campo, texto } = manos(pagina);
  const seguir = () => boton('Continuar').click();
  const elegir = async (lista: string, opcion: string) => {
    await boton(new RegExp(`^${lista}:`)).click();
    await pagina.getByRole('radio', { name: opcion, exact: true }).click();
  };
  const enLaBoleta = (texto: string | RegExp) => pagina.getByText(texto).last().waitFor();
  const negocio = async () => (await respaldo.base.consulta('select * from public.companies'))[0]!;

  await entrarPorPrimeraVez(viaje);
  await foto('10-nombre');
  await campo('Nombre legal').fill('Panadería La Espiga, S.A. de C.V.');
  await elegirLogo(pagina);
  await boton('Cambiar logo').waitFor();
  await foto('11-nombre');
  await seguir();
  await foto('20-numeros');
  await pagina.getByRole('radio', { name: 'Negocio formal' }).click();
  await campo('NIT').fill('06142803901');
  await campo('NRC').fill('1');
  await campo('NIT').focus();
  await foto('21-errores');
  await campo('NIT').fill('06142803901121');
  await campo('NRC').fill('123456-7');
  await enLaBoleta('NIT 0614-280390-112-1 · NRC 123456-7');
  await foto('22-numeros');
  await seguir();
  await foto('30-actividad');
  await campo('Buscar tu actividad').fill('lacteos');
  await foto('31-buscando');
  await pagina.getByRole('radio', { name: /^47814/ }).click();
  await foto('32-elegida');
  await seguir();
  await foto('40-lugar');
  await boton(/^Municipio:/).click();
  await pagina.getByText('Primero el departamento').waitFor();
  await foto('41-antes');
  await boton('OK').click();
  await elegir('Departamento', 'San Salvador');
  await elegir('Municipio', 'San Salvador Centro');
  await elegir('Distrito', 'San Salvador');
  await campo('Dirección').fill('Calle Arce 12, Colonia Centro');
  await foto('42-lugar');
  await pagina.getByText('Cambiar', { exact: true }).click();
  await foto('43-establecimiento');
  await pagina.getByText('Listo', { exact: true }).click();
  await seguir();
  await foto('50-contacto');
  await campo('Teléfono').fill('+503 2222-3333');
  await foto('51-contacto');
  await campo('Correo del negocio').fill('ventas@espiga.test');
  await foto('52-contacto');
  await seguir();
  await enRuta(pagina, 'MHCredentials');
  await foto('60-hacienda');
  const { giro_code, logo_url } = await negocio();
  assert.equal(giro_code, '47814');
  assert.equal((await fetch(String(logo_url))).headers.get('content-type'), 'image/png');

  await campo('NIT (usuario del MH)').fill('0614280390112');
  await campo('Contraseña de la API').fill('abc1234');
  await foto('61-errores');
  await campo('NIT (usuario del MH)').fill('0614-280390-112-1');
  await campo('Contraseña de la API').fill('panaderia12');
  await foto('62-aviso');
  await campo('Contraseña de la API').fill('Panecillo-7');
  await pagina.getByText('¿Dónde obtengo estas credenciales?').click();
  await foto('63-donde');
  await boton('Lo hago después').click();
  await foto('64-despues');
  await boton('Volver').click();
  await boton('Conectar').click();
  await enRuta(pagina, 'TuNumeracion');
  assert.deepEqual(
    [(await negocio()).has_mh_credentials, (await negocio()).mh_environment],
    [true, '00'],
  );
  await boton('Lo contesto después').click();
  await boton('Lo configuro después').click();
  await pagina.getByText('Falta un paso para tu primera factura').waitFor();
  for (const fila of ['Tu numeración · pendiente', 'Tu caja · por configurar'])
    await texto(fila).waitFor();
  await foto('65-lista');
  await boton('Entrar a Quintavela').click();
  await enRuta(pagina, 'Home');

  await pagina.getByText('Activa tu firma para facturar').click();
  await pagina.getByRole('heading', { name: 'Activa tu firma' }).waitFor();
  await foto('70-firma');
  // Who looks something up in the guide comes back, and is not asked to sign up again.
  await pagina.getByText('¿Cómo lo obtengo?').click();
  await boton('Ya tengo mis credenciales').click();
  await pagina.clock.install();
  await boton('Copiar enlace').click();
  await pagina.getByText('Esperando tu certificado').waitFor();
  await foto('71-esperando');
  await boton(/^Ya lo subí/).click();
  await pagina.getByText('Todavía no vemos tu certificado').waitFor();
  await foto('72-todavia');
  await subirElCertificado(viaje);
  // Nobody touches the phone: it looks again by itself.
  await pagina.clock.fastForward(20_000);
  await pagina.getByText('Tu firma está activa').waitFor();
  await foto('73-activa');
  await boton('Volver al inicio').click();
  await enRuta(pagina, 'Home');
  await primeraFactura(viaje);
}

/** An informal business, whose registration gets through although its answer is lost on the way. */
export async function seRegistraAunqueSePierdaLaRespuesta(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  const { boton, campo } = manos(pagina);
  errorEsperado(/ERR_FAILED/);
  const seguir = () => boton('Continuar').click();
  await entrarPorPrimeraVez(viaje);
  await campo('Nombre legal').fill('Ana Pérez');
  // It is the first screen since the sign-in: behind it lies another page.
  const pregunta = pagina.waitForEvent('dialog');
  const salida = pagina.goBack().catch(() => undefined);
  await (await pregunta).dismiss();
  await salida;
  await boton('Volver').click();
  await pagina.getByText('Se perderá la información ingresada.').waitFor();
  await foto('salir');
  await boton('Cancelar').click();
  await seguir();
  await campo('NIT').fill('012345678');
  // The phone's back button leads to the step before.
  await pagina.keyboard.press('Escape');
  await campo('Nombre legal').waitFor();
  await seguir();
  await seguir();
  await campo('Buscar tu actividad').fill('47300');
  await pagina.getByRole('radio').last().click();
  await pagina.getByText(/FOVIAL/).waitFor();
  await foto('sector');
  await seguir();
  for (const [lista, opcion] of [
    ['Departamento', 'La Libertad'],
    ['Municipio', 'La Libertad Sur'],
    ['Distrito', 'Santa Tecla'],
  ] as const) {
    await boton(new RegExp(`^${lista}:`)).click();
    await pagina.getByRole('radio', { name: opcion, exact: true }).click();
  }
  await campo('Dirección').fill('Frente al parque, casa 4');
  await seguir();
  await campo('Teléfono').fill('70001234');
  await pagina.getByText(/Tu NRC: Hacienda lo exige/).waitFor();
  await foto('falta');

  await pagina.route('**/rest/v1/companies*', async (pedido) => {
    if (pedido.request().method() !== 'POST') return pedido.fallback();
    await pedido.fetch();
    await pedido.abort();
  });
  await seguir();
  await enRuta(pagina, 'MHCredentials');
  const negocios = await respaldo.base.consulta('select legal_name, nrc from public.companies');
  assert.deepEqual(negocios, [{ legal_name: 'Ana Pérez', nrc: null }]);

  // Nobody composes an invoice before learning that it can't go out.
  await boton('Lo hago después').click();
  await boton('Sí, después').click();
  await boton('Lo configuro después').click();
  await pagina.getByText(/te falta:.*Tu NRC:.*Tu certificado:/s).waitFor();
  await foto('fin');
  await boton('Entrar a Quintavela').click();
  await enRuta(pagina, 'Home');
  await irA(pagina, 'InvoiceType');
  await foto('tipos');
  await boton(/^A tu negocio le falta un dato/).click();
  await campo('NRC').fill('123456-7');
  await boton('Guardar cambios').click();
  await pagina.getByText('Cambios guardados').waitFor();
}

/** Who starts the app without a signature is led to it, and to where the password is changed. */
export async function sinFirmaLaEncuentra({ pagina, respaldo, foto }: Viaje) {
  const { boton } = manos(pagina);
  await conNegocios(respaldo);
  await respaldo.base.consulta('update public.certificates set is_active = false');
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'MHCredentials');
  await boton('Continuar').click();
  await pagina.getByText('Ya casi: falta tu firma').waitFor();
  await foto('falta');
  await boton(/^Contraseña de la API/).click();
  await enRuta(pagina, 'Ajustes');
  await pagina.goBack();
  await boton('Subir mi certificado').click();
  await pagina.getByRole('heading', { name: 'Activa tu firma' }).waitFor();
  await boton('Lo hago después').click();
  await enRuta(pagina, 'Home');
}

/** The edit form asks before changes are lost, whichever way it is left, and an employee only reads. */
export async function editarElNegocio(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  const { boton, campo } = manos(pagina);
  errorEsperado(/status of 40[13]/);
  await conNegocios(respaldo);
  const abrir = async (quien: Page, correo: string) => {
    await entrarComo(quien, respaldo, correo);
    await enRuta(quien, 'Home');
    await irA(quien, 'CompanyInfo', { editMode: true });
  };
  const fila = async () =>
    (
      await respaldo.base.consulta('select * from public.companies where id = $1', [DEMO.panaderia])
    )[0]!;
  await abrir(pagina, DUENA);
  await foto('edicion');
  await elegirLogo(pagina);
  await pagina.getByText('El logo de tu empresa se actualizó correctamente').waitFor();
  await boton('OK').click();
  const larga = 'x'.repeat(151);
  await campo('Nombre comercial (opcional)').fill(larga);
  await campo('Nombre legal').focus();
  await pagina.getByText('El nombre comercial es demasiado largo').waitFor();
  await campo('Nombre comercial (opcional)').fill('El Trigal');
  for (const salir of [() => boton('Volver').click(), () => pagina.goBack()]) {
    await salir();
    await pagina.getByText('¿Salir sin guardar?').waitFor();
    await boton('Seguir editando').click();
    await pagina.getByText('¿Salir sin guardar?').waitFor({ state: 'detached' });
  }
  await boton('Guardar cambios').click();
  await pagina.getByText('La información de tu empresa fue actualizada.').waitFor();
  await boton('OK').click();
  await enRuta(pagina, 'Home');
  const { commercial_name, logo_url } = await fila();
  assert.equal(commercial_name, 'El Trigal');
  assert.match(String(logo_url), /logos\/[^/]+\/\d+\.png$/);

  const { pagina: otra } = await viaje.otroNavegador();
  await abrir(otra, 'caja@ejemplo.test');
  await otra.getByText('Sólo lectura').waitFor();
  await foto('empleada', otra);
  assert.equal(await manos(otra).boton('Guardar cambios').count(), 0);

  // A session that ends elsewhere is not held back by what was typed.
  await irA(pagina, 'CompanyInfo', { editMode: true });
  await campo('Nombre comercial (opcional)').fill('Otro');
  await (await sesionDe(respaldo, DUENA)).auth.signOut({ scope: 'others' });
  await pagina.getByText('Se cerró tu sesión').waitFor();
  await boton('OK').click();
  await enRuta(pagina, 'Welcome');
  assert.equal(await pagina.getByText('¿Salir sin guardar?').count(), 0);
}
