/*
 * Sends one running backend oversized, malformed, half-finished and unread traffic, over HTTP and
 * WebSocket, and checks that it refuses or survives it. The tests share `respaldo`, the business
 * `negocio` and its owner's token `ficha`, all made once; `pedir` sends raw requests with that
 * token. They share the database too, so tests that fill it or use up a quota delete those rows at
 * their end. A few tests at the level of single parts build their own small Hono app or a fake
 * query instead.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { readdirSync } from 'node:fs';
import { type IncomingMessage, request } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { deflateSync } from 'node:zlib';
import { Hono } from 'hono';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { documentoFirmado } from '@/backend/pruebas/documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { quienPide } from './datos/repartirConexiones';
import { type ClaimsDeFicha, firmarFicha } from './fichas';
import { puerta, sobrevivir } from './puerta';
import { seguirCatalogo } from './rest/catalogo';

// Requests that nobody's app sends. After each test a bystander is served, and nothing has broken down.

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
let ficha: string;
// Each step needs the one before: the business lives in the backend, and the token is signed with
// that backend's settings for the owner's claims.
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
  ficha = await firmarFicha(respaldo.ajustes, negocio.duena.persona.claims as ClaimsDeFicha);
});
afterAll(() => respaldo.cerrar());

/**
 * The spy still prints. It is emptied before each test, so the calls counted afterwards belong to
 * that test alone.
 */
const registro = vi.spyOn(console, 'error');
beforeEach(() => registro.mockClear());
// A single error on the console fails a test whose own answers were all right. The exact list also
// shows that the newcomer reads no profile but their own.
afterEach(async () => {
  const { cliente, id } = await respaldo.persona();
  expect((await cliente.from('profiles').select('id')).data).toEqual([{ id }]);
  expect(registro.mock.calls).toEqual([]);
});

/**
 * `anidado(3)` is `[[[]]]`: valid JSON, as deep as the number says.
 */
const anidado = (veces: number) => '['.repeat(veces) + ']'.repeat(veces);

/**
 * Reads the body to its end although only the status matters, so that no unread answer lingers on
 * the connection.
 */
async function pedir(method: string, ruta: string, body?: string | Uint8Array<ArrayBuffer>) {
  const headers = { authorization: `Bearer ${ficha}` };
  const respuesta = await fetch(respaldo.url + ruta, { method, headers, body });
  await respuesta.arrayBuffer();
  return respuesta.status;
}

test.each([
  [`[${anidado(50_000)},"1","phoenix","heartbeat",{}]`, 'close'],
  ['[null,"1",{"toString":1},"phx_join",{}]', 'close'],
  ['[null,"1","realtime:a","phx_join",null]', 'close'],
  ['[null,"1","realtime:a","phx_join",{"config":{"postgres_changes":[null]}}]', 'message'],
])('a socket’s frame %# harms nobody else', async (marco, ocurre) => {
  const direccion = `${respaldo.url.replace('http', 'ws')}/realtime/v1/websocket`;
  const ws = new WebSocket(`${direccion}?apikey=${respaldo.ajustes.claveAnonima}`);
  await once(ws, 'open');
  ws.send(marco);
  // `close` brings the close code first and `message` brings the data, so one pattern serves both:
  // either exactly 1007, the code for a payload that can't be understood, or a reply that contains
  // "error".
  const [dicho] = await once(ws, ocurre);
  expect(String(dicho)).toMatch(/^1007$|"error"/);
  ws.terminate();
});

test('brackets in a text hide no nesting, and stored ones are never read as JSON', async () => {
  const cliente = (mas: string) => `{"company_id":"${negocio.empresa.id}","name":${mas}}`;
  // The text holds 100,000 closing brackets ahead of 100,000 opening ones. A depth counter that
  // didn't skip strings would sink far below zero and then let the real nesting through.
  const escondido = cliente(`"${']'.repeat(100_000)}","address":${anidado(100_000)}`);
  expect(await pedir('POST', '/rest/v1/clients', escondido)).toBe(400);
  // Here the brackets are only a name, so the row is stored. The next line asks to cast that name
  // to JSON, which would parse what was just written.
  expect(await pedir('POST', '/rest/v1/clients', cliente(`"${anidado(2000)}"`))).toBe(201);
  expect(await pedir('GET', '/rest/v1/clients?select=name::jsonb')).toBe(400);
  expect(await pedir('GET', `/rest/v1/dtes?items=in.("${anidado(30_000)}")`)).toBe(400);
});

