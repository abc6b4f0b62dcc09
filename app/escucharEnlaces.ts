import { Linking } from 'react-native';
import { destinos } from './destinos';

const abrirEnlace = (direccion: string | null) => {
  if (/^(quintavela:\/\/|https?:\/\/[^/]+\/)home\/?([?#]|$)/.test(direccion ?? ''))
    destinos.abrir('Home');
};

/**
 * Opens what an incoming address names. The navigation container is given none: the app always
 * starts at "Splash". Answers the function that stops it.
 */
export function escucharEnlaces(): () => void {
  Linking.getInitialURL().then(abrirEnlace, () => undefined);
  const suscripcion = Linking.addEventListener('url', ({ url }) => abrirEnlace(url));
  return () => suscripcion?.remove?.();
}
