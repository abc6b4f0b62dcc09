import type { DocumentoDte } from '@/emission/builders/documento';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { CausaDelServidor } from '@/lib/fiscal/entregaSinSello';
import { numeroDeControlYaUsado } from '@/lib/fiscal/numeroOcupado';
import {
  type ChoqueDeNumero,
  type RespuestaDelMH,
  YA_REGISTRADO,
} from '@/lib/fiscal/respuestaDelMH';
import { entorno } from '../entorno';
import { textoFirmado } from '../firma/jws';
import { conFicha, POR_QUE_SIN_FICHA, type SinFicha } from './conFicha';
import { consultar } from './consultar';
import { guardarJson } from './guardarJson';
import { type Informe, informarContingencia } from './informarContingencia';
import { EN_ELIMINACION, type Negocio, negocioDe } from './negocioDe';
import { fueAceptado, motivoDelRechazo, pedirAHacienda } from './servicio';

export type ResultadoDelEnvio =
  | {
      success: true;
      mhResponse: RespuestaDelMH;
      metadata: { submittedAt: string; respondedAt: string };
    }
  | {
      success: false;
      error: string;
      mhResponse?: RespuestaDelMH;
      causa?: CausaDelServidor;
      choque?: ChoqueDeNumero;
    };

interface Fila {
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

const EN_CAMINO = 'Este documento ya se está enviando a Hacienda.';
const EN_HACIENDA = ['accepted', 'cancelled', 'anulado'];

const falla = (error: string, causa?: CausaDelServidor): ResultadoDelEnvio => ({
  success: false,
  error,
  causa,
});

const sinFicha = (falta: SinFicha): ResultadoDelEnvio =>
  falla(POR_QUE_SIN_FICHA[falta], falta === 'mh_indisponible' ? falta : 'credenciales_mh');

const aceptado = (fila: Fila): ResultadoDelEnvio => ({
  success: true,
  mhResponse: { ...fila.mh_response, selloRecibido: fila.seal },
  metadata: {
    submittedAt: fila.mh_submitted_at ?? '',
    respondedAt: fila.mh_responded_at ?? '',
  },
});

const sinInforme = ({ motivo, error }: Extract<Informe, { ok: false }>): ResultadoDelEnvio =>
  motivo === 'rechazado' || motivo === 'documento'
    ? falla(`Hacienda no recibió el informe de la contingencia: ${error}`, 'documento')
    : sinFicha(motivo);

/** Why a row may not leave as it stands. */
function objecion(fila: Fila, negocio: Negocio, pedido: unknown): string | null {
  const { documento, signature, environment } = fila;
  if (negocio.enEliminacion) return EN_ELIMINACION;
  if (!documento || !fila.generation_code || !signature)
    return 'Este documento todavía no está firmado.';
  const { identificacion } = JSON.parse(documento) as DocumentoDte;
  const ambientes = new Set([pedido, environment, identificacion.ambiente, negocio.ambiente]);
  if (ambientes.size > 1) return 'Este documento es de otro ambiente y no se envió.';
  // The phone stores both: sealing one text while the row shows another would be worse than waiting.
  if (textoFirmado(signature) !== documento)
    return 'El documento cambió después de firmarse. Vuelve a firmarlo para enviarlo.';
  return null;
}

/** Claims the row for a minute, so that no two phones or passes send it. */
async function tomar(dteId: string): Promise<Fila | undefined> {
  const [fila] = await entorno().consulta<Fila>(
    `update public.dtes set enviando_desde = clock_timestamp()
      where id = $1 and status <> all ($2)
        and (enviando_desde is null or enviando_desde < now() - interval '60 seconds')
      returning ${COLUMNAS}`,
    [dteId, EN_HACIENDA],
  );
  return fila;
}

const soltar = ({ id, enviando_desde }: Fila) =>
  entorno().consulta(
    'update public.dtes set enviando_desde = null where id = $1 and enviando_desde = $2',
    [id, enviando_desde],
  );

/**
 * The authority holds a document that was handed over for this row: the row takes its seal and the
 * very text that was sealed, which a contingency stamp may have replaced meanwhile.
 */
async function anotarSello(respuesta: RespuestaDelMH, envio: number): Promise<ResultadoDelEnvio> {
  const { consulta } = entorno();
  const [sellada] = await consulta<Fila>(
    `with enviado as (update privado.envios set respondido_en = now() where id = $1 returning *)
     update public.dtes d set status = 'accepted', seal = $2, mh_response = $3,
            mh_submitted_at = e.enviado_en, mh_responded_at = now(),
            dte_json = e.dte_json, signature = e.signature,
            generation_code = e.dte_json -> 'identificacion' ->> 'codigoGeneracion',
            control_number = e.dte_json -> 'identificacion' ->> 'numeroControl',
            is_contingency = e.dte_json -> 'identificacion' ->> 'tipoOperacion' = '2',
            total_in_words = e.dte_json -> 'resumen' ->> 'totalLetras'
       from enviado e where d.id = e.dte_id
      returning ${COLUMNAS.replaceAll(/\b(id|dte_json|signature)\b/g, 'd.$1')}`,
    [envio, respuesta.selloRecibido, respuesta],
  );
  if (!sellada) throw new Error(`No row for the sealed document ${envio}`);
  await consulta(
    `update public.contingency_events set status = 'processed'
      where id = $1 and status = 'partial' and not exists (
        select from public.dtes where contingency_event_id = $1 and status <> all ($2))`,
    [sellada.contingency_event_id, EN_HACIENDA],
  );
  await guardarJson(sellada.company_id, sellada.id);
  return aceptado(sellada);
}

async function anotarRechazo(
  { id, enviando_desde }: Fila,
  envio: number,
  mhResponse: RespuestaDelMH,
  choque?: ChoqueDeNumero,
): Promise<ResultadoDelEnvio> {
  await entorno().consulta(
    `with enviado as (update privado.envios set respondido_en = now() where id = $4)
     update public.dtes set status = 'rejected', mh_response = $3, mh_responded_at = now()
      where id = $1 and enviando_desde = $2`,
    [id, enviando_desde, mhResponse, envio],
  );
  return { success: false, error: motivoDelRechazo(mhResponse), mhResponse, choque };
}

/** Renews the claim right before the document leaves: what came before may have taken long. */
async function seguirEnTurno(fila: Fila): Promise<boolean> {
  const [renovada] = await entorno().consulta<{ enviando_desde: string }>(
    `update public.dtes set enviando_desde = clock_timestamp()
      where id = $1 and enviando_desde = $2 returning enviando_desde`,
    [fila.id, fila.enviando_desde],
  );
  if (renovada) fila.enviando_desde = renovada.enviando_desde;
  return Boolean(renovada);
}

/** A document that was handed over without its event: what kept it waiting is over. */
async function contingenciaPara({ id, company_id }: Fila, { identificacion }: DocumentoDte) {
  const [enlazada] = await entorno().consulta<{ evento: string }>(
    `with abierta as (
       select id from public.contingency_events where company_id = $2 and end_time is null
     ), nueva as (
       insert into public.contingency_events
         (company_id, tipo_contingencia, motivo_contingencia, end_time, status)
       select $2, $3, $4, now(), 'partial' where not exists (select from abierta) returning id
     )
     update public.dtes set contingency_event_id =
         (select id from abierta union all select id from nueva limit 1)
      where id = $1 returning contingency_event_id as evento`,
    [id, company_id, identificacion.tipoContingencia, identificacion.motivoContin],
  );
  return enlazada!.evento;
}

/** Hands a claimed row to the authority and books what it says. */
async function enviar(fila: Fila, negocio: Negocio): Promise<ResultadoDelEnvio> {
  const { consulta } = entorno();
  const { id, signature } = fila;
  const texto = fila.documento!;
  const documento = JSON.parse(texto) as DocumentoDte;
  const { identificacion } = documento;
  const ambiente = negocio.ambiente!;
  const preguntar = (codigoGeneracion: string) =>
    consultar({
      companyId: negocio.id,
      nit: negocio.nit,
      ambiente,
      tipo: identificacion.tipoDte,
      codigoGeneracion,
    });

  // The last try that nobody answered.
  const [previo] = await consulta<{ id: number; codigo: string }>(
    `select id, dte_json -> 'identificacion' ->> 'codigoGeneracion' as codigo
       from privado.envios where dte_id = $1 and respondido_en is null order by id desc limit 1`,
    [id],
  );
  if (previo) {
    const hallado = await preguntar(previo.codigo);
    if ('falta' in hallado) return sinFicha(hallado.falta);
    if (hallado.sellado) return anotarSello(hallado.sellado, previo.id);
  }

  if (identificacion.tipoOperacion === 2 && !fila.informado_en) {
    const evento = fila.contingency_event_id ?? (await contingenciaPara(fila, documento));
    const informe = await informarContingencia(negocio, evento);
    if (!informe.ok) return sinInforme(informe);
  }

  if (!(await seguirEnTurno(fila))) return falla(EN_CAMINO);
  const [envio] = await consulta<{ id: number }>(
    'insert into privado.envios (dte_id, dte_json, signature) values ($1, $2, $3) returning id',
    [id, texto, signature],
  );
  const este = envio!.id;
  const contestacion = await conFicha(negocio.id, ambiente, (ficha) =>
    pedirAHacienda(ambiente, ficha, 'documento', {
      ambiente,
      idEnvio: este,
      version: identificacion.version,
      tipoDte: identificacion.tipoDte,
      documento: signature,
      codigoGeneracion: identificacion.codigoGeneracion,
    }),
  );

  if ('falta' in contestacion) {
    if (contestacion.falta !== 'mh_indisponible') {
      await consulta('delete from privado.envios where id = $1', [este]);
      return sinFicha(contestacion.falta);
    }
    const hallado = await preguntar(identificacion.codigoGeneracion);
    return 'sellado' in hallado && hallado.sellado
      ? anotarSello(hallado.sellado, este)
      : sinFicha('mh_indisponible');
  }

  const { cuerpo } = contestacion;
  if (fueAceptado(cuerpo)) return anotarSello(cuerpo, este);
  if (cuerpo.codigoMsg !== YA_REGISTRADO) return anotarRechazo(fila, este, cuerpo);

  // Its number or its code is taken, perhaps by this very document: an earlier try that got through.
  const hallado = await preguntar(identificacion.codigoGeneracion);
  if ('sellado' in hallado && hallado.sellado)
    return anotarSello(hallado.sellado, previo?.id ?? este);
  // While nobody can tell, a document that was sent before must not take another number.
  if ('falta' in hallado && previo) return sinFicha(hallado.falta);
  const choque = numeroDeControlYaUsado(cuerpo) && {
    campo: 'numeroControl',
    consulta: 'falta' in hallado ? 'sin_respuesta' : 'otro_documento',
  };
  return anotarRechazo(fila, este, cuerpo, choque || undefined);
}

export interface Envio {
  dteId: string;
  companyId: string;
  /** The environment that whoever sends believes to be in. */
  ambiente: unknown;
}

/**
 * Takes a signed document to the authority. May be repeated at any time: one that is sealed answers
 * with its seal, one whose answer was lost is asked for before it is sent again.
 */
export async function transmitir({
  dteId,
  companyId,
  ambiente,
}: Envio): Promise<ResultadoDelEnvio> {
  const leer = async () => {
    const [fila] = await entorno().consulta<Fila>(
      `select ${COLUMNAS} from public.dtes where id = $1 and company_id = $2`,
      [dteId, companyId],
    );
    return fila;
  };
  const enReposo = (fila: Fila | undefined) => {
    if (!fila) return falla('No encontramos ese documento.', 'documento');
    if (fila.status === 'accepted') return aceptado(fila);
    return EN_HACIENDA.includes(fila.status)
      ? falla('Este documento está anulado.', 'documento')
      : null;
  };
  const antes = enReposo(await leer());
  if (antes) return antes;
  const fila = await tomar(dteId);
  // Whoever sent it meanwhile may be done already.
  if (!fila) return enReposo(await leer()) ?? falla(EN_CAMINO);
  try {
    const negocio = await negocioDe(companyId);
    const reparo = objecion(fila, negocio, ambiente);
    return reparo ? falla(reparo, 'documento') : await enviar(fila, negocio);
  } finally {
    await soltar(fila);
  }
}
