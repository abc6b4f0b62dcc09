import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { entorno } from '../entorno';

/** A stored document on its way to the authority. */
export interface FilaDeEnvio {
  id: string;
  company_id: string;
  document_type: string;
  status: string;
  environment: Ambiente | null;
  generation_code: string | null;
  control_number: string | null;
  documento: string | null;
  signature: string | null;
  seal: string | null;
  mh_response: RespuestaDelMH | null;
  mh_submitted_at: string | null;
  mh_responded_at: string | null;
  contingency_event_id: string | null;
  informado_en: string | null;
  /** The claim, as the database wrote it: only its holder ends it. */
  enviando_desde: string | null;
}

const COLUMNAS = `id, company_id, document_type, status, environment, generation_code, control_number,
  dte_json::text as documento, signature, seal, mh_response, mh_submitted_at, mh_responded_at,
  contingency_event_id, informado_en, enviando_desde`;

/** The authority holds or held these: they are never sent again. */
export const EN_HACIENDA = ['accepted', 'cancelled', 'anulado'];

export async function leerFila(dteId: string, companyId: string): Promise<FilaDeEnvio | undefined> {
  const [fila] = await entorno().consulta<FilaDeEnvio>(
    `select ${COLUMNAS} from public.dtes where id = $1 and company_id = $2`,
    [dteId, companyId],
  );
  return fila;
}

/** Claims the row for a minute, so that no two phones or passes send it. */
export async function tomar(dteId: string): Promise<FilaDeEnvio | undefined> {
  const [fila] = await entorno().consulta<FilaDeEnvio>(
    `update public.dtes set enviando_desde = clock_timestamp()
      where id = $1 and status <> all ($2)
        and (enviando_desde is null or enviando_desde < now() - interval '60 seconds')
      returning ${COLUMNAS}`,
    [dteId, EN_HACIENDA],
  );
  return fila;
}

export const soltar = ({ id, enviando_desde }: FilaDeEnvio) =>
  entorno().consulta(
    'update public.dtes set enviando_desde = null where id = $1 and enviando_desde = $2',
    [id, enviando_desde],
  );

/** Renews the claim right before the document leaves: what came before may have taken long. */
export async function seguirEnTurno(fila: FilaDeEnvio): Promise<boolean> {
  const [renovada] = await entorno().consulta<{ enviando_desde: string }>(
    `update public.dtes set enviando_desde = clock_timestamp()
      where id = $1 and enviando_desde = $2 returning enviando_desde`,
    [fila.id, fila.enviando_desde],
  );
  if (renovada) fila.enviando_desde = renovada.enviando_desde;
  return Boolean(renovada);
}

/** What a row repeats of its document and of the request behind it. */
const REPETIDAS = `solicitud, items, subtotal, iva, total, emission_date, emission_time, client_name,
  client_nit, client_nrc, client_dui, client_phone, client_email, client_direccion,
  client_cod_actividad, client_desc_actividad, venta_tercero_nit, venta_tercero_nombre`;

/**
 * The authority holds a document that was handed over for this row: the row takes its seal and the
 * very text that was sealed, which a contingency stamp or a later change may have replaced meanwhile.
 */
export async function anotarSello(respuesta: RespuestaDelMH, envio: number): Promise<FilaDeEnvio> {
  const { consulta } = entorno();
  const [sellada] = await consulta<FilaDeEnvio>(
    `with enviado as (
       update privado.envios set respondido_en = now() where id = $1
       returning dte_id as de, dte_json as texto, signature as firma, enviado_en, fila,
         dte_json -> 'identificacion' as suya)
     update public.dtes set status = 'accepted', seal = $2, mh_response = $3,
            mh_submitted_at = enviado_en, mh_responded_at = now(),
            dte_json = texto, signature = firma, generation_code = suya ->> 'codigoGeneracion',
            control_number = suya ->> 'numeroControl',
            is_contingency = suya ->> 'tipoOperacion' = '2',
            total_in_words = coalesce(texto -> 'resumen', texto -> 'cuerpoDocumento') ->> 'totalLetras',
            (${REPETIDAS}) = (
              select ${REPETIDAS} from jsonb_populate_record(dtes, fila))
       from enviado where id = de
      returning ${COLUMNAS}`,
    [envio, respuesta.selloRecibido, respuesta],
  );
  if (!sellada) throw new Error(`No row for the sealed document ${envio}`);
  await consulta(
    `update public.contingency_events set status = 'processed'
      where id = $1 and end_time is not null and not exists (
        select from privado.de_la_contingencia($1) where status <> all ($2))`,
    [sellada.contingency_event_id, EN_HACIENDA],
  );
  return sellada;
}

export const anotarRechazo = (
  { id, enviando_desde }: FilaDeEnvio,
  respuesta: RespuestaDelMH,
  envio: number,
) =>
  entorno().consulta(
    `with enviado as (update privado.envios set respondido_en = now() where id = $4)
     update public.dtes set status = 'rejected', mh_response = $3, mh_responded_at = now()
      where id = $1 and enviando_desde = $2`,
    [id, enviando_desde, respuesta, envio],
  );
