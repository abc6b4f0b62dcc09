import { leerArchivo } from '@/lib/device/leerArchivo';
import { reescribirImagen } from '@/lib/device/reescribirImagen';

/** Width of the first try, in pixels. */
export const LADO_MAXIMO = 512;
export const PRESUPUESTO_BYTES = 512_000;

interface PasoDeReduccion {
  lado: number;
  formato: 'png' | 'jpeg';
  calidad: number;
}

export interface ImagenPreparada {
  uri: string;
  bytes: number;
  /** Even the last try is over the budget. */
  excedida: boolean;
  formato: PasoDeReduccion['formato'];
}

export const pasosDeReduccion = (transparente: boolean): PasoDeReduccion[] =>
  transparente
    ? [LADO_MAXIMO, 320, 224].map((lado) => ({ lado, formato: 'png', calidad: 1 }))
    : [
        { lado: LADO_MAXIMO, formato: 'jpeg', calidad: 0.85 },
        { lado: 384, formato: 'jpeg', calidad: 0.7 },
        { lado: 256, formato: 'jpeg', calidad: 0.6 },
      ];

const CON_TRANSPARENCIA = /^(\x89PNG|GIF8|RIFF[\s\S]{4}WEBP)/;

/** By the picture's first bytes: a browser's addresses have no extension. */
export const traeTransparencia = (bytes: Uint8Array): boolean =>
  CON_TRANSPARENCIA.test(String.fromCharCode(...bytes.subarray(0, 12)));

/** Writes a picked picture anew, small enough to print fast and to load on any connection. */
export async function prepararImagen(direccion: string): Promise<ImagenPreparada> {
  let preparada!: ImagenPreparada;
  for (const { lado, formato, calidad } of pasosDeReduccion(
    traeTransparencia(await leerArchivo(direccion)),
  )) {
    // Always from the picked one: each writing loses some of the picture.
    const uri = await reescribirImagen(direccion, {
      ancho: lado,
      agrandar: true,
      formato,
      calidad,
    });
    const bytes = (await leerArchivo(uri)).length;
    preparada = { uri, bytes, excedida: bytes > PRESUPUESTO_BYTES, formato };
    if (!preparada.excedida) break;
  }
  return preparada;
}
