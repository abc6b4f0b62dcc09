import type { Fila } from '@/lib/api/filas';
import { type EstadoDeVenta, leerVenta } from '@/lib/api/leerVentas';
import { pedirConSesion } from '@/lib/api/pedirConSesion';
import { datosDe, esFaltaDeConexion, mensajeDe, SIN_CONEXION } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { SIN_RESPUESTA } from '@/lib/caja/declaracion';
import { montoDelRetorno } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { fichaDte } from '@/lib/fiscal/tiposDte';

export type Documento = Fila<'dtes'>;

export interface Retorno {
  codigo: string;
  monto: number;
  resumen: unknown;
  creado: string;
  /** The id of the request that made it. */
  solicitud: unknown;
}

export interface Detalle {
  documento: Documento;
  /** Newest first; null when they could not be read. */
  retornos: Retorno[] | null;
  /** What became of its sale, while this document isn't out. */
  venta: EstadoDeVenta | null;
}

async function leerRetornos(dteId: string): Promise<Retorno[]> {
  const eventos = await supabase
    .from('dte_events')
    .select('event_code, event_json, created_at, metadata')
    .match({ dte_id: dteId, event_type: '18', status: 'accepted' })
    .order('created_at', { ascending: false })
    .retry(false);
  return datosDe(eventos).map(({ event_code, event_json, created_at, metadata }) => ({
    codigo: event_code,
    monto: montoDelRetorno(event_json?.resumen),
    resumen: event_json?.resumen,
    creado: created_at,
    solicitud: metadata?.solicitud,
  }));
}

/** A document of whichever environment, with its returns. */
export async function leerDetalle(id: string): Promise<Detalle> {
  const retornos = leerRetornos(id).catch(() => null);
  const documento: Documento = datosDe(
    await supabase.from('dtes').select('*').eq('id', id).retry(false).single(),
  );
  const { status } = documento;
  const sinSalir = status === 'rejected' || status === 'draft';
  return {
    documento,
    venta: sinSalir || estaAnulado(status) ? await leerVenta(documento.company_id, id) : null,
    retornos: fichaDte(documento.document_type)?.esFactura ? await retornos : [],
  };
}

/** Sets a refused document aside, also half corrected: another one was made in its place, and nobody has to send it. */
export const apartar = async (id: string): Promise<unknown> =>
  datosDe(
    await supabase
      .from('dtes')
      .update({ status: 'rejected', mh_responded_at: null })
      .eq('id', id)
      .in('status', ['rejected', 'draft'])
      .select('id')
      .single(),
  );

export type RespuestaDelEvento =
  | { clase: 'aceptado'; codigo: string }
  | { clase: 'rechazado'; error?: string }
  /** The authority said nothing: the event may have reached it. */
  | { clase: 'sinDesenlace'; error: string }
  | { clase: 'sinSesion' | 'sinRespuesta'; error: string };

/** Has the backend take an event about a document to the authority. Never throws. */
export async function pedirEvento(
  funcion: 'anular-dte' | 'evento-retorno',
  pedido: object,
): Promise<RespuestaDelEvento> {
  try {
    const respuesta = await pedirConSesion(funcion, pedido);
    if (!respuesta) return { clase: 'sinSesion', error: 'No hay sesión activa' };
    const { success, codigoGeneracion = '', error, errorCode } = await respuesta.json();
    if (errorCode === SIN_RESPUESTA) return { clase: 'sinDesenlace', error };
    return success === true
      ? { clase: 'aceptado', codigo: codigoGeneracion }
      : { clase: 'rechazado', error };
  } catch (fallo) {
    const error = esFaltaDeConexion(fallo)
      ? SIN_CONEXION
      : `Error inesperado: ${mensajeDe(fallo, 'sin respuesta')}`;
    return { clase: 'sinRespuesta', error };
  }
}
