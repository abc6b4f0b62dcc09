import { guardarArchivo } from '@/lib/device/archivos';
import { archivoDeFSV } from '@/lib/entrega/documentoDeEntrega';
import { conPlazo } from '@/lib/utils/conPlazo';

const PLAZO_MS = 4_000;

/** A drawing that hands over its PNG, in base 64. */
interface Dibujo {
  toDataURL(alTenerlo: (base64: string) => void): void;
}

/** The address of the ticket's picture on this device; null when it does not come in time. */
export async function capturarTicketPng(
  dibujo: Dibujo | null,
  correlativo: number,
): Promise<string | null> {
  if (!dibujo) return null;
  try {
    const base64 = await conPlazo(
      new Promise<string>((listo) => dibujo.toDataURL(listo)),
      PLAZO_MS,
    );
    // Android breaks it into lines.
    const bytes = Uint8Array.from(atob(base64.replace(/\s/g, '')), (letra) => letra.charCodeAt(0));
    return guardarArchivo(`${archivoDeFSV(correlativo)}.png`, bytes, 'paso');
  } catch (error) {
    console.warn('La Simplificada quedó sin imagen:', error);
    return null;
  }
}
