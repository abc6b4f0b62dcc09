/** What emission asks of the backend's tables. A missing row is null, a failure throws. */

import { COLUMNAS_EMPRESA, type Empresa, type Fila, type Leida } from '@/lib/api/filas';
import { datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { COLUMNAS_UBICACION, type Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import type { ContingenciaAbierta } from './builders/prepararDocumento';

const COLUMNAS_DTE =
  'id, company_id, location_id, document_type, status, environment, control_number, generation_code, emission_date, dte_json, solicitud, signature, is_contingency, contingency_event_id, tipo_contingencia, mh_response, mh_submitted_at, mh_responded_at, seal, enviando_desde';

/** An issued document, or one on its way, as emission reads it. */
export type FilaDte = Leida<'dtes', typeof COLUMNAS_DTE>;

export interface EventoDeContingencia extends ContingenciaAbierta {
  id: string;
}

/** The client keeps the session itself; a closed one is told by whatever is asked next. */
export async function haySesion(): Promise<boolean> {
  const { data } = await supabase.auth.getSession();
  return data.session !== null;
}

// The reads that begin an emission tell a lost connection at once: the client would try for seven
// seconds, with somebody waiting at the counter.

export const leerEmpresa = (id: string) =>
  filaDe<Empresa>(
    supabase.from('companies').select(COLUMNAS_EMPRESA).eq('id', id).retry(false).maybeSingle(),
  );

export const leerHora = async (): Promise<Date> =>
  new Date(datosDe(await supabase.rpc('hora_del_servidor').retry(false)));

export const leerLugar = (id: string, companyId: string) =>
  filaDe<Ubicacion>(
    supabase
      .from('locations')
      .select(COLUMNAS_UBICACION)
      .eq('id', id)
      .eq('company_id', companyId)
      .retry(false)
      .maybeSingle(),
  );

export const leerContingenciaAbierta = (companyId: string) =>
  filaDe<EventoDeContingencia>(
    supabase
      .from('contingency_events')
      .select('id, tipo_contingencia, motivo_contingencia')
      .eq('company_id', companyId)
      .is('end_time', null)
      .order('start_time', { ascending: false })
      .limit(1)
      .retry(false)
      .maybeSingle(),
  );

export const leerContingencia = (id: string) =>
  filaDe<EventoDeContingencia>(
    supabase
      .from('contingency_events')
      .select('id, tipo_contingencia, motivo_contingencia')
      .eq('id', id)
      .maybeSingle(),
  );

/** The company's open event, or a new one for this cause; null when there is no way to have one. */
export async function abrirContingencia(
  companyId: string,
  tipo_contingencia: number,
): Promise<EventoDeContingencia | null> {
  try {
    const abierta = await leerContingenciaAbierta(companyId);
    if (abierta) return abierta;
    const { data } = await supabase
      .from('contingency_events')
      .insert({ company_id: companyId, tipo_contingencia, motivo_contingencia: null })
      .select('id, tipo_contingencia, motivo_contingencia')
      .maybeSingle();
    // Another phone may have opened one a moment ago, and a company has only one.
    return data ?? (await leerContingenciaAbierta(companyId));
  } catch (error) {
    console.warn('No hay evento de contingencia:', error);
    return null;
  }
}

/** `insistir` is for whoever has already written something, and must know what became of it. */
export const leerDte = (id: string, companyId: string, insistir = true) =>
  filaDe<FilaDte>(
    supabase
      .from('dtes')
      .select(COLUMNAS_DTE)
      .eq('id', id)
      .eq('company_id', companyId)
      .retry(insistir)
      .maybeSingle(),
  );

/** What the backend alone writes, before it has written any of it. */
const SIN_RESPUESTA = {
  signature: null,
  mh_response: null,
  mh_submitted_at: null,
  mh_responded_at: null,
  seal: null,
  enviando_desde: null,
};

type FilaNueva = Omit<FilaDte, keyof typeof SIN_RESPUESTA>;

/** Stores a new document. Its id was chosen before, so it is found again when the answer is lost. */
export async function insertarDte(nueva: FilaNueva): Promise<FilaDte> {
  const { data, error } = await supabase.from('dtes').insert(nueva).select('id').maybeSingle();
  if (data) return { ...nueva, ...SIN_RESPUESTA };
  const guardada = await leerDte(nueva.id, nueva.company_id);
  if (guardada) return guardada;
  throw error ?? new Error('El servidor no confirmó el documento.');
}

/**
 * Changes a document that still is as it was read. Null: somebody else was faster, so it has to be
 * read again before anything is concluded from it.
 */
export async function cambiarDte(
  fila: FilaDte,
  cambios: Partial<Fila<'dtes'>>,
): Promise<FilaDte | null> {
  const estaFila = supabase
    .from('dtes')
    .update(cambios)
    .eq('id', fila.id)
    .eq('status', fila.status);
  const codigo = fila.generation_code;
  const comoSeLeyo = codigo
    ? estaFila.eq('generation_code', codigo)
    : estaFila.is('generation_code', null);
  const cambiada = await filaDe<{ id: string }>(comoSeLeyo.select('id').maybeSingle());
  return cambiada && { ...fila, ...cambios };
}
