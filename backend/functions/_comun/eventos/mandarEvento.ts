import type { Consultable } from '@/backend/server/base';
import { SIN_RESPUESTA } from '@/lib/caja/declaracion';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { compuertaDeEsquema, ErrorDeEsquema } from '@/validation/compuertaDeEsquema';
import { entorno } from '../entorno';
import { firmarTexto } from '../firma/jws';
import { FIRMA_VENCIDA, llaveActiva } from '../firma/llaveActiva';
import { conFicha, POR_QUE_SIN_FICHA, type SinFicha } from '../hacienda/conFicha';
import { consultar } from '../hacienda/consultar';
import { EN_ELIMINACION, type Negocio } from '../hacienda/negocioDe';
import { type Camino, fueAceptado, motivoDelRechazo, pedirAHacienda } from '../hacienda/servicio';
import { rehusar } from '../respuesta';
import type { ClaseDeEvento, EventoEnviado } from './EventoEnviado';
import { EFECTOS } from './efectos';

interface FichaDeEvento {
  esquema: string;
  camino: Exclude<Camino, 'entrada' | 'consulta'>;
  /** Its subject is one document. */
  deDocumento: boolean;
}

const EVENTOS: Record<ClaseDeEvento, FichaDeEvento> = {
  invalidacion: { esquema: 'invalidacion', camino: 'invalidacion', deDocumento: true },
  contingencia: { esquema: 'contingencia', camino: 'contingencia', deDocumento: false },
  '17': { esquema: 'operaciones-especiales', camino: 'evento', deDocumento: false },
  '18': { esquema: 'retorno', camino: 'evento', deDocumento: true },
};

interface ConCodigo {
  identificacion: { version: number; ambiente: string; codigoGeneracion: string };
}

interface EventoPorMandar {
  negocio: Negocio;
  clase: ClaseDeEvento;
  evento: ConCodigo;
  /** What it is about: the id of a document or a contingency, a declared month. */
  asunto: string;
  /** Kept with the event, and what its effects go by. */
  datos?: Record<string, unknown>;
}

/** Said of what the background pass goes on asking about: all but a contingency's report. */
export const SIN_DESENLACE =
  'Todavía no se sabe si Hacienda lo recibió. Seguimos preguntando: en unos minutos revisa aquí cómo quedó, antes de repetirlo.';

/** A refusal, or that the outcome is not known yet: the app gives that another title. */
export const rehusarEvento = ({ error, motivo }: { error: string; motivo?: string }) =>
  motivo === 'mh_indisponible'
    ? rehusar(SIN_DESENLACE, { errorCode: SIN_RESPUESTA })
    : rehusar(error);

export type ResultadoDelEvento =
  | { ok: true; codigoGeneracion: string; sello: string }
  | { ok: false; motivo: SinFicha | 'documento' | 'rechazado'; error: string; codigoMsg?: string };

const sinContestacion = (falta: SinFicha) =>
  ({ ok: false, motivo: falta, error: POR_QUE_SIN_FICHA[falta] }) as const;

/** Books the authority's answer: the event's row and, when accepted, what follows from it. */
async function anotar(enviado: EventoEnviado, respuesta: RespuestaDelMH, aceptado: boolean) {
  await entorno().transaccion(async (tx: Consultable) => {
    const [pendiente] = await tx.consulta<{ evento: string }>(
      `select event_json::text as evento from privado.eventos_enviados where id = $1 for update`,
      [enviado.id],
    );
    if (!pendiente) return;
    // Once accepted, other tries under the same code were this one event.
    await tx.consulta(
      `delete from privado.eventos_enviados
        where id = $1 or ($2 and company_id = $3 and event_code = $4)`,
      [enviado.id, aceptado, enviado.company_id, enviado.event_code],
    );
    const { datos } = enviado;
    await tx.consulta(
      `insert into public.dte_events (company_id, dte_id, event_type, status, event_code, event_json,
         seal, metadata, mh_response, periodo, tipo_documento, environment)
       values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12)`,
      [
        enviado.company_id,
        EVENTOS[enviado.event_type].deDocumento ? enviado.asunto : null,
        enviado.event_type,
        aceptado ? 'accepted' : 'rejected',
        enviado.event_code,
        pendiente.evento,
        respuesta.selloRecibido ?? null,
        datos,
        respuesta,
        datos.periodo ?? null,
        datos.tipo_documento ?? null,
        enviado.environment,
      ],
    );
    if (aceptado) await EFECTOS[enviado.event_type]?.(tx, enviado);
  });
}

