/*
 * Finds the font file of a weight inside its installed npm package and keeps the bytes in a
 * module-wide map, so each weight is read from disk only once while the process lives.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const CARAS = { normal: '400Regular', fuerte: '600SemiBold' } as const;
export type Cara = keyof typeof CARAS;
export const NOMBRES_DE_CARAS = Object.keys(CARAS) as Cara[];

const archivoDe = createRequire(import.meta.url).resolve;
const leidas = new Map<string, Uint8Array<ArrayBuffer>>();

/** The file of a face of the system's letters. */
export function bytesDeCara(cara: Cara): Uint8Array<ArrayBuffer> {
  const nombre = CARAS[cara];
  if (!leidas.has(nombre)) {
    const archivo = archivoDe(`@expo-google-fonts/geist/${nombre}/Geist_${nombre}.ttf`);
    leidas.set(nombre, new Uint8Array(readFileSync(archivo)));
  }
  return leidas.get(nombre)!;
}
