/** The first screen that can be used and the weight of both builds, beside an empty Expo app built the same way. */
import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, stat, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { type Browser, chromium } from 'playwright-core';
import { arrancarServidor } from '@/backend/server/servidor';
import { MARCA_MS, SALIDA_MS } from '@/screens/arranque/tiempos';

const RAIZ = fileURLToPath(new URL('../..', import.meta.url));
const VACIA = join(RAIZ, '.cache/app-vacia');

async function construirVacia() {
  // An export that is already there is used again as it stands, so only the first run pays for
  // this build.
  if (existsSync(join(VACIA, 'dist/index.html'))) return;
  await mkdir(VACIA, { recursive: true });
  const archivos = {
    'package.json': JSON.stringify({ name: 'vacia', main: 'index.js', private: true }),
    'app.json': JSON.stringify({
      expo: { name: 'Vacia', slug: 'vacia', platforms: ['web'], web: { output: 'single' } },
    }),
    'index.js': `import { registerRootComponent } from 'expo';
import { Text } from 'react-native';
registerRootComponent(() => <Text>Quintavela</Text>);`,
  };
  for (const [nombre, texto] of Object.entries(archivos))
    await writeFile(join(VACIA, nombre), texto);
  // The link lets the empty app resolve the same installed packages as the real one, without an
  // install of its own.
  if (!existsSync(join(VACIA, 'node_modules')))
    await symlink(join(RAIZ, 'node_modules'), join(VACIA, 'node_modules'));
  // Blocks until the export ends and throws when it fails, which stops the run before a browser is
  // opened.
  execFileSync(
    join(RAIZ, 'node_modules/.bin/expo'),
    ['export', '-p', 'web', '--output-dir', 'dist'],
    {
      cwd: VACIA,
      stdio: 'ignore',
      env: { ...process.env, EXPO_OFFLINE: '1', CI: '1', EXPO_NO_METRO_WORKSPACE_ROOT: '1' },
    },
  );
}

/** One opening on a processor slowed four times, until something can be pressed; the empty app has only words. */
async function primeraPantalla(navegador: Browser, url: string, entrada: string | null) {
  // A new context has an empty cache and no storage, so every opening downloads its files again
  // and none profits from the one before.
  const contexto = await navegador.newContext({ viewport: { width: 412, height: 915 } });
  const pagina = await contexto.newPage();
  const cdp = await contexto.newCDPSession(pagina);
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const inicio = performance.now();
  // Returns as soon as the response begins. Waiting for the load event would hide a screen that
  // can be used earlier.
  await pagina.goto(url, { waitUntil: 'commit' });
  // Runs inside the page again and again until it gives something truthy. That value is the page's
  // own clock, counted from its navigation, and is kept to tell which downloads came before it.
  const vistas = await pagina.waitForFunction((entrada) => {
    const raiz = document.querySelector('#root');
    if (!raiz?.textContent?.trim()) return false;
    if (!entrada) return performance.now();
    const boton = [...raiz.querySelectorAll('[role=button],button')].find(
      (uno) => uno.textContent?.trim() === entrada,
    );
    // Without a button the box falls back to zeros, and the optional call on the last line gives
    // undefined, so the wait goes on.
    const { x = 0, y = 0, width = 0, height = 0 } = boton?.getBoundingClientRect() ?? {};
    // Not while the brand still lies over it.
    const encima = document.elementFromPoint(x + width / 2, y + height / 2);
    return boton?.contains(encima) && performance.now();
  }, entrada);
  // The brand's fixed time is taken off only where a button is awaited: if both constants added up
  // to 1,000, an opening of 2,600 ms would count as 1,600.
  const ms = performance.now() - inicio - (entrada ? MARCA_MS + SALIDA_MS : 0);
  // Both times are on the page's clock, so they can be compared. Sizes are those of the compressed
  // bodies, without headers, and the HTML document itself isn't among the resource entries.
  const bytes = await vistas.evaluate((hasta) =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ responseEnd }) => responseEnd <= Number(hasta))
      .reduce((suma, { encodedBodySize }) => suma + encodedBodySize, 0),
  );
  await contexto.close();
  return { ms, bytes };
}

/**
 * Odd, so that the middle one is a real opening: 9 >> 1 is 4, the fifth after sorting.
 */
const VUELTAS = 9;

/** Medians of openings taken in turns, so that a busy moment of the machine falls on both apps. */
async function comparar(
  navegador: Browser,
  carpetas: Record<string, [carpeta: string, entrada: string | null]>,
) {
  const apps = await Promise.all(
    Object.entries(carpetas).map(async ([nombre, [app, entrada]]) => ({
      nombre,
      entrada,
      servidor: await arrancarServidor({ app }),
      aperturas: [] as { ms: number; bytes: number }[],
    })),
  );
  // The first opening waits for the server to compress its files.
  for (const { servidor, entrada } of apps) await primeraPantalla(navegador, servidor.url, entrada);
  for (let vuelta = 0; vuelta < VUELTAS; vuelta++)
    for (const { servidor, entrada, aperturas } of apps)
      aperturas.push(await primeraPantalla(navegador, servidor.url, entrada));
  await Promise.all(apps.map(({ servidor }) => servidor.cerrar()));
  // Sorted by time alone: the bytes are those of the opening with the median time, not a median of
  // their own.
  const medianas = apps.map(
    ({ aperturas }) => aperturas.sort((a, b) => a.ms - b.ms)[VUELTAS >> 1]!,
  );
  // The first app given is the measure for `veces`, so the empty one has to come first: 900 ms
  // beside 600 gives 1.5.
  return Object.fromEntries(
    medianas.map(({ ms, bytes }, i) => [
      apps[i]!.nombre,
      {
        ms: Math.round(ms),
        veces: Number((ms / medianas[0]!.ms).toFixed(2)),
        'KB transferidos hasta entonces': Math.round(bytes / 1024),
      },
    ]),
  );
}

/**
 * Counts JavaScript and Hermes bytecode only, leaving out images and fonts. Each file is
 * compressed by itself, as it would be when sent separately.
 */
async function pesoDe(carpeta: string) {
  const archivos = (await readdir(carpeta, { recursive: true })).filter((n) =>
    /\.(js|hbc)$/.test(n),
  );
  let total = 0;
  let comprimido = 0;
  for (const archivo of archivos) {
    total += (await stat(join(carpeta, archivo))).size;
    comprimido += gzipSync(await readFile(join(carpeta, archivo))).length;
  }
  return {
    archivos: archivos.length,
    KB: Math.round(total / 1024),
    'KB comprimidos': Math.round(comprimido / 1024),
  };
}

await construirVacia();
const navegador = await chromium.launch({
  executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
});
console.table(
  await comparar(navegador, {
    'app vacía': [join(VACIA, 'dist'), null],
    'Quintavela, menos lo que dura la marca': [join(RAIZ, 'dist/web'), 'Comenzar'],
  }),
);
await navegador.close();
// The web and Android exports must have been made beforehand: reading a folder that doesn't exist
// rejects and ends the run.
console.table({
  'navegador, todo': await pesoDe(join(RAIZ, 'dist/web')),
  'navegador, vacía': await pesoDe(join(VACIA, 'dist')),
  Android: await pesoDe(join(RAIZ, 'dist/android')),
});
