import { tiposDte } from '@/lib/fiscal/tiposDte';
import type { Borrador } from '@/stores/factura/borrador';
import { difiereDeLoPagado } from '@/stores/factura/loPagado';
import { type DraftIssue, validateDraft } from '@/validation/validateDraft';

/** What keeps a sale from being sent. The other types are examined when they are sent. */
export function loQueFalta(borrador: Borrador, emisorNit?: string | null): DraftIssue[] {
  if (!tiposDte[borrador.document_type].cobra) return [];
  const faltan = validateDraft(borrador, { emisorNit });
  const message = difiereDeLoPagado(borrador);
  return message ? [...faltan, { field: 'total', step: 'items', message }] : faltan;
}
