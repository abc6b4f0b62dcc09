import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir, mkdtemp, rm, stat, truncate, writeFile } from 'node:fs/promises';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';

const PROGRAMA = fileURLToPath(new URL('principal.ts', import.meta.url));
let datos: string;
beforeAll(async () => {
  datos = await mkdtemp(join(tmpdir(), 'quintavela-'));
});
afterAll(() => rm(datos, { recursive: true, force: true }));

/** Settings of the next start. */
let variables = {};
const vivos = new Set<ChildProcess>();
afterEach(() => {
  variables = {};
  for (const proceso of vivos) proceso.kill('SIGKILL');
});

/** Starts the program as its own process, without a wrapper that a signal would hit instead. */
function abrir(...opciones: string[]) {
  const proceso = spawn(
    process.execPath,
    ['--import', 'tsx', PROGRAMA, '--puerto', '0', '--datos', datos, ...opciones],
    { stdio: ['ignore', 'pipe', 'pipe', 'ipc'], env: { ...process.env, ...variables } },
  );
  vivos.add(proceso);
  let texto = '';
  const fin = new Promise<{ codigo: number | null; texto: string }>((listo) =>
    proceso.on('close', (codigo) => {
      vivos.delete(proceso);
      listo({ codigo, texto });
    }),
  );
  const url = new Promise<string>((listo, fallo) => {
    for (const salida of [proceso.stdout!, proceso.stderr!]) {
      salida.setEncoding('utf8').on('data', (dato: string) => {
        texto += dato;
        const hallada = /está en (http\S+)\n[\s\S]*buzon/.exec(texto)?.[1];
        if (hallada) listo(hallada);
      });
    }
    fin.then(() => fallo(new Error(texto)));
  });
  url.catch(() => {});
  return { proceso, url, fin };
}

const cartas = async (url: string, para: string) =>
  ((await (await fetch(`${url}/simulador/buzon?para=${para}`)).json()) as object[]).length;

async function pedirCodigo(url: string, email: string): Promise<boolean> {
  const respuesta = await fetch(`${url}/auth/v1/otp`, {
    method: 'POST',
    body: JSON.stringify({ email }),
  }).catch(() => null);
  return !!respuesta?.ok;
}

test('what was answered survives a kill in the middle of writes', async () => {
  const primero = abrir('--sin-demo');
  const url = await primero.url;
  const respondidos: string[] = [];
  const escribir = async (quien: string) => {
    for (let i = 0; await pedirCodigo(url, `${quien}${i}@ejemplo.test`); i++) {
      respondidos.push(`${quien}${i}@ejemplo.test`);
      if (respondidos.length === 50) primero.proceso.kill('SIGKILL');
    }
  };
  await Promise.all(['ana', 'luis', 'eva', 'raul'].map(escribir));
  expect(respondidos.length).toBeGreaterThanOrEqual(50);

  const segundo = abrir('--sin-demo');
  const otra = await segundo.url;
  for (const correo of respondidos)
    expect([correo, await cartas(otra, correo)]).toEqual([correo, 1]);
  expect(await pedirCodigo(otra, 'despues@ejemplo.test')).toBe(true);

  const { codigo, texto } = await abrir().fin;
  expect([codigo, texto]).toEqual([
    1,
    expect.stringMatching(/^Quintavela ya está abierta .*\.\n$/),
  ]);
  expect((await stat(join(datos, 'llaves.json'))).mode & 0o777).toBe(0o600);
  // As when whoever started it was killed.
  segundo.proceso.disconnect();
  expect(await once(segundo.proceso, 'exit')).toEqual([0, null]);
}, 180_000);

test('what keeps it from starting is said in one sentence', async () => {
  const ocupado = createServer().listen(0);
  const { port } = ocupado.address() as { port: number };
  const enOcupado = await abrir('--puerto', String(port)).fin;
  ocupado.close();
  expect(enOcupado).toEqual({
    codigo: 1,
    texto: expect.stringMatching(/^El puerto \d+ está ocupado.*\n$/),
  });

  await truncate(join(datos, 'base/global/pg_control'), 100);
  const danada = await abrir().fin;
  expect(danada).toEqual({
    codigo: 1,
    texto: expect.stringMatching(/^Los datos de .* están dañados.*--limpio borra.*\n$/),
  });

  // A clean start takes away the system's own data and nothing else.
  await mkdir(join(datos, 'ajena'));
  await writeFile(join(datos, 'ajena/carta.txt'), 'hola');
  const limpio = abrir('--limpio');
  expect(await cartas(await limpio.url, 'despues@ejemplo.test')).toBe(0);
  expect((await stat(join(datos, 'ajena/carta.txt'))).size).toBe(4);
  limpio.proceso.kill('SIGTERM');
  expect((await limpio.fin).texto).toContain('Hacienda es simulada');
}, 180_000);

test('real settings go neither with the demo nor with erasing, and a database that is away is named', async () => {
  variables = {
    CORREO_URL: 'http://127.0.0.1:1/emails',
    CORREO_CLAVE: 'secreta',
    CORREO_REMITENTE: 'hola@ejemplo.test',
    EXPO_PUBLIC_CORREO_DE_SOPORTE: 'ayuda@ejemplo.test',
  };
  // The test above left the demo in the folder.
  expect(await abrir().fin).toEqual({ codigo: 1, texto: expect.stringContaining('traen la demo') });
  expect(await abrir('--limpio').fin).toEqual({
    codigo: 1,
    texto: expect.stringContaining('no se admite'),
  });
  variables = { BASE_DE_DATOS_URL: 'postgres://ana:secreta@127.0.0.1:1/base' };
  expect(await abrir().fin).toEqual({
    codigo: 1,
    texto: 'No se pudo entrar a la base que nombra el ajuste BASE_DE_DATOS_URL (ECONNREFUSED).\n',
  });
}, 180_000);
