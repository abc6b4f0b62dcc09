import { mensajeDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';

export type Correlativo =
  | { ok: true; correlativo: string }
  /** `yaPagada`: the sale has another document, and the reason is a whole sentence for the person. */
  | { ok: false; motivo: string; yaPagada?: true };

const sinNumero = (motivo: string) => ({ ok: false, motivo }) as const;

/**
 * The next number of a company's series. Each one is handed out once, so whoever asks has already
 * checked everything else. `para` names the sale and what it is for: asked again, also by another phone,
 * the backend gives the same one. Never throws.
 */
export async function nextDteNumber(
  companyId: string,
  segmento: string,
  para: string,
): Promise<Correlativo> {
  try {
    const { data, error } = await supabase.rpc('next_dte_number', {
      p_company_id: companyId,
      p_establecimiento: segmento,
      p_para: para,
    });
    if (error?.hint === 'ya_pagada') return { ...sinNumero(error.message), yaPagada: true };
    if (error)
      return sinNumero(`RPC next_dte_number: ${mensajeDe(error, 'la secuencia no respondió')}`);
    if (typeof data === 'string' && /^\d{15}$/.test(data)) return { ok: true, correlativo: data };
    return sinNumero(`RPC next_dte_number devolvió un valor inesperado: ${JSON.stringify(data)}`);
  } catch (error) {
    return sinNumero(`RPC next_dte_number lanzó: ${mensajeDe(error, String(error))}`);
  }
}
