/*
 * Tests the phone's store against a real SQLite in memory, so the statements themselves are tried.
 * Each test gets a new database and a newly loaded module, because the module keeps its opening
 * and its verdict for the whole run. The opener is reached through a variable, which lets the last
 * test put a refusing one in its place. The clock is faked where expiry, order or stamps matter.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Base } from '@/lib/device/abrirBase';
import { sqliteDePrueba } from './pruebas/sqliteDePrueba';

let abrir: () => Promise<Base>;
vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: () => abrir() }));

let base: Base;
let local: typeof import('./baseLocal');
beforeEach(async () => {
  base = await sqliteDePrueba();
  abrir = async () => base;
  // Without this the import would hand back the module of the test before, still bound to that
  // test's database.
  vi.resetModules();
  local = await import('./baseLocal');
});
afterEach(() => vi.useRealTimers());

test('opening again loses nothing but the old reserve of numbers', async () => {
  await base.execAsync('create table correlativo_reserva (id text)');
  await local.setSetting('theme', 'dark');
  // `setSetting` already applied the schema while opening, so this is a second run: 'dark' must
  // outlive the default 'system'.
  await local.initializeDatabase(base);
  expect(await local.getAllSettings()).toMatchObject({ theme: 'dark', sync_enabled: '1' });
  const tablas = await base.getAllAsync<{ name: string }>(
    "select name from sqlite_master where type = 'table' order by name",
    [],
  );
  expect(tablas.map((t) => t.name)).toEqual([
    'cache',
    'companies_cache',
    'dtes',
    'settings',
    'sync_queue',
  ]);
});

test('a cached value ends at its time', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000 });
  await local.setCacheValue('breve', 'a', 500);
  await local.setCacheValue('siempre', 'b', 0);
  vi.setSystemTime(1_499);
  expect(await local.getCacheValue('breve')).toBe('a');
  // 1 000 + 500 = 1 500, and the query wants an expiry later than now, so the value is gone at
  // exactly that moment.
  vi.setSystemTime(1_500);
  expect(await local.getCacheValue('breve')).toBeNull();
  expect(await local.getCacheValue('siempre')).toBe('b');
});

test('a local document changes only in known columns, and leaves the waiting list once uploaded', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000 });
  const id = await local.createDTE({ company_id: 'e1', client_name: 'Ana', total: 11.3 });
  vi.setSystemTime(2_000);
  // Neither this call nor the next writes: `id` is not changeable, undefined means untouched, and
  // the stamp stays at 1 000.
  await local.updateDTE(id, { id: 'otro', client_phone: undefined });
  await local.updateDTE(id, { "status = 'x' --": 1 } as object);
  expect(await local.getDTE(id)).toMatchObject({ status: 'draft', items: '[]', updated_at: 1_000 });
  await local.markDTEAsSynced(id);
  expect(await local.getDTE(id)).toMatchObject({ synced: 1, total: 11.3, updated_at: 2_000 });
  expect(await local.getUnsyncedDTEs()).toEqual([]);
  await local.createDTE({ status: 'accepted' });
  expect(await local.deleteAllDraftDTEs()).toBe(1);
  expect(await local.getAllDTEs()).toHaveLength(1);
});

test('the queue gives the urgent first, then the oldest', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  for (const [i, priority] of [0, 2, 0].entries()) {
    vi.setSystemTime(1_000 + i);
    await local.addToSyncQueue({
      operation: 'update',
      table_name: 'clients',
      record_id: `c${i}`,
      priority,
    });
  }
  // c1 has priority 2; c0 and c2 tie at 0 and go by their times, 1 000 and 1 002.
  expect((await local.getSyncQueue()).map((c) => c.record_id)).toEqual(['c1', 'c0', 'c2']);
});

test('without a database reads are empty and only waiting work fails', async () => {
  const aviso = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const abrirla = vi.fn(() => Promise.reject(new Error('sin permiso')));
  abrir = abrirla;
  await local.setCacheValue('a', 'b');
  expect(await local.getAllDTEs()).toEqual([]);
  expect(await local.getAllSettings()).toEqual({});
  expect(await local.deleteAllDraftDTEs()).toBe(0);
  await expect(local.createDTE({})).rejects.toThrow('no hay base local');
  await expect(
    local.addToSyncQueue({ operation: 'insert', table_name: 'clients', record_id: '' }),
  ).rejects.toThrow('no hay base local');
  // Six calls, but one attempt to open and one warning.
  expect([abrirla.mock.calls.length, aviso.mock.calls.length]).toEqual([1, 1]);
  aviso.mockRestore();
});
