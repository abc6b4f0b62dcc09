/*
 * Opens one SQLite database for the run and offers the reads and writes of its tables. Apart from
 * the schema, statements pass through `leer` or `escribir`, which first ask `hayBaseLocal`; its
 * verdict rests on the single opening that `getDatabase` shares among callers. No set-up call is
 * needed, since the first use opens the database and applies the schema. Table and column names
 * are written into the SQL text and values travel as parameters, so names must come from this code
 * and not from a caller.
 */
import type { Empresa } from '@/lib/api/filas';
import { abrirBase, type Base, type Valor } from '@/lib/device/abrirBase';
import { uuid } from '@/lib/device/azar';
import { SQLITE_SCHEMA, TABLES } from './esquema';

/**
 * The phone's own store: copies of what the backend owns, and work that waits for it. Where it
 * cannot be opened the app works online only: reads are empty, writes do nothing, and only the two
 * writers of waiting work fail.
 */
export interface DteLocal {
  id: string;
  company_id: string;
  document_type: string;
  client_name: string;
  client_nit: string | null;
  client_phone: string | null;
  /** The list of items as JSON text. */
  items: string;
  subtotal: number;
  iva: number;
  total: number;
  status: string;
  control_number: string | null;
  generation_code: string | null;
  mh_response: string | null;
  /**
   * 0 waits for upload, 1 is done; `getUnsyncedDTEs` goes by this alone and not by `status`.
   */
  synced: 0 | 1;
  sync_attempts: number;
  last_sync_attempt: number | null;
  created_at: number;
  /**
   * Moves with each change made through `updateDTE`, the bookkeeping of uploads included, so it is
   * not just the time of the last edit.
   */
  updated_at: number;
}

export interface EnCola {
  id: string;
  operation: string;
  table_name: string;
  /**
   * An insert does not use it, as its row is in `data`; an empty string will do there.
   */
  record_id: string;
  /**
   * The fields to write, as JSON text; null is read as no fields.
   */
  data: string | null;
  priority: number;
  /**
   * Counts failures. A high count does not remove the change from the queue.
   */
  attempts: number;
  last_attempt: number | null;
  created_at: number;
}

/** What a caller may change of a row; names that reach the database come from here only. */
const CAMBIABLES = [
  'company_id',
  'document_type',
  'client_name',
  'client_nit',
  'client_phone',
  'items',
  'subtotal',
  'iva',
  'total',
  'status',
  'control_number',
  'generation_code',
  'mh_response',
  'synced',
  'sync_attempts',
  'last_sync_attempt',
] as const satisfies (keyof DteLocal)[];

/**
 * Keeps the promise and not the database, so calls that come while it opens wait for the same
 * opening. A rejected one is kept too: there is no second try in the run.
 */
let apertura: Promise<Base> | undefined;
let veredicto: Promise<boolean> | undefined;

/** Applies the schema to an open database; false, and a line in the log, when that fails. */
export async function initializeDatabase(base: Base): Promise<boolean> {
  try {
    await base.execAsync(SQLITE_SCHEMA);
    return true;
  } catch (error) {
    console.error('❌ Failed to initialize database:', error);
    return false;
  }
}

export function getDatabase(): Promise<Base> {
  // The schema is applied before the promise settles, so callers that wait for it cannot run a
  // statement ahead of the tables.
  apertura ??= abrirBase('quintavela.db').then(async (base) => {
    await initializeDatabase(base);
    return base;
  });
  return apertura;
}

/** Whether there is a local database; decided once for the run. */
export function hayBaseLocal(): Promise<boolean> {
  // Turns a failed opening into false, so that the many callers need not each catch it, and the
  // warning is written once.
  veredicto ??= getDatabase().then(
    () => true,
    (error: Error) => {
      console.warn(
        '[db] sin base local — el caché offline queda apagado y todo se lee en línea:',
        error?.message,
      );
      return false;
    },
  );
  return veredicto;
}

/**
 * Only a missing database is quiet: a statement that fails still rejects. After a true verdict the
 * second await gets the opening that already exists.
 */
