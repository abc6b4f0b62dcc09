import { startTransition, useLayoutEffect, useState } from 'react';

/** What one turn may take, so that a touch is answered within the same frame or the next. */
const TURNO_MS = 6;

/**
 * The outcome of a long calculation that pauses often, done a little at a time between touches; a
 * short one is there with the first frame. The last outcome stands until a new one is ready; null
 * before the first, and while there is nothing to calculate.
 */
export function usePorPartes<T>(
  calcular: () => Generator<unknown, T> | null | undefined,
  claves: readonly unknown[],
): T | null {
  const [resultado, setResultado] = useState<T | null>(null);
  useLayoutEffect(() => {
    const partes = calcular();
    if (!partes) return setResultado(null);
    let reloj: ReturnType<typeof setTimeout>;
    const seguir = (publicar: (hacer: () => void) => void) => {
      const hasta = performance.now() + TURNO_MS;
      do {
        const parte = partes.next();
        if (parte.done) return publicar(() => setResultado(parte.value));
      } while (performance.now() < hasta);
      reloj = setTimeout(() => seguir(startTransition));
    };
    seguir((hacer) => hacer());
    return () => clearTimeout(reloj);
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller's keys decide.
  }, claves);
  return resultado;
}
