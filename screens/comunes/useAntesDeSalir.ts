import { useNavigation, usePreventRemove } from '@react-navigation/native';

/**
 * Holds a screen that is about to close, whichever way: its own button, the phone's back button or the
 * browser's. `alIntentar` gets what closes it after all.
 */
export function useAntesDeSalir(pendiente: boolean, alIntentar: (salir: () => void) => void): void {
  const navegacion = useNavigation();
  usePreventRemove(pendiente, ({ data: { action } }) => {
    const salir = () => navegacion.dispatch(action);
    // The app itself begins anew, as when the session was closed from elsewhere.
    if (action.type === 'RESET' && !action.target) return salir();
    alIntentar(salir);
  });
}
