/*
 * Checks how sessions are worded, from the User-Agent text up to the lists of the security screen.
 * The first table runs describirDispositivo on agents that carry an installation suffix, the
 * second runs haceCuanto around its limits, and the last two tests build rows and pass them
 * through vistaDeLasSesiones and vistaDelEquipo. Times are counted back from one fixed instant
 * that is handed in as the present, so the results do not move with the real clock.
 */
import { expect, test } from 'vitest';
import { haceCuanto } from '@/lib/utils/fechas/haceCuanto';
import { describirDispositivo } from './describirDispositivo';
import { type FilaDelEquipo, vistaDeLasSesiones, vistaDelEquipo } from './vistas';

/**
 * 32 characters, inside the 16 to 40 that the suffix pattern accepts.
 */
const INSTALACION = '0123456789abcdef0123456789abcdef';
/**
 * Names both iPhone and Mac OS X, so it gives "Safari en iPhone" only while the iPhone row stands
 * above the Mac one.
 */
const IPHONE =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) Version/17.4 Mobile/15E148 Safari/604.1';

// Each row holds the agent, then the expected titulo, detalle and corto.
test.each([
  [
    'Quintavela/2.1.0 (samsung; SM-A546E; Android 14)',
    'Samsung SM-A546E',
    'App de Quintavela · Android 14',
    'un Samsung SM-A546E',
  ],
  [
    'Quintavela/2.1.0 (Apple; iPhone 15; iOS 17.4)',
    'iPhone 15',
    'App de Quintavela · iOS 17.4',
    'un iPhone 15',
  ],
  [
    'Quintavela/2.1.0 (Apple; -; iPadOS 17)',
    'iPad',
    'App de Quintavela · iPadOS 17',
    'la app en iPad',
  ],
  [
    'Quintavela/1 (-; -; Android 13; Expo Go)',
    'Android',
    'App de Quintavela (Expo Go) · Android 13',
    'la app en Android',
  ],
  [
    'Quintavela/1 (Google; google pixel 8; Android 13)',
    'google pixel 8',
    'App de Quintavela · Android 13',
    'un google pixel 8',
  ],
  [
    'Quintavela/7 CFNetwork/1494.0.7 Darwin/23.4.0',
    'iPhone',
    'App de Quintavela (versión anterior) · iOS 17',
    'la app en iPhone',
  ],
  [
    'x CFNetwork/3000 Darwin/25.0.0',
    'iPhone',
    'App de Quintavela (versión anterior) · iOS 26',
    'la app en iPhone',
  ],
  [
    'x CFNetwork/1 Darwin/19.6.0',
    'iPhone',
    'App de Quintavela (versión anterior)',
    'la app en iPhone',
  ],
  ['okhttp/4.9.2', 'Android', 'App de Quintavela (versión anterior)', 'la app en Android'],
  [
    'Mozilla/5.0 (Windows NT 10.0) Chrome/120.0 Safari/537.36 Edg/120',
    'Edge en Windows',
    'Navegador web',
    'Edge en Windows',
  ],
  [IPHONE, 'Safari en iPhone', 'Navegador web', 'Safari en iPhone'],
  ['Algo (X11; Linux x86_64)', 'Un navegador en Linux', 'Navegador web', 'un navegador en Linux'],
  [
    'curl/8.4.0\u0000',
    'Un dispositivo sin identificar',
    'No dijo qué aparato era. Se presentó como «curl/8.4.0»',
    'un dispositivo sin identificar',
  ],
  [
    null,
    'Un dispositivo sin identificar',
    'No dijo qué aparato era',
    'un dispositivo sin identificar',
  ],
])('%s', (agente, titulo, detalle, corto) => {
  // A null agent stays null instead of becoming the text "null inst/…", so the last row tests a
  // session without any agent.
  const conSufijo = agente && `${agente} inst/${INSTALACION}`;
  const dispositivo = describirDispositivo(conSufijo);
  expect(dispositivo).toMatchObject({ titulo, detalle, corto });
  // The curl row does send a suffix and still expects null: an unidentified device must not hand
  // out an installation.
  expect(dispositivo.instalacion).toBe(dispositivo.identificado ? INSTALACION : null);
});

const MINUTO = 60_000;
const HORA = 60 * MINUTO;
const DIA = 24 * HORA;
/**
 * 20:05 UTC is 2:05 p. m. in El Salvador, six hours behind; the expected entry time further down
 * relies on it.
 */
