import { datosDe } from '@/lib/api/respuestas';
import { sinTipos, supabase } from '@/lib/api/supabase';
import { escucharRed, hayRed as isOnline } from '@/lib/device/red';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { Fila } from '../api/filas';
import {
  type DteLocal,
  type EnCola,
  getSyncQueue,
  getUnsyncedDTEs,
  incrementSyncAttempts,
  markDTEAsSynced,
  removeSyncQueueItem,
  updateDTE,
} from './baseLocal';

/**
 * Brings what waits on the phone to the backend, and has the documents that were issued in
 * contingency transmitted again. One pass at a time: two at once would send a document twice.
 */
export interface Resultado {
  success: number;
  failed: number;
  errors: string[];
}

export interface ResultadoCompleto {
  dtesSuccess: number;
  dtesFailed: number;
  queueSuccess: number;
  queueFailed: number;
  errors: string[];
}

/** Sends a stored document to the authority; the layer that issues documents brings it at start. */
export type Transmitir = (
  id: string,
  empresa: string,
  ambiente: Ambiente,
) => Promise<{ success: boolean; error?: string | null }>;

const GRUPO = 5;
const PAUSA_MS = 50;
const CADA_MS = 900_000;
const MAXIMO_POR_PASADA = 10;
const ESPERAS_MS = [1_000, 2_000, 5_000, 10_000, 30_000];

/** The names of the queue, and the backend's tables that they stand for. */
const TABLAS = new Map([
  ['clients', 'clients'],
  ['products', 'products'],
  ['locations', 'locations'],
  ['categories', 'product_categories'],
]);

let transmitir: Transmitir | null = null;

const esperar = (ms: number) => new Promise((listo) => setTimeout(listo, ms));
const nada = (): Resultado => ({ success: 0, failed: 0, errors: [] });
const sinRed = (): Resultado => ({ ...nada(), errors: ['Device is offline'] });

async function subir(fila: DteLocal) {
  const { error } = await supabase.from('dtes').upsert(
    {
      id: fila.id,
      company_id: fila.company_id,
      document_type: fila.document_type as Fila<'dtes'>['document_type'],
      client_name: fila.client_name,
      client_nit: fila.client_nit || null,
      client_phone: fila.client_phone || null,
      items: JSON.parse(fila.items),
      subtotal: fila.subtotal,
      iva: fila.iva,
      total: fila.total,
      status: fila.status as Fila<'dtes'>['status'],
      synced: true,
    },
    { onConflict: 'id', ignoreDuplicates: true },
  );
  if (error) throw error;
  await markDTEAsSynced(fila.id);
}

/** Uploads the documents that only the phone knows. */
export async function syncDTEs(): Promise<Resultado> {
  if (!(await isOnline())) return sinRed();
  const filas = await getUnsyncedDTEs();
  const resultado = nada();
  for (let desde = 0; desde < filas.length; desde += GRUPO) {
    if (desde) await esperar(PAUSA_MS);
    await Promise.all(
      filas.slice(desde, desde + GRUPO).map(async (fila) => {
        try {
          await subir(fila);
          resultado.success += 1;
        } catch (error) {
          resultado.failed += 1;
          resultado.errors.push(`Failed to sync DTE ${fila.id}: ${(error as Error).message}`);
          await updateDTE(fila.id, {
            sync_attempts: fila.sync_attempts + 1,
            last_sync_attempt: Date.now(),
          }).catch(() => undefined);
        }
      }),
    );
  }
  return resultado;
}

async function aplicar({ operation, record_id, data }: EnCola, nombre: string) {
  // Table and fields come from the phone's queue, which the compiler can't see.
  const tabla = sinTipos.from(nombre);
  const campos = JSON.parse(data || '{}');
  const { error } = await (operation === 'insert'
    ? tabla.insert(campos)
    : operation === 'update'
      ? tabla.update(campos).eq('id', record_id)
      : tabla.delete().eq('id', record_id));
  if (error) throw error;
}

/** Carries out the changes that wait in the queue, one after the other. */
export async function processSyncQueue(): Promise<Resultado> {
  if (!(await isOnline())) return sinRed();
  const resultado = nada();
  for (const cambio of await getSyncQueue()) {
    const tabla = TABLAS.get(cambio.table_name);
    if (!tabla || !['insert', 'update', 'delete'].includes(cambio.operation)) {
      console.error(`[sync] Blocked disallowed table/op: ${cambio.table_name}/${cambio.operation}`);
      await removeSyncQueueItem(cambio.id);
      resultado.failed += 1;
      continue;
    }
    if (cambio.attempts >= 5)
      console.warn(`⏳ Sync item ${cambio.id} at attempt ${cambio.attempts} — persistent retry`);
    try {
      await aplicar(cambio, tabla);
      await removeSyncQueueItem(cambio.id);
      resultado.success += 1;
    } catch (error) {
      resultado.failed += 1;
      resultado.errors.push(
        `Failed to process sync queue item ${cambio.id}: ${(error as Error).message}`,
      );
      await incrementSyncAttempts(cambio.id);
    }
  }
  return resultado;
}

interface Transitorio {
  id: string;
  company_id: string;
  environment: Ambiente | null;
  transitorio_desde: string;
}

/** When the document that failed last began to wait: the next pass begins behind it. */
let detenidoEn: string | null = null;

