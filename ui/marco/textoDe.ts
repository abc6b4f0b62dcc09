import type { ReactNode } from 'react';
import { aplanar } from './aplanar';

const esTexto = (nodo: ReactNode) => typeof nodo === 'string' || typeof nodo === 'number';

/** The text of children that are nothing but text (`Faltan {n}` arrives as a list), else null. */
export function textoDe(nodo: ReactNode): string | null {
  if (esTexto(nodo)) return String(nodo);
  const partes = aplanar(nodo);
  return partes.length > 0 && partes.every(esTexto) ? partes.join('') : null;
}

/** Whether a text stands among the children without an element of its own. */
export const hayTextoSuelto = (nodo: ReactNode): boolean =>
  esTexto(nodo) || aplanar(nodo).some(esTexto);
