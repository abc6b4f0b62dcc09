import { cuerpoDeFuncion, esFaltaDeConexion, mensajeDe } from '@/lib/api/respuestas';
import type { ChoqueDeNumero, RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';

export interface FalloDelServidor {
  /** For the user. */
  mensaje: string;
  mhResponse: RespuestaDelMH | null;
  causa: string | null;
  choque: ChoqueDeNumero | null;
  /** The backend gave a reason; without one nobody knows what became of the request. */
  hayCuerpo: boolean;
}

interface Cuerpo {
  error?: string;
  mhResponse?: RespuestaDelMH | null;
  causa?: string | null;
  choque?: ChoqueDeNumero | null;
}

/** Why a call of an edge function did not do what it was asked, from its reply or from its error. */
export async function extractEdgeError(
  error: { context?: unknown } | null,
  respuesta: unknown,
  porDefecto: string,
): Promise<FalloDelServidor> {
  const cuerpo = await cuerpoDeFuncion<Cuerpo>(respuesta, error);
  const { mhResponse = null, causa = null, choque = null } = cuerpo ?? {};
  if (cuerpo?.error || mhResponse)
    return {
      mensaje: String(cuerpo?.error || mhResponse?.descripcionMsg || porDefecto),
      mhResponse,
      causa,
      choque,
      hayCuerpo: true,
    };
  // The client wraps what happened on the way, in English.
  const enElCamino = error?.context;
  return {
    mensaje: esFaltaDeConexion(enElCamino) ? mensajeDe(enElCamino, porDefecto) : porDefecto,
    mhResponse: null,
    causa: null,
    choque: null,
    hayCuerpo: false,
  };
}
