import { showAlert } from '@/lib/device/showAlert';

export interface Pregunta {
  titulo: string;
  mensaje: string;
  quedarse: string;
  salir: string;
}

export const CAMBIOS_SIN_GUARDAR: Pregunta = {
  titulo: 'Descartar cambios',
  mensaje: '¿Salir sin guardar? Se perderán los cambios realizados.',
  quedarse: 'Seguir editando',
  salir: 'Descartar',
};

/** Asks before what was typed is lost. */
export function preguntarSiDescarta(alSalir: () => void, pregunta = CAMBIOS_SIN_GUARDAR): void {
  showAlert(pregunta.titulo, pregunta.mensaje, [
    { text: pregunta.quedarse, style: 'cancel' },
    { text: pregunta.salir, style: 'destructive', onPress: alSalir },
  ]);
}
