/*
 * Tests push registration, sign-out and notice taps against a fake phone and a fake backend. Each
 * test puts a service into `telefono.servicio`, which the mocked module hands to the code under
 * test, and sets through `llamada` what the backend call answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  activarAvisos,
  escucharToquesDeAvisos,
  olvidarEsteAparato,
  registerForPush,
} from './avisos';

/**
 * `vi.mock` is lifted above the imports, so what its factories use must be hoisted as well.
 */
const llamada = vi.hoisted(() => vi.fn());
const telefono = vi.hoisted(() => ({ servicio: null as object | null }));
vi.mock('@/lib/api/supabase', () => ({ supabase: { rpc: llamada } }));
vi.mock('@/lib/device/notificaciones', () => ({ servicioDeAvisos: async () => telefono.servicio }));

const SIN_PREGUNTAR = { granted: false, canAskAgain: true };
const CONCEDIDO = { granted: true, canAskAgain: true };
const NEGADO = { granted: false, canAskAgain: false };

/** A phone whose person answers the system's question with `respuesta`. */
function conTelefono(permiso: object, respuesta = CONCEDIDO, token: unknown = 'ficha-1') {
  // Returned so that a test can count how often the system's question was put.
  const pedir = vi.fn(async () => respuesta);
  telefono.servicio = {
    AndroidImportance: { HIGH: 6, MAX: 7 },
    setNotificationHandler: () => {},
    setNotificationChannelAsync: async () => null,
    getPermissionsAsync: async () => permiso,
    requestPermissionsAsync: pedir,
    getExpoPushTokenAsync: async () => ({ data: token }),
  };
  return pedir;
}

beforeEach(() => llamada.mockResolvedValue({ error: null }));
afterEach(() => {
  // Also removes the answer a test set, such as the promise that never settles; `beforeEach` then
  // puts the successful one back.
  vi.useRealTimers();
  llamada.mockReset();
});

test('the permission is asked for once, and only with a company to register for', async () => {
  const pedir = conTelefono(SIN_PREGUNTAR);
  // An empty company ends the call before the service is fetched, so this line adds nothing to the
  // count of questions below.
  expect(await registerForPush('')).toBeNull();
  expect(await registerForPush('e1')).toBe('ficha-1');
  expect(pedir).toHaveBeenCalledOnce();
  expect(llamada).toHaveBeenCalledWith('registrar_aparato_para_avisos', {
    p_token: 'ficha-1',
    p_plataforma: 'android',
    p_empresa: 'e1',
  });
  // With `canAskAgain` false the question is skipped, and the missing permission gives null.
  const otraVez = conTelefono(NEGADO);
  expect(await registerForPush('e1')).toBeNull();
  expect(otraVez).not.toHaveBeenCalled();
});

// Each row gives the phone, the backend's error and the expected state. In the second and third
// the permission is granted but registration fails, so `activarAvisos` turns "activos" into
// "apagados".
test.each([
  ['registered', () => conTelefono(CONCEDIDO), null, 'activos'],
  [
    'allowed but not registered: the button stays',
    () => conTelefono(CONCEDIDO),
    { message: 'x' },
    'apagados',
  ],
  ['allowed without a token', () => conTelefono(CONCEDIDO, CONCEDIDO, null), null, 'apagados'],
  ['no service on this device', () => (telefono.servicio = null), null, 'no-disponible'],
])('turned on: %s', async (_, preparar, error, estado) => {
  preparar();
  llamada.mockResolvedValue({ error });
  expect(await activarAvisos('e1')).toBe(estado);
});

test('a sign-out waits three seconds for the backend and no longer', async () => {
  vi.useFakeTimers();
  conTelefono(CONCEDIDO);
  // A backend that never answers: only the time limit can end the wait, pending at 2,999 ms and
  // over at 3,000.
  llamada.mockReturnValue(new Promise(() => {}));
  const listo = vi.fn();
  olvidarEsteAparato().then(listo);
  await vi.advanceTimersByTimeAsync(2_999);
  expect(listo).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(listo).toHaveBeenCalled();
});

test('the tap that opened the app is told once, and nothing after a stop', async () => {
  const toque = (pantalla: string) => ({
    notification: { request: { content: { data: { pantalla } } } },
  });
  let inicial: object | null = toque('Avisos');
  let llega = (_: object) => {};
  telefono.servicio = {
    getLastNotificationResponse: () => inicial,
    clearLastNotificationResponse: () => (inicial = null),
    // Keeps the listener so the test can deliver taps itself. `remove` does nothing, so a tap
    // after the stop still reaches the code and must be dropped there.
    addNotificationResponseReceivedListener: (oir: typeof llega) => {
      llega = oir;
      return { remove: () => {} };
    },
  };
  const toques: unknown[] = [];
  const escuchar = async () => {
    const parar = escucharToquesDeAvisos(({ pantalla }) => toques.push(pantalla));
    // Listening starts in an async function that nobody awaits; one timer turn lets it finish
    // subscribing.
    await new Promise((listo) => setTimeout(listo));
    return parar;
  };
  // Starts and stops at once: "Avisos" is told during the start, "Home" comes after the stop and
  // is lost. The second start finds the opening tap cleared, so only "Horarios" is added.
  (await escuchar())();
  llega(toque('Home'));
  const parar = await escuchar();
  llega(toque('Horarios'));
  parar();
  expect(toques).toEqual(['Avisos', 'Horarios']);
});
