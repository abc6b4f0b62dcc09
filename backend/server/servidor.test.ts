/*
 * Tests the whole server over real HTTP: pages and files, calls from other origins, size limits
 * and the outbox. One backend serves all the tests, with a small app build in a temporary folder.
 * Only the guard for this machine is also tried on a router of its own, where the socket's
 * addresses can be made up.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Hono } from 'hono';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Respaldo, respaldoDePrueba } from '../pruebas/respaldoDePrueba';
import { soloEstaMaquina } from './soloEstaMaquina';

/**
 * Its 32 hexadecimal digits make the script's name match `CON_HUELLA` in `servirApp`, which is
 * what earns it the `immutable` header.
 */
const HUELLA = '0123456789abcdef0123456789abcdef';
let carpeta: string;
let respaldo: Respaldo;
beforeAll(async () => {
  carpeta = await mkdtemp(join(tmpdir(), 'quintavela-'));
  await mkdir(join(carpeta, 'app/js'), { recursive: true });
  // Lies beside the served folder, not in it, so the addresses below that climb one level would
  // find a real file if they got through.
  await writeFile(join(carpeta, 'secreto.txt'), 'secreto');
  await writeFile(join(carpeta, 'app/index.html'), '<title>La app</title>');
  await writeFile(join(carpeta, `app/js/uno-${HUELLA}.js`), 'hola()');
  respaldo = await respaldoDePrueba({ app: join(carpeta, 'app') });
});
afterAll(async () => {
  await respaldo.cerrar();
  await rm(carpeta, { recursive: true });
});

test("the app answers every address that is not the backend's own", async () => {
  const pedir = (ruta: string) => fetch(respaldo.url + ruta);
  // None of these paths ends in a file extension, so each gets `index.html`; the query is no part
  // of the path.
  for (const ruta of ['/', '/home', '/factura/nueva?x=1']) {
    const pagina = await pedir(ruta);
    expect(await pagina.text()).toBe('<title>La app</title>');
    expect(Object.fromEntries(pagina.headers)).toMatchObject({
      'cross-origin-opener-policy': 'same-origin',
      'cross-origin-embedder-policy': 'credentialless',
      'cache-control': 'no-cache',
    });
  }
  // `fetch` unpacks the body, so the text is readable while the header still tells that it came
  // compressed.
  const guion = await pedir(`/js/uno-${HUELLA}.js`);
  expect([await guion.text(), guion.headers.get('content-encoding')]).toEqual(['hola()', 'gzip']);
  expect(guion.headers.get('cache-control')).toContain('immutable');

  // A missing file, then encoded dots, a backslash, a null character, and a percent sign that
  // `decodeURIComponent` cannot read.
  const ajenas = [
    '/js/otro.js',
    '/%2e%2e%2fsecreto.txt',
    '/..%5csecreto.txt',
    '/%00.txt',
    '/%.txt',
  ];
  // Under the backend's own roots. If they fell through to the app, those without an extension
  // would get its page with a 200 instead of an error in JSON.
  const propias = [
    '/rest/v1/',
    '/auth/v1/nada',
    '/functions/v1/_comun',
    '/functions/v1/..%2fx',
    '/simulador/nada',
  ];
  for (const ruta of [...ajenas, ...propias]) {
    const respuesta = await pedir(ruta);
    expect([ruta, respuesta.status]).toEqual([ruta, 404]);
    expect(await respuesta.json()).toHaveProperty('error');
  }
});

