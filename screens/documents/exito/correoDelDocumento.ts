import type { DocumentoEmitido } from '../servidor';

/** What became of the mail with a document. */
export type CorreoDelDocumento =
  { estado: 'sinDestino' } | { estado: 'enviando' | 'enviado' | 'fallo'; a: string };

/** The row knows best: a mail that has left shows as sent, whoever sent it. */
export function correoDelDocumento(
  documento: DocumentoEmitido | null,
  destino: string | null,
  fallo: boolean,
): CorreoDelDocumento {
  if (documento?.email_sent_at)
    return {
      estado: 'enviado',
      a: documento.email_sent_to || destino || documento.client_email || '',
    };
  if (!destino) return { estado: 'sinDestino' };
  return { estado: fallo ? 'fallo' : 'enviando', a: destino };
}
