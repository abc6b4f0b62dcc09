import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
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
  const anteriores = aCentavos(
    datosDe(
      await supabase.rpc('ya_acreditado', {
        p_company_id: companyId,
        p_ambiente: ambiente,
        p_codigo: referencia.numeroDocumento,
        p_salvo: dte_id,
      }),
    ),
  );
  return {
    original: aDolares(original),
    anteriores: aDolares(anteriores),
    restante: aDolares(original - anteriores),
  };
}