test('browsers of other hosts may call, with hundreds of ids in one address', async () => {
  const permiso = await fetch(`${respaldo.url}/functions/v1/anular-dte`, {
    method: 'OPTIONS',
    headers: {
      origin: 'https://otra.test',
      'access-control-request-method': 'POST',
      'access-control-request-headers': 'authorization,prefer,x-upsert',
    },
  });
  expect(permiso.ok).toBe(true);
  expect(permiso.headers.get('access-control-allow-origin')).toBe('*');
  expect(permiso.headers.get('access-control-allow-headers')).toMatch(
    /authorization.*prefer.*x-upsert/,
  );

  const { cliente, id } = await respaldo.persona();
  // At 36 characters and a separator each, the ids come to 185,000 characters or more: far beyond
  // Node's usual 16 KiB for headers, yet within the server's 256 KiB.
  const muchos = Array.from({ length: 5000 }, () => crypto.randomUUID());
  const { data, error } = await cliente
    .from('profiles')
    .select('id')
    .in('id', [...muchos, id]);
  expect([data, error]).toEqual([[{ id }], null]);
});

test('codes and simulators stay with this machine; no request outgrows the backend', async () => {
  // The third argument of `request` becomes `c.env`, where the guard looks for the socket. Equal
  // addresses at both ends mean a caller on this machine.
  const visitar = async (headers: Record<string, string>, remoteAddress = '192.168.1.5') => {
    const rutas = new Hono().use(soloEstaMaquina).get('/', (c) => c.text('codes'));
    const incoming = { socket: { remoteAddress, localAddress: '192.168.1.5' } };
    return (await rutas.request('/', { headers }, { incoming })).status;
  };
  const host = 'localhost:8090';
  expect(await visitar({ host })).toBe(200);
  expect(await visitar({ host, origin: `http://${host}` })).toBe(200);
  expect(await visitar({ host: '192.168.1.5:8090' })).toBe(200);
  // Each of these three breaks one condition alone: the caller's address, the page's origin, the
  // name in `host`.
  expect(await visitar({ host }, '192.168.1.9')).toBe(403);
  expect(await visitar({ host, origin: 'https://otra.test' })).toBe(403);
  expect(await visitar({ host: 'otra.test' })).toBe(403);
  for (const ruta of ['/buzon', '/buzon/1/0', '/simulador/buzon', '/simulador/hacienda']) {
    const ajena = await fetch(respaldo.url + ruta, { headers: { origin: 'https://otra.test' } });
    expect([ruta, ajena.status]).toEqual([ruta, 403]);
  }

  const mandar = async (ruta: string, kilos: number, authorization = '') => {
    const body = new Uint8Array(kilos * 1024);
    const pedido = { method: 'POST', headers: { authorization }, body };
    return (await fetch(respaldo.url + ruta, pedido)).status;
  };
  // 21 MiB is above every limit. The 65 KiB below are far under the 12 MiB for `/rest`, so that
  // 413 comes from `exigirFicha`, which answers so for the role `anon`.
  expect(await mandar('/auth/v1/otp', 21 * 1024)).toBe(413);
  // Whoever is not signed in has no document to bring.
  expect(await mandar('/rest/v1/clients', 65)).toBe(413);
  // A token that cannot be accepted gets the refusal of `leerFicha` as it stands, before size is
  // spoken of.
  expect(await mandar('/rest/v1/clients', 65, 'Bearer vencida')).toBe(401);
});

test('the outbox shows what was sent, and runs none of it', async () => {
  for (const texto of ['Tu código es 123456', '<img src=x onerror=alert(1)>']) {
    await respaldo.base.consulta(
      `insert into privado.buzon (canal, para, texto) values ('correo', 'ana@ejemplo.test', $1)`,
      [texto],
    );
  }
  const cartas = await (
    await fetch(`${respaldo.url}/simulador/buzon?para=ana@ejemplo.test`)
  ).json();
  // Newest first, so the letter inserted last leads; four characters are enough to tell them
  // apart.
  expect(cartas.map(({ texto }: { texto: string }) => texto.slice(0, 4))).toEqual(['<img', 'Tu c']);
  const pagina = await (await fetch(`${respaldo.url}/buzon`)).text();
  // Shows that the page does list the letters; without it, the next check would also pass on an
  // empty page.
  expect(pagina).toContain('Tu código es 123456');
  expect(pagina).not.toContain('<img');
});
