import { plazoDelDocumento } from '@/lib/fiscal/plazos';

/** Whether it is too late to invalidate a document, or to register a return on it. */
export const plazoVencido = (...documento: Parameters<typeof plazoDelDocumento>): boolean =>
  !!plazoDelDocumento(...documento)?.vencido;
