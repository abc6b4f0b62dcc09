import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { type Resultado, resultadoDe } from './resultado';

/** A browser shows the PDF itself, and saves or prints it from there. */
export const downloadPDF = (pdfUrl: string): Promise<Resultado<{ localUri: string }>> =>
  resultadoDe('Error inesperado al descargar PDF', async () => {
    await abrirEnlace(pdfUrl);
    return { localUri: pdfUrl };
  });