const leerTransitorios = async (cuantos: number, desde?: ['gt' | 'lte', string]) => {
  const todos = supabase
    .from('dtes')
    .select('id, company_id, environment, transitorio_desde')
    // A draft that waits is a contingency document whose signature could not be had.
    .in('status', ['transitorio', 'draft'])
    .not('transitorio_desde', 'is', null);
  return datosDe<Transitorio[]>(
    await (desde ? todos.filter('transitorio_desde', ...desde) : todos)
      .order('transitorio_desde', { ascending: true })
      .limit(cuantos),
  );
};

/**
 * The oldest first; but after a failure those behind it, and the failed one last. Otherwise one bad
 * document would hold all others past the 72 hours that the law gives them.
 */
async function porTransmitir(): Promise<Transitorio[]> {
  if (!detenidoEn) return leerTransitorios(MAXIMO_POR_PASADA);
  const detras = await leerTransitorios(MAXIMO_POR_PASADA, ['gt', detenidoEn]);
  const faltan = MAXIMO_POR_PASADA - detras.length;
  return faltan ? [...detras, ...(await leerTransitorios(faltan, ['lte', detenidoEn]))] : detras;
}

/** No environment is ever assumed: a row without one takes its company's. */
async function ambienteDe(fila: Transitorio): Promise<Ambiente | null> {
  if (fila.environment) return fila.environment;
  const { data } = await supabase
    .from('companies')
    .select('mh_environment')
    .eq('id', fila.company_id)
    .maybeSingle();
  return data?.mh_environment ?? null;
}

/** Sends again what the authority has not sealed yet, and stops at the first that fails. */
export async function retransmitirTransitorios(): Promise<{
  intentados: number;
  sellados: number;
}> {
  const cuenta = { intentados: 0, sellados: 0 };
  if (!transmitir || !(await isOnline())) return cuenta;
  const filas = await porTransmitir().catch(() => []);
  for (const fila of filas) {
    const ambiente = await ambienteDe(fila);
    if (!ambiente) {
      console.warn(`Documento en transitorio sin ambiente, no se transmite: ${fila.id}`);
      continue;
    }
    cuenta.intentados += 1;
    const { success, error } = await transmitir(fila.id, fila.company_id, ambiente);
    if (!success) {
      detenidoEn = fila.transitorio_desde;
      console.log(`⏳ Transmisión diferida sigue pendiente (${error}) — se reintenta en 15 min`);
      return cuenta;
    }
    cuenta.sellados += 1;
  }
  detenidoEn = null;
  if (cuenta.sellados)
    console.log(`✅ ${cuenta.sellados} documento(s) en transitorio obtuvieron su sello`);
  return cuenta;
}

async function pasada(): Promise<ResultadoCompleto> {
  try {
    const dtes = await syncDTEs();
    const cola = await processSyncQueue();
    return {
      dtesSuccess: dtes.success,
      dtesFailed: dtes.failed,
      queueSuccess: cola.success,
      queueFailed: cola.failed,
      errors: [...dtes.errors, ...cola.errors],
    };
  } finally {
    // Also when the phone's own store fails: the law's 72 hours run on.
    await retransmitirTransitorios().catch((error) =>
      console.error('❌ Reintento de transmisión diferida falló:', error),
    );
  }
}

let enCurso: Promise<ResultadoCompleto> | null = null;
let pidieronOtra = false;

/** Runs a pass. Asked for during one, it lets that one end and runs one more. */
export function performFullSync(): Promise<ResultadoCompleto> {
  if (enCurso) {
    pidieronOtra = true;
    return enCurso;
  }
  const correr = async () => {
    let resultado: ResultadoCompleto;
    do {
      pidieronOtra = false;
      resultado = await pasada();
    } while (pidieronOtra);
    return resultado;
  };
  enCurso = correr().finally(() => {
    enCurso = null;
  });
  return enCurso;
}

/** Runs passes until one counts as good: something succeeded, or nothing failed. */
export async function syncWithRetry(intentos = 3): Promise<boolean> {
  for (let intento = 1; intento <= intentos; intento += 1) {
    try {
      const r = await performFullSync();
      if (r.dtesSuccess + r.queueSuccess > 0 || r.dtesFailed + r.queueFailed === 0) return true;
    } catch (error) {
      console.error(`❌ Sync attempt ${intento} failed:`, error);
    }
    if (intento < intentos) await esperar(ESPERAS_MS[intento - 1] ?? 30_000);
  }
  return false;
}

/** Runs a pass whenever there is a connection, and every 15 minutes. Answers what stops it. */
export function setupAutoSync(comoTransmitir: Transmitir): () => void {
  transmitir = comoTransmitir;
  const correr = async () => {
    try {
      // Without a session the backend would only refuse, and count a failed attempt for each row.
      const { data } = await supabase.auth.getSession();
      if (data.session) await performFullSync();
    } catch (error) {
      console.error('❌ Auto-sync failed:', error);
    }
  };
  const dejarDeOir = escucharRed(({ conectado }) => {
    if (conectado) correr();
  });
  const reloj = setInterval(async () => {
    if (await isOnline()) correr();
  }, CADA_MS);
  return () => {
    dejarDeOir();
    clearInterval(reloj);
  };
}
