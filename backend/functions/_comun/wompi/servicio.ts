import { createHmac } from 'node:crypto';
import { iguales } from '@/backend/server/fichas';
import { entorno } from '../entorno';

/** The gateway's login and its signed notice, as its public documentation gives them. */

export interface Llaves {
  appId: string;
  apiSecret: string;
}

/** Somebody waits at the counter, and has other ways to be paid. */
const PLAZO_MS = 8_000;

/** Null: no usable answer, which says nothing of the keys. `sinPermiso`: they or the token were refused. */
export type DeWompi<T> = { cuerpo: T } | 'sinPermiso' | null;

export async function pedirAWompi<T>(
  direccion: string,
  pedido: RequestInit,
  negativas = [401, 403],
): Promise<DeWompi<Partial<T>>> {
  try {
    const respuesta = await entorno().pedir(direccion, {
      ...pedido,
      signal: AbortSignal.timeout(PLAZO_MS),
    });
    const texto = await respuesta.text();
    if (negativas.includes(respuesta.status)) return 'sinPermiso';
    return respuesta.ok ? { cuerpo: (texto && JSON.parse(texto)) || {} } : null;
  } catch {
    return null;
  }
}

export async function entrarEnWompi({
  appId,
  apiSecret,
}: Llaves): Promise<DeWompi<{ ficha: string; segundos: number }>> {
  const body = new URLSearchParams({
    grant_type: 'client_credentials',
    audience: 'wompi_api',
    client_id: appId,
    client_secret: apiSecret,
  });
  const entrada = await pedirAWompi<{ access_token: string; expires_in: number }>(
    entorno().ajustes.wompiEntradaUrl,
    { method: 'POST', body },
    // OAuth refuses a client with 400.
    [400, 401],
  );
  if (!entrada || entrada === 'sinPermiso') return entrada;
  const { access_token: ficha, expires_in } = entrada.cuerpo;
  return ficha ? { cuerpo: { ficha, segundos: Number(expires_in) || 0 } } : null;
}

/** What the gateway tells of one attempt to pay. Nothing of it counts before its signature is checked. */
export interface AvisoDeWompi {
  IdTransaccion?: string | number;
  ResultadoTransaccion?: string;
  Monto?: number | string;
  CodigoAutorizacion?: string | number | null;
  EsProductiva?: boolean;
  EnlacePago?: { Id?: string | number; IdentificadorEnlaceComercio?: string };
  cliente?: { Nombre?: string | null; Email?: string | null } | null;
}

export const APROBADA = 'ExitosaAprobada';

export const firmadoCon = ({ apiSecret }: Llaves, cuerpo: Uint8Array, firma: string): boolean =>
  iguales(createHmac('sha256', apiSecret).update(cuerpo).digest('hex'), firma.toLowerCase());