/** Asks what became of an event without answer, and books it when the authority holds it. */
async function aclarar(enviado: EventoEnviado, nit: string) {
  const hallado = await consultar({
    companyId: enviado.company_id,
    nit,
    ambiente: enviado.environment,
    tipo: enviado.event_type,
    codigoGeneracion: enviado.event_code,
  });
  if ('sellado' in hallado && hallado.sellado) await anotar(enviado, hallado.sellado, true);
  return hallado;
}

const olvidar = ({ id }: EventoEnviado) =>
  entorno().consulta('delete from privado.eventos_enviados where id = $1', [id]);

/**
 * Settles earlier events about the same thing whose answer was lost, or answers why the authority can't
 * be asked. Call it before anything is decided from the events on record.
 *
 * One that the authority does not know may still be on its way there, from another phone perhaps:
 * only an old one is given up.
 */
export async function aclararEventos({ id, nit }: Negocio, asunto: string) {
  const pendientes = await entorno().consulta<EventoEnviado & { viejo: boolean }>(
    `select id, company_id, event_type, asunto, event_code, environment, datos,
            enviado_en < now() - interval '10 minutes' as viejo
       from privado.eventos_enviados where company_id = $1 and asunto = $2 order by id`,
    [id, asunto],
  );
  for (const pendiente of pendientes) {
    const hallado = await aclarar(pendiente, nit);
    if ('falta' in hallado) return sinContestacion(hallado.falta);
    if (!hallado.sellado && pendiente.viejo) await olvidar(pendiente);
  }
  return null;
}

/** Checks, signs and transmits an event, and books its outcome. */
export async function mandarEvento(pedido: EventoPorMandar): Promise<ResultadoDelEvento> {
  const { negocio, clase, evento, asunto, datos = {} } = pedido;
  const { esquema, camino } = EVENTOS[clase];
  const { version, codigoGeneracion } = evento.identificacion;
  const ambiente = negocio.ambiente;
  const falla = (error: string) => ({ ok: false, motivo: 'documento', error }) as const;

  // What was sold has to be declared, also by whoever is leaving.
  if (negocio.enEliminacion && clase !== '17') return falla(EN_ELIMINACION);
  if (!ambiente || evento.identificacion.ambiente !== ambiente)
    return falla('Este documento es de otro ambiente y no se envió.');
  try {
    compuertaDeEsquema(esquema, evento, 'Evento');
  } catch (error) {
    if (error instanceof ErrorDeEsquema) return falla(error.message);
    throw error;
  }
  const llave = await llaveActiva(negocio.id);
  if (!llave) return falla(FIRMA_VENCIDA);

  const texto = JSON.stringify(evento);
  const documento = firmarTexto(texto, llave);
  const [enviado] = await entorno().consulta<EventoEnviado>(
    `insert into privado.eventos_enviados (company_id, event_type, asunto, event_code, event_json,
       environment, datos) values ($1, $2, $3, $4, $5, $6, $7)
     returning id, company_id, event_type, asunto, event_code, environment, datos`,
    [negocio.id, clase, asunto, codigoGeneracion, texto, ambiente, datos],
  );
  const contestacion = await conFicha(negocio.id, ambiente, (ficha) =>
    pedirAHacienda(
      ambiente,
      ficha,
      camino,
      camino === 'contingencia'
        ? { nit: negocio.nit, documento }
        : { ambiente, idEnvio: 1, version, documento },
    ),
  );
  if ('falta' in contestacion) {
    const { falta } = contestacion;
    if (falta !== 'mh_indisponible') {
      await olvidar(enviado!);
      return sinContestacion(falta);
    }
    // Not found is no "no" yet: a slow authority may still be at it, so the event stays on record.
    const hallado = await aclarar(enviado!, negocio.nit);
    return 'sellado' in hallado && hallado.sellado
      ? { ok: true, codigoGeneracion, sello: hallado.sellado.selloRecibido! }
      : sinContestacion(falta);
  }
  const { cuerpo } = contestacion;
  const aceptado = fueAceptado(cuerpo);
  await anotar(enviado!, cuerpo, aceptado);
  return aceptado
    ? { ok: true, codigoGeneracion, sello: cuerpo.selloRecibido! }
    : {
        ok: false,
        motivo: 'rechazado',
        error: motivoDelRechazo(cuerpo),
        codigoMsg: cuerpo.codigoMsg ?? undefined,
      };
}
