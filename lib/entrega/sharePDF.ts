/*
 * Gets the PDF through `downloadPDF` and passes the local file to the share sheet, with the link
 * itself as the way out.
 */
import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { compartirArchivo } from '@/lib/device/archivos';
import { downloadPDF } from './downloadPDF';
import { type Resultado, resultadoDe } from './resultado';

/** Hands a document's PDF to another app, or shows it where that can't be done. */
export async function sharePDF(pdfUrl: string, nombre: string): Promise<Resultado> {
  const descarga = await downloadPDF(pdfUrl, nombre);
  if (!descarga.success) return descarga;
  // In a browser `downloadPDF` has already opened the link and answers that same address, so
  // nothing is left to share.
  if (descarga.localUri.startsWith('http')) return { success: true };
  return resultadoDe('Error al compartir PDF', async () => {
    const archivo = {
      nombre: `${nombre}.pdf`,
      tipo: 'application/pdf',
      titulo: 'Compartir Factura',
    } as const;
    await compartirArchivo(descarga.localUri, archivo).catch((error) =>
      abrirEnlace(pdfUrl).catch(() => {
        // When opening the link fails too, the person is told of the first error, the one from
        // sharing.
        throw error;
      }),
    );
    return {};
  });
}
