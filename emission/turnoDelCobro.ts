/** Who issues the document of a paid gateway charge: this phone or somebody else. Nothing here throws. */
import { supabase } from '@/lib/api/supabase';

/** `sin_turno`: the backend knows no claims, and the phone issues without one. */
export type Turno = 'mio' | 'sin_turno' | 'de_otro';

type Id = string | null | undefined;

const FALTA_EL_PROCEDIMIENTO =
  /PGRST202|42883|could not find the function|function \S+ does not exist/i;

/** Whoever cannot tell does not issue. */
export function turnoSegunRespuesta(
  data: unknown,
  error: { code?: string; message?: string } | null,
): Turno {
  if (error)
    return FALTA_EL_PROCEDIMIENTO.test(`${error.code ?? ''} ${error.message ?? ''}`)
      ? 'sin_turno'
      : 'de_otro';
  return (data as { reclamado?: unknown } | null)?.reclamado === true ? 'mio' : 'de_otro';
}

export async function reclamarEmisionDelCobro(intentId: Id): Promise<Turno> {
  if (!intentId) return 'sin_turno';
  try {
    const { data, error } = await supabase.rpc('reclamar_emision_del_cobro', {
      p_intent_id: intentId,
      p_quien: 'app',
    });
    return turnoSegunRespuesta(data, error);
  } catch {
    return 'de_otro';
  }
}

/** A claim that is not heard of again lapses by itself. */
const sinEsperarRespuesta = (llamada: PromiseLike<unknown>): Promise<unknown> =>
  Promise.resolve(llamada).catch(() => undefined);

export async function cerrarEmisionDelCobro(intentId: Id, dteId: Id): Promise<void> {
  if (intentId && dteId)
    await sinEsperarRespuesta(
      supabase.rpc('cerrar_emision_del_cobro', { p_intent_id: intentId, p_dte_id: dteId }),
    );
}

/** Leaves the document to the backend. */
export async function soltarEmisionDelCobro(intentId: Id): Promise<void> {
  if (intentId)
    await sinEsperarRespuesta(supabase.rpc('soltar_emision_del_cobro', { p_intent_id: intentId }));
}

export interface DocumentoDelCobro {
  dteId: string;
  numeroControl: string | null;
  sellada: boolean;
}

async function documentoDelCobro(intentId: string): Promise<DocumentoDelCobro | null> {
  const { data: cobro } = await supabase
    .from('payment_intents')
    .select('dte_id')
    .eq('id', intentId)
    .retry(false)
    .maybeSingle();
  if (!cobro?.dte_id) return null;
  const { data: fila } = await supabase
    .from('dtes')
    .select('id, control_number, seal')
    .eq('id', cobro.dte_id)
    .retry(false)
    .maybeSingle();
  return {
    dteId: cobro.dte_id,
    numeroControl: fila?.control_number ?? null,
    sellada: !!fila?.seal,
  };
}

/** The document that somebody else issues for a charge; null when it has not come in time. */
export async function esperarDocumentoDelCobro(
  intentId: Id,
  { intentos = 12, cadaMs = 2_000 } = {},
): Promise<DocumentoDelCobro | null> {
  for (let intento = 1; intentId && intento <= intentos; intento += 1) {
    const documento = await documentoDelCobro(intentId).catch(() => null);
    if (documento) return documento;
    if (intento < intentos) await new Promise((listo) => setTimeout(listo, cadaMs));
  }
  return null;
}
