import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { useAvisoAlCerrar } from '@/lib/hooks/useAvisoAlCerrar';
import { CAMBIOS_SIN_GUARDAR, preguntarSiDescarta } from './preguntarSiDescarta';

/**
 * Asks before a screen with unsaved input closes, whichever way: its own button, the phone's back
 * button or the browser's.
 */
export function usePreguntarAlSalir(pendiente: boolean, pregunta = CAMBIOS_SIN_GUARDAR): void {
  const navegacion = useNavigation();
  usePreventRemove(pendiente, ({ data: { action } }) => {
    const salir = () => navegacion.dispatch(action);
    // The app itself begins anew, as when the session was closed from elsewhere.
    if (action.type === 'RESET' && !action.target) return salir();
    preguntarSiDescarta(salir, pregunta);
  });
  useAvisoAlCerrar(pendiente);
}
