/*
 * Drives the request path of the backend client against a stubbed global `fetch`, so the outcome
 * depends on the answer that each test scripts. The tests cover refreshes without a verdict,
 * notices of a closed session, the renewal of an expired access, the time limit on sign-in
 * requests, the agent text and the client's repeated reads. The listener and the renewer live in
 * the tested module and outlast a test: registering a new one replaces the old.
 */
import { createClient } from '@supabase/supabase-js';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { armarAgenteDeLaApp, conInstalacion } from './agente';
import { cuandoCierrenEstaSesion, fetchQueEscucha, renovarElAccesoCon } from './peticion';

const SESION = '0c9d2a34-5b6f-4e70-8a91-b2c3d4e5f601';
/**
 * Only the middle part carries data: base64 of the JSON with its padding stripped, as in a JWT.
 */
const token = (carga: object) => `x.${btoa(JSON.stringify(carga)).replace(/=+$/, '')}.y`;
const BASE = 'https://respaldo.test';
const RENOVAR = `${BASE}/auth/v1/token?grant_type=refresh_token`;

const contestar = vi.fn<typeof fetch>();
beforeEach(() => vi.stubGlobal('fetch', contestar));
// Resetting the mock also clears its calls, so the exact call counts below start from zero in each
// test.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  contestar.mockReset();
});

const respuesta = (estado: number, tipo: string, cuerpo: string) =>
  new Response(cuerpo, { status: estado, headers: { 'content-type': tipo } });

describe('a token refresh', () => {
  // The last column tells whether the answer must surface as a network failure instead of a
  // response.
  test.each([
    ['refused with JSON is a verdict', RENOVAR, 400, 'application/json', false],
    ['refused with a web page is none', RENOVAR, 400, 'text/html', true],
    ['overloaded is none', RENOVAR, 503, 'application/json', true],
    ['too early is none', RENOVAR, 429, 'application/json', true],
    ['granted passes whatever its type', RENOVAR, 200, 'text/plain', false],
    [
      'with the grant further on',
      `${BASE}/auth/v1/token?a=1&grant_type=refresh_token#x`,
      500,
      '',
      true,
    ],
    [
      'of another grant is left alone',
      `${BASE}/auth/v1/token?grant_type=refresh_token2`,
      500,
      '',
      false,
    ],
  ])('%s', async (_, direccion, estado, tipo, comoSinRed) => {
    contestar.mockResolvedValue(respuesta(estado, tipo, '{}'));
    const pedido = fetchQueEscucha(direccion, { method: 'POST' });
    if (comoSinRed) await expect(pedido).rejects.toThrow('Network request failed');
    else expect((await pedido).status).toBe(estado);
  });
});

describe('a closed session', () => {
  const TABLA = `${BASE}/rest/v1/clients`;
  const SALIR = `${BASE}/auth/v1/logout?scope=local`;
  // The last column is the session that must be announced. Null means that the listener isn't
  // called at all, not that it is called with null.
  test.each([
    ['refused table read', TABLA, 401, { code: 'sesion_cerrada' }, SESION],
    [
      'refused user request',
      `${BASE}/auth/v1/user`,
      403,
      { error_code: 'session_not_found' },
      SESION,
    ],
    [
      'sign-out of a session that was closed before',
      SALIR,
      403,
      { error_code: 'session_not_found' },
      null,
    ],
    ['ordinary refusal', TABLA, 403, { code: '42501' }, null],
    ['same words with another status', TABLA, 400, { code: 'sesion_cerrada' }, null],
  ])('%s', async (_, direccion, estado, cuerpo, avisada) => {
    const avisos: (string | null)[] = [];
    cuandoCierrenEstaSesion((sesion) => avisos.push(sesion));
    contestar.mockResolvedValue(respuesta(estado, 'application/json', JSON.stringify(cuerpo)));
    const recibida = await fetchQueEscucha(direccion, {
      headers: { Authorization: `bearer ${token({ session_id: SESION })}` },
    });
    expect(avisos).toEqual(avisada ? [avisada] : []);
    // The reason was read from a clone, so the caller can still read the body.
    expect(await recibida.json()).toEqual(cuerpo);
  });
});

