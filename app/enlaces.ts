import type { LinkingOptions } from '@react-navigation/native';
import { Linking } from 'react-native';
import { destinos } from './destinos';
import type { Rutas } from './routes';

/**
 * The container keeps the browser's back button working and nothing else: the app always starts at
 * "Splash", and the address bar holds neither routes nor what their parameters say of people.
 */
export const enlaces: LinkingOptions<Rutas> = {
  prefixes: ['quintavela://'],
  config: { screens: { Home: 'home' } },
  getInitialURL: () => null,
  subscribe: () => undefined,
  getStateFromPath: () => undefined,
  getPathFromState: () => '/',
};

const abrirEnlace = (direccion: string | null) => {
  if (/^(quintavela:\/\/|https?:\/\/[^/]+\/)home\/?([?#]|$)/.test(direccion ?? ''))
    destinos.abrir('Home');
};

/** Opens what an incoming address names. Answers the function that stops it. */
export function escucharEnlaces(): () => void {
  Linking.getInitialURL().then(abrirEnlace, () => undefined);
  const suscripcion = Linking.addEventListener('url', ({ url }) => abrirEnlace(url));
  return () => suscripcion?.remove?.();
}
