/**
 * Runs a load for whoever asks, one at a time: a burst of requests within `esperaMs` starts one, and
 * any number of them during a load start one more after it.
 */
export function deUnaEnUna(cargar: () => unknown, esperaMs: number) {
  let reloj: ReturnType<typeof setTimeout> | undefined;
  let enCurso = false;
  let otraVez = false;

  async function correr() {
    reloj = undefined;
    enCurso = true;
    try {
      await cargar();
    } catch (error) {
      console.warn('No se pudo volver a cargar:', error);
    }
    enCurso = false;
    if (!otraVez) return;
    otraVez = false;
    pedir();
  }

  function pedir() {
    if (enCurso) otraVez = true;
    else reloj ??= setTimeout(correr, esperaMs);
  }

  return {
    pedir,
    parar() {
      clearTimeout(reloj);
      reloj = undefined;
      otraVez = false;
    },
  };
}