const AHORA = Date.parse('2026-02-02T20:05:00Z');
/**
 * A negative amount gives an instant after AHORA, as with a device whose clock runs ahead.
 */
const hace = (ms: number) => new Date(AHORA - ms).toISOString();

// The rows sit on the edges: 119 seconds is still "ahora" and 120 is "hace 2 min". One millisecond
// short of 48 hours already reads as 2 days, so days are not whole 24-hour spans rounded down.
test.each([
  [-5_000, 'ahora'],
  [119_000, 'ahora'],
  [120_000, 'hace 2 min'],
  [59 * MINUTO, 'hace 59 min'],
  [HORA, 'hace 1 h'],
  [DIA, 'ayer'],
  [2 * DIA - 1, 'hace 2 días'],
  [29 * DIA, 'hace 29 días'],
  [30 * DIA, 'el 3 ene'],
])('%s ms ago reads %s', (ms, texto) => {
  expect(haceCuanto(hace(ms), AHORA)).toBe(texto);
});

test('this device comes first, and a session nobody came back to is marked', () => {
  const sesion = (id: string, creada: number, ultima: number, es_esta = false) => ({
    id,
    agente: IPHONE,
    ip: null,
    creada: hace(creada),
    ultima_vez: hace(ultima),
    es_esta,
  });
  // "olvidada" was last used 30 seconds after it was opened, three hours ago, so it counts as
  // unused. "reciente" has no gap at all but is only an hour and a half old, under the two-hour
  // limit. "esta" would meet both conditions and is spared for being the current session; it also
  // comes first despite the oldest last use.
  const vistas = vistaDeLasSesiones(
    [
      sesion('olvidada', 3 * HORA, 3 * HORA - 30_000),
      sesion('reciente', 1.5 * HORA, 1.5 * HORA),
      sesion('en uso', 3 * DIA, 5 * MINUTO),
      sesion('esta', 3 * DIA, 3 * DIA, true),
    ],
    AHORA,
  );
  expect(vistas.map(({ id, actividad, sinUso }) => [id, actividad, sinUso])).toEqual([
    ['esta', 'Estás aquí', false],
    ['en uso', 'Activa hace 5 min', false],
    ['reciente', 'Activa hace 1 h', false],
    ['olvidada', 'Sin usar desde que entró', true],
  ]);
  // Index 1 is "en uso", opened three days before 2 February.
  expect(vistas[1]!.entrada).toBe('Entró el 30 ene, 2:05 p. m.');
});

test('the team by person, whoever needs a look first', () => {
  // An active employee without an open session, unless cambios says otherwise; it is spread last
  // so that it wins.
  const fila = (empleado: string, cambios: Partial<FilaDelEquipo>): FilaDelEquipo => ({
    empleado,
    nombre: empleado,
    rol: 'employee',
    activo: true,
    sesion: null,
    agente: IPHONE,
    creada: hace(HORA),
    ultima_vez: hace(0),
    ...cambios,
  });
  // Zoila's two rows must merge into one member who keeps the role of the first row, supervisor.
  // The blank name must fall back to "Sin nombre".
  const equipo = vistaDelEquipo(
    [
      fila('Zoila', { sesion: 's1', rol: 'supervisor' }),
      fila('Zoila', { sesion: 's2' }),
      fila('Óscar', { sesion: 's3', activo: false }),
      fila('Ángel', {}),
      fila('Pedro', { activo: false }),
      fila('Nadie', { nombre: ' ', sesion: 's4', agente: 'curl/8', rol: null }),
    ],
    AHORA,
  );
  // Members with an alert lead, and each group is alphabetical by Spanish rules: Ángel goes before
  // Pedro, where a plain comparison of character codes would put the accented letter after Z.
  expect(equipo.map((m) => [m.nombre, m.rol, m.sesiones.length, m.alerta])).toEqual([
    ['Óscar', 'De baja', 1, 'Está de baja y todavía tiene la sesión abierta'],
    ['Sin nombre', 'Equipo', 1, 'Hay un aparato que no se identificó'],
    ['Ángel', 'Empleado', 0, null],
    ['Pedro', 'De baja', 0, null],
    ['Zoila', 'Supervisor', 2, null],
  ]);
});
