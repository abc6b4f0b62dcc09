import { cuerpoDeFuncion, esFaltaDeConexion, SIN_CONEXION } from './respuestas';
import { supabase } from './supabase';

export interface Llamada<T> {
  /** The reply's JSON, also that of a refusal. */
  cuerpo: T | null;
  /** The client's own error, in English; null when the function answered with a 2xx. */
  error: Error | null;
  /** The HTTP status of a refusal. */
  estado: number | null;
  /** The backend was not reached, or its answer was lost. */
  sinConexion: boolean;
}

/** Calls an edge function and never throws: for callers that tell its answers apart. */
export async function llamar<T extends object = Record<string, unknown>>(
  funcion: string,
  cuerpo: object,
  plazoMs?: number,
): Promise<Llamada<T>> {
  const { data, error } = await supabase.functions.invoke(funcion, {
    body: cuerpo,
    timeout: plazoMs,
  });
  return {
    cuerpo: await cuerpoDeFuncion<T>(data, error),
    error,
    estado: error?.context?.status ?? null,
    // The client wraps what happened on the way.
    sinConexion: esFaltaDeConexion(error?.context),
  };
}

/**
 * What an edge function answers. A refusal, in whichever form it comes, is thrown as the sentence
 * that a person reads; `siFalla` stands in when the backend gave none.
 */
export async function invocar<T extends object>(
  funcion: string,
  pedido: object,
  siFalla: string,
): Promise<T> {
  const { cuerpo, error, sinConexion } = await llamar<T & { error?: unknown }>(funcion, pedido);
  if (cuerpo?.error) throw new Error(String(cuerpo.error));
  if (!error && cuerpo) return cuerpo;
  throw new Error(sinConexion ? SIN_CONEXION : siFalla);
}
