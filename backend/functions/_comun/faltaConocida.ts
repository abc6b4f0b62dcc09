import { DISCO_LLENO, esDiscoLleno } from './discoLleno';
import { esPedidoMalo, NO_SE_ENTIENDE } from './pedidoMalo';

/** Another request keeps what this one waited for. */
export const EN_USO =
  'Alguien más está guardando lo mismo en este momento. Inténtalo de nuevo en unos segundos.';
export const TARDA_DEMASIADO = 'Eso tarda demasiado. Inténtalo por partes.';

/** Status and sentence for a failure that is no fault of ours; null for one that is. */
export function faltaConocida(error: unknown): [400 | 503 | 504 | 507, frase: string] | null {
  if (esPedidoMalo(error)) return [400, NO_SE_ENTIENDE];
  if (esDiscoLleno(error)) return [507, DISCO_LLENO];
  const { code } = (error ?? {}) as { code?: unknown };
  // Waited for in vain, or in a circle.
  if (code === '55P03' || code === '40P01') return [503, EN_USO];
  if (code === '57014') return [504, TARDA_DEMASIADO];
  return null;
}
