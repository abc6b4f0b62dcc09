/*
 * Tries the synchronisation against a running backend server and a phone database in memory, with
 * the network and the transmission to the authority under the tests' control. One server, session
 * and company serve all tests. The server's documents are emptied before each, but the loaded
 * modules live on, and with them the phone's queue and the memory of the last failure. Tests of
 * transmission put waiting documents on the server, run passes, and read in `enviados` what was
 * sent and in which order.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { arrancarServidor, type Servidor } from '@/backend/server/servidor';
import { sqliteDePrueba } from './pruebas/sqliteDePrueba';
import type { Transmitir } from './sincronizacion';

vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: sqliteDePrueba }));
/**
 * Vitest moves `vi.mock` to the top of the file, so the object that its factory uses must be
 * hoisted as well. Setting `hay` to false takes the phone offline.
 */
const red = vi.hoisted(() => ({ avisar: (_: object) => {}, hay: true }));
vi.mock('@/lib/device/red', () => ({
  hayRed: async () => red.hay,
  escucharRed: (alCambiar: typeof red.avisar) => {
    red.avisar = alCambiar;
    return () => {};
  },
}));

let servidor: Servidor;
let motor: typeof import('./sincronizacion');
let local: typeof import('./baseLocal');
let empresa: string;
let enviados: string[];
/** Documents that the authority does not seal. */
let malos: string[];

const sql = (texto: string, ...valores: unknown[]) =>
  servidor.base.consulta<{ id: string; client_name: string }>(texto, valores);

const transmitir: Transmitir = async (id, _, ambiente) => {
  const [fila] = await sql('select client_name from dtes where id = $1', id);
  enviados.push(`${fila!.client_name} ${ambiente}`);
  if (malos.includes(fila!.client_name)) return { success: false, error: 'no se pudo' };
  // Takes the row out of the waiting statuses; otherwise the next pass would find and send it
  // again.
  await sql(`update dtes set status = 'accepted' where id = $1`, id);
  return { success: true };
};

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  servidor = await arrancarServidor();
  // Must come before the imports below: the settings are read once, when their module loads.
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', servidor.url);
  const { supabase } = await import('@/lib/api/supabase');
  motor = await import('./sincronizacion');
  local = await import('./baseLocal');
  const email = 'ana@ejemplo.test';
  await supabase.auth.signInWithOtp({ email });
  const token = await codigoPara(servidor, email);
  // The user signed in here owns the company made below, so passes run in the owner's session.
  const { data } = await supabase.auth.verifyOtp({ email, type: 'email', token });
  await sql(
    'insert into profiles (id, onboarding_step) values ($1, $2)',
    data.user!.id,
    'completed',
  );
  const [negocio] = await sql(
    `insert into companies (owner_id, legal_name, nit, giro, giro_code, address, phone, department,
       municipality, department_code, municipality_code, mh_environment)
     values ($1, 'Tienda', '0614-010190-101-1', 'Pan', '47211', 'Calle 1', '22220000', 'San Salvador',
       'San Salvador Centro', '06', '23', '00') returning id`,
    data.user!.id,
  );
  empresa = negocio!.id;
  // Hands over the transmitter; until then a pass sends no waiting document.
  motor.setupAutoSync(transmitir);
});
afterAll(() => servidor.cerrar());
beforeEach(async () => {
  enviados = [];
  malos = [];
  red.hay = true;
  await sql('delete from dtes');
});

/**
 * Gives each document a start one minute after the one before, from a day ago, so they wait in the
 * order of the arguments.
 */
const enEspera = async (...nombres: string[]) => {
  for (const [i, nombre] of nombres.entries())
    await sql(
      `insert into dtes (company_id, document_type, status, client_name, transitorio_desde)
       values ($1, '01', 'transitorio', $2, now() - interval '1 day' + $3 * interval '1 minute')`,
      empresa,
      nombre,
      i,
    );
};

test('a pass ends at the first failure, and the next begins behind it', async () => {
  await enEspera('a', 'malo', 'b', 'c');
  malos = ['malo'];
  await motor.performFullSync();
  // The failure of 'malo' ends the pass, so 'b' and 'c' are not tried yet.
  expect(enviados).toEqual(['a 00', 'malo 00']);
  await motor.performFullSync();
  // Now those behind 'malo' go first, and it comes last, where its new failure holds up nobody.
  expect(enviados.slice(2)).toEqual(['b 00', 'c 00', 'malo 00']);
  malos = [];
  await motor.performFullSync();
  // Five were sent so far. Only 'malo' is left, and its success clears the remembered stopping
  // point for later tests.
  expect(enviados.slice(5)).toEqual(['malo 00']);
});

test('one pass at a time: what asks during one gets one more', async () => {
  await enEspera('a', 'b');
  // The first call starts a pass; the other two share its promise and together cause one more.
  // That one finds nothing, as both documents are accepted by then.
  await Promise.all([1, 2, 3].map(() => motor.performFullSync()));
  expect(enviados).toEqual(['a 00', 'b 00']);
});

test("a document without an environment takes its company's, or waits", async () => {
  await enEspera('a', 'b');
  // With the triggers off, the nulls written below reach the tables just as they are.
  await sql('alter table dtes disable trigger user');
  await sql('alter table companies disable trigger user');
  await sql(`update dtes set environment = null where client_name = 'a'`);
  await sql('update companies set mh_environment = null');
  const aviso = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await motor.performFullSync();
  // 'b' has had '00' in its own row since it was inserted. 'a' finds none in its company either,
  // so it is passed over with a warning, which does not end the pass.
  expect(enviados).toEqual(['b 00']);
  expect(aviso).toHaveBeenCalledOnce();
  aviso.mockRestore();
  await sql(`update companies set mh_environment = '00'`);
  await motor.performFullSync();
  expect(enviados).toEqual(['b 00', 'a 00']);
});

test('the queue changes the tables it may, keeps what fails and drops what it may not', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const categoria = { company_id: empresa, name: 'Pan dulce' };
  await local.addToSyncQueue({
    operation: 'insert',
    table_name: 'categories',
    record_id: '',
    data: JSON.stringify(categoria),
  });
  // '{' is not valid JSON, so parsing throws before a request goes out, and the change stays with
  // one attempt counted.
  await local.addToSyncQueue({
    operation: 'update',
    table_name: 'clients',
    record_id: 'x',
    data: '{',
  });
  // This table is not among those the queue may change: the item counts as failed but is removed,
  // hence two failures and one item left.
  await local.addToSyncQueue({ operation: 'delete', table_name: 'payments', record_id: 'x' });
  expect(await motor.processSyncQueue()).toMatchObject({ success: 1, failed: 2 });
  expect(await sql('select name from product_categories')).toEqual([{ name: 'Pan dulce' }]);
  expect(await local.getSyncQueue()).toMatchObject([{ table_name: 'clients', attempts: 1 }]);
});

test('offline nothing is sent', async () => {
  await enEspera('a');
  red.hay = false;
  // One message comes from the uploads and one from the queue; the transmission step adds none.
  // Being offline is not counted as a failure.
  expect(await motor.performFullSync()).toMatchObject({
    dtesFailed: 0,
    errors: ['Device is offline', 'Device is offline'],
  });
  expect(enviados).toEqual([]);
});
