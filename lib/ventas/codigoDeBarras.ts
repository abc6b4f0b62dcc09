import type { Producto } from '@/lib/api/filas';

/** What is known of a scanned code that the catalogue does not have. */
export interface CodigoNuevo {
  barcode: string;
  name?: string;
  /** Suggested, in dollars. */
  price?: number;
  brand?: string | null;
  image_url?: string | null;
  category?: string | null;
}

/** The first product that bears exactly this code. */
export const productoConCodigo = <P extends Pick<Producto, 'sku' | 'barcode' | 'codigo'>>(
  productos: readonly P[],
  texto: string | undefined,
): P | undefined =>
  texto
    ? productos.find(({ sku, barcode, codigo }) => [sku, barcode, codigo].includes(texto))
    : undefined;