test.each([
  [
    'rows nine deep',
    `companies?select=${'locations(companies('.repeat(4)}locations(id)${'))'.repeat(4)}`,
  ],
  ['a parent’s children for each child', 'dtes?select=locations(dtes(*))'],
  ['one column a thousand times', `dtes?select=${'dte_json,'.repeat(1000)}id`],
  ['a long pattern', `clients?name=ilike.*${'a'.repeat(5000)}b`],
])('a read of %s is refused', async (_, consulta) => {
  expect(await pedir('GET', `/rest/v1/${consulta}`)).toBe(400);
});

test('rows that each bring a column of their own are refused at the first', async () => {
  // The keys run from `a0` to `a49999`. A table of all rows by all columns would have 50,000 ×
  // 50,000, or 2.5 billion, cells.
  const filas = Array.from({ length: 50_000 }, (_, i) => ({ [`a${i}`]: 1 }));
  expect(await pedir('POST', '/rest/v1/clients', JSON.stringify(filas))).toBe(400);
});

test('no row holds a text or a document far beyond the longest', async () => {
  const { cliente } = negocio.duena;
  const company_id = negocio.empresa.id;
  const enorme = 'a'.repeat(5_000_000);
  // Covers both a plain text column and a JSON document with the text inside. Both must fail with
  // the same message.
  for (const { error } of [
    await cliente.from('clients').insert({ company_id, name: enorme }),
    await cliente.from('dtes').insert({ company_id, document_type: '01', solicitud: { enorme } }),
  ]) {
    expect(error?.message).toBe('Un texto es más largo de lo permitido.');
  }
});

test('what one person writes in a day has an end; sales and colleagues go on', async () => {
  const { cliente, id } = negocio.duena;
  const company_id = negocio.empresa.id;
  const { base } = respaldo;
  const colega = await respaldo.persona();
  const suya = { company_id, user_id: colega.id, email: colega.email, full_name: 'Ana' };
  await insertar(base, 'company_users', suya);
  // 500 rows of 4,800 hex characters come to 2.4 million, near the 2.5 million expected below.
  // They are random so that repetition can't be compressed away.
  const muchos = Array.from({ length: 500 }, () => ({
    company_id,
    name: 'Ana',
    address: randomBytes(2400).toString('hex'),
  }));
  // Undone, because it is more than one row: the disk has kept its room all the same.
  const { error } = await cliente.from('clients').insert(muchos).select('id').single();
  expect(error?.message).toBe('Se encontró más de una fila.');
  const [peso] = await base.consulta('select bytes from privado.escrito where de = $1', [
    company_id,
  ]);
  // With zero digits the quotient may differ from 1 by less than 0.5, so any count between 1.25
  // and 3.75 million passes.
  expect(Number(peso!.bytes) / 2_500_000).toBeCloseTo(1, 0);

  // Sets the day's count directly, which spares the test from writing hundreds of megabytes.
  const escribio = (bytes: number) =>
    base.consulta('update privado.escrito set bytes = $2 where persona = $1', [id, bytes]);
  const lleno = 'todo lo que cabe en un día';
  // First stage: the owner's large insert is refused while a colleague in the same business can
  // make the same one. The signing has no `expect` of its own; it passes by not throwing.
  await escribio(250_000_000);
  expect((await cliente.from('clients').insert(muchos)).error?.message).toContain(lleno);
  expect((await colega.cliente.from('clients').insert(muchos)).error).toBeNull();
  await documentoFirmado(negocio);

  // Second stage: now even one small row and the function `sign-dte` are refused, but reading and
  // a harmless `rpc` still work, and the colleague still writes.
  await escribio(1_100_000_000);
  const uno = { company_id, name: 'Ana' };
  expect((await cliente.from('clients').insert(uno)).error?.message).toContain(lleno);
  expect((await cliente.from('clients').select('id').limit(1)).data).toHaveLength(1);
  expect((await cliente.rpc('hora_del_servidor')).error).toBeNull();
  const funcion = await cliente.functions.invoke('sign-dte', { body: {} });
  // The client's error doesn't carry the server's words; they are in the response kept as
  // `context`.
  expect(await funcion.error.context.text()).toContain(lleno);
  expect((await colega.cliente.from('clients').insert(uno)).error).toBeNull();
  // Removes the raised count as well, or the owner would still be over the limit in the tests that
  // follow.
  for (const tabla of ['privado.escrito', 'dtes', 'clients'])
    await base.consulta(`delete from ${tabla}`);
});

