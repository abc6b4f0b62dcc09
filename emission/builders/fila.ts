import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte, type TipoDte } from '@/lib/fiscal/tiposDte';

/** What a document comes to, wherever its type states it. */
export const totalDelDocumento = (documento: DocumentoDte | null): number =>
  (documento && fichaDte(documento.identificacion.tipoDte)?.montos(documento).total) ?? 0;

/** What a stored row repeats of its document, so that lists and reports needn't open it. */
export function columnasDelDocumento(documento: DocumentoDte) {
  const { identificacion, ventaTercero } = documento;
  return {
    dte_json: documento,
    document_type: identificacion.tipoDte as TipoDte,
    environment: identificacion.ambiente as Ambiente,
    generation_code: identificacion.codigoGeneracion,
    control_number: identificacion.numeroControl,
    emission_date: identificacion.fecEmi,
    emission_time: identificacion.horEmi,
    venta_tercero_nit: ventaTercero?.nit ?? null,
    venta_tercero_nombre: ventaTercero?.nombre ?? null,
    ...fichaDte(identificacion.tipoDte)?.montos(documento),
  };
}

/** What the document lists, as it was asked for. */
const lineasDe = ({ documentType, items, retentionItems, lcItems }: DTERequest) => {
  switch (fichaDte(documentType)?.detalle) {
    case 'retenciones':
      return retentionItems ?? [];
    case 'liquidados':
      return lcItems ?? [];
    default:
      return items;
  }
};

/** What it repeats of the request, which is stored whole: resending and correcting start there. */
export const columnasDeLaSolicitud = (solicitud: DTERequest) => ({
  solicitud,
  items: lineasDe(solicitud),
  client_name: solicitud.clientName ?? '',
  client_nit: solicitud.clientNit || null,
  client_dui: solicitud.clientDui || null,
  client_nrc: solicitud.clientNrc || null,
  client_phone: solicitud.clientPhone || null,
  client_email: solicitud.clientEmail || null,
  client_direccion: solicitud.clientDireccion || null,
  client_cod_actividad: solicitud.clientCodActividad || null,
  client_desc_actividad: solicitud.clientDescActividad || null,
});
