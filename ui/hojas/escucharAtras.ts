/*
 * Passes hardware back presses to `atender`; the function returned ends the subscription.
 */
import { BackHandler } from 'react-native';

export function escucharAtras(atender: () => boolean): () => void {
  const escucha = BackHandler.addEventListener('hardwareBackPress', atender);
  return () => escucha.remove();
}
