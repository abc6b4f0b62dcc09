/*
 * Tests that queued mail and notices leave the mailbox once, through failures of the services
 * behind it. A local HTTP server plays both services: `guiones` says how it misbehaves for a
 * recipient, and `entregados` keeps what it took. Tests queue rows, run the sender with
 * `hastaVaciar` and then look at what arrived. The lists are not cleared between tests, so each
 * test uses recipients of its own.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { adjuntar, mandarCorreo } from '@/backend/functions/_comun/correo';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';

/** What the services do with the next requests for an address; afterwards they take them. */
const guiones = new Map<string, (number | 'calla' | 'DeviceNotRegistered')[]>();
const entregados: Record<string, unknown>[] = [];
const llavesVistas = new Set<unknown>();

/** A mail service that sends once for each key, and a push service that sends whatever it gets. */
const servicios = createServer(async (pedido, respuesta) => {
  // Takes a body that is one message or a list, and looks at the first message.
  const [mensaje] = [JSON.parse(await text(pedido))].flat();
  // A step is used up by the request that meets it. When the script is empty, the message is taken
  // normally.
  const paso = guiones.get(String(mensaje.to))?.shift();
  if (pedido.headers.authorization !== 'Bearer clave') return respuesta.writeHead(401).end();
  if (typeof paso === 'number') return respuesta.writeHead(paso).end();
  if (paso === 'DeviceNotRegistered')
    return respuesta.end(JSON.stringify({ data: [{ status: 'error', details: { error: paso } }] }));
  // Only mail has a key against repetition. A notice has none, so sending it twice leaves two
  // entries in `entregados` and fails the test.
  const llave = pedido.url === '/correo' ? pedido.headers['idempotency-key'] : undefined;
  if (!llave || !llavesVistas.has(llave)) entregados.push(mensaje);
  llavesVistas.add(llave);
  // By now the message is noted. Cutting the connection here plays a service that did send, but
  // whose answer was lost.
  return paso === 'calla' ? pedido.socket.destroy() : respuesta.end('{"data":[{"status":"ok"}]}');
});
const entregadosA = (para: string) => entregados.filter(({ to }) => String(to) === para);

let respaldo: Respaldo;
let puerto: number;
beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Port 0 lets the system choose a free one. It has to be known before the backend starts,
  // because its settings contain the addresses.
  await once(servicios.listen(0, '127.0.0.1'), 'listening');
  puerto = (servicios.address() as AddressInfo).port;
  respaldo = await respaldoDePrueba({
    ajustes: {
      correo: {
        url: `http://127.0.0.1:${puerto}/correo`,
        clave: 'clave',
        remitente: 'hola@q.test',
      },
      avisos: { url: `http://127.0.0.1:${puerto}/avisos`, clave: 'clave' },
    },
  });
});
afterAll(async () => {
  await respaldo.cerrar();
  servicios.close();
});

const sql = (texto: string, ...valores: unknown[]) => respaldo.base.consulta(texto, valores);
const aviso = (para: string) =>
  insertar(respaldo.base, 'privado.buzon', {
    canal: 'aviso',
    para,
    asunto: 'Pago recibido',
    texto: '$5.00',
    datos: { pantalla: 'Home', canal: 'pagos' },
  });
const correo = (para: string) =>
  mandarCorreo(
    {
      para,
      asunto: 'Factura',
      texto: 'Hola',
      responderA: 'pan@q.test',
      adjuntos: [adjuntar('f.pdf', 'application/pdf', Buffer.from('PDF'))],
    },
    respaldo.base,
  );

/** The waits between tries are over, and two schedulers call at once. */
async function pasar() {
  // Brings forward only rows that have failed and are still to be tried; a row without `toca_en`
  // is finished.
  await sql(
    `update privado.buzon set toca_en = now() where toca_en is not null and fallo is not null`,
  );
  const headers = { authorization: `Bearer ${respaldo.ajustes.claveDeServicio}` };
  const llamar = () =>
    fetch(`${respaldo.url}/functions/v1/mandar-buzon`, { method: 'POST', headers });
  // If both calls took the same row, the recipient would appear twice in `entregados`.
  await Promise.all([llamar(), llamar()]);
}

async function hastaVaciar() {
  // A row counts as waiting while it has a turn or still holds its text. An empty result therefore
  // also proves that the texts were wiped.
  const esperan = () =>
    pasar().then(() =>
      sql(`select id from privado.buzon where toca_en is not null or texto <> ''`),
    );
  await expect.poll(esperan).toEqual([]);
}

test('a sign-in code leaves by itself, and is not kept', async () => {
  const body = JSON.stringify({ email: 'ana@q.test' });
  await fetch(`${respaldo.url}/auth/v1/otp`, { method: 'POST', body });
  await expect
    .poll(() => entregadosA('ana@q.test'))
    .toMatchObject([{ from: 'hola@q.test', text: expect.stringMatching(/\d{6}/) }]);
  await hastaVaciar();
});

