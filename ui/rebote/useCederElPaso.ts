import { useLayoutEffect, useRef } from 'react';
import { cederElPaso, ultimoToque } from './cederElPaso';

/** Guards the place of the last touch whenever `clave` changes, and when what has it comes or goes. */
export function useCederElPaso(clave?: unknown) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change gives way to something else.
  useLayoutEffect(() => {
    cederElPaso();
    return cederElPaso;
  }, [clave]);
}

/**
 * For a control that may vanish, or say something else, by its own press: guards its place then.
 * Call the answer on each press.
 */
export function useCederAlPulsar(dice: string | null | undefined) {
  const pulsado = useRef<unknown>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: with other words it is another control.
  useLayoutEffect(() => {
    return () => {
      if (pulsado.current === ultimoToque()) cederElPaso();
    };
  }, [dice]);
  return () => {
    pulsado.current = ultimoToque();
  };
}
