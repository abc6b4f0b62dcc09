import type { Consultable } from '@/backend/server/base';
import { TIPO_OE_FSV } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { limitesDelMes } from '@/lib/utils/fechas/mes';
import type { ClaseDeEvento, EventoEnviado } from './EventoEnviado';

/**
 * What follows from an accepted event, in the transaction that books it. It may run long after the
 * event was sent, so it goes by what was stored with it and by nothing else.
 */
export const EFECTOS: Partial<
  Record<ClaseDeEvento, (tx: Consultable, evento: EventoEnviado) => Promise<unknown>>
> = {
  invalidacion: (tx, { asunto, event_code, datos }) =>
    tx.consulta(
      `update public.dtes set status = 'cancelled', invalidation_code = $2,
          invalidation_date = now(), invalidation_reason = $3 where id = $1`,
      [asunto, event_code, datos.motivo],
    ),

  '17': async (tx, { company_id, event_code, environment, datos }) => {
    // A correction declares no month, and covers nothing.
    if (!datos.periodo) return;
    const [evento] = await tx.consulta<{ id: string }>(
      `select id from public.dte_events
        where company_id = $1 and event_type = '17' and event_code = $2 and status = 'accepted'`,
      [company_id, event_code],
    );
    const { desde, hasta } = limitesDelMes(String(datos.periodo));
    const delMes = [evento!.id, company_id, desde, hasta];
    if (datos.tipo_documento === TIPO_OE_FSV)
      await tx.consulta(
        `update public.fsv_documentos set eoe_event_id = $1
          where company_id = $2 and fecha_sv >= $3 and fecha_sv < $4`,
        delMes,
      );
    await tx.consulta(
      `update public.cierres_caja set dte_event_id = $1
        where company_id = $2 and fecha >= $3 and fecha < $4 and tipo_documento = $5
          and environment = $6 and dte_event_id is null and ($7::uuid[] is null or id = any ($7))`,
      [...delMes, datos.tipo_documento, environment, datos.cierres ?? null],
    );
  },

  contingencia: async (tx, { company_id, asunto, datos }) => {
    // A code is printed on the client's copy: any business can put it into a report of its own.
    await tx.consulta(
      `update public.dtes set informado_en = now() where company_id = $2 and generation_code = any ($1)`,
      [datos.codigos, company_id],
    );
    await tx.consulta(
      `update public.contingency_events set sello_recibido_at = coalesce(sello_recibido_at, now()),
          status = case when end_time is not null then 'partial' end
        where id = $1`,
      [asunto],
    );
  },
};
