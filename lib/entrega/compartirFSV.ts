import { pedirConSesion } from '@/lib/api/pedirConSesion';
import { compartirArchivo, guardarArchivo, sePuedeCompartir } from '@/lib/device/archivos';
import { archivoDeFSV } from './documentoDeEntrega';

/** The address of a simplified invoice's PDF on this device, or null when it could not be had. */
export async function descargarPdfFSV(fsvId: string, correlativo: number): Promise<string | null> {
  try {
    const respuesta = await pedirConSesion('generate-fsv-pdf', { fsvId });
    if (!respuesta?.ok) return null;
    const bytes = new Uint8Array(await respuesta.arrayBuffer());
    return guardarArchivo(`${archivoDeFSV(correlativo)}.pdf`, bytes, 'paso');
  } catch (error) {
    console.warn('La Simplificada quedó sin PDF:', error);
    return null;
  }
}

interface PorCompartir {
  /** Null while nobody knows the row yet. */
  fsvId: string | null;
  correlativo: number;
  /** Draws the ticket into a PNG file and answers its address. */
  capturarImagen?: () => Promise<string | null | undefined>;
  /** Answers false when the person closed the share sheet. */
  compartirTexto: () => Promise<unknown>;
}

/**
 * Shares a simplified invoice in the best form that can be had: its PDF, a picture of the ticket, a
 * text. `compartido` is false only when it is known that the person thought better of it.
 */
export async function compartirFSV({
  fsvId,
  correlativo,
  capturarImagen,
  compartirTexto,
}: PorCompartir): Promise<{ compartido: boolean; formato: 'pdf' | 'imagen' | 'texto' }> {
  if (await sePuedeCompartir()) {
    const titulo = `Factura Simplificada N° ${correlativo}`;
    const nombre = archivoDeFSV(correlativo);
    const pdf = fsvId && (await descargarPdfFSV(fsvId, correlativo));
    if (pdf) {
      const archivo = { nombre: `${nombre}.pdf`, tipo: 'application/pdf', titulo } as const;
      return { compartido: await compartirArchivo(pdf, archivo), formato: 'pdf' };
    }
    const imagen = await capturarImagen?.().catch(() => null);
    if (imagen) {
      const archivo = { nombre: `${nombre}.png`, tipo: 'image/png', titulo } as const;
      return { compartido: await compartirArchivo(imagen, archivo), formato: 'imagen' };
    }
  }
  return { compartido: (await compartirTexto()) !== false, formato: 'texto' };
}
