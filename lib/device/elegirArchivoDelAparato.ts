import { File } from 'expo-file-system';

/** A file that the person picked. `leer` gives its first bytes, at most `tope`, whatever size it states. */
export interface ArchivoElegido {
  nombre: string;
  leer(tope: number): Promise<Uint8Array>;
}

/** Picks one file of any type; null when the person cancels. */
export async function elegirArchivoDelAparato(): Promise<ArchivoElegido | null> {
  const { getDocumentAsync } = await import('expo-document-picker');
  const { assets } = await getDocumentAsync({ type: '*/*', copyToCacheDirectory: true });
  const elegido = assets?.[0];
  if (!elegido) return null;
  return {
    nombre: elegido.name,
    async leer(tope) {
      const abierto = new File(elegido.uri).open();
      try {
        return abierto.readBytes(Math.min(tope, abierto.size ?? tope));
      } finally {
        abierto.close();
      }
    },
  };
}
