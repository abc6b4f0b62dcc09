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

const SIN_NOMBRE = /^(consumidor final|cliente|sin nombre|n\/?a|)$/i;

/** What the client reads with a document; the asterisks are the messaging app's bold type. */
export function createWhatsAppMessage({
  negocio,
  cliente,
  token,
  pdfUrl,
  jsonUrl,
}: MensajeDeEntrega): string {
  const nombre = (cliente ?? '').trim();
  const recibo = enlaceDelRecibo(token);
  const enlaces = recibo
    ? [`Verlo y descargarlo:\n${recibo}`]
    : pdfUrl
      ? [`📄 PDF:\n${pdfUrl}`, ...(jsonUrl ? [`📋 JSON:\n${jsonUrl}`] : [])]
      : [];
  return [
    SIN_NOMBRE.test(nombre) ? '¡Hola! 👋' : `Hola ${nombre} 👋`,
    `Tu comprobante electrónico de *${negocio || 'Nuestra empresa'}*`,
    ...enlaces,
    '¡Gracias por tu preferencia! 🙏',
  ].join('\n\n');
}
