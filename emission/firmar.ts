import { llamar } from '@/lib/api/invocar';
import { type CuerpoDeFallo, extractEdgeError } from './extractEdgeError';
import { FalloDeEmision, fallaAl, loDijoElRespaldo } from './resultados';
import { cambiarDte, type FilaDte, leerDte } from './servidor';

const PLAZO_MS = 30_000;

/** The signature could not be had; `rechazada` when the backend gave its reason. */
export class FalloDeFirma extends FalloDeEmision {
  constructor(
    mensaje: string,
    fila: FilaDte,
    readonly rechazada: boolean,
  ) {
    super(mensaje, { invoiceId: fila.id });
  }
}

/**
 * Has the backend sign the stored document, and stores the signature. A contingency document counts
 * as handed over from this write on. Answers the row as it is then, whoever wrote it last.
 */
export async function firmar(fila: FilaDte, certificateId: string): Promise<FilaDte> {
  const pedido = { origen: 'dte', registroId: fila.id, certificateId, companyId: fila.company_id };
  const llamada = await llamar<CuerpoDeFallo & { success?: boolean; signature?: string }>(
    'sign-dte',
    pedido,
    PLAZO_MS,
  );
  const data = llamada.cuerpo;
  if (data?.success !== true || typeof data.signature !== 'string') {
    const { mensaje, hayCuerpo } = extractEdgeError(llamada, 'No se pudo firmar el documento');
    throw new FalloDeFirma(`No se pudo firmar la factura: ${mensaje}`, fila, hayCuerpo);
  }
  const cambios = {
    signature: data.signature,
    ...(fila.is_contingency && {
      status: 'transitorio' as const,
      transitorio_desde: new Date().toISOString(),
    }),
  };
  try {
    const guardar = () => cambiarDte(fila, cambios);
    const firmada = (await guardar().catch(guardar)) ?? (await leerDte(fila.id, fila.company_id));
    if (firmada) return firmada;
    throw new Error('el documento ya no está');
  } catch (fallo) {
    // Another document of the sale went out meanwhile: this one is in nobody's hands.
    const { message } = fallaAl('No se pudo guardar la firma', fallo);
    throw new FalloDeFirma(message, fila, loDijoElRespaldo(fallo));
  }
}
