import { useState } from 'react';
import {
  type ItemEOE,
  LIBRO_CAMBIO,
  SIN_AUTORIZACION,
  SIN_RESPUESTA,
} from '@/lib/caja/declaracion';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';
import { enviarItems } from './servidor';

/** What a screen calls its event's endings. */
export interface TextosDelEnvio {
  aceptado: [titulo: string, mensaje: string];
  rechazado: [titulo: string, sinMotivo: string];
  siFalla: string;
}

export const SIN_MOTIVO = 'Error desconocido. Revisa los datos e intenta de nuevo.';

const SIN_VEREDICTO: Readonly<Record<string, string>> = {
  [SIN_AUTORIZACION]: 'Autorización pendiente',
  [SIN_RESPUESTA]: 'Hacienda no ha contestado',
  [LIBRO_CAMBIO]: 'No se declaró nada',
};

/**
 * Sends items to the authority and tells how that ended. `releer` runs once the person has read the
 * seal, or that the book is no longer the one on the screen.
 */
export function useDeclarar({ aceptado, rechazado, siFalla }: TextosDelEnvio, releer: () => void) {
  const [enDuda, setEnDuda] = useState(false);
  const { hacer, ocupado } = useAccion(
    (items: ItemEOE[]) => enviarItems(useProfileStore.getState().company?.id ?? '', items, siFalla),
    {
      alTerminar: ({ success, seal, codigoGeneracion, errorCode = '', error }) => {
        setEnDuda(errorCode === SIN_RESPUESTA);
        if (success)
          showAlert(aceptado[0], `${aceptado[1]}\nSello: ${seal ?? codigoGeneracion}`, [
            { text: 'OK', onPress: releer },
          ]);
        else
          showAlert(
            SIN_VEREDICTO[errorCode] ?? rechazado[0],
            error || rechazado[1],
            errorCode === LIBRO_CAMBIO ? [{ text: 'OK', onPress: releer }] : undefined,
          );
      },
      alFallar: (mensaje) => showAlert('Error', mensaje),
      siFalla,
    },
  );
  return {
    enviar: hacer,
    enviando: ocupado,
    /** The authority said nothing: the backend asks on, and books what it finds. */
    enDuda,
  };
}

/** Nothing of it can be taken back. */
export const confirmar = (
  titulo: string,
  mensaje: string,
  boton: string,
  alConfirmar: () => void,
) =>
  showAlert(titulo, mensaje, [
    { text: 'Cancelar', style: 'cancel' },
    { text: boton, onPress: alConfirmar },
  ]);
