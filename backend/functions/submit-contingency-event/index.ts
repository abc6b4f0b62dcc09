import { setTimeout as esperar } from 'node:timers/promises';
import { SIN_TRANSMITIR } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { firmarFila } from '../_comun/firma/firmarFila';
import { FIRMA_VENCIDA } from '../_comun/firma/llaveActiva';
import { EN_HACIENDA } from '../_comun/hacienda/filaDeEnvio';
import { informarContingencia } from '../_comun/hacienda/informarContingencia';
import { EN_ELIMINACION, negocioDe } from '../_comun/hacienda/negocioDe';
import { transmitirContingencia } from '../_comun/hacienda/transmitirContingencia';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

/** Whoever pressed waits for so long at most; the clock goes on with the rest. */
const PLAZO_MS = 10_000;
const ESPERA_MS = 15_000;

/** Reasons that hold for every document of the business. */
const NADA_SE_FIRMA = [FIRMA_VENCIDA, EN_ELIMINACION];

/** Answers why the business can't sign, or null. What keeps one document from its signature holds up no other. */
async function firmarLosQueFaltan(companyId: string, eventoId: string): Promise<string | null> {
  const { consulta } = entorno();
  const sinFirma = await consulta<{ id: string }>(
    `select id from privado.de_la_contingencia($1)
      where company_id = $2 and signature is null and status <> all ($3)`,
    [eventoId, companyId, EN_HACIENDA],
  );
  for (const { id } of sinFirma) {
    const firma = await firmarFila({ dteId: id, companyId });
    if ('signature' in firma)
      // As handed over, the clock goes on with it.
      await consulta(
        `update public.dtes set signature = $2, status = case status when 'draft' then 'transitorio' else status end
          where id = $1 and signature is null`,
        [id, firma.signature],
      );
    else if (NADA_SE_FIRMA.includes(firma.error)) return firma.error;
  }
  return null;
}

/** A phone's background pass may be sending some of them right now: those are no failures. */
async function esperarALosDemas(eventoId: string) {
  for (const fin = Date.now() + ESPERA_MS; Date.now() < fin; await esperar(200)) {
    const [enCamino] = await entorno().consulta(
      `select 1 from public.dtes where contingency_event_id = $1 and status <> all ($2)
          and enviando_desde > now() - interval '60 seconds' limit 1`,
      [eventoId, EN_HACIENDA],
    );
    if (!enCamino) return;
  }
}

/** Ends a contingency: reports its documents to the authority, then sends each of them. */
export default async function submitContingencyEvent(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { consulta } = entorno();
  const eventoId = uuidDe((await cuerpoDe(request)).eventId);
  const [evento] = await consulta<{ company_id: string; environment: string | null }>(
    'select company_id, environment from public.contingency_events where id = $1',
    [eventoId],
  );
  const empresa = evento && (await empresaDe(quien, evento.company_id));
  if (!eventoId || !empresa) return rehusar(SIN_ACCESO, { motivo: 'rechazado' });

  const contar = async () =>
    (
      await consulta<{ total: number; successful: number; porTransmitir: number }>(
        `select count(*)::int as total, (count(*) filter (where status = any ($2)))::int as successful,
                (count(*) filter (where status = 'transitorio'))::int as "porTransmitir"
           from privado.de_la_contingencia($1)`,
        [eventoId, EN_HACIENDA],
      )
    )[0]!;
  const negocio = await negocioDe(empresa.id);
  const esDeAhora = evento.environment === negocio.ambiente;
  // Those whose sale has another document are set aside by this: there may be none left.
  const sinFirmar = esDeAhora ? await firmarLosQueFaltan(empresa.id, eventoId) : null;
  if ((await contar()).total === 0)
    return rehusar('No se generaron documentos durante esta contingencia.', {
      motivo: 'sin_documentos',
    });
  if (!esDeAhora) return rehusar('Esta contingencia es de otro ambiente.', { motivo: 'rechazado' });
  const informe = sinFirmar
    ? ({ ok: false, motivo: 'rechazado', error: sinFirmar } as const)
    : await informarContingencia(negocio, eventoId);
  if (!informe.ok) {
    await consulta(
      `update public.contingency_events set status = 'error' where id = $1 and end_time is null`,
      [eventoId],
    );
    const motivo = informe.motivo === 'mh_indisponible' ? informe.motivo : 'rechazado';
    return rehusar(informe.error, { motivo });
  }

  // Closed before the documents leave, so that the next sale goes out the ordinary way.
  await consulta(
    `update public.contingency_events set end_time = coalesce(end_time, now()), status = 'partial'
      where id = $1`,
    [eventoId],
  );
  await transmitirContingencia(
    { id: eventoId, company_id: empresa.id, environment: negocio.ambiente! },
    [...SIN_TRANSMITIR, 'rejected'],
    PLAZO_MS,
  );

  await esperarALosDemas(eventoId);
  const { total, successful, porTransmitir } = await contar();
  if (successful === total)
    await consulta(`update public.contingency_events set status = 'processed' where id = $1`, [
      eventoId,
    ]);
  return json({
    success: true,
    dteResults: { total, successful, failed: total - successful },
    // They leave by themselves.
    porTransmitir: porTransmitir || undefined,
  });
}
