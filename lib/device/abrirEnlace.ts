import { Linking } from 'react-native';

/** Hands an address to the app that it belongs to; throws when nothing opened. */
export async function abrirEnlace(direccion: string): Promise<void> {
  await Linking.openURL(direccion);
}
