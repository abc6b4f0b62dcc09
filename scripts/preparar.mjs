// Runs on plain Node, before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const RAIZ = fileURLToPath(new URL('..', import.meta.url));
const NPM = process.platform === 'win32' ? 'npm.cmd' : 'npm';

export function salirSiNodeEsViejo() {
  if (Number(process.versions.node.split('.')[0]) < 20) {
    console.error(`Quintavela needs Node 20 or newer; this is ${process.version}.`);
    process.exit(1);
  }
}

/** Installs the packages when they are missing or no longer those of the lock file. */
export function instalarLoQueFalta() {
  const huella = createHash('sha256')
    .update(readFileSync(join(RAIZ, 'package-lock.json')))
    .digest('hex');
  const marca = join(RAIZ, 'node_modules/.quintavela');
  if (existsSync(marca) && readFileSync(marca, 'utf8') === huella) return;
  console.log('Installing packages…');
  // `ci` empties the folder first, under whatever runs from it; it serves a fresh checkout.
  const orden = existsSync(join(RAIZ, 'node_modules')) ? ['install', '--no-save'] : ['ci'];
  const { status } = spawnSync(NPM, [...orden, '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: RAIZ,
    stdio: ['ignore', 'inherit', 'inherit'],
    env: { ...process.env, SENTRYCLI_SKIP_DOWNLOAD: '1' },
  });
  if (status !== 0) {
    console.error('The packages could not be installed. Is there a connection?');
    process.exit(1);
  }
  writeFileSync(marca, huella);
}

export function enElCamino(nombres) {
  for (const carpeta of (process.env.PATH ?? '').split(delimiter))
    for (const nombre of nombres) {
      const ruta = join(carpeta, nombre);
      if (existsSync(ruta)) return ruta;
    }
  return null;
}

const NAVEGADORES = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
];

/** The browser for the journeys: a setting, else one on the PATH, else Debian's where it may be installed. */
export function navegador() {
  const propio = process.env.CHROMIUM || enElCamino(NAVEGADORES);
  if (propio) return propio;
  if (process.getuid?.() === 0 && enElCamino(['apt-get'])) {
    console.log('Installing Chromium…');
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore' });
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], {
      stdio: 'ignore',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  }
  return enElCamino(NAVEGADORES);
}

/** Runs a program of `node_modules/.bin` and answers its exit code and what it printed. */
export function correr(programa, argumentos, { env = {}, cwd = RAIZ, alEscribir } = {}) {
  return new Promise((listo) => {
    const hijo = spawn(join(RAIZ, 'node_modules/.bin', programa), argumentos, {
      cwd,
      env: { ...process.env, ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let texto = '';
    for (const salida of [hijo.stdout, hijo.stderr])
      salida.setEncoding('utf8').on('data', (dato) => {
        texto += dato;
        alEscribir?.(dato);
      });
    hijo.on('error', (error) => listo({ codigo: 1, texto: String(error) }));
    hijo.on('close', (codigo) => listo({ codigo: codigo ?? 1, texto }));
  });
}

const SIN_RED = {
  EXPO_OFFLINE: '1',
  CI: '1',
  EXPO_NO_TELEMETRY: '1',
  SENTRYCLI_SKIP_DOWNLOAD: '1',
};

/** Digest of what the browser build is made of, so that a second start does not build again. */
function huellaDeLaApp() {
  const lista = spawnSync(
    'git',
    [
      'ls-files',
      '-co',
      '--exclude-standard',
      '--',
      'app',
      'screens',
      'ui',
      'stores',
      'emission',
      'validation',
      'lib',
      'assets',
      'public',
      'package-lock.json',
      'app.json',
      'metro.config.cjs',
      '.env',
    ],
    { cwd: RAIZ, encoding: 'utf8' },
  );
  if (lista.status !== 0) return null;
  const huella = createHash('sha256');
  for (const archivo of lista.stdout
    .split('\n')
    .filter((a) => a && !a.includes('.test.'))
    .sort()) {
    const ruta = join(RAIZ, archivo);
    if (existsSync(ruta)) huella.update(archivo).update(readFileSync(ruta));
  }
  for (const [nombre, valor] of Object.entries(process.env).sort())
    if (nombre.startsWith('EXPO_PUBLIC_')) huella.update(`${nombre}=${valor}`);
  return huella.digest('hex');
}

/** Takes the code that only later screens share out of the page; the app asks for it after the first. */
function apartarLoCompartido(carpeta) {
  const pagina = join(carpeta, 'index.html');
  const guion = /<script src="([^"]+\/__common-[^"]+)" defer><\/script>/;
  const html = readFileSync(pagina, 'utf8');
  const [etiqueta, ruta] = html.match(guion) ?? [];
  if (!ruta) return;
  const nombre = `<meta name="compartido" content="${ruta}" />`;
  writeFileSync(pagina, html.replace(etiqueta, '').replace('</head>', `${nombre}</head>`));
}

/** Builds the browser app into `dist/web` unless what is there is of today's files. */
export async function construirWeb() {
  const carpeta = join(RAIZ, 'dist/web');
  const marca = join(RAIZ, 'dist/web.huella');
  const huella = huellaDeLaApp();
  if (huella && existsSync(marca) && existsSync(carpeta) && readFileSync(marca, 'utf8') === huella)
    return { codigo: 0, texto: '', carpeta };
  const resultado = await correr('expo', ['export', '-p', 'web', '--output-dir', carpeta], {
    env: SIN_RED,
  });
  if (resultado.codigo === 0) apartarLoCompartido(carpeta);
  if (resultado.codigo === 0 && huella) {
    mkdirSync(join(RAIZ, 'dist'), { recursive: true });
    writeFileSync(marca, huella);
  }
  return { ...resultado, carpeta };
}

export const construirAndroid = () =>
  correr('expo', ['export', '-p', 'android', '--output-dir', join(RAIZ, 'dist/android')], {
    env: SIN_RED,
  });

export { SIN_RED };
