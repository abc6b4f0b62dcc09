import { TURNSTILE_SITE_KEY } from '@/lib/config';
import type { FichaHumana } from './paginaDeVerificacion';

type Responder = (ficha: FichaHumana) => void;
type Abrir = (responder: Responder) => void;

let abrir: Abrir | null = null;

/** Names who shows the check; a later one takes the place, null leaves it empty. */
export const cuandoPidanLaFicha = (nuevo: Abrir | null): void => {
  abrir = nuevo;
};

/** Checks that a person is asking. Never fails: where the check cannot be shown it says so. */
export function pedirFichaHumana(): Promise<FichaHumana> {
  return new Promise((responder) => {
    const sinVerificar = () => responder({ estado: 'sin_verificar' });
    if (!abrir || !TURNSTILE_SITE_KEY) return sinVerificar();
    try {
      abrir(responder);
    } catch {
      sinVerificar();
    }
  });
}
