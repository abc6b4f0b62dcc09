/*
 * Drives the sign-in screens in a browser page and checks the outcome against the backend's own
 * database. Each journey takes a `Viaje`: it acts through `pagina`, fetches the code that was sent
 * with `codigoPara`, and uses `respaldo.base` to prepare or read rows. Expected errors, seeded
 * rows and intercepted routes have to be in place before the step that depends on them. Whoever
 * ends up without a team lands on CompanyInfo, a member on Home.
 */
import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { clienteDe, codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta } from '../entrar';
import type { Respaldo, Viaje } from '../viaje';

const NUEVA = 'nueva@ejemplo.test';
/**
 * One sentence serves for a wrong code, an expired one and one tried too often, so
 * `codigosQueNoSirven` can wait for the same text in all three cases.
 */
const NO_SIRVE = 'Ese código no es válido o ya venció. Pide uno nuevo.';

/**
 * Starts from '/' on each call, so it also serves to ask for a fresh code in the middle of a
 * journey. It returns only once OTPVerify is up, which lets the caller type at once.
 */
async function pedirCodigo(pagina: Page, correo: string) {
  await pagina.goto('/');
  await pagina.getByRole('button', { name: 'Iniciar sesión' }).click();
  await pagina.getByLabel('Correo electrónico').fill(correo);
  await pagina.getByRole('button', { name: 'Continuar' }).click();
  await enRuta(pagina, 'OTPVerify');
}

/** The boxes take the focus by themselves, also after a refused code. */
const teclear = (pagina: Page, codigo: string) => pagina.keyboard.type(codigo, { delay: 20 });
/**
 * Gives a six-digit code that is sure to differ from the right one: '004219' becomes '004220', and
 * '999999' wraps round to '000000'. The padding restores the leading zeros that `Number` drops.
 */
const otro = (codigo: string) => String((Number(codigo) + 1) % 1_000_000).padStart(6, '0');

/**
 * Goes by `user_id`, not by the address in the team's row, so an invitation that no account has
 * taken up yet does not count and the list stays empty.
 */
const equipoDe = async ({ base }: Respaldo, correo: string) =>
  base.consulta<{ company_id: string }>(
    `select m.company_id from company_users m join auth.users u on u.id = m.user_id where u.email = $1`,
    [correo],
  );

/** From nothing to the registration of the business, by the guide to the credentials. */
export async function alguienNuevo({ pagina, respaldo, foto }: Viaje) {
  await pagina.goto('/');
  await pagina.getByRole('button', { name: 'Comenzar' }).waitFor();
  await foto('1-bienvenida');
  await pagina.getByRole('button', { name: 'Comenzar' }).click();
  await foto('2-credenciales');
  await pagina.getByRole('button', { name: /^Todavía no/ }).click();
  await foto('3-guia');
  await pagina.getByRole('button', { name: /^Paso 6: Vuelve a Quintavela/ }).click();
  await pagina.getByText('6 de 6').waitFor();
  await foto('4-paso');
  await pagina.getByRole('button', { name: 'Crear mi cuenta' }).click();
  // Spaces and capitals are typed on purpose; the code is looked up below under the trimmed,
  // lower-case address.
  await pagina.getByLabel('Correo electrónico').fill(' Rosa@Panaderia.test ');
  await foto('5-correo');
  await pagina.keyboard.press('Enter');
  await pagina.getByText('rosa@panaderia.test').waitFor();
  await foto('6-codigo');
  const codigo = await codigoPara(respaldo, 'rosa@panaderia.test');
  const primera = pagina.getByLabel('Dígito 1 de 6');
  // The whole code goes into the first box with a space in the middle, '123456' as '123 456', the
  // way a paste would. No button follows, so the boxes must spread the digits and submit by
  // themselves.
  await primera.fill(`${codigo.slice(0, 3)} ${codigo.slice(3)}`);
  await enRuta(pagina, 'CompanyInfo');
}

