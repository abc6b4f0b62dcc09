import { randomUUID } from 'node:crypto';
import { CODIGOS_DTE, tiposDte } from '@/lib/fiscal/tiposDte';
import { entorno } from '../entorno';
import { eventoDeContingencia } from '../eventos/eventoDeContingencia';
import { aclararEventos, mandarEvento, type ResultadoDelEvento } from '../eventos/mandarEvento';
import { porTurnos } from '../porTurnos';
import { POR_QUE_SIN_FICHA } from './conFicha';
import type { Negocio } from './negocioDe';

/** The authority takes no more documents in one report. */
const POR_INFORME = 1000;

const LO_ADMITEN = CODIGOS_DTE.filter((tipo) => tiposDte[tipo].admiteContingencia);

interface Grupo {
  tipo: number;
  motivo: string | null;
  inicio: string;
  documentos: { tipo: string; codigo: string }[];
}

/**
 * Signed documents that wait for their report. The authority holds each against the cause that the
 * report names, so two phones that saw different causes make two reports of one contingency. Members
 * write their text: one that no report can name is left to its own refusal, and holds up no other.
 */
const POR_INFORMAR = `
  select (i ->> 'tipoContingencia')::int as tipo,
         left(coalesce(i ->> 'motivoContin', e.motivo_contingencia), 500) as motivo,
         greatest(now() - interval '1 year', least(e.start_time,
           min((d.emission_date + d.emission_time) at time zone 'America/El_Salvador'))) as inicio,
         json_agg(json_build_object('tipo', d.document_type, 'codigo', d.generation_code)
           order by d.created_at, d.id) as documentos
    from public.contingency_events e
   cross join lateral privado.de_la_contingencia(e.id) d
   cross join lateral (select d.dte_json -> 'identificacion' as i) x
   where e.id = $1 and d.company_id = $2 and d.informado_en is null and d.signature is not null
     and d.status in ('draft', 'transitorio', 'rejected') and i ->> 'tipoOperacion' = '2'
     and i ->> 'tipoContingencia' ~ '^[1-5]$' and d.document_type = any ($3)
     and i ->> 'codigoGeneracion' = d.generation_code
   group by 1, 2, e.start_time`;

export type Informe = { ok: true } | Extract<ResultadoDelEvento, { ok: false }>;

/** Reports the documents of a contingency that no sealed report names yet. */
export async function informarContingencia(negocio: Negocio, eventoId: string): Promise<Informe> {
  const indisponible: Informe = {
    ok: false,
    motivo: 'mh_indisponible',
    error: POR_QUE_SIN_FICHA.mh_indisponible,
  };
  const informe = await porTurnos(`contingencia:${eventoId}`, async (): Promise<Informe> => {
    const enDuda = await aclararEventos(negocio, eventoId);
    if (enDuda) return enDuda;
    const grupos = await entorno().consulta<Grupo>(POR_INFORMAR, [
      eventoId,
      negocio.id,
      LO_ADMITEN,
    ]);
    for (const { documentos, ...grupo } of grupos) {
      for (let i = 0; i < documentos.length; i += POR_INFORME) {
        const lote = documentos.slice(i, i + POR_INFORME);
        const resultado = await mandarEvento({
          negocio,
          clase: 'contingencia',
          asunto: eventoId,
          datos: { codigos: lote.map(({ codigo }) => codigo) },
          evento: eventoDeContingencia(
            {
              ...grupo,
              ambiente: negocio.ambiente!,
              emisor: negocio,
              inicio: new Date(grupo.inicio),
              // Whatever held them back lasted until they could be reported.
              fin: new Date(),
              documentos: lote,
            },
            randomUUID().toUpperCase(),
            new Date(),
          ),
        });
        if (!resultado.ok) return resultado;
      }
    }
    return { ok: true };
  });
  if (informe?.ok === false && informe.motivo === 'rechazado')
    // That is an answer too: what the app opened by itself is over, and somebody has to look at its report.
    await entorno().consulta(
      `update public.contingency_events set end_time = coalesce(end_time, now()), status = 'error'
        where id = $1 and motivo_contingencia is null`,
      [eventoId],
    );
  return informe ?? indisponible;
}