async function leer<T>(sql: string, ...valores: Valor[]): Promise<T[]> {
  return (await hayBaseLocal()) ? (await getDatabase()).getAllAsync<T>(sql, valores) : [];
}

/**
 * Answers the number of rows changed; 0 can mean that nothing matched or that there is no
 * database.
 */
async function escribir(sql: string, ...valores: Valor[]): Promise<number> {
  return (await hayBaseLocal()) ? (await (await getDatabase()).runAsync(sql, valores)).changes : 0;
}

/** Inserts a row, replacing the one with the same key. */
const poner = (tabla: string, fila: Record<string, Valor>, como = 'insert or replace') =>
  escribir(
    `${como} into ${tabla} (${Object.keys(fila).join(', ')}) values (${Object.keys(fila)
      .map(() => '?')
      .join(', ')})`,
    ...Object.values(fila),
  );

// Cache of keyed texts.

export async function getCacheValue(key: string): Promise<string | null> {
  // An expired row is passed over, not deleted; it stays until its key is written again or the
  // cache is cleared.
  const [fila] = await leer<{ value: string }>(
    `select value from ${TABLES.CACHE} where key = ? and (expires_at is null or expires_at > ?)`,
    key,
    Date.now(),
  );
  return fila?.value || null;
}

/** `vida` in milliseconds; without one the value never expires. */
export async function setCacheValue(key: string, value: string, vida?: number): Promise<void> {
  // One reading of the clock serves both columns: at 1 000 with a life of 500 the row holds 1 000
  // and 1 500. A life of 0 is stored as null, like none at all.
  const ahora = Date.now();
  await poner(TABLES.CACHE, {
    key,
    value,
    expires_at: vida ? ahora + vida : null,
    created_at: ahora,
  });
}

export async function deleteCacheValue(key: string): Promise<void> {
  await escribir(`delete from ${TABLES.CACHE} where key = ?`, key);
}

export async function clearCache(): Promise<void> {
  await escribir(`delete from ${TABLES.CACHE}`);
}

// Documents composed on the phone.

export async function createDTE(nuevo: Partial<DteLocal>): Promise<string> {
  // Other writes may do nothing quietly, but here the caller would get the id of a document that
  // was never kept.
  if (!(await hayBaseLocal()))
    throw new Error(
      'createDTE: no hay base local en este entorno — el borrador no se puede guardar sin conexión.',
    );
  // The upload uses this same id and skips one that the backend already has, so sending a row
  // twice makes no second document.
  const id = nuevo.id || uuid();
  const ahora = Date.now();
  // A plain insert: an id already in use fails on the primary key instead of replacing that
  // document. `synced` starts at 0 whatever the caller passes.
  await poner(
    TABLES.DTES,
    {
      id,
      company_id: nuevo.company_id ?? '',
      document_type: nuevo.document_type || '01',
      client_name: nuevo.client_name ?? '',
      client_nit: nuevo.client_nit ?? null,
      client_phone: nuevo.client_phone ?? null,
      items: nuevo.items || '[]',
      subtotal: nuevo.subtotal ?? 0,
      iva: nuevo.iva ?? 0,
      total: nuevo.total ?? 0,
      status: nuevo.status || 'draft',
      synced: 0,
      sync_attempts: 0,
      created_at: ahora,
      updated_at: ahora,
    },
    'insert',
  );
  return id;
}

export const getDTE = async (id: string): Promise<DteLocal | null> =>
  (await leer<DteLocal>(`select * from ${TABLES.DTES} where id = ?`, id))[0] ?? null;

export const getAllDTEs = (): Promise<DteLocal[]> =>
  leer(`select * from ${TABLES.DTES} order by created_at desc`);

export const getUnsyncedDTEs = (): Promise<DteLocal[]> =>
  leer(`select * from ${TABLES.DTES} where synced = 0 order by created_at`);