/** Wrong, expired and tried too often: each says so, and the person goes on from there. */
export async function codigosQueNoSirven({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/status of 4(03|29)/);
  const correo = 'ana@ejemplo.test';
  // Waits for the emptied boxes as well as for the message; otherwise the digits of the next
  // attempt could land among those of the last.
  const rehusado = async (codigo: string) => {
    await teclear(pagina, codigo);
    await pagina.getByText(NO_SIRVE).waitFor();
    await pagina.getByLabel('Código de 6 dígitos, van 0').waitFor();
  };
  await pedirCodigo(pagina, correo);
  const codigo = await codigoPara(respaldo, correo);
  await rehusado(otro(codigo));
  await foto('equivocado');
  // Moves the expiry to this moment, so the right digits are now refused for their age alone.
  await respaldo.base.consulta('update auth.codigos set vence = now() where clave = $1', [correo]);
  await rehusado(codigo);

  await pedirCodigo(pagina, correo);
  const segundo = await codigoPara(respaldo, correo);
  // Five wrong tries use the code up: the sixth, with the right digits, is refused too.
  for (let vez = 0; vez < 5; vez++) await rehusado(otro(segundo));
  await rehusado(segundo);

  // The refusals hang on the code and not on the person, so a newly requested one lets her in.
  await pedirCodigo(pagina, correo);
  await teclear(pagina, await codigoPara(respaldo, correo));
  await enRuta(pagina, 'CompanyInfo');
}

/** The backend's limit decides on how many codes are sent, and the screen says so. */
export async function demasiadosCodigos({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/status of 429/);
  // Has to come before the page opens, so that the countdown runs on the controlled clock and
  // `runFor` can skip its minute.
  await pagina.clock.install();
  await pedirCodigo(pagina, NUEVA);
  await pagina.getByText('Reenviar código en 1:00').waitFor();
  // With the one the page asked for, these make five codes for the address; the press of the
  // button below is the sixth request and meets the limit.
  for (let vez = 0; vez < 4; vez++) await clienteDe(respaldo).auth.signInWithOtp({ email: NUEVA });
  await pagina.clock.runFor(60_000);
  await pagina.getByRole('button', { name: 'Reenviar código' }).click();
  await pagina.getByText(/^Demasiados intentos/).waitFor();
  await foto('limite');
  // Forgetting the counted attempts lifts the limit, and the same button works again. The wait
  // that follows is two minutes instead of one.
  await respaldo.base.consulta('delete from privado.intentos');
  await pagina.getByRole('button', { name: 'Reenviar código' }).click();
  await pagina.getByText('Reenviar código en 2:00').waitFor();
  await pagina.getByText('¿No llegó?').waitFor();
}

/**
 * Somebody whom an owner invited joins that team and no other, although the first load of the
 * account fails and another business holds a pattern that fits the address.
 */
export async function invitadaASuEquipo({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/Failed to load resource/);
  await conNegocios(respaldo);
  // In an SQL LIKE the underscore stands for any one character, so 'nuev_' would match 'nueva'.
  // Only a literal comparison of addresses keeps her out of this business.
  await respaldo.base.consulta(
    `insert into company_users (company_id, full_name, email) values ($1, 'Trampa', 'nuev_@ejemplo.test')`,
    [DEMO.ferreteria],
  );
  await pedirCodigo(pagina, NUEVA);
  const perfiles = '**/rest/v1/profiles*';
  // Set before the code is typed, because the profile is read as soon as she is in.
  await pagina.route(perfiles, (pedido) => pedido.abort());
  await teclear(pagina, await codigoPara(respaldo, NUEVA));
  await pagina.getByText('Error al cargar perfil').waitFor();
  await foto('sin-perfil');
  await pagina.unroute(perfiles);
  await pagina.getByRole('button', { name: 'Reintentar' }).click();
  await pagina.getByText('¿Trabajas en este negocio?').waitFor();
  await foto('invitacion');
  // Being asked does not make her a member; the row gets her user only after the "yes".
  assert.deepEqual(await equipoDe(respaldo, NUEVA), []);
  await pagina.getByRole('button', { name: 'Sí, unirme al equipo' }).click();
  await enRuta(pagina, 'Home');
  assert.deepEqual(await equipoDe(respaldo, NUEVA), [{ company_id: DEMO.panaderia }]);
  const [perfil] = await respaldo.base.consulta(
    `select onboarding_completed, onboarding_step from profiles p
       join auth.users u on u.id = p.id where u.email = $1`,
    [NUEVA],
  );
  // Joining a team also finishes the onboarding, so she is not sent to register a business.
  assert.deepEqual(perfil, { onboarding_completed: true, onboarding_step: 'complete' });
}