test('half-sent requests don’t fill the memory, nor keep out a whole one', async () => {
  const largo = 8 * 1024 * 1024;
  const estados: (number | undefined)[] = [];
  // Each request announces 8 MiB and holds back the last byte, so the server can't finish any of
  // the eight.
  const aMedias = Array.from({ length: 8 }, () => {
    const peticion = request(`${respaldo.url}/rest/v1/clients`, {
      method: 'POST',
      headers: { authorization: `Bearer ${ficha}`, 'content-length': largo },
    });
    // Without a listener, an `error` event on a refused or destroyed request would be thrown in
    // the test's process.
    peticion.on('response', ({ statusCode }) => estados.push(statusCode)).on('error', () => {});
    peticion.write(Buffer.alloc(largo - 1));
    return peticion;
  });
  // Five are turned away with 408, and the other three stay unanswered. The whole request below
  // must find room beside those three.
  await expect.poll(() => estados).toEqual(Array(5).fill(408));
  // Spaces before the closing brace are valid JSON, so this body of some 5 MB is large yet stores
  // one short name.
  const entero = `{"company_id":"${negocio.empresa.id}","name":"Ana"${' '.repeat(5_000_000)}}`;
  expect(await pedir('POST', '/rest/v1/clients', entero)).toBe(201);
  for (const peticion of aMedias) peticion.destroy();
});

test('answers that nobody reads don’t fill the memory, nor keep out one that is read', async () => {
  await respaldo.base.consulta(
    `insert into dtes (company_id, document_type, dte_json)
     select $1, '01', to_json(repeat('a', 1000000)) from generate_series(1, 20)`,
    [negocio.empresa.id],
  );
  const ruta = '/rest/v1/dtes?select=dte_json&limit=20';
  const sinLeer = await Promise.all(
    Array.from({ length: 8 }, async () => {
      // Resolves once the headers are in. Nobody consumes the body, so it backs up towards the
      // server until `buffer` reads it below.
      const peticion = request(respaldo.url + ruta, {
        headers: { authorization: `Bearer ${ficha}` },
      });
      const [respuesta] = await once(peticion.end(), 'response');
      return respuesta as IncomingMessage;
    }),
  );
  expect(await pedir('GET', ruta)).toBe(200);
  // An answer cut off midway rejects and counts as 0. A whole one holds 20 texts of a million
  // characters, over 20,000,000 bytes with quotes and keys. Three of the eight must still arrive
  // whole.
  const largos = await Promise.all(
    sinLeer.map((respuesta) =>
      buffer(respuesta).then(
        ({ length }) => length,
        () => 0,
      ),
    ),
  );
  expect(largos.filter((largo) => largo > 20_000_000)).toHaveLength(3);
  await respaldo.base.consulta('delete from dtes');
});

test('an archive of any length comes whole while its reader looks at pictures', async () => {
  const { almacen } = respaldo.entorno;
  // The content is all zeros and the type is `image/png` even for the archive, since only lengths
  // are compared.
  const enlaceDe = async (nombre: string, megas: number) => {
    const ruta = `${negocio.empresa.id}/${nombre}`;
    await almacen.guardar('exportaciones', ruta, new Uint8Array(megas * 2 ** 20), 'image/png');
    return almacen.firmar('exportaciones', ruta, 60);
  };
  const [archivo, imagen] = [await enlaceDe('todo.zip', 70), await enlaceDe('pan.png', 1)];
  // `fetch` returns at the headers, so the 70 MiB are still under way while the picture is read to
  // its end. Only then is the archive consumed.
  const descarga = await fetch(archivo);
  await (await fetch(imagen)).arrayBuffer();
  expect((await descarga.arrayBuffer()).byteLength).toBe(70 * 2 ** 20);
});

