import type { Categoria, Producto } from '@/lib/api/filas';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';
import type { DatosDeProducto } from '@/stores/useProductStore';

export interface FormularioDeProducto {
  nombre: string;
  /** Texts as typed. */
  precio: string;
  descuento: string;
  sku: string;
  existencias: number;
  favorito: boolean;
  /** The stored address, or that of a picture just picked. */
  foto: string;
  tipo: 'B' | 'S';
  iva: NonNullable<Producto['tax_type']>;
  categoria: string | null;
  conDescuento: boolean;
  tributos: readonly string[];
}

export const PRODUCTO_NUEVO: FormularioDeProducto = {
  nombre: '',
  precio: '',
  descuento: '',
  sku: '',
  existencias: 0,
  favorito: false,
  foto: '',
  tipo: 'B',
  iva: 'GRAVADO',
  categoria: null,
  conDescuento: false,
  tributos: [],
};

/** A new product with what is known of its scanned code; its category only when the business has it. */
export const formularioDeCodigo = (
  { barcode, name = '', price, image_url, category }: CodigoNuevo,
  categorias: readonly Pick<Categoria, 'id' | 'name'>[],
): FormularioDeProducto => ({
  ...PRODUCTO_NUEVO,
  nombre: name,
  precio: price ? formatNumber(price) : '',
  sku: barcode,
  foto: image_url?.startsWith('https://') ? image_url : '',
  categoria:
    categorias.find((una) => sinTildes(una.name) === sinTildes(category ?? ''))?.id ?? null,
});

export const formularioDe = (producto: Producto): FormularioDeProducto => ({
  nombre: producto.name,
  precio: formatNumber(producto.price),
  descuento: producto.discount_percent ? String(producto.discount_percent) : '',
  sku: producto.sku ?? '',
  existencias: producto.stock ?? 0,
  favorito: producto.is_favorite,
  foto: producto.image_url ?? '',
  tipo: producto.type ?? 'S',
  iva: producto.tax_type ?? 'GRAVADO',
  categoria: producto.category_id,
  conDescuento: producto.discount_active,
  tributos: (producto.tributos_especificos ?? []).map(({ codigo }) => codigo),
});

/** What keeps a product from being saved, as the alert says it. */
export function queFalta(
  { nombre, precio, descuento }: FormularioDeProducto,
  esNuevo: boolean,
): { titulo: string; texto: string } | null {
  if (!nombre.trim())
    return { titulo: 'Nombre requerido', texto: 'Escribe cómo se llama lo que vendes.' };
  if (esNuevo && !leerMonto(precio))
    return { titulo: 'Precio requerido', texto: 'El precio debe ser mayor a cero.' };
  if ((leerMonto(descuento) ?? 0) > 100)
    return { titulo: 'Revisa el descuento', texto: 'El descuento va de 0 a 100 %.' };
  return null;
}

export const filaDelFormulario = (
  formulario: FormularioDeProducto,
): DatosDeProducto & { name: string; price: number } => ({
  name: formulario.nombre.trim(),
  price: leerMonto(formulario.precio) ?? 0,
  stock: formulario.existencias,
  sku: formulario.sku,
  is_favorite: formulario.favorito,
  image_url: formulario.foto,
  type: formulario.tipo,
  tax_type: formulario.iva,
  category_id: formulario.categoria,
  discount_active: formulario.conDescuento,
  discount_percent: leerMonto(formulario.descuento) ?? 0,
  tributos_especificos: formulario.tributos.map((codigo) => ({ codigo })),
});

/**
 * Only the columns that the person changed: meanwhile another till may have sold units of the
 * product, and another person may have given it a new price.
 */
export function cambiosDelFormulario(
  antes: FormularioDeProducto,
  ahora: FormularioDeProducto,
): DatosDeProducto {
  const guardada: Record<string, unknown> = filaDelFormulario(antes);
  return Object.fromEntries(
    Object.entries(filaDelFormulario(ahora)).filter(
      ([columna, valor]) => JSON.stringify(valor) !== JSON.stringify(guardada[columna]),
    ),
  );
}
