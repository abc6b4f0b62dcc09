import type { ArchivoPorCompartir } from './archivos';

export const guardarArchivo = (_nombre: string, bytes: Uint8Array): string =>
  URL.createObjectURL(new Blob([bytes.slice()]));

/** A browser without a share sheet downloads the file. */
export const sePuedeCompartir = async (): Promise<boolean> => true;

export async function compartirArchivo(
  direccion: string,
  { nombre, tipo, titulo }: ArchivoPorCompartir,
): Promise<boolean> {
  const contenido = await (await fetch(direccion)).blob();
  const archivo = new File([contenido], nombre, { type: tipo });
  const envio = { files: [archivo], title: titulo };
  if (navigator.canShare?.(envio)) {
    try {
      await navigator.share(envio);
      return true;
    } catch (error) {
      if ((error as Error).name === 'AbortError') return false;
      // The press that led here is too long ago for a share sheet.
    }
  }
  const ancla = document.createElement('a');
  ancla.href = URL.createObjectURL(archivo);
  ancla.download = nombre;
  ancla.click();
  setTimeout(() => URL.revokeObjectURL(ancla.href), 60_000);
  return true;
}
