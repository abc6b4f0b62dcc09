/** How a closed session is named, announced and recognised. Nothing here throws. */

export const EVENTO_DE_CIERRE = 'cerrada';
export const CADA_CUANTO_SE_PREGUNTA_MS = 60_000;

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;

/** The session that an access token belongs to. Its signature is the backend's business. */
export function sesionDelToken(token: string | null | undefined): string | null {
  try {
    const carga = token?.split('.')[1];
    if (!carga) return null;
    const base64 = carga.replace(/-/g, '+').replace(/_/g, '/');
    const relleno = '='.repeat((4 - (base64.length % 4)) % 4);
    const { session_id } = JSON.parse(atob(base64 + relleno));
    return typeof session_id === 'string' && UUID.test(session_id) ? session_id : null;
  } catch {
    return null;
  }
}

export function sesionDeLaCabecera(cabecera: unknown): string | null {
  const token = typeof cabecera === 'string' && /^bearer +(\S+)$/i.exec(cabecera.trim())?.[1];
  return token ? sesionDelToken(token) : null;
}

export const temaDeLaSesion = (id: string): string => `sesion:${id}`;

/** Tables, functions and files name it so; the sign-in service of a hosted project has its own word. */
export function diceAccesoVencido(cuerpo: unknown): boolean {
  const { code, error_code } = (cuerpo ?? {}) as { code?: unknown; error_code?: unknown };
  return code === 'PGRST303' || error_code === 'bad_jwt';
}

export function diceSesionCerrada(estado: number, direccion: string, cuerpo: unknown): boolean {
  if (estado !== 401 && estado !== 403) return false;
  // The answer to a sign-out says the same when somebody else was faster.
  if (direccion.includes('/auth/v1/logout')) return false;
  const { code, error_code } = (cuerpo ?? {}) as { code?: unknown; error_code?: unknown };
  return code === 'sesion_cerrada' || error_code === 'session_not_found';
}

export const esDeEstaSesion = (
  avisada: string | null | undefined,
  actual: string | null | undefined,
): boolean => !!avisada && avisada === actual;
