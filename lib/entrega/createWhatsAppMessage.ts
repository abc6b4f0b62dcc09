import { nombreDeAlguien } from '@/lib/utils/texto/nombreDeAlguien';
import { enlaceDelRecibo } from './enlaceDelRecibo';

export interface MensajeDeEntrega {
  /** The company's legal name. */
  negocio?: string | null;
  cliente?: string | null;
  token?: string | null;
  /** The files' own links, for a document without a receipt page. */
  pdfUrl?: string | null;
  jsonUrl?: string | null;
}

/** What the client reads with a document; the asterisks are the messaging app's bold type. */
export function createWhatsAppMessage({
  negocio,
  cliente,
  token,
  pdfUrl,
  jsonUrl,
}: MensajeDeEntrega): string {
  const nombre = nombreDeAlguien(cliente);
  const recibo = enlaceDelRecibo(token);
  const enlaces = recibo
    ? [`Verlo y descargarlo:\n${recibo}`]
    : pdfUrl
      ? [`📄 PDF:\n${pdfUrl}`, ...(jsonUrl ? [`📋 JSON:\n${jsonUrl}`] : [])]
      : [];
  return [
    nombre ? `Hola ${nombre} 👋` : '¡Hola! 👋',
    `Tu comprobante electrónico de *${negocio || 'Nuestra empresa'}*`,
    ...enlaces,
    '¡Gracias por tu preferencia! 🙏',
  ].join('\n\n');
}
