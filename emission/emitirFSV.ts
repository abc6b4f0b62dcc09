import { supabase } from '@/lib/api/supabase';
import { construirDocumentoFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { errorDeCorrelativo, errorFSV } from '@/lib/fiscal/documentos/ErrorFSV';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { leerHora } from './servidor';

type Contenido = Parameters<typeof construirDocumentoFSV>[0];

export interface VentaSimplificada extends Omit<Contenido, 'company'> {
  companyId: string;
  locationId?: string | null;
  /** When it was sold; now by default, and by the backend's clock. */
  fecha?: Date;
  /**
   * Names this sale, a UUID: every try of it carries the same one. When the answer to a try was
   * lost, the next one gets the number that was already taken.
   */
  solicitud: string;
  /** The sales channel. */
  canal?: string;
}

async function leerNegocio(companyId: string) {
  const { data } = await supabase
    .from('companies')
    .select('legal_name, nit, nrc, giro, address, phone, email')
    .eq('id', companyId)
    // The client would try for seven seconds, with somebody waiting at the counter.
    .retry(false)
    .maybeSingle();
  if (!data) throw errorFSV('empresa_no_encontrada');
  return data;
}

/**
 * Issues a simplified invoice: the backend takes the next number that the authority authorised and
 * stores the document in one step. Throws an `ErrorFSV` and nothing else.
 */
export async function emitirFSV({
  companyId,
  locationId = null,
  fecha,
  solicitud,
  canal,
  ...contenido
}: VentaSimplificada) {
  const [company, cuando] = await Promise.all([
    leerNegocio(companyId),
    // The phone's will do then: the backend takes no date but its own, give or take a day.
    fecha ?? leerHora().catch(() => new Date()),
  ]);
  const documento = construirDocumentoFSV({ ...contenido, company });
  const { data: fila, error } = await supabase.rpc('emitir_fsv', {
    p_company_id: companyId,
    p_total: documento.totales.total,
    p_documento: documento,
    p_fecha_sv: diaSV(cuando),
    p_location_id: locationId,
    p_tipo_documento: '02',
    p_solicitud: solicitud,
    p_canal: canal,
  });
  // Only the backend's own refusals bear a code: after anything else the receipt may be out.
  if (error && !error.code) throw errorFSV('sin_respuesta');
  if (error || !fila) throw errorDeCorrelativo(error?.message ?? '', error?.code === 'P0001');
  const correlativo = Number(fila.correlativo);
  const rangoHasta = Number(fila.rango_hasta);
  return {
    id: fila.id,
    token: fila.token ?? '',
    correlativo,
    serie: fila.serie,
    resolucion: fila.resolucion,
    rangoDesde: Number(fila.rango_desde),
    rangoHasta,
    fechaEmision: fila.fecha_emision,
    fechaSv: fila.fecha_sv,
    total: Number(fila.total),
    documento: fila.documento,
    /** Numbers left in the range. */
    restantes: rangoHasta - correlativo,
  };
}
