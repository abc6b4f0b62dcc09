import type { Empresa, Leida } from '@/lib/api/filas';
import type { Forma } from '@/lib/api/formasDeLaBase';
import { llamar } from '@/lib/api/invocar';
import { CONTAR, cuantos, datosDe, SIN_CONEXION, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';

const COLUMNAS = 'id, tipo_contingencia, motivo_contingencia, start_time, end_time, status';
export type Evento = Leida<'contingency_events', typeof COLUMNAS>;

const leerEventos = async (companyId: string): Promise<Evento[]> =>
  datosDe(
    await supabase
      .from('contingency_events')
      .select(COLUMNAS)
      .eq('company_id', companyId)
      .order('start_time', { ascending: false })
      .retry(false),
  );

export type Cuenta = Forma<'cifras_de_la_contingencia'>;

const contarDocumentos = async (p_event_id: string): Promise<Cuenta> =>
  datosDe(await supabase.rpc('cifras_de_la_contingencia', { p_event_id }));

/** Documents of ended contingencies that still wait for their seal: the backend sends them by itself. */
async function contarLosQueSalen(empresa: Empresa, abierta: string | undefined) {
  const esperan = supabase
    .from('dtes')
    .select('id', CONTAR)
    .match({ ...suyos(empresa), status: 'transitorio' })
    .not('contingency_event_id', 'is', null);
  return cuantos(await (abierta ? esperan.neq('contingency_event_id', abierta) : esperan));
}

/** The events, newest first; the open one among them, and how its documents and those of the others stand. */
export async function leerContingencias(empresa: Empresa) {
  const eventos = await leerEventos(empresa.id);
  const activo = eventos.find(({ end_time }) => !end_time);
  const [cuenta, porSalir] = await Promise.all([
    // The screen does without it.
    activo ? contarDocumentos(activo.id).catch(() => null) : null,
    contarLosQueSalen(empresa, activo?.id),
  ]);
  return { eventos, activo, cuenta, porSalir };
}

/** A business has one open event: where another phone, or a failed sale, was faster, that one stands. */
export async function activar(
  company_id: string,
  tipo_contingencia: number,
  motivo_contingencia: string,
) {
  const respuesta = await supabase
    .from('contingency_events')
    .insert({ company_id, tipo_contingencia, motivo_contingencia })
    .select('id')
    .single();
  if (!yaExiste(respuesta.error)) datosDe(respuesta);
}

export interface Resultado {
  total: number;
  successful: number;
  failed: number;
}

type Informe =
  /** `sigue`: it was too much for one answer, and the backend goes on by itself. */
  | { hecho: true; sigue: boolean; resultado: Resultado | null }
  | { hecho: false; sinDocumentos: boolean; error: string };

/** Reports an event and sends its documents. Never throws. */
export async function informar(eventId: string): Promise<Informe> {
  const { cuerpo, error, sinConexion } = await llamar<{
    success?: boolean;
    motivo?: string;
    error?: string;
    dteResults?: Resultado;
    porTransmitir?: number;
  }>('submit-contingency-event', { eventId });
  if (!error && cuerpo?.success)
    return { hecho: true, sigue: !!cuerpo.porTransmitir, resultado: cuerpo.dteResults ?? null };
  // Only the answer may be lost: the event ends once the authority has its report.
  if (sinConexion) {
    const { data } = await supabase
      .from('contingency_events')
      .select('status, end_time')
      .eq('id', eventId)
      .maybeSingle();
    if (data?.end_time && data.status !== 'error')
      return { hecho: true, sigue: data.status === 'partial', resultado: null };
  }
  const sinDocumentos = cuerpo?.motivo === 'sin_documentos';
  const porOmision =
    (sinDocumentos && 'No se generaron documentos durante esta contingencia.') ||
    (sinConexion && SIN_CONEXION) ||
    (error ? 'Hacienda rechazó el informe de contingencia.' : 'Intenta de nuevo en un momento.');
  return { hecho: false, sinDocumentos, error: cuerpo?.error || porOmision };
}

export const cerrarSinInforme = async (id: string) =>
  datosDe(
    await supabase
      .from('contingency_events')
      .update({ end_time: new Date().toISOString(), status: 'processed' })
      .eq('id', id)
      .select('id')
      .maybeSingle(),
  );
