import { File } from 'expo-file-system';

/** The bytes behind an address that a picker gave. */
export const leerArchivo = (direccion: string): Promise<Uint8Array> => new File(direccion).bytes();
