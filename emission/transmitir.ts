import { llamar } from '@/lib/api/invocar';
import type { EmissionResult } from './EmissionResult';
import { type CuerpoDeFallo, extractEdgeError, type FalloDelServidor } from './extractEdgeError';
import { resultadoDe } from './resultados';
import { type FilaDte, leerDte } from './servidor';

const PLAZO_MS = 90_000;
const ESPERA_MS = 1_000;
const ESPERAS = 20;

export type Transmision =
  | { sellado: EmissionResult }
  /** `fila` is the row as it was found afterwards; null when it could not be read. */
  | { sellado: null; fallo: FalloDelServidor; fila: FilaDte | null };

/** The row once nobody is sending it any more: until then it says nothing about the document. */
export async function asentada(fila: FilaDte): Promise<FilaDte> {
  let actual = fila;
  for (let espera = 0; actual.enviando_desde && espera < ESPERAS; espera += 1) {
    await new Promise((listo) => setTimeout(listo, ESPERA_MS));
    actual = (await leerDte(fila.id, fila.company_id).catch(() => null)) ?? actual;
  }
  return actual;
}

interface Respuesta extends CuerpoDeFallo {
  success?: boolean;
  metadata?: { submittedAt?: string; respondedAt?: string };
}

/**
 * Has the backend send a signed document to the authority. A failure without the authority's verdict
 * may be no more than a lost answer, so the row is asked before anything is concluded from it.
 */
export async function transmitir(fila: FilaDte): Promise<Transmision> {
  const pedido = { dteId: fila.id, companyId: fila.company_id, ambiente: fila.environment };
  const llamada = await llamar<Respuesta>('submit-to-mh', pedido, PLAZO_MS);
  const data = llamada.cuerpo;
  if (data?.success === true) {
    const { mhResponse, metadata } = data;
    const sellada: FilaDte = {
      ...fila,
      status: 'accepted',
      seal: mhResponse?.selloRecibido ?? null,
      mh_submitted_at: metadata?.submittedAt ?? null,
      mh_responded_at: metadata?.respondedAt ?? null,
    };
    return { sellado: resultadoDe(sellada)! };
  }
  const fallo = extractEdgeError(llamada, 'Error desconocido al enviar a Hacienda');
  if (fallo.mhResponse) return { sellado: null, fallo, fila };

  const leida = await leerDte(fila.id, fila.company_id).catch(() => null);
  const despues = leida && (await asentada(leida));
  if (despues?.status === 'accepted') return { sellado: resultadoDe(despues)! };
  // The verdict came and its answer was lost.
  if (despues?.status === 'rejected' && despues.mh_response) {
    const mhResponse = despues.mh_response;
    const mensaje = mhResponse.descripcionMsg || fallo.mensaje;
    return { sellado: null, fallo: { ...fallo, mensaje, mhResponse }, fila: despues };
  }
  return { sellado: null, fallo, fila: despues };
}
