/*
 * Reports the browser's own online flag in the shape of `EstadoDeRed`, on request and again at
 * each `online` or `offline` event.
 */
import type { EstadoDeRed } from './red';

const ahora = (): EstadoDeRed => ({
  conectado: navigator.onLine,
  desconectado: !navigator.onLine,
  sinInternet: !navigator.onLine,
});

export function escucharRed(alCambiar: (estado: EstadoDeRed) => void): () => void {
  const avisar = () => alCambiar(ahora());
  // Waits a turn, so the caller already holds the stop function when the first report comes.
  const primero = setTimeout(avisar, 0);
  window.addEventListener('online', avisar);
  window.addEventListener('offline', avisar);
  return () => {
    clearTimeout(primero);
    window.removeEventListener('online', avisar);
    window.removeEventListener('offline', avisar);
  };
}

export const hayRed = async (_siNoSeSabe = false): Promise<boolean> => ahora().conectado;
