import { File, Paths } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

const TIPOS = {
  'application/pdf': 'com.adobe.pdf',
  'image/png': 'public.png',
};

export interface ArchivoPorCompartir {
  nombre: string;
  tipo: keyof typeof TIPOS;
  titulo: string;
}

/** Writes a file over one of the same name and answers its address. "paso": the system may clear it. */
export function guardarArchivo(
  nombre: string,
  bytes: Uint8Array,
  donde: 'documentos' | 'paso',
): string {
  const archivo = new File(donde === 'paso' ? Paths.cache : Paths.document, nombre);
  archivo.create({ overwrite: true, intermediates: true });
  archivo.write(bytes);
  return archivo.uri;
}

export const sePuedeCompartir = (): Promise<boolean> => isAvailableAsync().catch(() => false);

/** Hands a file to another app. False: the person closed the sheet, where the system tells it. */
export async function compartirArchivo(
  direccion: string,
  { tipo, titulo }: ArchivoPorCompartir,
): Promise<boolean> {
  await shareAsync(direccion, { mimeType: tipo, UTI: TIPOS[tipo], dialogTitle: titulo });
  return true;
}