test('what a request throws where nobody catches it ends that request, and not the server', async () => {
  // Vitest's own listeners would count the stray error against the run. They are set aside so that
  // `sobrevivir` alone receives it, and put back afterwards.
  const deVitest = process.listeners('uncaughtException');
  process.removeAllListeners('uncaughtException').on('uncaughtException', sobrevivir);
  const rutas = new Hono().use(puerta(respaldo.ajustes)).get('/', () => {
    // Thrown from a later turn of the event loop, the error is out of reach of any `catch` around
    // the handler, whose own promise never settles.
    setImmediate(() => {
      throw new Error('suelto');
    });
    return new Promise<Response>(() => {});
  });
  expect((await rutas.request('/')).status).toBe(500);
  process.removeAllListeners('uncaughtException');
  for (const oyente of deVitest) process.on('uncaughtException', oyente);
  // The check after each test demands a silent console, and this test is allowed to log.
  registro.mockClear();
});

// An IPv6 address is cut to its first four groups, so `2001:db8:1:2:3::4` counts as
// `2001:db8:1:2`. A token that doesn't verify counts like none. With the service key the store is
// undefined, which `String` turns into the text expected.
test.each([
  ['10.1.2.3', undefined, '10.1.2.3'],
  ['2001:db8:1:2:3::4', 'no es una ficha', '2001:db8:1:2'],
  ['10.1.2.3', 'claveDeServicio', 'undefined'],
])(
  'who has not signed in counts by network, and the backend as nobody: %s, %s',
  async (remoteAddress, ficha = '', quien) => {
    const { ajustes } = respaldo;
    const authorization = `Bearer ${ficha === 'claveDeServicio' ? ajustes[ficha] : ficha}`;
    const rutas = new Hono()
      .use(puerta(ajustes))
      .get('/', (c) => c.text(String(quienPide.getStore())));
    // `rutas.request` opens no socket, so the caller's address is handed over in the shape the
    // Node server would give it.
    const conexion = { incoming: { socket: { remoteAddress } }, outgoing: {} };
    const respuesta = await rutas.request('/', { headers: { authorization } }, conexion);
    expect(await respuesta.text()).toBe(quien);
  },
);

test('nobody waits for a name that somebody else made up', async () => {
  const consulta = vi.fn().mockResolvedValueOnce([{ catalogo: '{}' }]);
  const catalogo = seguirCatalogo({ consulta });
  await catalogo.actual();
  // From here on a query never answers. `renovar` starts a reload that can't finish, and `actual`
  // must still give the earlier catalogue; if it waited, the test would time out.
  consulta.mockReturnValue(new Promise(() => {}));
  catalogo.renovar();
  expect(await catalogo.actual()).toEqual({});
});

/** Black and white, and so only kilobytes, whatever it says of its size. */
function png(lado: number, bytes = (Math.ceil(lado / 8) + 1) * lado) {
  const numero = (valor: number) => Buffer.from(valor.toString(16).padStart(8, '0'), 'hex');
  // The length leaves out the four letters of the name, hence the `- 4`.
  const trozo = (nombre: string, ...datos: Buffer[]) => {
    const contenido = Buffer.concat([Buffer.from(nombre), ...datos]);
    return [numero(contenido.length - 4), contenido, numero(0)];
  };
  return new Uint8Array(
    Buffer.concat([
      Buffer.from('89504e470d0a1a0a', 'hex'),
      ...trozo('IHDR', numero(lado), numero(lado), Buffer.from([1, 0, 0, 0, 0])),
      ...trozo('IDAT', deflateSync(Buffer.alloc(bytes))),
      ...trozo('IEND'),
    ]),
  );
}

