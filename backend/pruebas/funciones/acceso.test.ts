/*
 * Tests what happens around an account: asking about a phone, receiving a code, notices of
 * sign-ins, the welcome mail and the deletion. One server and one pair of businesses serve the
 * whole run, so rows that one test leaves are there for the next. Calls go through `llamar`, and
 * what would have been sent is counted in the table `privado.buzon`.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { clienteComo, clienteDe, codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { type DosNegocios, dosNegocios } from '@/backend/pruebas/dosNegocios';
import { insertar } from '@/backend/seed/crear';
import type { Persona } from '@/backend/server/base';
import { arrancarServidor, type Servidor } from '@/backend/server/servidor';

let servidor: Servidor;
let n: DosNegocios;
beforeAll(async () => {
  servidor = await arrancarServidor();
  n = await dosNegocios(servidor.base);
});
afterAll(() => servidor.cerrar());

/**
 * A refusal arrives as an error that carries the HTTP response. It is flattened into one object,
 * the status as `estado` beside the fields of the body, so that tests can match both at once.
 * Without a person the call is made signed out.
 */
async function llamar(nombre: string, body: object, persona?: Persona) {
  const cliente = persona ? clienteComo(servidor, persona) : clienteDe(servidor);
  const { data, error } = await cliente.functions.invoke(nombre, { body });
  return error ? { estado: error.context.status, ...(await error.context.json()) } : data;
}
/**
 * Counts by recipient, which is an address for mail and a device's token for a notice.
 */
const cartasA = async (correo: string) =>
  (await servidor.base.consulta('select from privado.buzon where para = $1', [correo])).length;

test('a typed number tells whether it is known, and gives no address away', async () => {
  const { consulta } = servidor.base;
  await consulta(
    `update auth.users set phone = '50370000009', phone_confirmed_at = now() where id = $1`,
    [n.id(n.vecino)],
  );
  const preguntar = (phone: string) => llamar('check-phone-registered', { phone });
  expect(await preguntar('+50370000009')).toEqual({
    registered: true,
    hasEmail: true,
    isEmployee: false,
    correoPista: 'v•••@e•••.test',
  });
  // This number stands only on the team's row of the invited person, whose `user_id` is null.
  expect(await preguntar('+50370000001')).toMatchObject({ isEmployee: true, hasEmail: true });
  const desconocido = { registered: false, hasEmail: false, isEmployee: false, correoPista: null };
  expect(await preguntar('+50379999999')).toEqual(desconocido);

  // Three questions were asked above and these 27 make 30; the one after them is refused.
  for (let i = 3; i < 30; i++) await preguntar('+50379999999');
  expect(await preguntar('+50379999999')).toMatchObject({ estado: 429 });
});

test('an address typed for a number counts only while none is held', async () => {
  // The first number belongs to the invited person, whose address is on the team's row; the second
  // is known to nobody. Both get the same answers, so only the mailbox shows where each code went.
  for (const phone of ['+50370000001', '+50378888888']) {
    const cuerpo = { phone, email: 'Otra@ejemplo.test' };
    expect(await llamar('pre-register-otp-email', cuerpo)).toEqual({ ok: true });
    expect(await llamar('reserve-otp-nonce', { phone, nonce_hash: 'a'.repeat(64) })).toEqual({
      ok: true,
    });
    await clienteDe(servidor).auth.signInWithOtp({ phone });
  }
  expect(await cartasA('invitada@ejemplo.test')).toBe(1);
  // The address was typed with a capital letter and is written to in lower case.
  expect(await cartasA('otra@ejemplo.test')).toBe(1);
});

test('the owner hears of a member’s sign-in, unless told not to', async () => {
  const { consulta } = servidor.base;
  const token = 'aparato-de-la-duena';
  const aparato = (quien: Persona, suyo: string) =>
    insertar(servidor.base, 'privado.aparatos', {
      token: suyo,
      user_id: n.id(quien),
      plataforma: 'android',
    });
  await aparato(n.duena, token);
  // Writing somebody's address into a team does not tell when that person is about.
  await aparato(n.vecino, 'aparato-del-vecino');
  // The row has no `user_id`: only the address ties the employee to the neighbour's team.
  const curioso = await insertar(servidor.base, 'company_users', {
    company_id: n.otra,
    full_name: 'Empleado de otro',
    email: 'empleado@ejemplo.test',
  });
  const entrar = (user_agent: string) =>
    insertar(servidor.base, 'auth.sessions', { user_id: n.id(n.empleado), user_agent });
  // Both sign-ins carry the same `inst/` part, while the versions differ. The second therefore
  // counts as the same device, which is why its notice does not speak of a new one.
  await entrar('Quintavela/1.0 (Marca; Uno; Android 15) inst/abcdefghij0123456789');
  await entrar('Quintavela/1.1 (Marca; Uno; Android 16) inst/abcdefghij0123456789');
  await insertar(servidor.base, 'preferencias_de_avisos', {
    user_id: n.id(n.duena),
    acceso_equipo: false,
  });
  // Another device, but after the owner's preference was switched off: the list below stays at
  // two.
  await entrar('Firefox');
  const avisos = await consulta<{ asunto: string }>(
    'select asunto from privado.buzon where para = $1 order by id',
    [token],
  );
  expect(avisos.map((a) => a.asunto)).toEqual([
    'empleado@ejemplo.test entró desde un aparato nuevo',
    'empleado@ejemplo.test entró a Quintavela',
  ]);
  expect(await cartasA('aparato-del-vecino')).toBe(0);
  // The next test reads the addresses of every team, and this row would be one too many.
  await consulta('delete from company_users where id = $1', [curioso.id]);
});

