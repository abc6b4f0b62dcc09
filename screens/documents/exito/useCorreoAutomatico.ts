import { useEffect, useRef, useState } from 'react';
import { getOrGeneratePDF } from '@/lib/entrega/getOrGeneratePDF';
import { sendInvoiceEmail } from '@/lib/entrega/sendInvoiceEmail';
import type { DocumentoEmitido } from '../servidor';
import { correoDelDocumento } from './correoDelDocumento';

async function mandar(
  { id, pdf_url, client_name }: DocumentoEmitido,
  destino: string,
): Promise<boolean> {
  const pdf = await getOrGeneratePDF(id, pdf_url);
  if (!pdf.success) return false;
  const envio = await sendInvoiceEmail(id, destino, client_name || 'Consumidor Final');
  return envio.success;
}

/**
 * Mails the document to the address that came with it, once a visit and only when no mail has left
 * yet. `alIntentar` reads the row again: it tells whether the mail went, also when the answer was lost.
 */
export function useCorreoAutomatico(
  documento: DocumentoEmitido | null,
  destino: string | null,
  alIntentar: () => Promise<void>,
) {
  const [fallo, setFallo] = useState(false);
  const intentado = useRef(false);
  useEffect(() => {
    if (!documento || !destino || intentado.current) return;
    intentado.current = true;
    if (documento.email_sent_at) return;
    mandar(documento, destino).then(async (salio) => {
      await alIntentar();
      setFallo(!salio);
    });
  }, [documento, destino, alIntentar]);
  return correoDelDocumento(documento, destino, fallo);
}