test('a word without end and a logo of 144 million pixels don’t hold up a PDF', async () => {
  const ruta = `logos/${negocio.empresa.id}/1.png`;
  const subir = (bytes: Uint8Array<ArrayBuffer>) =>
    pedir('PUT', `/storage/v1/object/profile-images/${ruta}`, bytes);
  // The second is refused for its 12,000 × 12,000 pixels, the third for what it inflates to,
  // though both are small as sent.
  expect([await subir(png(800)), await subir(png(12_000)), await subir(png(8, 1e7))]).toEqual([
    200, 413, 413,
  ]);
  // A hosted project's storage takes it.
  await respaldo.entorno.almacen.guardar('profile-images', ruta, png(12_000), 'image/png');
  const { cliente } = negocio.duena;
  const { publicUrl } = cliente.storage.from('profile-images').getPublicUrl(ruta).data;
  await cliente.from('companies').update({ logo_url: publicUrl }).eq('id', negocio.empresa.id);

  const { id, documento } = await documentoFirmado(negocio);
  const [linea] = documento.cuerpoDocumento as object[];
  // Replaced after signing, since no form would produce it: 30 lines, each one word of 10,000
  // letters that offers no place to break.
  const cuerpoDocumento = Array(30).fill({ ...linea, descripcion: 'm'.repeat(10_000) });
  await cliente
    .from('dtes')
    .update({ dte_json: { ...documento, cuerpoDocumento } })
    .eq('id', id);
  const { data } = await cliente.functions.invoke('generate-pdf', { body: { dteId: id } });
  const pdf = Buffer.from(await (await fetch(data.pdfUrl)).arrayBuffer());
  // The PDF is still made, but without the logo.
  expect([pdf.includes('%PDF'), pdf.includes('/Image')]).toEqual([true, false]);
});

const RAROS = [
  'null',
  '-1',
  '1e400',
  '"a\\u0000b"',
  '"\\ud800"',
  '""',
  '[[]]',
  '{}',
  '{"toString":1}',
];

test('a malformed request is the sender’s fault, at every door', async () => {
  const { id } = negocio.empresa;
  const { id: dteId } = await documentoFirmado(negocio);
  // Real ids, so that a request isn't turned away merely for naming a company or document that
  // doesn't exist.
  const propios = { companyId: id, company_id: id, dteId, dte_id: dteId, registroId: dteId };
  const campos =
    'email phone token type refresh_token prefix prefixes limit offset expiresIn name codigo archivo items documentos modo message motivo amount operacion recipientEmail';
  const cuerpos = [
    ...['', '{', '[]', '[{}]', '{}', '7', anidado(5000)],
    ...RAROS.flatMap((raro) => [
      `{${campos.replace(/\w+/g, `"$&":${raro}`).replaceAll(' ', ',')},${JSON.stringify(propios).slice(1)}`,
      `{"company_id":"${id}","name":${raro}}`,
    ]),
  ];
  // Read from the folder, so a new function is tested without being listed here. Entries that are
  // no function, such as `_comun`, do no harm: any status under 500 passes.
  const funciones = readdirSync(new URL('../functions', import.meta.url));
  const puertas = [
    ...funciones.map((nombre) => `POST /functions/v1/${nombre}`),
    ...['otp', 'verify', 'token?grant_type=refresh_token'].map((ruta) => `POST /auth/v1/${ruta}`),
    'PUT /auth/v1/user',
    'POST /rest/v1/clients',
    'POST /rest/v1/clients?columns=name',
    'POST /rest/v1/rpc/mis_sesiones',
    `PATCH /rest/v1/clients?company_id=eq.${id}`,
    'POST /storage/v1/object/list/avatars',
    `POST /storage/v1/object/sign/profile-images/logos/${id}/1.png`,
    'DELETE /storage/v1/object/avatars',
  ];
  // Gathers every failure, with the start of its body, instead of stopping at the first.
  const fallos: string[] = [];
  for (const puerta of puertas) {
    const [metodo, ruta] = puerta.split(' ') as [string, string];
    for (const cuerpo of cuerpos)
      if ((await pedir(metodo, ruta, cuerpo)) >= 500)
        fallos.push(`${puerta} ${cuerpo.slice(0, 70)}`);
  }
  // An encoded zero byte in each place where a path or query is decoded: a value, an alias, a JSON
  // key, a bucket, a file name and the short links.
  for (const ruta of [
    '/rest/v1/clients?name=eq.a%00b',
    '/rest/v1/clients?select=%22a%00%22:name',
    '/rest/v1/clients?select=name->a%00',
    '/storage/v1/object/public/avatars/a%00b',
    '/storage/v1/object/a%00/b',
    '/r/a%00b',
    '/t/a%00b',
  ]) {
    if ((await pedir('GET', ruta)) >= 500) fallos.push(ruta);
  }
  expect(fallos).toEqual([]);
}, 120_000);
