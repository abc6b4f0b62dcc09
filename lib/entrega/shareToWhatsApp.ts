import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { enlaceDeWhatsApp } from '@/lib/device/abrirFuera';
import { createWhatsAppMessage, type MensajeDeEntrega } from './createWhatsAppMessage';
import { type Resultado, resultadoDe } from './resultado';

/** Opens a chat with the document's message; without a number the person picks the contact there. */
export const shareToWhatsApp = (
  telefono: string | null | undefined,
  mensaje: MensajeDeEntrega,
): Promise<Resultado> =>
  resultadoDe('Error al compartir por WhatsApp', async () => {
    await abrirEnlace(enlaceDeWhatsApp(telefono ?? '', createWhatsAppMessage(mensaje)));
    return {};
  });
