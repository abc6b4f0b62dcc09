// `npm test` runs everything; `npm test -- <folder or file …>` only what stands there.

import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  construirAndroid,
  construirWeb,
  correr,
  instalarLoQueFalta,
  navegador,
  RAIZ,
  SIN_RED,
  salirSiNodeEsViejo,
} from './preparar.mjs';

salirSiNodeEsViejo();
instalarLoQueFalta();

const pedidos = process.argv.slice(2);
const todo = pedidos.length === 0;
const cuenta = { pasaron: 0, fallaron: 0 };

async function paso(nombre, hacer) {
  const inicio = Date.now();
  const {
    codigo,
    texto,
    pasaron = codigo === 0 ? 1 : 0,
    fallaron = codigo === 0 ? 0 : 1,
  } = await hacer();
  cuenta.pasaron += pasaron;
  cuenta.fallaron += codigo !== 0 && fallaron === 0 ? 1 : fallaron;
  const segundos = ((Date.now() - inicio) / 1000).toFixed(0);
  console.log(`${codigo === 0 ? '✓' : '✗'} ${nombre} (${segundos} s)`);
  if (codigo !== 0) console.log(texto);
  return codigo === 0;
}

/** Counts of a run, from the line that the journeys and the unit tests close with. */
function contar(resultado, forma) {
  const cifra = (palabra) => Number(resultado.texto.match(forma(palabra))?.[1] ?? 0);
  return { ...resultado, pasaron: cifra('passed'), fallaron: cifra('failed') };
}

const unitarias = async (filtros) =>
  contar(
    await correr('vitest', ['run', '--reporter=default', ...filtros], {
      env: { NO_COLOR: '1' },
    }),
    (palabra) => new RegExp(`^\\s*Tests .*?(\\d+) ${palabra}`, 'm'),
  );

const EN_SERVIDOR = 'backend on a PostgreSQL server, functions under Deno';
const hospedadas = (filtros) => unitarias(['--config', 'vitest.hospedado.config.ts', ...filtros]);

async function viajes(filtros) {
  const chromium = navegador();
  if (!chromium)
    return { codigo: 1, texto: 'No Chromium found: name one in the variable CHROMIUM.' };
  return contar(
    await correr('tsx', [join(RAIZ, 'e2e/correr.ts'), ...filtros], { env: { CHROMIUM: chromium } }),
    (palabra) => new RegExp(`^Viajes: .*?(\\d+) ${palabra}`, 'm'),
  );
}

/** Every screen as the phone's own renderer draws it, which refuses what browsers let pass. */
async function pantallasDelTelefono() {
  const app = join(RAIZ, 'dist/telefono.js');
  mkdirSync(join(RAIZ, 'dist'), { recursive: true });
  const hecha = await correr(
    'expo',
    [
      'export:embed',
      ...['--platform', 'android', '--entry-file', 'e2e/telefono/entrada.tsx'],
      ...['--bundle-output', app, '--dev', 'true', '--minify', 'false'],
    ],
    { env: SIN_RED },
  );
  if (hecha.codigo !== 0) return hecha;
  return contar(
    await correr('tsx', [join(RAIZ, 'e2e/telefono/correr.ts'), app]),
    (palabra) => new RegExp(`^Pantallas: .*?(\\d+) ${palabra}`, 'm'),
  );
}

/** Generates the Android project in a copy: it would change this folder's files. */
async function proyectoAndroid() {
  const copia = mkdtempSync(join(tmpdir(), 'quintavela-android-'));
  try {
    const archivos = spawnSync('git', ['ls-files', '--', '*.json', '*.cjs', 'assets', 'app'], {
      cwd: RAIZ,
      encoding: 'utf8',
    });
    for (const archivo of archivos.stdout
      .split('\n')
      .filter((a) => a && !a.includes('validation/')))
      cpSync(join(RAIZ, archivo), join(copia, archivo), { recursive: true });
    symlinkSync(join(RAIZ, 'node_modules'), join(copia, 'node_modules'));
    return await correr('expo', ['prebuild', '-p', 'android', '--no-install'], {
      env: SIN_RED,
      cwd: copia,
    });
  } finally {
    rmSync(copia, { recursive: true, force: true });
  }
}

if (todo) {
  await Promise.all([
    paso('types', () => correr('tsc', ['--noEmit'])),
    paso('lint', () => correr('biome', ['check', '--error-on-warnings', '.'])),
    paso('arrows between the rooms', () =>
      correr('depcruise', [
        '--config',
        '.dependency-cruiser.cjs',
        'app',
        'screens',
        'ui',
        'stores',
        'emission',
        'validation',
        'lib',
        'backend',
      ]),
    ),
  ]);
  const web = await paso('browser build', construirWeb);
  await paso('rules and backend', () => unitarias([]));
  await paso(EN_SERVIDOR, () => hospedadas([]));
  if (web) await paso('journeys in the browser', () => viajes([]));
  await paso("screens in the phone's renderer", pantallasDelTelefono);
  await paso('Android build', construirAndroid);
  await paso('Android project', proyectoAndroid);
} else {
  const delTelefono = pedidos.filter((p) => p.startsWith('e2e/telefono'));
  const deViaje = pedidos.filter((p) => p.startsWith('e2e') && !delTelefono.includes(p));
  const deRegla = pedidos.filter((p) => !p.startsWith('e2e') && p !== 'hospedado');
  if (pedidos.includes('hospedado')) await paso(EN_SERVIDOR, () => hospedadas(deRegla));
  else if (deRegla.length) await paso('rules and backend', () => unitarias(deRegla));
  if (delTelefono.length) await paso("screens in the phone's renderer", pantallasDelTelefono);
  if (deViaje.length && (await paso('browser build', construirWeb)))
    await paso('journeys in the browser', () => viajes(deViaje));
}

console.log(`${cuenta.pasaron} passed, ${cuenta.fallaron} failed`);
process.exit(cuenta.fallaron ? 1 : 0);
