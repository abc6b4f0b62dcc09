/*
 * Prints one document of the caller's business in that business's turn at the printer, and answers
 * with the link.
 */
import { delNegocio } from '../_comun/documentos/delNegocio';
import { enLaImprenta } from '../_comun/documentos/enLaImprenta';
import { BorradorIncompleto } from '../_comun/documentos/leerDte';
import { generarPdf } from '../_comun/documentos/pdfDeFila';
import { json, rehusar } from '../_comun/respuesta';

/** Prints a document, whatever its state, and answers a link to its PDF. */
export default async function generatePdf(request: Request): Promise<Response> {
  const pedido = await delNegocio(request, 'dteId');
  if (pedido instanceof Response) return pedido;
  try {
    const { url } = await enLaImprenta(pedido.empresa.id, () => generarPdf(pedido.id));
    return json({ success: true, pdfUrl: url });
  } catch (error) {
    // Only an incomplete draft becomes a refusal that the user can read; other errors go up
    // unchanged.
    if (error instanceof BorradorIncompleto) return rehusar(error.message);
    throw error;
  }
}
