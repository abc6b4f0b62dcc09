import type { DocumentoRelacionado } from './solicitud';

/** The wizard's entries say more about a document than the schemas admit. */
export const buildDocumentoRelacionado = (
  documentos: DocumentoRelacionado[] | null | undefined,
): DocumentoRelacionado[] =>
  (documentos ?? []).map(({ tipoDocumento, tipoGeneracion, numeroDocumento, fechaEmision }) => ({
    tipoDocumento,
    tipoGeneracion,
    numeroDocumento,
    fechaEmision,
  }));
