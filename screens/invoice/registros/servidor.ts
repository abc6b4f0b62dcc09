import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { DocumentoLiquidable } from './liquidado';

const COLUMNAS =
  'id, document_type, generation_code, emission_date, total, resumen:dte_json->resumen, fecEmi:dte_json->identificacion->>fecEmi';

/** Sealed sales that were made on the account of a principal, newest first. */
export async function leerLiquidables(
  companyId: string,
  ambiente: Ambiente,
  nit: string,
): Promise<DocumentoLiquidable[]> {
  return datosDe(
    await supabase
      .from('dtes')
      .select(COLUMNAS)
      .eq('company_id', companyId)
      .eq('environment', ambiente)
      .eq('status', 'accepted')
      .eq('venta_tercero_nit', nit)
      .in('document_type', ['01', '03', '11'])
      .not('generation_code', 'is', null)
      .order('emission_date', { ascending: false })
      .overrideTypes<DocumentoLiquidable[], { merge: false }>(),
  );
}
