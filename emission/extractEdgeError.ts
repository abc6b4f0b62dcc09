import type { Llamada } from '@/lib/api/invocar';
import { SIN_CONEXION } from '@/lib/api/respuestas';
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

export interface CuerpoDeFallo {
  error?: string;
  mhResponse?: RespuestaDelMH | null;
  causa?: string | null;
  choque?: ChoqueDeNumero | null;
}

/** Why a call of an edge function did not do what it was asked, from its reply or from its error. */
export function extractEdgeError(
  { cuerpo, sinConexion }: Llamada<CuerpoDeFallo>,
  porDefecto: string,
): FalloDelServidor {
  const { mhResponse = null, causa = null, choque = null } = cuerpo ?? {};
  if (cuerpo?.error || mhResponse)
    return {
      mensaje: String(cuerpo?.error || mhResponse?.descripcionMsg || porDefecto),
      mhResponse,
      causa,
      choque,
      hayCuerpo: true,
    };
  return {
    mensaje: sinConexion ? SIN_CONEXION : porDefecto,
    mhResponse: null,
    causa: null,
    choque: null,
    hayCuerpo: false,
  };
}
