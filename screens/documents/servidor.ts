/** What the screens of issued documents ask of the backend. */
import type { Leida } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { PagoDelDocumento } from './exito/relatoDelCobro';

const COLUMNAS =
  'id, document_type, status, is_contingency, transitorio_desde, control_number, generation_code, seal, mh_responded_at, total, token, pdf_url, json_url, client_name, client_email, client_phone, email_sent_at, email_sent_to';

/** A document as the screen after its issue reads it. */
export type DocumentoEmitido = Leida<'dtes', typeof COLUMNAS>;

export const leerDocumento = async (id: string): Promise<DocumentoEmitido> =>
  datosDe(await supabase.from('dtes').select(COLUMNAS).eq('id', id).single());

export const leerUltimoDocumento = async (companyId: string): Promise<DocumentoEmitido> =>
  datosDe(
    await supabase
      .from('dtes')
      .select(COLUMNAS)
      .eq('company_id', companyId)
      .order('created_at', { ascending: false })
      .limit(1)
      .single(),
  );

/** Without what went back, or was never paid after all: a sale on credit has none. */
export const leerPagos = async (dteId: string): Promise<PagoDelDocumento[]> =>
  datosDe(
    await supabase
      .from('payments')
      .select('payment_method, wompi_transaction_id')
      .eq('dte_id', dteId)
      .is('devuelto_en', null),
  );
