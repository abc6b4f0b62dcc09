import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';

/** Calls `hacer` each time the app comes back to the front while the screen is open. */
export function useAlVolverAlFrente(hacer: () => void): void {
  const ultimo = useRef(hacer);
  ultimo.current = hacer;
  useEffect(() => {
    let estado = AppState.currentState;
    const suscripcion = AppState.addEventListener('change', (nuevo) => {
      const vuelve = nuevo === 'active' && estado !== 'active';
      estado = nuevo;
      if (vuelve) ultimo.current();
    });
    return () => suscripcion.remove();
  }, []);
}
