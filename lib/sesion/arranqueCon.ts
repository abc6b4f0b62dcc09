import { isAuthApiError, isAuthSessionMissingError } from '@supabase/supabase-js';

export type Arranque = 'adentro' | 'sin_conexion' | 'afuera';

/** Whether an auth failure is the server's verdict, and not a lost or overloaded connection. */
export function elServidorLaRechazo(error: unknown): boolean {
  if (isAuthSessionMissingError(error)) return true;
  if (!isAuthApiError(error)) return false;
  const estado = error.status ?? 0;
  return estado >= 400 && estado < 500 && estado !== 408 && estado !== 429;
}

/** What to do with the stored session at start: without a verdict it stays and the app waits. */
export function arranqueCon({
  haySesion,
  error,
}: {
  haySesion: boolean;
  error?: unknown;
}): Arranque {
  if (haySesion) return 'adentro';
  return error && !elServidorLaRechazo(error) ? 'sin_conexion' : 'afuera';
}