test('each mail arrives once, through failures and lost answers; a refused one holds up nobody', async () => {
  // None of these four ends the attempts. The second request is noted although its answer is lost;
  // the fifth goes through under a key already seen, so one entry remains.
  guiones.set('dificil@q.test', [503, 'calla', 429, 401]);
  // A 422 is final: the row below keeps `HTTP 422` as its failure and was not sent.
  guiones.set('nadie@q.test', [422]);
  for (const para of ['nadie@q.test', 'dificil@q.test', 'facil@q.test']) await correo(para);
  await hastaVaciar();
  for (const para of ['dificil@q.test', 'facil@q.test']) {
    expect(entregadosA(para)).toMatchObject([
      { reply_to: 'pan@q.test', attachments: [{ filename: 'f.pdf', content: btoa('PDF') }] },
    ]);
  }
  // The rows come in the order of the loop above. The attachments are gone from the refused one
  // too.
  expect(
    await sql(`select mandado_en is not null as salio, fallo, adjuntos from privado.buzon
      where asunto = 'Factura' order by id`),
  ).toEqual([
    { salio: false, fallo: 'HTTP 422', adjuntos: [] },
    { salio: true, fallo: null, adjuntos: [] },
    { salio: true, fallo: null, adjuntos: [] },
  ]);
});

test('a notice is never sent twice, and a phone that is gone is forgotten', async () => {
  const { id: user_id } = await respaldo.persona();
  await insertar(respaldo.base, 'privado.aparatos', {
    token: 'ido',
    user_id,
    plataforma: 'android',
  });
  // With 'calla' the notice may already have reached the phone, so it must not be tried again. A
  // 503 means that it was not taken, and it is.
  guiones.set('ido', ['DeviceNotRegistered']).set('callado', ['calla']).set('ocupado', [503]);
  for (const para of ['ido', 'callado', 'ocupado']) await aviso(para);
  await hastaVaciar();
  for (const para of ['callado', 'ocupado']) {
    expect(entregadosA(para)).toMatchObject([
      { title: 'Pago recibido', channelId: 'pagos', data: { pantalla: 'Home' } },
    ]);
  }
  expect(await sql('select from privado.aparatos')).toEqual([]);
});

test('neither a sign-in code nor a neighbour’s notice waits behind a crowd of somebody else’s', async () => {
  const [ajena, vecina] = [await respaldo.persona(), await respaldo.persona()];
  for (let i = 0; i < 25; i++)
    await ajena.cliente.rpc('registrar_aparato_para_avisos', {
      p_token: `ajeno-${i}`,
      p_plataforma: 'android',
    });
  // Of 25 registered devices a person keeps 20.
  expect(await sql('select from privado.aparatos where user_id = $1', ajena.id)).toHaveLength(20);
  await sql(
    `insert into privado.aparatos (token, user_id, plataforma) values ('vecino', $1, 'android')`,
    vecina.id,
  );
  const antes = entregados.length;
  // One transaction puts 20 notices for 20 devices, 400 rows, ahead of the neighbour's notice and
  // the code: 402 in all.
  await respaldo.base.transaccion(async (tx) => {
    const avisar = `select privado.avisar($1, 'Hola', 'Hola', '{}') from generate_series(1, $2)`;
    await tx.consulta(avisar, [ajena.id, 20]);
    await tx.consulta(avisar, [vecina.id, 1]);
    await mandarCorreo({ para: 'codigo@q.test', asunto: 'Código', texto: '123456' }, tx);
  });
  await hastaVaciar();
  const orden = entregados.slice(antes).map(({ to }) => String(to));
  expect(orden).toHaveLength(402);
  // In plain order of arrival these two would come after the 400. They have to be among the first
  // twenty.
  expect(Math.max(orden.indexOf('vecino'), orden.indexOf('codigo@q.test'))).toBeLessThan(20);
});

test('services that are down lose nothing', async () => {
  servicios.close();
  // `close` alone refuses new connections; one kept open could still carry a message.
  servicios.closeAllConnections();
  await correo('luego@q.test');
  await aviso('luego');
  // Both recipients begin with 'luego'. The wait ends when each has been tried at least twice.
  const fallidos = () =>
    pasar().then(() => sql(`select from privado.buzon where para like 'luego%' and intentos > 1`));
  await expect.poll(fallidos).toHaveLength(2);
  // The same port again, since the backend learned its addresses when it started.
  await once(servicios.listen(puerto, '127.0.0.1'), 'listening');
  await hastaVaciar();
  expect([entregadosA('luego@q.test').length, entregadosA('luego').length]).toEqual([1, 1]);
});
