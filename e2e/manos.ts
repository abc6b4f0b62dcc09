/** What every journey does with a page. */
import { setTimeout as esperar } from 'node:timers/promises';
import type { Locator, Page } from 'playwright-core';

type Nombre = string | RegExp;

/**
 * Controls and texts by their whole name, or by a pattern for a part of it. Of several that show,
 * the last is meant: a sheet or a dialog is drawn after the screen under it.
 */
export function manos(donde: Page | Locator) {
  const ultimo = (varios: Locator) => varios.filter({ visible: true }).last();
  return {
    boton: (name: Nombre) => ultimo(donde.getByRole('button', { name, exact: true })),
    campo: (nombre: Nombre) => ultimo(donde.getByLabel(nombre, { exact: true })),
    texto: (texto: Nombre) => ultimo(donde.getByText(texto, { exact: true })),
  };
}

/** Asks until the answer is something, and answers that: for what the backend stores a moment later. */
export async function hastaQue<T>(preguntar: () => T | Promise<T>, que = 'what was awaited') {
  for (const fin = Date.now() + 30_000; Date.now() < fin; await esperar(50)) {
    const respuesta = await preguntar();
    if (respuesta) return respuesta;
  }
  throw new Error(`Never came: ${que}`);
}
