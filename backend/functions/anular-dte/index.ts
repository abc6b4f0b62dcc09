/*
 * Withdraws an accepted fiscal document by sending an invalidation event to the authority. The
 * caller's access and permission come first, then the people and the reason are read from the
 * request, and the rest runs in the callback given to conDocumento. There a registered return, a
 * standing note or an expired term stops the event before it is sent. When the outcome is an
 * error, the document's status is read again before the caller is refused.
 */
import { randomUUID } from 'node:crypto';
import { correlativoEscrito } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { plazoDelDocumento } from '@/lib/fiscal/plazos';
import { CORREGIBLES, fichaDte } from '@/lib/fiscal/tiposDte';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { conDocumento, retornosDe } from '../_comun/eventos/conDocumento';
import { eventoDeInvalidacion, type Interesado } from '../_comun/eventos/eventoDeInvalidacion';
import { mandarEvento, rehusarEvento } from '../_comun/eventos/mandarEvento';
import { negocioDe } from '../_comun/hacienda/negocioDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

type Anulado = { ok: true };

/**
 * Null or missing parts become empty text here rather than the words "null" or "undefined". The
 * name is trimmed first and cut to 100 characters afterwards, so leading blanks don't use up its
 * length.
 */
const interesado = (nombre: unknown, tipo: unknown, numero: unknown): Interesado => ({
  nombre: String(nombre ?? '')
    .trim()
    .slice(0, 100),
  tipoDocumento: String(tipo ?? ''),
  numDocumento: String(numero ?? '').trim(),
});

/** The sealed notes about a document: the authority wants them withdrawn before it. */
async function notasSobre(companyId: string, codigo: string): Promise<string[]> {
  // Only accepted notes count, so one that has itself been cancelled no longer holds the document
  // back. The link is found inside the note's own JSON, by the generation code of the document it
  // refers to.
  const notas = await entorno().consulta<{ tipo: string; numero: string }>(
    `select document_type as tipo, control_number as numero from public.dtes
      where company_id = $1 and document_type in ('05', '06') and status = 'accepted'
        and exists (select from json_array_elements(dte_json -> 'documentoRelacionado') r
                     where r ->> 'numeroDocumento' = $2)
      order by created_at`,
    [companyId, codigo],
  );
  // The non-null assertion leans on the query, which lets through types 05 and 06 alone.
  return notas.map(
    ({ tipo, numero }) => `${fichaDte(tipo)!.nombres.frase} ${correlativoEscrito(numero)}`,
  );
}

/** Withdraws an accepted document at the authority. */
export default async function anularDte(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const cuerpo = await cuerpoDe(request);
  const dteId = uuidDe(cuerpo.dte_id);
  // Kept as a function because the row is read twice: for access before the attempt, and for its
  // status after a failed one.
  const leer = async () => {
    const [fila] = await entorno().consulta<{ company_id: string; status: string }>(
      'select company_id, status from public.dtes where id = $1',
      [dteId],
    );
    return fila;
  };
  // A malformed id is null here, and a comparison with null matches no row. It therefore ends in
  // the same refusal as an unknown document or one of a business that the caller can't reach.
  const fila = await leer();
  const empresa = fila && (await empresaDe(quien, fila.company_id));
  if (!dteId || !empresa) return rehusar(SIN_ACCESO);
  if (!empresa.puedeAnular) return rehusar('Tu usuario no puede anular documentos.');

  const solicita = interesado(
    cuerpo.nombre_solicita,
    cuerpo.tip_doc_solicita,
    cuerpo.num_doc_solicita,
  );
  const responsable = interesado(
    cuerpo.nombre_responsable,
    cuerpo.tip_doc_responsable,
    cuerpo.num_doc_responsable,
  );
  // The default also covers a reason made of blanks, since trimming leaves it empty and || passes
  // over empty text.
  const motivo =
    String(cuerpo.motivo ?? '')
      .trim()
      .slice(0, 200) || 'Anulación solicitada por el emisor';

  const negocio = await negocioDe(empresa.id);
  const resultado = await conDocumento(
    negocio,
    dteId,
    'Sólo se anula un documento aceptado por Hacienda.',
    async ({
      documento,
      seal,
      sellado,
      document_type,
    }): Promise<Anulado | { error: string; motivo?: string }> => {
      if ((await retornosDe(dteId)).length > 0)
        return { error: 'Tiene un retorno registrado y ya no se puede anular.' };
      // Types outside CORREGIBLES skip the query and go on with an empty list.
      const notas = CORREGIBLES.some((tipo) => tipo === document_type)
        ? await notasSobre(empresa.id, documento.identificacion.codigoGeneracion)
        : [];
      if (notas.length > 0) return { error: `Para anularlo, anula primero ${notas.join(' y ')}.` };
      const plazo = plazoDelDocumento(
        document_type,
        sellado,
        documento.emisor.codActividad,
        Date.now(),
      );
      // Only a term that has surely run out stops the event. A doubtful one, or no term at all,
      // goes on to the authority.
      if (plazo?.vencido && !plazo.dudoso)
        return { error: 'El plazo para anular este documento ya venció.' };
      return mandarEvento({
        negocio,
        clase: 'invalidacion',
        asunto: dteId,
        datos: { motivo },
        evento: eventoDeInvalidacion(
          { documento, sello: seal, motivo, responsable, solicita, telefono: negocio.telefono },
          randomUUID().toUpperCase(),
          new Date(),
        ),
      });
    },
  );
  if (!('error' in resultado)) return json({ success: true });
  // An earlier try, whose answer was lost, had got through.
  const anulado = (await leer())?.status === 'cancelled';
  // The status comes from a fresh read, because fila dates from before the attempt. If it now says
  // 'cancelled', the caller gets success although this try ended in an error.
  return anulado ? json({ success: true }) : rehusarEvento(resultado);
}