test('a member completes only the own entry, with the proven address', async () => {
  const { consulta } = servidor.base;
  // With the team's addresses emptied, what is left at the end can only come from the two calls.
  // The first names the supervisor's address in the employee's session and must write nothing.
  await consulta('update company_users set email = null where company_id = $1', [n.empresa]);
  await llamar('save-employee-email', { email: 'supervisora@ejemplo.test' }, n.empleado);
  await llamar('save-employee-email', { email: 'empleado@ejemplo.test' }, n.empleado);
  const filas = await consulta('select email from company_users where email is not null');
  expect(filas).toEqual([{ email: 'empleado@ejemplo.test' }]);
});

test('the owner of a new business is welcomed once', async () => {
  const saludar = (persona: Persona) =>
    llamar('send-welcome-email', { companyId: n.otra, ownerEmail: 'x@ejemplo.test' }, persona);
  // The neighbour may have had mail before, so the test counts from here. The second greeting also
  // answers with success but adds no letter, and the address in the body gets none.
  const antes = await cartasA('vecino@ejemplo.test');
  expect(await saludar(n.duena)).toMatchObject({ success: false });
  expect(await saludar(n.vecino)).toEqual({ success: true });
  expect(await saludar(n.vecino)).toEqual({ success: true });
  expect(await cartasA('vecino@ejemplo.test')).toBe(antes + 1);
  expect(await cartasA('x@ejemplo.test')).toBe(0);
});

test('an account outlives the day from which its last month can be declared', async () => {
  await insertar(servidor.base, 'fsv_documentos', {
    company_id: n.empresa,
    correlativo: 1,
    total: 5,
    fecha_sv: '2026-01-01',
    documento: {},
  });
  // The day is taken in El Salvador's time. 22:00-06 is already 04:00 of the next day in UTC, so a
  // date read in UTC would be one too late.
  const seBorra = async (pedida: string) => {
    const [fila] = await servidor.base.consulta(
      `select privado.dia_sv(privado.cuando_se_borra($1, $2))::text as el`,
      [n.empresa, pedida],
    );
    return fila!.el;
  };
  // The later of two days wins. Thirty days from January 1 end on January 31, but the sale of
  // January keeps the account until February 8. Asked on January 20, the thirty days end on
  // February 19 and decide by themselves, as they do in March.
  expect(await seBorra('2026-01-01T22:00-06')).toBe('2026-02-08');
  expect(await seBorra('2026-01-20T22:00-06')).toBe('2026-02-19');
  expect(await seBorra('2026-03-01T22:00-06')).toBe('2026-03-31');
});

test('an account is scheduled for deletion with a code, and not while documents wait', async () => {
  const eliminar = (codigo: string) => llamar('eliminar-mi-cuenta', { codigo }, n.duena);
  const pedir = () => llamar('pedir-confirmacion', { operacion: 'eliminar_cuenta' }, n.duena);
  expect(await eliminar('123456')).toMatchObject({
    error: 'Ese código ya venció. Pide uno nuevo.',
  });
  expect(await pedir()).toEqual({ enviado: true });
  const codigo = await codigoPara(servidor, 'duena@ejemplo.test');

  // The environment also fills the control number, so the two documents do not collide: fifteen
  // zeros for one, fourteen zeros and a 1 for the other.
  const firmado = (environment: string) =>
    insertar(servidor.base, 'dtes', {
      company_id: n.empresa,
      document_type: '01',
      status: 'transitorio',
      signature: 'x',
      control_number: `DTE-01-M001P001-${environment.padStart(15, '0')}`,
      environment,
    });
  // What was only tried out has no legal value.
  await firmado('00');
  const real = await firmado('01');
  // Refusing because of a waiting document does not use up the code: the same one is accepted
  // further down, even after a wrong guess.
  expect((await eliminar(codigo)).error).toMatch(/^Sin transmitir a Hacienda: .*P001-0+1\. La ley/);
  await servidor.base.consulta(`update dtes set status = 'accepted' where id = $1`, [real.id]);
  const link = await insertar(servidor.base, 'payment_intents', {
    company_id: n.empresa,
    created_by: n.id(n.duena),
    amount: 25,
    rail: 'enlace',
    descripcion: 'Pastel',
    vence_en: new Date(Date.now() + 86_400_000),
  });

  // Differs from the true code even if that happens to be all zeros.
  const malo = codigo === '000000' ? '000001' : '000000';
  expect(await eliminar(malo)).toMatchObject({ error: 'Ese código no es correcto.' });
  const { ok, seBorraEl } = await eliminar(codigo);
  expect(ok).toBe(true);
  // Slightly under thirty days, to leave room for the time that passes between the call and this
  // line.
  expect(Date.parse(seBorraEl) - Date.now()).toBeGreaterThan(29.9 * 86_400_000);
  expect((await clienteComo(servidor, n.duena).rpc('mi_eliminacion')).data).not.toBeNull();
  const [cobro] = await servidor.base.consulta('select status from payment_intents where id = $1', [
    link.id,
  ]);
  expect(cobro).toEqual({ status: 'cancelled' });

  await pedir();
  // Five wrong tries spend the code, so the right one is refused afterwards.
  for (let i = 0; i < 5; i++) await eliminar(malo);
  expect(await eliminar(await codigoPara(servidor, 'duena@ejemplo.test'))).toMatchObject({
    error: 'Demasiados intentos. Pide un código nuevo.',
  });
  // One code was asked for at the start and one after the deletion; these three make five, and the
  // sixth request is refused.
  for (let i = 2; i < 5; i++) await pedir();
  expect(await pedir()).toMatchObject({
    error: 'Ya te mandamos varios códigos. Espera unos minutos.',
  });
});
