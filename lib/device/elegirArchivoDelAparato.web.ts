import { getDocumentAsync } from 'expo-document-picker';
import type { ArchivoElegido } from './elegirArchivoDelAparato';

/** The picker must open within the press, so its code is here beforehand. */
export async function elegirArchivoDelAparato(): Promise<ArchivoElegido | null> {
  const { assets } = await getDocumentAsync({ type: '*/*', base64: false });
  const archivo = assets?.[0]?.file;
  if (!archivo) return null;
  return {
    nombre: archivo.name,
    leer: async (tope) => new Uint8Array(await archivo.slice(0, tope).arrayBuffer()),
  };
}