// The POST is renewed for the code in its body, the HEAD for its bare 401, since its answer has no
// body to name a reason.
test.each([
  ['POST', '{"code":"PGRST303"}'],
  ['HEAD', ''],
])('an expired access is renewed, and the %s goes once more', async (method, motivo) => {
  const renovar = vi.fn(async () => 'nueva');
  renovarElAccesoCon(renovar);
  // Builds a new response for each call, because a body can be read only once.
  contestar.mockImplementation(async (_, opciones) =>
    new Headers(opciones?.headers).get('authorization') === 'Bearer nueva'
      ? respuesta(200, 'application/json', '[7]')
      : respuesta(401, 'application/json', motivo),
  );
  const pedir = () =>
    fetchQueEscucha(`${BASE}/rest/v1/dtes`, {
      method,
      body: 'x',
      headers: { Authorization: 'Bearer vieja' },
    });
  expect(await (await pedir()).json()).toEqual([7]);
  expect(renovar).toHaveBeenCalledWith('vieja');
  expect(contestar.mock.lastCall?.[1]).toMatchObject({ method, body: 'x' });
  // Without a connection to renew it by, the refusal stands; a refused renewal ends the session.
  const alCerrarse = vi.fn();
  cuandoCierrenEstaSesion(alCerrarse);
  renovar.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  expect((await pedir()).status).toBe(401);
  expect(alCerrarse).not.toHaveBeenCalled();
  // Null is a verdict, unlike the rejection before it: the listener is told, and the 401 is still
  // returned.
  renovar.mockResolvedValue(null as never);
  expect((await pedir()).status).toBe(401);
  expect(alCerrarse).toHaveBeenCalledOnce();
  // Two calls for the renewed request, then one for each of the two that could not be renewed.
  expect(contestar).toHaveBeenCalledTimes(4);
});

test('only sign-in requests are cut after 15 s', async () => {
  vi.useFakeTimers();
  const cortes: string[] = [];
  contestar.mockImplementation(
    (recurso, opciones) =>
      new Promise((_, fallar) => {
        opciones?.signal?.addEventListener('abort', () => {
          cortes.push(String(recurso));
          fallar(new Error('cortado'));
        });
      }),
  );
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when it comes.
  const codigo = expect(fetchQueEscucha(`${BASE}/auth/v1/otp`)).rejects.toThrow('cortado');
  // Not awaited, because nothing ever settles it: 74,999 ms pass in all without its being cut.
  fetchQueEscucha(`${BASE}/rest/v1/dtes`);
  await vi.advanceTimersByTimeAsync(14_999);
  expect(cortes).toEqual([]);
  await vi.advanceTimersByTimeAsync(60_000);
  await codigo;
  expect(cortes).toEqual([`${BASE}/auth/v1/otp`]);
});

// Accents, semicolons, parentheses and inner spaces are dropped from the values, an empty text
// becomes `-`, a missing version `0`, and a name ends after 40 characters.
test.each([
  [
    {
      version: '1.4 .0',
      fabricante: 'Móvil; (Norte)',
      modelo: '',
      sistema: 'Android',
      versionDelSistema: 15,
    },
    'Quintavela/1.4.0 (Movil Norte; -; Android 15)',
  ],
  [{ fabricante: 'x'.repeat(50), modelo: '手机' }, `Quintavela/0 (${'x'.repeat(40)}; -; -)`],
])('the agent text keeps its separators: %j', (aparato, agente) => {
  expect(armarAgenteDeLaApp(aparato)).toBe(agente);
});

test('a malformed installation id is left out of the agent', () => {
  expect(conInstalacion('A', 'a1'.repeat(8))).toBe(`A inst/${'a1'.repeat(8)}`);
  // None, empty, one character too long, and capitals.
  for (const id of [null, '', 'a'.repeat(41), 'A'.repeat(20)])
    expect(conInstalacion('A', id)).toBe('A');
});

test.each([
  ['known to be offline, a read is not tried again', false, 1],
  ['on a bad line it is', true, 2],
])('on a device %s', async (_, onLine, veces) => {
  vi.useFakeTimers();
  vi.stubGlobal('navigator', { onLine });
  // Only the first call fails, so a second one would succeed and leave no error.
  contestar.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  contestar.mockResolvedValue(respuesta(200, 'application/json', '[]'));
  const cliente = createClient(BASE, 'clave', { global: { fetch: fetchQueEscucha } });
  // The query is sent only once `then` is called; without it the clock would advance before any
  // request.
  const lectura = cliente.from('clients').select('id').then();
  await vi.advanceTimersByTimeAsync(2_000);
  const { error } = await lectura;
  expect(!!error).toBe(!onLine);
  expect(contestar).toHaveBeenCalledTimes(veces);
});
