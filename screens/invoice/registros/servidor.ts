/*
 * Reads the sales that can still be settled for a principal, each with the sum that was returned
 * or credited since. Two paged queries run side by side: the sales with their return events
 * nested, and the credit notes. The notes are added up by generation code and joined to the sales
 * in memory.
 */
import { sumar } from '@/emission/builders/lineas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { DocumentoLiquidable } from './liquidado';

const COLUMNAS =
  'id, document_type, generation_code, emission_date, total, resumen:dte_json->resumen, fecEmi:dte_json->identificacion->>fecEmi, retornos:dte_events(monto:event_json->resumen->montoTotalOperacion)';

/**
 * What the query gives before the returns are folded into devuelto; it must match COLUMNAS by
 * hand, as overrideTypes checks nothing at run time.
 */
type Leido = Omit<DocumentoLiquidable, 'devuelto'> & { retornos: { monto: number }[] };

/**
 * The filters on retornos narrow the nested events, not the sales, so a sale without returns still
 * comes. Ordering by id as well keeps the pages from overlapping among equal dates.
 */
const ventasDe = (p_company_id: string, p_ambiente: Ambiente, p_nit: string) =>
  todasLasFilas((desde, hasta) =>
    supabase
      .rpc('por_liquidar', { p_company_id, p_ambiente, p_nit })
      .select(COLUMNAS)
      .eq('retornos.event_type', '18')
      .eq('retornos.status', 'accepted')
      .order('emission_date', { ascending: false })
      .order('id')
      .range(desde, hasta)
      .overrideTypes<Leido[], { merge: false }>(),
  );

/** All lines of a note name its first document, so that one bears the whole of it. */
const notasDeCredito = (company_id: string, environment: Ambiente, venta_tercero_nit: string) =>
  todasLasFilas((desde, hasta) =>
    supabase
      .from('dtes')
      .select(
        'monto:dte_json->resumen->montoTotalOperacion, codigo:dte_json->cuerpoDocumento->0->>numeroDocumento',
      )
      .match({ company_id, environment, venta_tercero_nit, document_type: '05' })
      .in('status', ['accepted', 'transitorio'])
      .order('id')
      .range(desde, hasta)
      .overrideTypes<{ monto: number; codigo: string }[], { merge: false }>(),
  );

/** Sealed sales on a principal's account that no liquidation has settled yet, newest first. */
export async function leerLiquidables(
  companyId: string,
  ambiente: Ambiente,
  nit: string,
): Promise<DocumentoLiquidable[]> {
  // If either read fails, the whole call does, so no sale appears without its credits.
  const [ventas, notas] = await Promise.all([
    ventasDe(companyId, ambiente, nit),
    notasDeCredito(companyId, ambiente, nit),
  ]);
  const acreditado = new Map<string, number>();
  // Several notes may name one document: 10 and then 5 leave 15 under its code.
  for (const { codigo, monto } of notas)
    acreditado.set(codigo, sumar([acreditado.get(codigo) ?? 0, monto]));
  // The total stays as it was; devuelto stands beside it, 0 when nothing came back.
  return ventas.map(({ retornos, ...venta }) => ({
    ...venta,
    devuelto: sumar([
      ...retornos.map(({ monto }) => monto),
      acreditado.get(venta.generation_code) ?? 0,
    ]),
  }));
}
