import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** What the system said last, so that only the first to ask begins without an answer. Browsers know at once. */
let ultimo =
  typeof matchMedia === 'function' && matchMedia('(prefers-reduced-motion: reduce)').matches;

/** True while the system asks for less motion. */
export function useMovimientoReducido(): boolean {
  const [reducido, setReducido] = useState(ultimo);
  useEffect(() => {
    let vivo = true;
    const recibir = (valor: boolean) => {
      ultimo = valor;
      if (vivo) setReducido(valor);
    };
    AccessibilityInfo.isReduceMotionEnabled()
      .then(recibir)
      .catch(() => {});
    const escucha = AccessibilityInfo.addEventListener('reduceMotionChanged', recibir);
    return () => {
      vivo = false;
      escucha?.remove();
    };
  }, []);
  return reducido;
}
