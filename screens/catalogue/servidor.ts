import { subirImagen } from '@/lib/api/subirImagen';
import { supabase } from '@/lib/api/supabase';
import { leerArchivo } from '@/lib/device/leerArchivo';
import { reescribirImagen } from '@/lib/device/reescribirImagen';
import { tipoDeImagen } from '@/lib/utils/tipoDeImagen';

/** Wide enough for the editor; cards show it at a quarter of that. */
const ANCHO_DE_FOTO = 1000;

/** Answers the public address of a product's photo, uploading it when it was just picked. */
export async function subirFoto(companyId: string, foto: string): Promise<string> {
  if (!foto || foto.startsWith('http')) return foto;
  const esPng = tipoDeImagen(await leerArchivo(foto))?.extension === 'png';
  const reducida = await reescribirImagen(foto, {
    ancho: ANCHO_DE_FOTO,
    formato: esPng ? 'png' : 'jpeg',
    calidad: 0.8,
  });
  return subirImagen('product-images', companyId, reducida);
}

/** Takes every product out of a category, also those that this phone does not hold. */
export async function vaciarCategoria(companyId: string, categoriaId: string): Promise<void> {
  const { error } = await supabase
    .from('products')
    .update({ category_id: null })
    .eq('company_id', companyId)
    .eq('category_id', categoriaId);
  if (error) throw error;
}
