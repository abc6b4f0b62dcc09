import { useCallback, useRef } from 'react';

/** A function that stays the same one between drawings and does what the newest would: for memoised lists. */
export function useEstable<A extends unknown[], R>(funcion: (...argumentos: A) => R) {
  const ultima = useRef(funcion);
  ultima.current = funcion;
  return useCallback((...argumentos: A): R => ultima.current(...argumentos), []);
}
