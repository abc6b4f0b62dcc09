import { useEffect, useState } from 'react';
import { Keyboard, Platform, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SIN_TECLADO, type Teclado } from './tecladoEnLaWeb';

/** What the keyboard covers, while the component is shown. */
export function useTeclado(): Teclado {
  const [alto, setAlto] = useState(0);
  const { bottom } = useSafeAreaInsets();
  useEffect(() => {
    const escuchas = [
      Keyboard.addListener('keyboardDidShow', (aviso) =>
        setAlto(aviso.endCoordinates?.height ?? 0),
      ),
      Keyboard.addListener('keyboardDidHide', () => setAlto(0)),
    ];
    return () => {
      for (const escucha of escuchas) escucha.remove();
    };
  }, []);
  if (alto === 0) return SIN_TECLADO;
  // Android leaves its navigation bar out of the height, and the app draws under that bar.
  return { abajo: Math.round(alto + (Platform.OS === 'android' ? bottom : 0)), arriba: 0 };
}

export const useAltoDelTeclado = () => useTeclado().abajo;

/** The window's height above the keyboard. */
export const useAltoLibre = () => useWindowDimensions().height - useTeclado().abajo;

/** Phones keep the field in sight themselves when the room above the keyboard shrinks. */
export const useCampoALaVista = (_teclado: Teclado) => {};
