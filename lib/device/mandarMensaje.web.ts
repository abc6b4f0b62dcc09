import { abrirEnlace } from './abrirEnlace';
import { enlaceDeWhatsApp } from './abrirFuera';

export const hayHojaDeCompartir = (): boolean => typeof navigator.share === 'function';

/** Without a share sheet the message waits in WhatsApp. It names its address itself, so none is added. */
export async function mandarMensaje(text: string, _url?: string): Promise<void> {
  const envio = hayHojaDeCompartir()
    ? navigator.share({ text })
    : abrirEnlace(enlaceDeWhatsApp('', text));
  await envio.catch(() => undefined);
}
