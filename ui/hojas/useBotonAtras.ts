import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useRef } from 'react';
import { escucharAtras } from './escucharAtras';
import { crearPilaDeAtras } from './pilaDeAtras';

const apuntar = crearPilaDeAtras(escucharAtras);

/**
 * Takes the back button while `activo` and while its screen is in front; the screen does not go
 * back. It registers once an opening and calls the newest `alVolver`. In browsers it is the Escape
 * key, so a question about leaving the app passes `nativo` as `activo`.
 */
export function useBotonAtras(activo: boolean, alVolver: () => void): void {
  const navegacion = useContext(NavigationContext);
  const ultimo = useRef(alVolver);
  useEffect(() => {
    ultimo.current = alVolver;
  });
  useEffect(() => {
    if (!activo) return;
    return apuntar({
      enFrente: () => navegacion?.isFocused() ?? true,
      alVolver: () => ultimo.current(),
    });
  }, [activo, navegacion]);
}
