import { idDeInstalacion } from '@/lib/api/instalacion';
import { supabase } from '@/lib/api/supabase';
import { uuid } from '@/lib/device/azar';
import type { EmissionResult } from './EmissionResult';

const ESPERA_MS = 1_000;
const ESPERAS = 20;

/** Where nothing can be stored, a phone is new at each start. */
const sinAlmacen = uuid();

/**
 * Lets one phone at a time issue a document. Another one waits until it is done, and then finds in the
 * row what came of it.
 */
export async function porTurno(
  dteId: string,
  emitir: () => Promise<EmissionResult>,
): Promise<EmissionResult> {
  const turno = { p_dte_id: dteId, p_aparato: (await idDeInstalacion()) ?? sinAlmacen };
  for (let espera = 0; ; espera += 1) {
    const { data } = await supabase.rpc('reclamar_emision', turno);
    // Without an answer the emission goes on: it will meet the same trouble and tell it.
    if (data !== false) break;
    if (espera === ESPERAS)
      return {
        success: false,
        error:
          'Este documento se está emitiendo en otro aparato. Espera un momento y vuelve a intentarlo.',
      };
    await new Promise((listo) => setTimeout(listo, ESPERA_MS));
  }
  try {
    return await emitir();
  } finally {
    // Nobody waits for it; unheard, the claim ends by itself.
    supabase.rpc('soltar_emision', turno).then();
  }
}
