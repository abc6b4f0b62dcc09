import type { ReactNode } from 'react';

const esTexto = (nodo: unknown) => typeof nodo === 'string' || typeof nodo === 'number';

/** The text of children that are nothing but text (`Faltan {n}` arrives as a list), else null. */
export function textoDe(nodo: ReactNode): string | null {
  if (esTexto(nodo)) return String(nodo);
  if (Array.isArray(nodo) && nodo.length > 0 && nodo.every(esTexto)) return nodo.join('');
  return null;
}
