import { Share } from 'react-native';

/** Browsers may have none. */
export const hayHojaDeCompartir = (): boolean => true;

/** Offers a message to the apps of the phone. A sheet that fails or is closed is nobody's trouble. */
export async function mandarMensaje(message: string, url?: string): Promise<void> {
  await Share.share({ message, url }).catch(() => undefined);
}
