import { cuerpoDeFuncion, esFaltaDeConexion, mensajeDe } from './respuestas';
import { supabase } from './supabase';

/**
 * What an edge function answers. A refusal, in whichever form it comes, is thrown as the sentence
 * that a person reads; `siFalla` stands in when the backend gave none.
 */
export async function invocar<T extends object>(
  funcion: string,
  cuerpo: object,
  siFalla: string,
): Promise<T> {
  const { data, error } = await supabase.functions.invoke(funcion, { body: cuerpo });
  const respuesta = await cuerpoDeFuncion<T & { error?: unknown }>(data, error);
  if (respuesta?.error) throw new Error(String(respuesta.error));
  if (!error && respuesta) return respuesta;
  // The client wraps what happened on the way, in English.
  const enElCamino = error?.context;
  throw new Error(esFaltaDeConexion(enElCamino) ? mensajeDe(enElCamino, siFalla) : siFalla);
}
