import { startTransition, useEffect, useState } from 'react';

/** What one turn may take, so that a touch is answered within the same frame or the next. */
const TURNO_MS = 6;

/**
 * The outcome of a long calculation that pauses often, done a little at a time between touches.
 * The last outcome stands until a new one is ready; null before the first.
 */
export function usePorPartes<T>(
  calcular: () => Generator<unknown, T>,
  claves: readonly unknown[],
): T | null {
  const [resultado, setResultado] = useState<T | null>(null);
  useEffect(() => {
    const partes = calcular();
    let reloj: ReturnType<typeof setTimeout>;
    const seguir = () => {
      const hasta = performance.now() + TURNO_MS;
      do {
        const parte = partes.next();
        if (parte.done) return startTransition(() => setResultado(parte.value));
      } while (performance.now() < hasta);
      reloj = setTimeout(seguir);
    };
    reloj = setTimeout(seguir);
    return () => clearTimeout(reloj);
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller's keys decide.
  }, claves);
  return resultado;
}
