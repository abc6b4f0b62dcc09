import { tiposDte } from '@/lib/fiscal/tiposDte';
import type { Borrador } from '@/stores/factura/borrador';
import { type DraftIssue, validateDraft } from '@/validation/validateDraft';

/** What keeps a sale from being sent. The other types are examined when they are sent. */
export function loQueFalta(borrador: Borrador, emisorNit?: string | null): DraftIssue[] {
  if (!tiposDte[borrador.document_type].cobra) return [];
  return validateDraft(borrador, { emisorNit });
}
