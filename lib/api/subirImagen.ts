/*
 * Stores a picture under the kind that its bytes show, whatever its address says; an unknown kind
 * throws before anything is uploaded.
 */
import { leerArchivo } from '../device/leerArchivo';
import { tipoDeImagen } from '../utils/tipoDeImagen';
import { supabase } from './supabase';

type Cubeta = 'profile-images' | 'avatars' | 'product-images';

/** Uploads a picked picture as `<carpeta>/<now>.<kind>` and answers its public address. */
export async function subirImagen(
  cubeta: Cubeta,
  carpeta: string,
  direccion: string,
): Promise<string> {
  const bytes = await leerArchivo(direccion);
  const imagen = tipoDeImagen(bytes);
  if (!imagen) throw new Error('Usa una imagen PNG, JPG o WebP.');
  const ruta = `${carpeta}/${Date.now()}.${imagen.extension}`;
  const archivos = supabase.storage.from(cubeta);
  // `slice` copies the bytes into a buffer of exactly their length, while the buffer behind a view
  // may be larger.
  const { error } = await archivos.upload(ruta, bytes.slice().buffer, {
    contentType: imagen.tipo,
    upsert: true,
  });
  if (error) throw error;
  return archivos.getPublicUrl(ruta).data.publicUrl;
}
