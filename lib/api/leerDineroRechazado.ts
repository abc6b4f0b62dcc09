import type { Forma } from './formasDeLaBase';
import { supabase } from './supabase';

export type DineroRechazado = NonNullable<Forma<'dinero_de_la_rechazada'>>;

/** What became of the money of a refused sale; null when the document isn't refused, or brought none. */
export async function leerDineroRechazado(dteId: string): Promise<DineroRechazado | null> {
  const { data, error } = await supabase
    .rpc('dinero_de_la_rechazada', { p_dte_id: dteId })
    .retry(false);
  if (error) throw error;
  return data;
}
