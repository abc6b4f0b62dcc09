import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { entorno } from '../entorno';

/** The one place that knows the authority's addresses and the shape of its answers. */

const CAMINOS = {
  entrada: '/seguridad/auth',
  documento: '/fesv/recepciondte',
  consulta: '/fesv/recepcion/consultadte/',
  contingencia: '/fesv/contingencia',
  invalidacion: '/fesv/anulardte',
  evento: '/fesv/recepcionevento',
} as const;

export type Camino = keyof typeof CAMINOS;

/** Somebody waits at the counter: after this the authority is asked what became of the document. */
const PLAZO_MS = 8_000;

/** Null: nobody can tell whether it arrived. `sinPermiso`: the token or the password was refused. */
export type Contestacion<T = RespuestaDelMH> = { cuerpo: T } | 'sinPermiso' | null;

async function pedir<T>(
  ambiente: Ambiente,
  camino: Camino,
  contenido: BodyInit,
  cabeceras: Record<string, string>,
): Promise<Contestacion<T>> {
  const { ajustes, pedir: fetch } = entorno();
  try {
    const respuesta = await fetch(ajustes.haciendaUrl[ambiente] + CAMINOS[camino], {
      method: 'POST',
      body: contenido,
      headers: { 'user-agent': 'Quintavela', ...cabeceras },
      signal: AbortSignal.timeout(PLAZO_MS),
    });
    if (respuesta.status === 401 || respuesta.status === 403) return 'sinPermiso';
    // A refusal comes as 400 with its reasons; overload and failures say nothing of the document.
    if (respuesta.status >= 500 || respuesta.status === 408 || respuesta.status === 429)
      return null;
    const cuerpo = await respuesta.json();
    return cuerpo && typeof cuerpo === 'object' ? { cuerpo } : null;
  } catch {
    return null;
  }
}

interface Entrada {
  status?: string;
  body?: { token?: string };
}

/** The token to send documents with, as the authority wants it in its header. */
export async function entrarEnHacienda(
  ambiente: Ambiente,
  usuario: string,
  clave: string,
): Promise<Contestacion<string>> {
  const formulario = new URLSearchParams({ user: usuario, pwd: clave });
  const entrada = await pedir<Entrada>(ambiente, 'entrada', formulario, {});
  if (!entrada || entrada === 'sinPermiso') return entrada;
  const { status, body } = entrada.cuerpo;
  if (status === 'OK' && body?.token) return { cuerpo: body.token };
  return status === 'ERROR' ? 'sinPermiso' : null;
}

export const pedirAHacienda = (
  ambiente: Ambiente,
  ficha: string,
  camino: Exclude<Camino, 'entrada'>,
  cuerpo: Record<string, unknown>,
): Promise<Contestacion> =>
  pedir(ambiente, camino, JSON.stringify(cuerpo), {
    authorization: ficha,
    'content-type': 'application/json',
  });

/** Documents come back "PROCESADO", a contingency report "RECIBIDO". */
export const fueAceptado = ({ estado, selloRecibido }: RespuestaDelMH): boolean =>
  Boolean(selloRecibido) && (estado === 'PROCESADO' || estado === 'RECIBIDO');

/** Why it was refused, in the authority's own words. */
export function motivoDelRechazo(respuesta: RespuestaDelMH): string {
  const { descripcionMsg, mensaje, observaciones } = respuesta;
  const dicho = descripcionMsg || (typeof mensaje === 'string' && mensaje) || observaciones?.[0];
  return dicho || 'Hacienda rechazó el documento sin decir por qué.';
}
