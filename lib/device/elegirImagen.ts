import type { ImagePickerOptions } from 'expo-image-picker';

export type FuenteDeImagen = 'camara' | 'galeria';

export type ImagenElegida =
  | { estado: 'elegida'; direccion: string }
  | { estado: 'cancelada' }
  /** The camera may not be used; photos are picked without a permission. */
  | { estado: 'sinPermiso' };

/** Takes one picture or picks one; `recorte` (width, height) lets the person cut it to a shape. */
export async function elegirImagen(
  fuente: FuenteDeImagen,
  recorte?: [number, number],
  calidad = 0.8,
): Promise<ImagenElegida> {
  const selector = await import('expo-image-picker');
  const opciones: ImagePickerOptions = {
    mediaTypes: ['images'],
    quality: calidad,
    ...(recorte && { allowsEditing: true, aspect: recorte }),
  };
  if (fuente === 'camara' && !(await selector.requestCameraPermissionsAsync()).granted)
    return { estado: 'sinPermiso' };
  const { assets } = await (fuente === 'camara'
    ? selector.launchCameraAsync(opciones)
    : selector.launchImageLibraryAsync(opciones));
  const direccion = assets?.[0]?.uri;
  return direccion ? { estado: 'elegida', direccion } : { estado: 'cancelada' };
}
