/*
 * Works out the keyboard from the browser's visual viewport and keeps components up to date as it
 * resizes or scrolls. `medir` reads, `useMedida` subscribes, and the exported hooks choose what to
 * read.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { SIN_TECLADO, type Teclado, tecladoEnLaWeb } from './tecladoEnLaWeb';

/** The page's own height: the one that react-native reports shrinks with the keyboard. */
const altoDeVentana = () => document.documentElement.clientHeight;

function medir(): Teclado {
  const visible = window.visualViewport;
  if (!visible) return SIN_TECLADO;
  return tecladoEnLaWeb({
    escala: visible.scale,
    altoDeVentana: altoDeVentana(),
    altoVisible: visible.height,
    corridoArriba: visible.offsetTop,
  });
}

/**
 * `leer` and `iguales` must keep their identity between renders, as the module's own functions do;
 * inline ones would subscribe again after each render.
 */
function useMedida<T>(leer: () => T, iguales: (a: T, b: T) => boolean): T {
  const [medida, setMedida] = useState(leer);
  useEffect(() => {
    const visible = window.visualViewport;
    const seguir = () =>
      setMedida((antes) => {
        const ahora = leer();
        // An open keyboard is a new object at each reading. Giving back the old one when nothing
        // changed spares a render at each scroll event.
        return iguales(antes, ahora) ? antes : ahora;
      });
    visible?.addEventListener('resize', seguir);
    visible?.addEventListener('scroll', seguir);
    return () => {
      visible?.removeEventListener('resize', seguir);
      visible?.removeEventListener('scroll', seguir);
    };
  }, [leer, iguales]);
  return medida;
}

const mismoTeclado = (a: Teclado, b: Teclado) => a.abajo === b.abajo && a.arriba === b.arriba;
const altoLibre = () => altoDeVentana() - medir().abajo;

export const useTeclado = () => useMedida(medir, mismoTeclado);
export const useAltoDelTeclado = () => useTeclado().abajo;
export const useAltoLibre = () => useMedida(altoLibre, Object.is);

/** The browser showed the field before the buttons moved up over the keyboard and covered it. */
export function useCampoALaVista({ abajo }: Teclado) {
  // Runs once the new padding is in the page and before it is painted, so the field is centred in
  // the final layout.
  useLayoutEffect(() => {
    if (abajo > 0) document.activeElement?.scrollIntoView({ block: 'center' });
  }, [abajo]);
}
