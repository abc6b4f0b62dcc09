import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { enlaceDelRecibo } from '@/lib/entrega/enlaceDelRecibo';
import { getOrGeneratePDF } from '@/lib/entrega/getOrGeneratePDF';
import { sendInvoiceEmail } from '@/lib/entrega/sendInvoiceEmail';
import { shareToWhatsApp } from '@/lib/entrega/shareToWhatsApp';
import { useAccion } from '@/lib/hooks/useAccion';
import { EmailModal } from './EmailModal';
import { WhatsAppModal } from './WhatsAppModal';

/** What a delivery needs of a document's row. */
export interface DocumentoEntregable {
  id: string;
  token: string | null;
  pdf_url: string | null;
  json_url: string | null;
  client_name: string | null;
  client_email: string | null;
  client_phone: string | null;
}

interface Opciones {
  documento: DocumentoEntregable | null;
  /** The company's legal name. */
  negocio?: string | null;
  /** Tells the person that the mail has left. */
  alEnviarCorreo: (direccion: string) => void;
  /** After every attempt to mail it: its row may say something new. */
  alIntentarCorreo?: () => void;
}

/** The receipt page has the PDF ready for whoever opens it; only a document without one waits for it. */
async function pdfParaElChat(documento: DocumentoEntregable | null): Promise<string | null> {
  if (!documento || enlaceDelRecibo(documento.token)) return null;
  const pdf = await getOrGeneratePDF(documento.id, documento.pdf_url);
  return pdf.success ? pdf.pdfUrl : null;
}

/**
 * Hands a document to its client by WhatsApp or mail: its PDF first, then the sending, then the word
 * to the person. Whoever uses it draws `hojas` last in its `Pantalla`.
 */
export function useEntrega({ documento, negocio, alEnviarCorreo, alIntentarCorreo }: Opciones) {
  const [hoja, setHoja] = useState<'whatsapp' | 'correo' | null>(null);
  const cerrar = () => setHoja(null);
  const alFallar = (mensaje: string) => showAlert('Error', mensaje);

  const whatsapp = useAccion(
    async (numero: string) => {
      const envio = await shareToWhatsApp(numero, {
        negocio,
        cliente: documento?.client_name,
        token: documento?.token,
        pdfUrl: await pdfParaElChat(documento),
        jsonUrl: documento?.json_url,
      });
      if (!envio.success) throw new Error(envio.error);
    },
    { alTerminar: cerrar, alFallar },
  );

  const correo = useAccion(
    async (direccion: string, nombre?: string) => {
      if (!documento) throw new Error('No se encontró la factura.');
      const pdf = await getOrGeneratePDF(documento.id, documento.pdf_url);
      if (!pdf.success) throw new Error(pdf.error);
      cerrar();
      const quien = nombre || documento.client_name || 'Cliente';
      const envio = await sendInvoiceEmail(documento.id, direccion, quien);
      alIntentarCorreo?.();
      if (!envio.success) throw new Error(envio.error);
      return direccion;
    },
    { alTerminar: alEnviarCorreo, alFallar },
  );

  return {
    abrir: setHoja,
    hojas: (
      <>
        <WhatsAppModal
          visible={hoja === 'whatsapp'}
          onClose={cerrar}
          onSend={whatsapp.hacer}
          initialPhoneNumber={documento?.client_phone ?? ''}
          loading={whatsapp.ocupado}
        />
        <EmailModal
          visible={hoja === 'correo'}
          onClose={cerrar}
          onSend={correo.hacer}
          initialEmail={documento?.client_email ?? ''}
          initialName={documento?.client_name ?? ''}
          loading={correo.ocupado}
        />
      </>
    ),
  };
}
