import { useEffect, useRef, useState } from 'react';
import { avisarPaginaVieja } from '../actualizacion/avisarPaginaVieja';
import { mensajeDe } from '../api/respuestas';
import { showAlert } from '../device/showAlert';

interface Opciones<R> {
  /** Called with the answer, unless the screen has closed meanwhile. */
  alTerminar?: (resultado: R) => void;
  /** Replaces the alert that tells a failure. */
  alFallar?: (mensaje: string, error: unknown) => void;
  /** What the person reads when the failure brings no words of its own. */
  siFalla?: string;
}

/**
 * An action that a press starts and the backend answers. A second press while it runs is ignored,
 * a failure is told, and nothing reaches a screen that has closed.
 *
 *     const guardar = useAccion((datos: Datos) => guardarCliente(datos), { alTerminar: volver });
 *     <Boton ocupado={guardar.ocupado} onPress={() => guardar.hacer(datos)} />
 */
export function useAccion<A extends unknown[], R>(
  accion: (...argumentos: A) => Promise<R>,
  opciones: Opciones<R> = {},
) {
  const [ocupado, setOcupado] = useState(false);
  const ultimo = useRef({ accion, opciones });
  ultimo.current = { accion, opciones };
  const enCurso = useRef(false);
  const viva = useRef(true);
  useEffect(() => {
    viva.current = true;
    return () => {
      viva.current = false;
    };
  }, []);

  const hacer = useRef(async (...argumentos: A): Promise<void> => {
    // The flag is set before the first wait: a state change would come too late for a double tap.
    if (enCurso.current) return;
    enCurso.current = true;
    setOcupado(true);
    let decir: (() => void) | undefined;
    try {
      const resultado = await ultimo.current.accion(...argumentos);
      decir = () => ultimo.current.opciones.alTerminar?.(resultado);
    } catch (error) {
      const { alFallar, siFalla = 'No se pudo completar. Inténtalo de nuevo.' } =
        ultimo.current.opciones;
      const mensaje = mensajeDe(error, siFalla);
      decir = () => {
        if (avisarPaginaVieja(error)) return;
        if (alFallar) alFallar(mensaje, error);
        else showAlert('No se pudo', mensaje);
      };
    }
    enCurso.current = false;
    if (!viva.current) return;
    setOcupado(false);
    decir();
  }).current;

  return { ocupado, hacer };
}
