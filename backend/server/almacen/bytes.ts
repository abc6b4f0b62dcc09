import { readdir, readFile, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { escribirEnDisco } from '../datos/disco';

/** Holds the bytes of files under names that the backend makes up. */
export interface Bytes {
  escribir(nombre: string, bytes: Uint8Array): Promise<void>;
  leer(nombre: string): Promise<Uint8Array<ArrayBuffer> | null>;
  borrar(nombre: string): Promise<void>;
  /** Removes what no row names any more: a crash or a deleted business leaves such files. */
  barrer(usados: () => Promise<string[]>): Promise<void>;
}

export function bytesEnMemoria(): Bytes {
  const archivos = new Map<string, Uint8Array<ArrayBuffer>>();
  return {
    escribir: async (nombre, bytes) => void archivos.set(nombre, new Uint8Array(bytes)),
    leer: async (nombre) => archivos.get(nombre) ?? null,
    borrar: async (nombre) => void archivos.delete(nombre),
    barrer: async () => {},
  };
}

const UNA_HORA_MS = 3_600_000;

export function bytesEnCarpeta(carpeta: string): Bytes {
  const en = (nombre: string) => join(carpeta, nombre);
  return {
    escribir: (nombre, bytes) => escribirEnDisco(en(nombre), bytes),
    leer: async (nombre) => {
      const bytes = await readFile(en(nombre)).catch(() => null);
      return bytes && new Uint8Array(bytes);
    },
    borrar: (nombre) => rm(en(nombre), { force: true }),
    async barrer(usados) {
      const nombres = await readdir(carpeta).catch(() => []);
      const vivos = new Set(await usados());
      for (const nombre of nombres.filter((n) => !vivos.has(n))) {
        // A young file may belong to an upload under way.
        const { mtimeMs } = await stat(en(nombre));
        if (Date.now() - mtimeMs > UNA_HORA_MS) await rm(en(nombre), { force: true });
      }
    },
  };
}
