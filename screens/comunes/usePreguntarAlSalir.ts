import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { useEffect } from 'react';
import { avisarAlCerrar } from '@/lib/device/avisarAlCerrar';
import { showAlert } from '@/lib/showAlert';

interface Pregunta {
  titulo: string;
  mensaje: string;
  quedarse: string;
  salir: string;
}

/**
 * Asks before a screen with unsaved input closes, whichever way: its own button, the phone's back
 * button or the browser's.
 */
export function usePreguntarAlSalir(pendiente: boolean, pregunta: Pregunta): void {
  const navegacion = useNavigation();
  usePreventRemove(pendiente, ({ data: { action } }) => {
    const salir = () => navegacion.dispatch(action);
    // The app itself begins anew, as when the session was closed from elsewhere. (A browser's
    // back button resets too, and names its target.)
    if (action.type === 'RESET' && !action.target) return salir();
    showAlert(pregunta.titulo, pregunta.mensaje, [
      { text: pregunta.quedarse, style: 'cancel' },
      { text: pregunta.salir, style: 'destructive', onPress: salir },
    ]);
  });
  useEffect(() => (pendiente ? avisarAlCerrar() : undefined), [pendiente]);
}
