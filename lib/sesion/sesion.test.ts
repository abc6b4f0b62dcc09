/*
 * Tests three pieces of session handling: what the app does at start, how it knows its own
 * sign-out, and how it reads the session id out of a token. The sign-out mark lives in module
 * state, so the steps of that test depend on their order.
 */
import {
  AuthApiError,
  AuthRetryableFetchError,
  AuthSessionMissingError,
} from '@supabase/supabase-js';
import { afterEach, expect, test, vi } from 'vitest';
import { arranqueCon } from './arranqueCon';
import { sesionDelToken } from './protocolo';
import { fueSalidaPropia, marcarSalidaPropia, salidaPropiaEnCurso } from './salidaPropia';

afterEach(() => vi.useRealTimers());

// Only a server's refusal or a missing session leads out; a failed fetch or a 429 is no verdict,
// so the app waits.
test.each([
  ['restored, whatever else failed', true, new Error('x'), 'adentro'],
  ['nothing stored', false, null, 'afuera'],
  ['no network', false, new AuthRetryableFetchError('Failed to fetch', 0), 'sin_conexion'],
  ['too many requests', false, new AuthApiError('rate limit', 429, undefined), 'sin_conexion'],
  ['refused by the server', false, new AuthApiError('invalid', 400, undefined), 'afuera'],
  ['gone', false, new AuthSessionMissingError(), 'afuera'],
])('start with a session %s', (_, haySesion, error, esperado) => {
  expect(arranqueCon({ haySesion, error })).toBe(esperado);
});

test('an own sign-out is answered for once, and counts as under way for 5 s', () => {
  vi.useFakeTimers();
  expect([fueSalidaPropia(), salidaPropiaEnCurso()]).toEqual([false, false]);
  marcarSalidaPropia();
  // Exactly 5,000 ms leaves 0 ms, which still counts; 5,001 below leaves -1 and does not. Asking
  // `fueSalidaPropia` uses the mark up, while `salidaPropiaEnCurso` only looks at it.
  vi.advanceTimersByTime(5_000);
  expect([fueSalidaPropia(), fueSalidaPropia(), salidaPropiaEnCurso()]).toEqual([
    true,
    false,
    true,
  ]);
  marcarSalidaPropia();
  vi.advanceTimersByTime(5_001);
  expect([fueSalidaPropia(), salidaPropiaEnCurso()]).toEqual([false, false]);
});

test('a session id is read from base64url, and only in the form of a UUID', () => {
  const id = 'A1B2C3D4-0000-4000-8000-00000000000f';
  const token = (carga: object) =>
    `h.${Buffer.from(JSON.stringify(carga)).toString('base64url')}.f`;
  // These characters encode to "-" and "_", which plain base64 does not know.
  expect(sesionDelToken(token({ n: '>>>???~~~ÿ', session_id: id }))).toBe(id);
  // In turn: no token, an empty one, no second part, a part that cannot be decoded, no id, and an
  // id that is no UUID.
  for (const malo of [null, '', 'a', 'a.%%%.c', token({}), token({ session_id: 'otra' })])
    expect(sesionDelToken(malo)).toBeNull();
});
