import { ponerLetras } from './letras';

const ESPERA_MAXIMA_MS = 3000;

/** Registers the faces. Never fails, and never holds the start for longer than three seconds. */
export function cargarFuentes(): Promise<void> {
  return new Promise((listo) => {
    let aTiempo = true;
    const reloj = setTimeout(() => {
      aTiempo = false;
      listo();
    }, ESPERA_MAXIMA_MS);
    ponerLetras()
      .catch((error) => {
        if (aTiempo) console.warn('No se cargaron las letras del onboarding:', error);
      })
      .finally(() => {
        clearTimeout(reloj);
        listo();
      });
  });
}
