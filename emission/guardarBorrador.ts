import { datosDe, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { esAmbiente } from '@/lib/fiscal/ambientes';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { columnasDeLaSolicitud } from './builders/fila';
import type { Totales } from './builders/totalesDe';

/**
 * Keeps a request that cannot be issued yet, without a number: the whole of it, so that it can be
 * issued later as if today. Saving it again replaces what was saved.
 */
export async function guardarBorrador(solicitud: DTERequest, totales: Totales): Promise<void> {
  const { dteId, companyId, documentType, ventaTercero, locationId, ambiente } = solicitud;
  const columnas = {
    ...columnasDeLaSolicitud(solicitud),
    document_type: documentType as TipoDte,
    location_id: locationId ?? null,
    venta_tercero_nit: sinGuiones(ventaTercero?.nit) || null,
    venta_tercero_nombre: ventaTercero?.nombre || null,
    subtotal: totales.subtotal,
    iva: totales.iva,
    retention_amount: totales.iva_retenido,
    total: totales.total,
    status: 'draft' as const,
    environment: esAmbiente(ambiente) ? ambiente : null,
  };
  const { error } = await supabase
    .from('dtes')
    .insert({ id: dteId, company_id: companyId!, ...columnas })
    .select('id')
    .single();
  if (!error) return;
  // It is there already: from an earlier save, from this one, whose answer was lost, or from an issue
  // that failed. Then it holds a document that no longer says what was asked for.
  if (!yaExiste(error)) throw error;
  const cambios = { ...columnas, dte_json: null, signature: null };
  datosDe(await supabase.from('dtes').update(cambios).eq('id', dteId!).select('id').maybeSingle());
}
