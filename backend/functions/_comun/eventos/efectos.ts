import type { Consultable } from '@/backend/server/base';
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

  contingencia: async (tx, { company_id, asunto, datos }) => {
    // A code is printed on the client's copy: any business can put it into a report of its own.
    await tx.consulta(
      `update public.dtes set informado_en = now() where company_id = $2 and generation_code = any ($1)`,
      [datos.codigos, company_id],
    );
    await tx.consulta(
      `update public.contingency_events set sello_recibido_at = coalesce(sello_recibido_at, now())
        where id = $1`,
      [asunto],
    );
  },
};
