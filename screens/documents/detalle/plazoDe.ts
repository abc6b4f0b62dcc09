import { registro, texto } from '@/lib/fiscal/documentos/lectura';
import { plazoDelDocumento, tieneDosAnios } from '@/lib/fiscal/plazos';
import type { Documento } from './servidor';

/** The term to invalidate a document or return part of it, counted from its seal as the backend does. */
export function plazoDe(
  { document_type, mh_responded_at, created_at, dte_json }: Documento,
  ahora: Date,
) {
  const actividad = texto(registro(dte_json?.emisor).codActividad);
  const plazo = plazoDelDocumento(document_type, mh_responded_at ?? created_at, actividad, ahora);
  return plazo && { ...plazo, dosAnios: tieneDosAnios(actividad) };
}
