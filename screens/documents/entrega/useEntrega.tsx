import { useRef, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { enlaceDelRecibo } from '@/lib/entrega/enlaceDelRecibo';
import { getOrGeneratePDF } from '@/lib/entrega/getOrGeneratePDF';
import { sendInvoiceEmail } from '@/lib/entrega/sendInvoiceEmail';
import { sharePDF } from '@/lib/entrega/sharePDF';
import { shareToWhatsApp } from '@/lib/entrega/shareToWhatsApp';
import { useAccion } from '@/lib/hooks/useAccion';
import { EmailModal } from './EmailModal';
import { telefonoDelReceptor } from './numeroEscrito';
import { WhatsAppModal } from './WhatsAppModal';

/** What a delivery needs of a document's row. */
export interface DocumentoEntregable {
  id: string;
  document_type: string;
  status: string;
  control_number: string | null;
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

const PDF_DEL_BORRADOR = {
  whatsapp: 'El PDF se está generando. Intenta de nuevo en unos segundos.',
  correo: 'El PDF se está generando. Los borradores también se pueden enviar por correo.',
};

/**
 * Hands a document to its client by WhatsApp, mail or as a file: its PDF first, then the sending, then the word
 * to the person. Whoever uses it draws `hojas` last in its `Pantalla`.
 */
export function useEntrega({ documento, negocio, alEnviarCorreo, alIntentarCorreo }: Opciones) {
  const [hoja, setHoja] = useState<'whatsapp' | 'correo' | null>(null);
  const cerrar = () => setHoja(null);
  const alFallar = (mensaje: string) => showAlert('Error', mensaje);

  // Good for the row as it was read: one read again may say something else.
  const ultimoPdf = useRef<{ de: DocumentoEntregable; enlace: string }>(null);
  const enlaceDelPdf = async (para?: keyof typeof PDF_DEL_BORRADOR): Promise<string> => {
    if (!documento) throw new Error('No se encontró la factura.');
    const guardado =
      ultimoPdf.current?.de === documento ? ultimoPdf.current.enlace : documento.pdf_url;
    const pdf = await getOrGeneratePDF(documento.id, guardado);
    if (!pdf.success)
      throw new Error(para && documento.status === 'draft' ? PDF_DEL_BORRADOR[para] : pdf.error);
    ultimoPdf.current = { de: documento, enlace: pdf.pdfUrl };
    return pdf.pdfUrl;
  };

  const pdf = useAccion(
    async () => {
      const envio = await sharePDF(
        await enlaceDelPdf(),
        documento?.control_number || documento?.id || '',
      );
      if (!envio.success) showAlert('Error', envio.error);
    },
    {
      alFallar: (mensaje) => showAlert('No se pudo generar el PDF', mensaje),
      siFalla: 'Intenta de nuevo. Si el problema persiste, envía primero la factura a Hacienda.',
    },
  );

  const whatsapp = useAccion(
    async (numero: string) => {
      const envio = await shareToWhatsApp(numero, {
        negocio,
        cliente: documento?.client_name,
        token: documento?.token,
        // The receipt page has the PDF ready for whoever opens it.
        pdfUrl:
          documento && !enlaceDelRecibo(documento.token) ? await enlaceDelPdf('whatsapp') : null,
        jsonUrl: documento?.json_url,
      });
      if (!envio.success) throw new Error(envio.error);
    },
    { alTerminar: cerrar, alFallar },
  );

  const correo = useAccion(
    async (direccion: string, nombre?: string) => {
      if (!documento) throw new Error('No se encontró la factura.');
      await enlaceDelPdf('correo');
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
    compartirPdf: pdf.hacer,
    ocupada: { pdf: pdf.ocupado, whatsapp: whatsapp.ocupado, correo: correo.ocupado },
    hojas: (
      <>
        <WhatsAppModal
          visible={hoja === 'whatsapp'}
          onClose={cerrar}
          onSend={whatsapp.hacer}
          initialPhoneNumber={
            documento
              ? telefonoDelReceptor(documento.document_type, documento.client_phone ?? '')
              : ''
          }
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
