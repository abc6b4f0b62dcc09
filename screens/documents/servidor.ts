/** What the screens of issued documents ask of the backend. */
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { PagoDelDocumento } from './exito/relatoDelCobro';

/** A document as the screen after its issue reads it. */
export interface DocumentoEmitido {
  id: string;
  document_type: string | null;
  status: string;
  control_number: string | null;
  generation_code: string | null;
  seal: string | null;
  mh_responded_at: string | null;
  total: number;
  token: string | null;
  pdf_url: string | null;
  json_url: string | null;
  client_name: string | null;
  client_email: string | null;
  client_phone: string | null;
  email_sent_at: string | null;
  email_sent_to: string | null;
}

const COLUMNAS =
  'id, document_type, status, control_number, generation_code, seal, mh_responded_at, total, token, pdf_url, json_url, client_name, client_email, client_phone, email_sent_at, email_sent_to';

export const leerDocumento = async (id: string): Promise<DocumentoEmitido> =>
  datosDe(await supabase.from('dtes').select(COLUMNAS).eq('id', id).single<DocumentoEmitido>());

export const leerUltimoDocumento = async (companyId: string): Promise<DocumentoEmitido> =>
  datosDe(
    await supabase
      .from('dtes')
      .select(COLUMNAS)
      .eq('company_id', companyId)
      .order('created_at', { ascending: false })
      .limit(1)
      .single<DocumentoEmitido>(),
  );

export const leerPagos = async (dteId: string): Promise<PagoDelDocumento[]> =>
  datosDe(
    await supabase
      .from('payments')
      .select('payment_method, wompi_transaction_id')
      .eq('dte_id', dteId),
  );
