import { validateDTERequest } from '@/emission/builders/validateDTERequest';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import type { Borrador } from '@/stores/factura/borrador';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { type DraftIssue, validateDraft } from '@/validation/validateDraft';

/** What keeps a sale from being sent. The other types are examined when they are sent. */
export function loQueFalta(borrador: Borrador, emisorNit?: string | null): DraftIssue[] {
  if (!tiposDte[borrador.document_type].cobra) return [];
  const faltan = validateDraft(borrador, { emisorNit });
  if (faltan.length > 0) return faltan;
  // Emission is stricter about who a sale just below the legal limit is for.
  const revision = validateDTERequest(solicitudDelBorrador(borrador));
  return revision.valid ? [] : [{ field: 'client_name', step: 'cliente', message: revision.error }];
}
