import { useCallback, useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** Brings a part of the step that lies further down to its top, and the step back to its beginning. */
export function useALaVista() {
  const cuerpo = useRef<ScrollView>(null);
  const arriba = useRef(0);
  return {
    cuerpo,
    /** Of the part, which stands directly in the step. */
    colocar: useCallback(({ nativeEvent }: LayoutChangeEvent) => {
      arriba.current = nativeEvent.layout.y;
    }, []),
    // Once all is laid out: what has just opened may have moved it.
    mostrar: useCallback(() => {
      requestAnimationFrame(() => cuerpo.current?.scrollTo({ y: arriba.current }));
    }, []),
    subir: useCallback(() => cuerpo.current?.scrollTo({ y: 0 }), []),
  };
}
