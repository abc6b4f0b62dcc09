import { invocar } from '@/lib/api/invocar';
import { supabase } from '@/lib/api/supabase';
import { type Resultado, resultadoDe } from './resultado';

type EnlaceDelPdf = Resultado<{ pdfUrl: string }>;

const SIETE_DIAS_S = 604_800;
const EN_EL_ALMACEN = /storage\/v1\/object\/(?:sign|public)\/([^/]+)\/([^?]+)/;

/** A stored link made valid again; null when it is none of the backend's own. */
async function firmarDeNuevo(enlace: string): Promise<string | null> {
  const [, cubeta, ruta] = EN_EL_ALMACEN.exec(enlace) ?? [];
  if (!cubeta || !ruta) return null;
  try {
    const { data } = await supabase.storage
      .from(cubeta)
      .createSignedUrl(decodeURIComponent(ruta), SIETE_DIAS_S);
    return data?.signedUrl ?? null;
  } catch {
    return null;
  }
}

/** Has the backend draw the document as it now stands. */
export const generateInvoicePDF = (dteId: string): Promise<EnlaceDelPdf> =>
  resultadoDe('Error inesperado al generar PDF', async () => {
    const { pdfUrl } = await invocar<{ pdfUrl?: string }>(
      'generate-pdf',
      { dteId },
      'Error al generar PDF',
    );
    if (!pdfUrl) throw new Error('No se pudo generar el PDF');
    return { pdfUrl };
  });

/** A link to a document's PDF that works for a week; only a missing or lost PDF is drawn. */
export async function getOrGeneratePDF(
  dteId: string,
  guardado?: string | null,
): Promise<EnlaceDelPdf> {
  const pdfUrl = guardado && (await firmarDeNuevo(guardado));
  return pdfUrl ? { success: true, pdfUrl } : generateInvoicePDF(dteId);
}