export async function updateDTE(id: string, cambios: Partial<DteLocal>): Promise<void> {
  // Goes through the known columns, not the caller's keys, so `{ total: 5, id: 'x' }` sets only
  // `total`. Undefined leaves a column alone; null empties it.
  const campos = CAMBIABLES.filter((campo) => cambios[campo] !== undefined);
  // With no field left the statement would read `set , updated_at = ?`, which SQLite refuses.
  if (!campos.length) return;
  // The values must follow the order of the question marks: fields, time, id.
  await escribir(
    `update ${TABLES.DTES} set ${campos.map((campo) => `${campo} = ?`).join(', ')}, updated_at = ? where id = ?`,
    ...campos.map((campo) => cambios[campo] ?? null),
    Date.now(),
    id,
  );
}

export const markDTEAsSynced = (id: string): Promise<void> => updateDTE(id, { synced: 1 });

export async function deleteDTE(id: string): Promise<void> {
  await escribir(`delete from ${TABLES.DTES} where id = ?`, id);
}

/** Answers how many drafts it removed. */
export const deleteAllDraftDTEs = (): Promise<number> =>
  escribir(`delete from ${TABLES.DTES} where status in ('draft', 'pending')`);

// Changes that wait for the backend.

export async function addToSyncQueue(
  cambio: Pick<EnCola, 'operation' | 'table_name' | 'record_id'> &
    Partial<Pick<EnCola, 'data' | 'priority'>>,
): Promise<string> {
  // Throws for the same reason as `createDTE`: a change lost in silence would look as if it were
  // waiting.
  if (!(await hayBaseLocal()))
    throw new Error('addToSyncQueue: no hay base local en este entorno.');
  const id = uuid();
  const { operation, table_name, record_id, data, priority = 0 } = cambio;
  await poner(TABLES.SYNC_QUEUE, {
    id,
    operation,
    table_name,
    record_id,
    data: data || null,
    priority,
    attempts: 0,
    created_at: Date.now(),
  });
  return id;
}

/**
 * Attempts play no part in the order, so a change that failed keeps its place.
 */
export const getSyncQueue = (): Promise<EnCola[]> =>
  leer(`select * from ${TABLES.SYNC_QUEUE} order by priority desc, created_at asc`);

export async function removeSyncQueueItem(id: string): Promise<void> {
  await escribir(`delete from ${TABLES.SYNC_QUEUE} where id = ?`, id);
}

/**
 * The sum is done in SQL, so the caller need not know the current count.
 */
export async function incrementSyncAttempts(id: string): Promise<void> {
  await escribir(
    `update ${TABLES.SYNC_QUEUE} set attempts = attempts + 1, last_attempt = ? where id = ?`,
    Date.now(),
    id,
  );
}

// Settings of this installation.

export const getSetting = async (key: string): Promise<string | null> =>
  (await leer<{ value: string }>(`select value from ${TABLES.SETTINGS} where key = ?`, key))[0]
    ?.value || null;

export async function setSetting(key: string, value: string): Promise<void> {
  // The time is passed because the column's default counts seconds and the app writes
  // milliseconds.
  await poner(TABLES.SETTINGS, { key, value, updated_at: Date.now() });
}

export async function getAllSettings(): Promise<Record<string, string>> {
  const filas = await leer<{ key: string; value: string }>(
    `select key, value from ${TABLES.SETTINGS}`,
  );
  return Object.fromEntries(filas.map(({ key, value }) => [key, value]));
}

// Copy of the company.

export type EmpresaGuardada = Pick<Empresa, 'id' | 'legal_name' | 'nit'> & { updated_at: number };

export async function cacheCompany(
  empresa: Pick<Empresa, 'id' | 'legal_name' | 'nit'>,
): Promise<void> {
  // `poner` makes a column of each key, so a whole company must be cut down to the fields that the
  // table has.
  const { id, legal_name, nit } = empresa;
  await poner(TABLES.COMPANIES_CACHE, { id, legal_name, nit, updated_at: Date.now() });
}

export const getCachedCompany = async (): Promise<EmpresaGuardada | null> =>
  (await leer<EmpresaGuardada>(`select * from ${TABLES.COMPANIES_CACHE} limit 1`))[0] ?? null;
