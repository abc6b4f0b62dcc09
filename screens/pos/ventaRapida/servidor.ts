import type { Leida } from '@/lib/api/filas';
import { datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';

const COLUMNAS_RANGO = 'id, siguiente, rango_hasta, tipo_documento, vigencia_hasta';
export type Rango = Leida<'correlative_authorizations', typeof COLUMNAS_RANGO>;

/** Newest first, as the backend draws from them. */
export const leerRangos = async (empresaId: string): Promise<Rango[]> =>
  datosDe(
    await supabase
      .from('correlative_authorizations')
      .select(COLUMNAS_RANGO)
      .eq('company_id', empresaId)
      .eq('is_active', true)
      .order('created_at', { ascending: false })
      .retry(false),
  );

const COLUMNAS_FACTURA = 'token, control_number, client_name, email_sent_at';

export const leerFactura = (id: string) =>
  filaDe<Leida<'dtes', typeof COLUMNAS_FACTURA>>(
    supabase.from('dtes').select(COLUMNAS_FACTURA).eq('id', id).maybeSingle(),
  );

/** Whether the authority refused a sale's invoice. */
export async function fueRechazada(id: string): Promise<boolean> {
  const { data } = await supabase
    .from('dtes')
    .select('status')
    .eq('id', id)
    .retry(false)
    .maybeSingle();
  return data?.status === 'rejected';
}

export const leerSimplificada = (empresaId: string, correlativo: number) =>
  filaDe<Leida<'fsv_documentos', 'id, token'>>(
    supabase
      .from('fsv_documentos')
      .select('id, token')
      .match({ company_id: empresaId, correlativo })
      .order('created_at', { ascending: false })
      .limit(1)
      .maybeSingle(),
  );
