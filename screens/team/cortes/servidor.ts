import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { diaSV } from '@/lib/utils/fechas/diaSV';

const DIA_MS = 86_400_000;

/** Everybody's cuts, newest first. Yesterday's too: the last one is made when whoever reads it has left. */
export const leerCortesRecientes = async (company_id: string) =>
  datosDe(
    await supabase
      .from('cortes_caja')
      .select(
        'id, cashier_name, fecha, closed_at, ventas_total, efectivo, retiros, fondo_inicial, efectivo_contado, notas',
      )
      .match({ company_id })
      .gte('fecha', diaSV(Date.now() - DIA_MS))
      .order('closed_at', { ascending: false }),
  );
