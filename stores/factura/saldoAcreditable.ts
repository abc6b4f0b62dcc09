import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { ESTADOS_DE_VENTA } from '@/lib/ventas/estadosDeVenta';
import type { Borrador } from './borrador';

/** What earlier credit notes left of the document that a new one corrects. Dollars. */
export interface SaldoAcreditable {
  original: number;
  anteriores: number;
  restante: number;
}

/**
 * All lines of a note name its first document, so that one bears the whole of it. Null when the draft
 * names none, or nobody knows what it came to.
 */
export async function saldoAcreditable(
  { dte_id, documentos_relacionados: [referencia] }: Borrador,
  companyId: string,
  ambiente: Ambiente,
): Promise<SaldoAcreditable | null> {
  const original = aCentavos(referencia?.totalOriginal ?? 0);
  if (!referencia || original <= 0) return null;
  const notas = datosDe(
    await supabase
      .from('dtes')
      .select('total')
      .eq('company_id', companyId)
      .eq('environment', ambiente)
      .eq('document_type', '05')
      .eq('dte_json->cuerpoDocumento->0->>numeroDocumento', referencia.numeroDocumento)
      // An invalidated note frees what it had taken; one on its way has taken it already.
      .in('status', ESTADOS_DE_VENTA)
      .neq('id', dte_id),
  );
  const anteriores = notas.reduce((suma, { total }) => suma + aCentavos(Number(total) || 0), 0);
  return {
    original: aDolares(original),
    anteriores: aDolares(anteriores),
    restante: aDolares(original - anteriores),
  };
}
