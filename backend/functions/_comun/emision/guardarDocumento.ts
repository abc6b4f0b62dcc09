import { columnasDeLaSolicitud, columnasDelDocumento } from '@/emission/builders/fila';
import { generateNumeroControl, segmentoDe } from '@/emission/builders/numeroControl';
import { conIdentificacion } from '@/emission/builders/prepararDocumento';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import { entorno } from '../entorno';
import { firmarFila } from '../firma/firmarFila';
import type { Contingencia, VentaLista } from './prepararVenta';

const marcasDe = (contingencia: Contingencia | null, desde: Date) => ({
  is_contingency: !!contingencia,
  contingency_event_id: contingencia?.id ?? null,
  tipo_contingencia: contingencia?.tipo_contingencia ?? null,
  transitorio_desde: contingencia && desde,
});

/**
 * Numbers a document and stores it in one transaction, so that no number is spent without its row.
 * It takes the place of a draft that was saved without a number, and of nothing else.
 */
export const guardarDocumento = (
  id: string,
  { solicitud, emisor, documento, contingencia }: VentaLista,
  creadoPor: string,
  ahora = new Date(),
): Promise<DocumentoDte> =>
  entorno().transaccion(async (tx) => {
    const segmento = segmentoDe(emisor);
    // Named as a phone names it: a number that one took before it died is not left as a gap.
    const [tomado] = await tx.consulta<{ numero: string }>(
      'select privado.numerar_dte($1, $2, $3) as numero',
      [solicitud.companyId, segmento, `${id} `],
    );
    const numeroControl = generateNumeroControl(solicitud.documentType, segmento, tomado!.numero);
    const numerado = conIdentificacion(documento, { numeroControl });
    const valores = {
      id,
      company_id: solicitud.companyId,
      location_id: solicitud.locationId,
      created_by_user_id: creadoPor,
      created_at: ahora,
      ...columnasDeLaSolicitud(solicitud),
      ...columnasDelDocumento(numerado),
      ...marcasDe(contingencia, ahora),
    };
    const columnas = Object.keys(valores);
    const guardadas = await tx.consulta(
      `insert into public.dtes as d (${columnas})
       select ${columnas} from json_populate_record(null::public.dtes, $1)
       on conflict (id) do update set (${columnas}) = (${columnas.map((una) => `excluded.${una}`)})
         where d.company_id = excluded.company_id and d.control_number is null returning id`,
      [valores],
    );
    if (guardadas.length === 0) throw new Error(`The document ${id} was stored by somebody else`);
    return numerado;
  });

/**
 * Signs a stored draft and keeps the signature; one of a contingency counts as handed over from then
 * on. Answers why it could not be signed, or null.
 */
export async function firmarYGuardar(dteId: string, companyId: string): Promise<string | null> {
  const firma = await firmarFila({ dteId, companyId });
  if ('error' in firma) return firma.error;
  await entorno().consulta(
    `update public.dtes set signature = $2,
            status = case when is_contingency then 'transitorio' else status end
      where id = $1 and status = 'draft'`,
    [dteId, firma.signature],
  );
  return null;
}
