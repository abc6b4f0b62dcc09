import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { mensajeDe } from '../api/respuestas';

interface Carga<T> {
  /** The keys that `datos` were loaded for: data of other keys is never shown. */
  claves: readonly unknown[];
  datos: T | null;
  cargando: boolean;
  error: string | null;
}

const mismas = (unas: readonly unknown[], otras: readonly unknown[]) =>
  unas.every((clave, i) => Object.is(clave, otras[i]));

/**
 * Loads what a screen shows each time it comes to the front, and again when one of `claves`
 * changes. The newest load wins; a failed one keeps what is already shown.
 *
 *     const { datos, cargando, error, recargar } = useCarga(() => leerCliente(id), [id]);
 */
export function useCarga<T>(cargar: () => Promise<T>, claves: readonly unknown[]) {
  const [carga, setCarga] = useState<Carga<T>>({
    claves,
    datos: null,
    cargando: true,
    error: null,
  });
  const ultimo = useRef({ cargar, claves });
  ultimo.current = { cargar, claves };
  const turno = useRef(0);

  const recargar = useCallback(async () => {
    const mio = ++turno.current;
    const { cargar, claves } = ultimo.current;
    setCarga((antes) => ({ ...antes, cargando: true }));
    try {
      const datos = await cargar();
      if (mio === turno.current) setCarga({ claves, datos, cargando: false, error: null });
    } catch (fallo) {
      if (mio !== turno.current) return;
      const error = mensajeDe(fallo, 'No se pudo cargar. Inténtalo de nuevo.');
      setCarga((antes) => ({
        claves,
        datos: mismas(antes.claves, claves) ? antes.datos : null,
        cargando: false,
        error,
      }));
    }
  }, []);

  useFocusEffect(
    useCallback(() => {
      recargar();
      // biome-ignore lint/correctness/useExhaustiveDependencies: the caller's keys decide.
    }, claves),
  );
  useEffect(
    () => () => {
      turno.current += 1;
    },
    [],
  );

  const vigente = mismas(carga.claves, claves);
  return {
    datos: vigente ? carga.datos : null,
    cargando: carga.cargando || !vigente,
    error: vigente ? carga.error : null,
    recargar,
  };
}