/** Whom two businesses wrote into their teams chooses, and after a "no" is not asked again. */
export async function invitadaSinQuerer({ pagina, respaldo, foto }: Viaje) {
  await conNegocios(respaldo);
  await respaldo.base.consulta(
    `insert into company_users (company_id, full_name, email) values ($1, 'Ajena', $2)`,
    [DEMO.ferreteria, NUEVA],
  );
  await pedirCodigo(pagina, NUEVA);
  await teclear(pagina, await codigoPara(respaldo, NUEVA));
  await pagina.getByText('¿En cuál negocio trabajas?').waitFor();
  // Closing the app is no answer.
  await pagina.reload();
  // Marking a business is not joining it: she declines right after, and the list at the end must
  // still be empty.
  await pagina.getByRole('radio', { name: /vecino@ejemplo.test/ }).click();
  await foto('dos-invitaciones');
  await pagina.getByRole('button', { name: 'No, registrar mi negocio' }).click();
  await enRuta(pagina, 'CompanyInfo');
  await pagina.reload();
  await enRuta(pagina, 'CompanyInfo');
  assert.deepEqual(await equipoDe(respaldo, NUEVA), []);
}

/** While mails fail a number serves; its code goes to the address held for it, whoever asks. */
export async function conElNumero({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/Failed to load resource/);
  await conNegocios(respaldo);
  await pagina.route('**/auth/v1/otp*', (pedido) =>
    pedido.fulfill({ status: 500, json: { code: 500, msg: 'Unexpected internal failure' } }),
  );
  await pagina.goto('/');
  await pagina.getByRole('button', { name: 'Iniciar sesión' }).click();
  await pagina.getByLabel('Correo electrónico').fill('caja@ejemplo.test');
  await pagina.getByRole('button', { name: 'Continuar' }).click();
  const otraPuerta = pagina.getByRole('link', { name: /entra con tu número/ });
  await otraPuerta.waitFor();
  await foto('1-falla');
  // Lifted before the number is tried, so that requests for a code reach the backend again.
  await pagina.unroute('**/auth/v1/otp*');
  await otraPuerta.click();

  const consulta = '**/check-phone-registered';
  await pagina.route(consulta, (pedido) => pedido.abort());
  await pagina.getByLabel('Tu número').fill('70001003');
  await pagina.getByText('Todavía no sabemos quién eres').waitFor();
  // A lookup that got no answer must not pass for an unknown number, which would bring up the
  // address field. `count` does not wait, hence the wait for the message before it.
  assert.equal(await pagina.getByLabel('Tu correo').count(), 0);
  await foto('2-sin-respuesta');
  await pagina.unroute(consulta);
  await pagina.getByText('Revisar otra vez').click();
  await pagina.getByText('Te reconocemos', { exact: true }).waitFor();
  await foto('3-reconocida');
  await pagina.getByRole('button', { name: 'Mandar el código' }).click();
  // Only the first digit and the last two are shown: 70001003 reads 7***-**03.
  await pagina.getByText('Entraste con +503 7***-**03').waitFor();
  await foto('4-codigo');
  await teclear(pagina, await codigoPara(respaldo, 'caja@ejemplo.test'));
  await enRuta(pagina, 'Home');
}
