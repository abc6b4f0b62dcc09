/*
 * Tries sign-in by code, sessions and the change of address against a running server, through the
 * client library or, where the caller's address or the raw status matters, plain HTTP. One server
 * and its database serve all the tests, so what one test sends or counts stays there for the next;
 * separate addresses and phone numbers keep them apart. Nobody waits for time to pass: SQL moves
 * the stored timestamps instead. Changes to the whole server, such as the failing trigger or the
 * human check, are undone before the assertions, so that a failed one does not spoil later tests.
 */
import { request } from 'node:http';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { clienteDe, codigoPara, entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { mensajeDeAcceso } from '@/lib/otp/mensajeDeAcceso';
import { arrancarServidor, type Servidor } from '../servidor';

let servidor: Servidor;
beforeAll(async () => {
  servidor = await arrancarServidor();
});
afterAll(() => servidor.cerrar());

const hacer = (sql: string, ...valores: unknown[]) => servidor.base.consulta(sql, valores);
const entrar = (correo: string) => entrarComo(servidor, correo);
/**
 * Gives a well-formed code that is certainly wrong: '000041' becomes '000042', and '999999' wraps
 * round to '000000'. The padding keeps six digits.
 */
const otro = (codigo: string) => String((Number(codigo) + 1) % 1_000_000).padStart(6, '0');

describe('a code by mail', () => {
  test('opens the account of its address, the same one each time', async () => {
    const cliente = clienteDe(servidor);
    // The spaces and capitals are deliberate input: the code must turn up under the trimmed,
    // lower-case address.
    await cliente.auth.signInWithOtp({ email: ' Ana@Ejemplo.test ' });
    const token = await codigoPara(servidor, 'ana@ejemplo.test');
    const { data } = await cliente.auth.verifyOtp({
      email: 'ana@ejemplo.test',
      type: 'email',
      token,
    });
    expect(data.user).toMatchObject({ email: 'ana@ejemplo.test', phone: '' });
    const despues = await (await entrar('ana@ejemplo.test')).auth.getUser();
    expect(despues.data.user?.id).toBe(data.user?.id);
  });

  test('says that the disk is full where that keeps it from being sent', async () => {
    // 53100 is PostgreSQL's code for a full disk. Raising it from a trigger on auth.codigos makes
    // storing the code fail without filling anything.
    await hacer(`create function public.lleno() returns trigger language plpgsql as
      $$ begin raise exception 'could not extend file' using errcode = '53100'; end $$`);
    await hacer(
      'create trigger lleno before insert on auth.codigos execute function public.lleno()',
    );
    const { error } = await clienteDe(servidor).auth.signInWithOtp({ email: 'ana@ejemplo.test' });
    // Cascade takes the trigger along with its function; left in place, it would stop every later
    // code.
    await hacer('drop function public.lleno cascade');
    // Runs the server's message through the app's own translation, so the test fails if the two
    // stop agreeing on the wording.
    expect(mensajeDeAcceso(error!.message, 'enviar').texto).toMatch(/^El disco .* está lleno/);
  });

  const correo = (n: number) => `codigo${n}@ejemplo.test`;
  // Each case gets the address and its valid code, spoils the situation in its own way and returns
  // the code to try.
  test.each<[string, (correo: string, codigo: string) => Promise<string | undefined>]>([
    ['a wrong one', async (_, codigo) => otro(codigo)],
    [
      'an old one',
      async (a, codigo) => {
        // The check comes later than this now(), so the code has already run out by then.
        await hacer(`update auth.codigos set vence = now() where clave = $1`, a);
        return codigo;
      },
    ],
    [
      'one that a later code replaced',
      async (a, codigo) => {
        // A new code can happen to equal the old one, which would then rightly be accepted. The
        // loop asks again until they differ.
        do await clienteDe(servidor).auth.signInWithOtp({ email: a });
        while ((await codigoPara(servidor, a)) === codigo);
        return codigo;
      },
    ],
    [
      'one that was used',
      async (a, codigo) => {
        // This first use is meant to succeed; the test then offers the same code a second time.
        await clienteDe(servidor).auth.verifyOtp({ email: a, type: 'email', token: codigo });
        return codigo;
      },
    ],
    [
      'the right one after five wrong ones at once',
      async (a, codigo) => {
        const malo = { email: a, type: 'email', token: otro(codigo) } as const;
        // Sent together and not in turn, so the count of wrong tries has to hold under concurrent
        // requests as well.
        await Promise.all([1, 2, 3, 4, 5].map(() => clienteDe(servidor).auth.verifyOtp(malo)));
        return codigo;
      },
    ],
  ])('%s is refused', async (nombre, preparar) => {
    // The address comes from the length of the case's name: 'a wrong one' has 11 characters and
    // uses codigo11. The present lengths all differ; a new case of equal length would share
    // another's address and its counts.
    const email = correo(nombre.length);
    const cliente = clienteDe(servidor);
    await cliente.auth.signInWithOtp({ email });
    const token = await preparar(email, await codigoPara(servidor, email));
    const { data, error } = await cliente.auth.verifyOtp({ email, type: 'email', token: token! });
    expect(data.session).toBeNull();
    // All cases expect the same answer, so a caller cannot tell a wrong code from an old or used
    // one.
    expect(error).toMatchObject({ status: 403, code: 'otp_expired' });
    expect(error?.message).toMatch(/expired.*invalid/);
  });

  test('is not sent more than five times in a quarter of an hour', async () => {
    const pedir = () => clienteDe(servidor).auth.signInWithOtp({ email: 'muchas@ejemplo.test' });
    for (let i = 0; i < 5; i++) expect((await pedir()).error).toBeNull();
    const { error } = await pedir();
    expect(error).toMatchObject({ status: 429, code: 'over_email_send_rate_limit' });
    expect(error?.message).toContain('rate limit');
  });

  test('needs the human check where that is on', async () => {
    servidor.ajustes.verificacionHumana = true;
    const pedir = (captchaToken?: string) =>
      clienteDe(servidor).auth.signInWithOtp({
        email: 'humana@ejemplo.test',
        options: { captchaToken },
      });
    // Both answers are collected before the setting goes back, and judged only afterwards.
    const sin = await pedir();
    const con = await pedir('ficha-de-prueba-000000');
    servidor.ajustes.verificacionHumana = false;
    expect(sin.error).toMatchObject({ status: 400, code: 'captcha_failed' });
    expect(con.error).toBeNull();
  });
});

// Only Linux lets every address of 127.0.0.0/8 call.
describe.runIf(process.platform === 'linux')('callers from other addresses', () => {
  const desde = (n: number, ruta: string, cuerpo: object) =>
    new Promise<number | undefined>((listo, fallo) => {
      const opciones = { method: 'POST', localAddress: `127.0.0.${n}` };
      const direccion = `${servidor.url.replace('localhost', '127.0.0.1')}/auth/v1/${ruta}`;
      // resume discards the body, which would otherwise hold the connection up; the status is all
      // the tests need.
      request(direccion, opciones, (respuesta) => listo(respuesta.resume().statusCode))
        .on('error', fallo)
        .end(JSON.stringify(cuerpo));
    });
  const probar = (n: number, email: string, token: string) =>
    desde(n, 'verify', { email, token, type: 'email' });

  /** Asks for codes and guesses as long as the backend lets it; answers how many guesses counted. */
  async function adivinar(n: number, email: string) {
    let probados = 0;
    // Stops at the first request for a code that is not answered with 200. Within a round a 403
    // means the guess was weighed and found wrong; other statuses are not counted. 'xxxxxx' can
    // match no code of digits.
    while ((await desde(n, 'otp', { email })) === 200) {
      for (let vez = 0; vez < 5; vez++) if ((await probar(n, email, 'xxxxxx')) === 403) probados++;
    }
    return probados;
  }
  // Frees what is limited by the hour while the day's counts stay, since 61 minutes is far less
  // than a day.
  const pasaUnaHora = () =>
    hacer(`update privado.intentos set hecho_en = hecho_en - interval '61 minutes'`);

  test('spend neither the person’s codes nor their tries', async () => {
    const email = 'acosada@ejemplo.test';
    await desde(2, 'otp', { email });
    const suyo = await codigoPara(servidor, email);
    // Caller 3 uses up its own allowance on her address; the code that caller 2 received before
    // must still open the account.
    await adivinar(3, email);
    expect(await probar(2, email, suyo)).toBe(200);

    await adivinar(3, email);
    // She asks on the shop's network and types on her phone's.
    expect(await desde(2, 'otp', { email })).toBe(200);
    // The code was asked for from address 2 and is typed from address 4, so it must not be tied to
    // the caller that requested it.
    expect(await probar(4, email, await codigoPara(servidor, email))).toBe(200);
  });

  test('guess 15 times a day each and 60 together; where the person is signed in, the door stays open', async () => {
    const email = 'buscada@ejemplo.test';
    await entrar(email);
    const probados = [];
    // Address 10 comes twice: an hour later its 15 for the day are still spent, hence the 0.
    // Addresses 10 to 13 together make 4 × 15 = 60, so 14 gets 0 although it has not guessed
    // before.
    for (const n of [10, 10, 11, 12, 13, 14]) {
      probados.push(await adivinar(n, email));
      await pasaUnaHora();
    }
    expect(probados).toEqual([15, 0, 15, 15, 15, 0]);
    // Signs in the same way as at the start of the test; the 60 spent guesses must not shut out
    // this caller.
    await entrar(email);
  });

  test('one address does not mail codes to everybody', async () => {
    let mandados = 0;
    // Each request names a new recipient, so the limit per recipient plays no part. The bound of
    // 500 ends the loop even if no limit applies, and the count grows only after a 200.
    while (
      mandados < 500 &&
      (await desde(20, 'otp', { email: `p${mandados}@ejemplo.test` })) === 200
    )
      mandados++;
    expect(mandados).toBe(120);
  });
});

describe('a phone number', () => {
  const pedir = (phone: string) => clienteDe(servidor).auth.signInWithOtp({ phone });
  const verificar = (phone: string, token: string) =>
    clienteDe(servidor).auth.verifyOtp({ phone, token, type: 'sms' });

  test('opens nobody else’s account: its code goes to the address held for it', async () => {
    const duena = (await (await entrar('duena@ejemplo.test')).auth.getUser()).data.user!;
    // The account keeps the number without its plus sign, while otp_destinos keeps it with one.
    await hacer(
      `update auth.users set phone = '50370001111', phone_confirmed_at = now() where id = $1`,
      duena.id,
    );
    // A competing destination for a number that already belongs to an account. The account's own
    // address must win over this row.
    await hacer(
      `insert into privado.otp_destinos (phone, email) values ('+50370001111', 'ladron@ejemplo.test')`,
    );
    expect((await pedir('+50370001111')).error).toBeNull();
    // An empty string here means that no code reached that address.
    expect(await codigoPara(servidor, 'ladron@ejemplo.test')).toBe('');
    const { data } = await verificar(
      '+50370001111',
      await codigoPara(servidor, 'duena@ejemplo.test'),
    );
    expect(data.user?.id).toBe(duena.id);
  });

  test('without a held address opens the account of the address just typed', async () => {
    // With neither an account nor a destination for the number, the answer asks for an address;
    // the same request works once the row below exists.
    expect((await pedir('+50370002222')).error?.message).toContain('Escribe tu correo');
    await hacer(
      `insert into privado.otp_destinos (phone, email) values ('+50370002222', 'nueva@ejemplo.test')`,
    );
    await pedir('+50370002222');
    const codigo = await codigoPara(servidor, 'nueva@ejemplo.test');
    const { data } = await verificar('+50370002222', codigo);
    expect(data.user).toMatchObject({ email: 'nueva@ejemplo.test', phone: '50370002222' });
  });

  test('of another country is refused in the words the app knows', async () => {
    expect((await pedir('+12025550123')).error?.message).toContain('Invalid phone');
  });
});

describe('a session', () => {
  const sesionDe = async (cliente: Awaited<ReturnType<typeof entrar>>) =>
    (await cliente.auth.getSession()).data.session!;
  const refrescar = (refresh_token: string) =>
    clienteDe(servidor).auth.refreshSession({ refresh_token });
  // Ages the revoked tokens alone: where revoked_at is null, it stays null after the subtraction.
  const pasanSegundos = (n: number) =>
    hacer(`update auth.refresh_tokens set revoked_at = revoked_at - make_interval(secs => $1)`, n);

  test('goes on with a new pair of tokens; a copied one ends it', async () => {
    const vieja = await sesionDe(await entrar('rota@ejemplo.test'));
    expect((await refrescar(vieja.refresh_token)).error).toBeNull();
    // The answer got lost and the phone asks again, much later.
    await pasanSegundos(60);
    // The old token is accepted again after a minute because nobody has yet used what was issued
    // in its place.
    const { data } = await refrescar(vieja.refresh_token);
    const nueva = data.session!;
    expect(nueva.refresh_token).not.toBe(vieja.refresh_token);

    // Two tabs may refresh with the same token at the same moment, and neither may be thrown out.
    const deDosPestanas = [refrescar(nueva.refresh_token), refrescar(nueva.refresh_token)];
    for (const { error } of await Promise.all(deDosPestanas)) expect(error).toBeNull();
    await pasanSegundos(11);
    // By now a later token has been used, so vieja is refused although it was accepted after 60
    // seconds before. After that nueva is refused too.
    expect((await refrescar(vieja.refresh_token)).error).toMatchObject({ status: 400 });
    expect((await refrescar(nueva.refresh_token)).error).toMatchObject({ status: 400 });
  });

  test('closed elsewhere is told unasked and refused at once on every road', async () => {
    const [una, otra] = [await entrar('dos@ejemplo.test'), await entrar('dos@ejemplo.test')];
    const { access_token } = await sesionDe(una);
    await una.realtime.setAuth(access_token);
    // The middle part of the token holds its claims; session_id names the private channel of that
    // one session.
    const tema = `sesion:${JSON.parse(atob(access_token.split('.')[1]!)).session_id}`;
    const escuchar = (alOir: () => void) =>
      new Promise<string>((listo) => {
        // The promise settles with the first status; later ones change nothing.
        const canal = una.channel(tema, { config: { private: true } });
        canal.on('broadcast', { event: 'cerrada' }, alOir).subscribe((estado) => listo(estado));
      });
    let avisar: () => void;
    // The function given to a Promise runs at once, so avisar is set before the channel can call
    // it.
    const avisada = new Promise<void>((listo) => {
      avisar = listo;
    });
    // The subscription has to stand before the sign-out, or the broadcast could pass unheard.
    expect(await escuchar(() => avisar())).toBe('SUBSCRIBED');
    await otra.auth.signOut({ scope: 'others' });
    await avisada;

    // Sends the access token issued before the sign-out, unchanged, so a refusal must come from
    // the closed session.
    const pedir = (ruta: string, method = 'GET') =>
      fetch(servidor.url + ruta, {
        method,
        headers: { authorization: `Bearer ${access_token}`, apikey: servidor.ajustes.claveAnonima },
      });
    const cerradas: [string, string?][] = [
      ['/rest/v1/profiles?select=id'],
      ['/rest/v1/rpc/mis_sesiones', 'POST'],
      ['/functions/v1/pedir-confirmacion', 'POST'],
      ['/storage/v1/object/avatars/x/1.png', 'POST'],
    ];
    for (const [ruta, metodo] of cerradas) {
      const respuesta = await pedir(ruta, metodo);
      // The path is part of the compared value so that a failure shows which road let the request
      // through.
      expect([ruta, respuesta.status]).toEqual([ruta, 401]);
      expect(await respuesta.json()).toMatchObject({ code: 'sesion_cerrada' });
    }
    // The auth routes answer in their own form, 403 with error_code, where the other roads give
    // 401 with code.
    for (const [ruta, metodo] of [['/auth/v1/user'], ['/auth/v1/logout?scope=others', 'POST']]) {
      const respuesta = await pedir(ruta!, metodo);
      expect([ruta, respuesta.status]).toEqual([ruta, 403]);
      expect(await respuesta.json()).toMatchObject({ error_code: 'session_not_found' });
    }
    expect(await escuchar(() => {})).toBe('CHANNEL_ERROR');
    await una.removeAllChannels();
    // Scope 'others' must spare the session that asked.
    expect((await otra.auth.getUser()).error).toBeNull();
  });
});

test('a change of address needs both codes, and a mistyped second one can be repeated', async () => {
  const cliente = await entrar('antes@ejemplo.test');
  const { access_token } = (await cliente.auth.getSession()).data.session!;
  // Makes sure the address has an account, so that the next request meets a taken one.
  await entrar('ocupado@ejemplo.test');
  const tomado = await cliente.auth.updateUser({ email: 'ocupado@ejemplo.test' });
  expect(tomado.error?.message).toBe('Ese correo ya tiene una cuenta en Quintavela.');

  await cliente.auth.updateUser({ email: 'despues@ejemplo.test' });
  const verificar = (email: string, token: string) =>
    cliente.auth.verifyOtp({ email, token, type: 'email_change' });
  const [actual, nuevo] = [
    await codigoPara(servidor, 'antes@ejemplo.test'),
    await codigoPara(servidor, 'despues@ejemplo.test'),
  ];
  // The right code, but too early: the present address has not agreed yet. The refusal must not
  // spend it, as it is used again below.
  expect((await verificar('despues@ejemplo.test', nuevo)).error?.status).toBe(403);
  expect(await verificar('antes@ejemplo.test', actual)).toMatchObject({
    data: { session: null },
    error: null,
  });
  expect((await verificar('despues@ejemplo.test', otro(nuevo))).error?.status).toBe(403);
  // One accepted code and one mistyped one leave the address as it was.
  expect((await cliente.auth.getUser()).data.user?.email).toBe('antes@ejemplo.test');

  const { data } = await verificar('despues@ejemplo.test', nuevo);
  expect(data.user?.email).toBe('despues@ejemplo.test');
  const sesion = (ficha: string) => JSON.parse(atob(ficha.split('.')[1]!)).session_id;
  // The tokens are new but the session is the same one, so the person stays signed in where they
  // asked.
  expect(sesion(data.session!.access_token)).toBe(sesion(access_token));
  // The last message to the old address has to name the new one, so that its owner learns of a
  // change they did not make.
  const [aviso] = await servidor.base.consulta<{ texto: string }>(
    `select texto from privado.buzon where para = 'antes@ejemplo.test' order by id desc limit 1`,
  );
  expect(aviso?.texto).toContain('despues@ejemplo.test');
});
