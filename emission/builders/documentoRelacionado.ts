import type { DocumentoRelacionado } from '@/lib/fiscal/documentos/solicitud';

/**
 * The document that the lines are about: the first. Whatever else was picked stays unnamed, since one that
 * is named can't be invalidated any more. The wizard's entries say more than the schemas admit.
 */
export const buildDocumentoRelacionado = (
  documentos: readonly DocumentoRelacionado[] | null | undefined,
): DocumentoRelacionado[] =>
  (documentos ?? [])
    .slice(0, 1)
    .map(({ tipoDocumento, tipoGeneracion, numeroDocumento, fechaEmision }) => ({
      tipoDocumento,
      tipoGeneracion,
      numeroDocumento,
      fechaEmision,
    }));
