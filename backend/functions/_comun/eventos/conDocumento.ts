import { entorno } from '../entorno';
import type { Negocio } from '../hacienda/negocioDe';
import type { DocumentoGuardado } from './documentoGuardado';
import { aclararEventos } from './mandarEvento';
import type { RetornoAnterior } from './retorno';

/** An accepted document, held for one event at a time. */
interface DocumentoSellado {
  id: string;
  company_id: string;
  document_type: string;
  seal: string;
  /** When the authority sealed it; older rows know only when they were made. */
  sellado: string;
  documento: DocumentoGuardado;
}

/**
 * Holds an accepted document while an event about it is under way: a second press, or a colleague's,
 * is refused instead of reported twice. Earlier events whose answer was lost are settled first.
 * `noAceptado` is said of a document without its seal.
 */
export async function conDocumento<T>(
  negocio: Negocio,
  dteId: string,
  noAceptado: string,
  hacer: (documento: DocumentoSellado) => Promise<T>,
): Promise<T | { error: string; motivo?: string }> {
  const { consulta } = entorno();
  const enDuda = await aclararEventos(negocio, dteId);
  if (enDuda) return enDuda;
  const [fila] = await consulta<DocumentoSellado & { turno: string }>(
    `update public.dtes set enviando_desde = clock_timestamp()
      where id = $1 and status = 'accepted'
        and (enviando_desde is null or enviando_desde < now() - interval '60 seconds')
      returning id, company_id, document_type, seal, dte_json as documento,
        coalesce(mh_responded_at, created_at) as sellado, enviando_desde as turno`,
    [dteId],
  );
  if (!fila) {
    const [aceptado] = await consulta(
      `select 1 from public.dtes where id = $1 and status = 'accepted'`,
      [dteId],
    );
    return {
      error: aceptado
        ? 'Ya se está registrando otro cambio de este documento en Hacienda. Espera un momento.'
        : noAceptado,
    };
  }
  try {
    return await hacer(fila);
  } finally {
    await consulta(
      'update public.dtes set enviando_desde = null where id = $1 and enviando_desde = $2',
      [dteId, fila.turno],
    );
  }
}

interface RetornoAceptado {
  codigo: string;
  /** The id that the app gave its request. */
  solicitud: string | null;
  resumen: RetornoAnterior;
}

/** What accepted returns took of a document. */
export const retornosDe = (dteId: string): Promise<RetornoAceptado[]> =>
  entorno().consulta(
    `select event_code as codigo, metadata ->> 'solicitud' as solicitud,
            event_json -> 'resumen' as resumen
       from public.dte_events where dte_id = $1 and event_type = '18' and status = 'accepted'`,
    [dteId],
  );
