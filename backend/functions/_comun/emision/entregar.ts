import { enContingencia } from '@/emission/builders/prepararDocumento';
import { CONTINGENCIA } from '@/lib/fiscal/catalogos/contingencia';
import { rechazoEnBreve } from '@/lib/fiscal/documentos/analyzeObservaciones';
import { entorno } from '../entorno';
import { type FilaDeEnvio, leerFila } from '../hacienda/filaDeEnvio';
import { transmitir } from '../hacienda/transmitir';
import { fecharDeNuevo } from './fecharDeNuevo';
import { firmarYGuardar } from './guardarDocumento';
import type { Contingencia } from './prepararVenta';

/** `reparo`: a person has to look at it. "luego": somebody else is sending it right now. */
export type Entrega = 'salio' | 'luego' | { reparo: string };

export async function contingenciaAbierta(companyId: string): Promise<Contingencia | null> {
  const [abierta] = await entorno().consulta<Contingencia>(
    `select id, tipo_contingencia, motivo_contingencia from public.contingency_events
      where company_id = $1 and end_time is null`,
    [companyId],
  );
  return abierta ?? null;
}

/** Stamps a draft that the authority could not take, under the open contingency or a new one. */
async function pasarAContingencia({ id, company_id, documento }: FilaDeEnvio): Promise<boolean> {
  const { consulta } = entorno();
  await consulta(
    `insert into public.contingency_events (company_id, tipo_contingencia) values ($1, $2)
     on conflict do nothing`,
    [company_id, CONTINGENCIA.hacienda],
  );
  const evento = await contingenciaAbierta(company_id);
  if (!evento) return false;
  const marcadas = await consulta(
    `update public.dtes set dte_json = $2, signature = null, is_contingency = true,
            contingency_event_id = $3, tipo_contingencia = $4, transitorio_desde = now()
      where id = $1 and status = 'draft' and enviando_desde is null and dte_json::text = $5
      returning id`,
    [
      id,
      enContingencia(JSON.parse(documento!), evento),
      evento.id,
      evento.tipo_contingencia,
      documento,
    ],
  );
  return marcadas.length > 0;
}

/** Takes the numbered draft of a sale to its end: sealed, or signed and out while the authority is away. */
export async function entregar(dteId: string, companyId: string): Promise<Entrega> {
  const reparo =
    (await fecharDeNuevo(dteId, companyId)) ?? (await firmarYGuardar(dteId, companyId));
  const fila = (await leerFila(dteId, companyId))!;
  if (fila.status === 'transitorio' || fila.status === 'accepted') return 'salio';
  if (reparo) return { reparo };
  const envio = await transmitir({ dteId, companyId, ambiente: fila.environment });
  if (envio.success) return 'salio';
  if (envio.causa === 'mh_indisponible')
    return (await pasarAContingencia(fila)) ? entregar(dteId, companyId) : 'luego';
  if (envio.mhResponse) return { reparo: rechazoEnBreve(envio.mhResponse, fila.document_type) };
  return envio.causa ? { reparo: envio.error } : 'luego';
}
