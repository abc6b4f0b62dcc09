/*
 * Gives the browser the same promise-based store as the phone, over `localStorage` or a map in
 * memory. The choice is made once, as the module loads, and each method then uses that one.
 */
import type { Almacen } from './almacen';

/** A browser that blocks storage still gets a working app for this run. */
function enMemoria(): Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'> {
  const mapa = new Map<string, string>();
  return {
    getItem: (clave) => mapa.get(clave) ?? null,
    setItem: (clave, valor) => void mapa.set(clave, valor),
    removeItem: (clave) => void mapa.delete(clave),
    key: (i) => [...mapa.keys()][i] ?? null,
    // A getter, because a plain value would stay at the zero it had on creation.
    get length() {
      return mapa.size;
    },
  };
}

function delNavegador() {
  try {
    const { localStorage } = globalThis;
    // Blocked storage may throw at the property or at this read; both lead to the map.
    localStorage.getItem('');
    return localStorage;
  } catch {
    return enMemoria();
  }
}

const guardado = delNavegador();

export const almacen: Almacen = {
  getItem: async (clave) => guardado.getItem(clave),
  setItem: async (clave, valor) => guardado.setItem(clave, valor),
  removeItem: async (clave) => guardado.removeItem(clave),
  getAllKeys: async () => Array.from({ length: guardado.length }, (_, i) => guardado.key(i) ?? ''),
  multiGet: async (claves) => claves.map((clave) => [clave, guardado.getItem(clave)] as const),
  multiRemove: async (claves) => {
    for (const clave of claves) guardado.removeItem(clave);
  },
};
