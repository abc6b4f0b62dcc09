import type { Leida } from './filas';
import { datosDe } from './respuestas';
import { supabase } from './supabase';

const COLUMNAS = 'id, amount, payment_method, reference, payer_email';

/** Money that a sale has in the register before its document. */
export type PartePagada = Leida<'payments', typeof COLUMNAS>;

/** The parts of a sale that were charged so far, by whichever phone, the earliest first. */
export const leerPartesCobradas = async (ventaId: string): Promise<PartePagada[]> =>
  datosDe(
    await supabase
      .from('payments')
      .select(COLUMNAS)
      .eq('venta_id', ventaId)
      .is('dte_id', null)
      .is('fsv_documento_id', null)
      .is('devuelto_en', null)
      .order('created_at')
      .order('id')
      .retry(false),
  );
