import { anotarParaTodas, notaDeTodas } from '@/lib/device/entrePestanas';

/**
 * The mark of a sign-out that the app makes itself, so that the session guard does not take it for
 * a close from elsewhere. All tabs of a browser share one session, and so they share the mark.
 */
const CLAVE = 'quintavela.salida';
const DURA_MS = 5_000;
const ESTA = Math.random().toString(36).slice(2);

let respondida = '';

function marcaVigente() {
  const marca = notaDeTodas(CLAVE) ?? '';
  const [hasta, quien] = marca.split(' ');
  const falta = Number(hasta) - Date.now();
  // A clock that was set back must not leave the mark standing for hours.
  return falta >= 0 && falta <= DURA_MS ? { marca, deOtra: quien !== ESTA } : null;
}

export const marcarSalidaPropia = (): void => {
  respondida = '';
  anotarParaTodas(CLAVE, `${Date.now() + DURA_MS} ${ESTA}`);
};

/** Somebody has signed in since: a close of the new session is news again. */
export const terminarSalidaPropia = (): void => anotarParaTodas(CLAVE, '');

/** Whether the sign-out just seen is the app's own; true once for each mark. */
export function fueSalidaPropia(): boolean {
  const vigente = marcaVigente();
  if (!vigente || vigente.marca === respondida) return false;
  respondida = vigente.marca;
  return true;
}

export const salidaPropiaEnCurso = (): boolean => marcaVigente() !== null;

/** Whether another tab made the sign-out under way: this one has yet to leave its screen. */
export const salioOtraPestana = (): boolean => marcaVigente()?.deOtra ?? false;
