/*
 * Turns a request into the person who sent it, or into the Response that refuses it; callers must
 * tell the two apart before they use the result. The token's role is checked first, then the
 * database confirms its session.
 */
import { fichaDe, leerFicha, sesionCerrada } from '@/backend/server/fichas';
import { entorno } from './entorno';

export interface QuienLlama {
  id: string;
  /** Proven by the sign-in; null for an account without address. */
  email: string | null;
  sesion: string;
}

/** The signed-in person behind a function call, or the answer that refuses it. */
export async function quienLlama(request: Request): Promise<QuienLlama | Response> {
  const { ajustes, consulta } = entorno();
  const persona = await leerFicha(ajustes, fichaDe(request));
  if (persona instanceof Response) return persona;
  if (persona.rol !== 'authenticated') {
    const error = 'Entra a tu cuenta para hacer esto.';
    return Response.json({ code: '42501', message: error, error }, { status: 401 });
  }
  const { sub, session_id } = persona.claims as { sub: string; session_id: string };
  // Session and user must match in one row. Without it, as when the session was deleted, quien is
  // undefined and the last line answers sesionCerrada.
  const [quien] = await consulta<{ email: string | null; lleno: boolean }>(
    `select u.email, privado.escribio_de_mas(u.id) as lleno from auth.sessions s join auth.users u on u.id = s.user_id
      where s.id = $1 and u.id = $2`,
    [session_id, sub],
  );
  if (quien?.lleno) {
    const error = 'Ya guardaste todo lo que cabe en un día. Inténtalo mañana.';
    return Response.json({ code: 'P0001', message: error, error }, { status: 400 });
  }
  // An empty address becomes null too.
  return quien ? { id: sub, email: quien.email || null, sesion: session_id } : sesionCerrada();
}
