import { AsyncLocalStorage } from 'node:async_hooks';

/** Whose request the running code serves; nobody's when the backend works by itself. */
export const quienPide = new AsyncLocalStorage<string | undefined>();

/** The most that one person's requests hold at a time. */
const POR_PERSONA = 5;

interface Fila {
  tiene: number;
  esperan: (() => void)[];
}

/**
 * Lends a database's connections. Each person's requests wait behind their own, and people take turns: whoever
 * asks for much holds up nobody else. Nobody takes more than are left over, so a few people can't take them all.
 */
export function repartirConexiones(cuantas: number) {
  let libres = cuantas;
  // In the order of their turns.
  const filas = new Map<unknown, Fila>();

  function alFinal(quien: unknown, fila: Fila) {
    filas.delete(quien);
    if (fila.tiene || fila.esperan.length) filas.set(quien, fila);
  }

  function repartir() {
    for (const [quien, fila] of filas) {
      if (!libres) return;
      if (!fila.esperan.length || fila.tiene >= Math.min(POR_PERSONA, libres)) continue;
      libres--;
      fila.tiene++;
      // To the end, where this same round comes by again.
      alFinal(quien, fila);
      fila.esperan.shift()!();
    }
  }

  return async <T>(hacer: () => Promise<T>): Promise<T> => {
    const quien = quienPide.getStore() ?? Symbol();
    const fila = filas.get(quien) ?? { tiene: 0, esperan: [] };
    filas.set(quien, fila);
    const turno = new Promise<void>((listo) => fila.esperan.push(listo));
    repartir();
    await turno;
    try {
      return await hacer();
    } finally {
      libres++;
      fila.tiene--;
      alFinal(quien, fila);
      repartir();
    }
  };
}
