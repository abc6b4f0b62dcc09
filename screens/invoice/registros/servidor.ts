import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { DocumentoLiquidable } from './liquidado';

const COLUMNAS =
  'id, document_type, generation_code, emission_date, total, resumen:dte_json->resumen, fecEmi:dte_json->identificacion->>fecEmi';

/** Sealed sales on a principal's account that no liquidation has settled yet, newest first. */
export async function leerLiquidables(
  companyId: string,
  ambiente: Ambiente,
  nit: string,
): Promise<DocumentoLiquidable[]> {
  const pedido = { p_company_id: companyId, p_ambiente: ambiente, p_nit: nit };
  return todasLasFilas((desde, hasta) =>
    supabase
      .rpc('por_liquidar', pedido)
      .select(COLUMNAS)
      .order('emission_date', { ascending: false })
      .order('id')
      .range(desde, hasta)
      .overrideTypes<DocumentoLiquidable[], { merge: false }>(),
  );
}
