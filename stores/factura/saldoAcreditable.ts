import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { ESTADOS_DE_VENTA } from '@/lib/ventas/estadosDeVenta';
import type { Borrador } from './borrador';

/** What earlier credit notes left of the documents that a new one corrects. Dollars. */
export interface SaldoAcreditable {
  original: number;
  anteriores: number;
  restante: number;
}

/** Null when the draft names no document, or nobody knows what one of them came to. */
export async function saldoAcreditable(
  { dte_id, documentos_relacionados: referencias }: Borrador,
  companyId: string,
  ambiente: Ambiente,
): Promise<SaldoAcreditable | null> {
  const originales = referencias.map(({ totalOriginal }) => aCentavos(totalOriginal ?? 0));
  if (originales.length === 0 || Math.min(...originales) <= 0) return null;
  const original = originales.reduce((suma, uno) => suma + uno, 0);
  const acreditados = new Set(referencias.map(({ numeroDocumento }) => numeroDocumento));
  const notas = datosDe(
    await supabase
      .from('dtes')
      .select('total, relacionados:dte_json->documentoRelacionado')
      .eq('company_id', companyId)
      .eq('environment', ambiente)
      .eq('document_type', '05')
      // An invalidated note frees what it had taken; one on its way has taken it already.
      .in('status', ESTADOS_DE_VENTA)
      .neq('id', dte_id),
  );
  const anteriores = notas
    .filter(({ relacionados }) =>
      (relacionados as { numeroDocumento: string }[] | null)?.some(({ numeroDocumento }) =>
        acreditados.has(numeroDocumento),
      ),
    )
    .reduce((suma, { total }) => suma + aCentavos(Number(total) || 0), 0);
  return {
    original: aDolares(original),
    anteriores: aDolares(anteriores),
    restante: aDolares(original - anteriores),
  };
}
