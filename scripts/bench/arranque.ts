/** First words on the screen and weight of both builds, beside an empty Expo app built the same way. */
import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, stat, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { type Browser, chromium } from 'playwright-core';
import { arrancarServidor } from '@/backend/server/servidor';

const RAIZ = fileURLToPath(new URL('../..', import.meta.url));
const VACIA = join(RAIZ, '.cache/app-vacia');

async function construirVacia() {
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
  if (!existsSync(join(VACIA, 'node_modules')))
    await symlink(join(RAIZ, 'node_modules'), join(VACIA, 'node_modules'));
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

/** Median time until the words of `seña` are painted by the app, on a processor slowed four times. */
async function primerasPalabras(navegador: Browser, carpeta: string, lista: string) {
  const servidor = await arrancarServidor({ app: carpeta });
  const tiempos: number[] = [];
  let peso = 0;
  for (let vuelta = 0; vuelta < 5; vuelta++) {
    const contexto = await navegador.newContext({ viewport: { width: 412, height: 915 } });
    const pagina = await contexto.newPage();
    const cdp = await contexto.newCDPSession(pagina);
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 });
    peso = 0;
    await cdp.send('Network.enable');
    cdp.on('Network.loadingFinished', (e) => {
      peso += e.encodedDataLength;
    });
    const inicio = performance.now();
    await pagina.goto(servidor.url, { waitUntil: 'commit' });
    await pagina.waitForFunction(
      (donde) => document.querySelector(donde)?.textContent?.trim(),
      lista,
    );
    tiempos.push(performance.now() - inicio);
    await contexto.close();
  }
  await servidor.cerrar();
  return {
    ms: Math.round(tiempos.sort((a, b) => a - b)[2]!),
    'KB transferidos hasta entonces': Math.round(peso / 1024),
  };
}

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
console.table({
  'app vacía': await primerasPalabras(navegador, join(VACIA, 'dist'), '#root'),
  Quintavela: await primerasPalabras(navegador, join(RAIZ, 'dist/web'), '#root'),
});
await navegador.close();
console.table({
  'navegador, todo': await pesoDe(join(RAIZ, 'dist/web')),
  'navegador, vacía': await pesoDe(join(VACIA, 'dist')),
  Android: await pesoDe(join(RAIZ, 'dist/android')),
});
