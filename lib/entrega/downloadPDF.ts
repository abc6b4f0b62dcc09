/*
 * Fetches a PDF and keeps it among the documents; each failure on the way comes back as a
 * `Resultado`.
 */
import { guardarArchivo, sePuedeCompartir } from '@/lib/device/archivos';
import { type Resultado, resultadoDe } from './resultado';

/** Saves a PDF on the phone, ready to be shared. */
export const downloadPDF = (
  pdfUrl: string,
  nombre: string,
): Promise<Resultado<{ localUri: string }>> =>
  resultadoDe('Error inesperado al descargar PDF', async () => {
    // Asked first, so nothing is downloaded where it could not be shared.
    if (!(await sePuedeCompartir()))
      throw new Error('Compartir archivos no está disponible en este dispositivo');
    const respuesta = await fetch(pdfUrl);
    // `fetch` also resolves on a 404, whose body would otherwise be saved as the PDF.
    if (respuesta.status !== 200) throw new Error('Error al descargar el PDF');
    const bytes = new Uint8Array(await respuesta.arrayBuffer());
    return { localUri: guardarArchivo(`${nombre}.pdf`, bytes, 'documentos') };
  });
