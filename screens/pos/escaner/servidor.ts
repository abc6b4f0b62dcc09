import { supabase } from '@/lib/api/supabase';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';

/** What the database that all businesses share knows of a code; only the code when it does not answer. */
export async function buscarCodigo(barcode: string): Promise<CodigoNuevo> {
  const { data } = await supabase
    .from('barcode_products')
    .select('name, default_price, brand, image_url, category')
    .eq('barcode', barcode)
    .retry(false)
    .maybeSingle();
  if (!data) return { barcode };
  const { name, default_price, ...resto } = data;
  return { barcode, name: name ?? '', price: default_price ?? 0, ...resto };
}
