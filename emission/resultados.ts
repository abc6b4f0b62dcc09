import { esFaltaDeConexion, mensajeDe } from '@/lib/api/respuestas';
import { CONTINGENCIA } from '@/lib/fiscal/catalogos/contingencia';
import { avisoParaElEmisor } from '@/lib/fiscal/documentos/entregaSinSello';
import { ErrorDeEsquema } from '@/validation/compuertaDeEsquema';
import { ErrorDeBorrador } from './builders/prepararDocumento';
import type { EmissionResult } from './EmissionResult';
import type { FilaDte } from './servidor';

export const SESION_CERRADA = 'Tu sesión se cerró. Vuelve a entrar para emitir.';

/** Ends an emission with a sentence for the user. */
export class FalloDeEmision extends Error {
  override readonly name = 'FalloDeEmision';
  constructor(
    mensaje: string,
    readonly detalles: Omit<Partial<EmissionResult>, 'success' | 'error'> = {},
    cause?: unknown,
  ) {
    super(mensaje, { cause });
  }
}

/** A refusal that the backend worded for the person. */
export const loDijoElRespaldo = (error: unknown): boolean =>
  (error as { code?: unknown } | null)?.code === 'P0001';

const yaEsUnaFrase = (error: unknown): boolean =>
  esFaltaDeConexion(error) || loDijoElRespaldo(error);

/** What went wrong in the plumbing; what says enough by itself is told as it is. */
export function fallaAl(hacer: string, error: unknown): FalloDeEmision {
  const mensaje = mensajeDe(error, 'error desconocido');
  return new FalloDeEmision(
    yaEsUnaFrase(error) ? mensaje : `${hacer}: ${mensaje}`,
    undefined,
    error,
  );
}

/** The one way out of emission, resend and correction: whatever happens ends in a result. */
export async function comoResultado(
  siNadieLoEsperaba: string,
  emitir: () => Promise<EmissionResult>,
): Promise<EmissionResult> {
  try {
    return await emitir();
  } catch (error) {
    if (error instanceof FalloDeEmision)
      return { ...error.detalles, success: false, error: error.message };
    console.error('El documento no se emitió:', error);
    const mensaje = mensajeDe(error, 'error desconocido');
    const esSentencia =
      error instanceof ErrorDeEsquema || error instanceof ErrorDeBorrador || yaEsUnaFrase(error);
    return { success: false, error: esSentencia ? mensaje : `${siNadieLoEsperaba}: ${mensaje}` };
  }
}

const identidadDe = (fila: FilaDte, submittedAt: string | null, respondedAt: string | null) => ({
  invoiceId: fila.id,
  controlNumber: fila.control_number ?? undefined,
  metadata: {
    generationCode: fila.generation_code ?? '',
    submittedAt: submittedAt ?? '',
    respondedAt: respondedAt ?? '',
  },
});

/** A document that the client takes along, or waits for, while the authority has yet to seal it. */
export function sinSello(fila: FilaDte, aviso?: string): EmissionResult {
  const ahora = new Date().toISOString();
  const tipoContingencia = fila.tipo_contingencia ?? CONTINGENCIA.emisor;
  return {
    success: true,
    ...identidadDe(fila, ahora, ahora),
    estadoTransitorio: {
      tipoContingencia,
      aviso: aviso ?? avisoParaElEmisor(tipoContingencia),
      sinFirma: !fila.signature,
    },
  };
}

/** Refused after the client had taken it along: it was reported back then. */
export const salioSinSello = (fila: FilaDte | null): boolean =>
  !!fila?.is_contingency && fila.mh_response !== null;

/** What a stored document has already come to; null while it is still to be issued. */
export function resultadoDe(fila: FilaDte | null): EmissionResult | null {
  switch (fila?.status) {
    case 'accepted':
      return {
        success: true,
        ...identidadDe(fila, fila.mh_submitted_at, fila.mh_responded_at),
        selloRecibido: fila.seal ?? undefined,
      };
    case 'transitorio':
      return sinSello(fila);
    default:
      return null;
  }
}
