import { lineaSegunTipo } from '@/emission/builders/lineaSegunTipo';
import type { Producto } from '@/lib/api/filas';
import { precioDeCatalogo } from '@/lib/fiscal/precios/precioDeCatalogo';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { parseAmount } from '@/lib/utils/dinero/parseAmount';
import type { ArticuloDelBorrador, NuevoArticulo } from '@/stores/factura/borrador';
import { ITEMS } from '../porTipo';

/** What a line has from its product, and loses whole when another one takes its place. */
type DelProducto = Pick<
  ArticuloDelBorrador,
  'product_id' | 'taxable' | 'tributos_especificos' | 'iva_inclusive'
>;

const SIN_PRODUCTO: DelProducto = {
  product_id: undefined,
  taxable: undefined,
  tributos_especificos: undefined,
  iva_inclusive: undefined,
};

/** The form of a line: texts as typed. */
export interface Formulario {
  /** The line under edit. */
  id: string | null;
  producto: DelProducto;
  descripcion: string;
  cantidad: string;
  precio: string;
  conDescuento: boolean;
  descuento: string;
  /** Of a donation: 1 money, 2 goods, 3 services. */
  donacion: number;
  depreciacion: string;
}

export const FORMULARIO_VACIO: Formulario = {
  id: null,
  producto: SIN_PRODUCTO,
  descripcion: '',
  cantidad: '',
  precio: '',
  conDescuento: false,
  descuento: '',
  donacion: 1,
  depreciacion: '',
};

/** Charged a gallon, outside of the price's VAT. */
const POR_GALON = ['D1', 'C8'];

function delProducto({ id, tax_type, tributos_especificos: tributos }: Producto): DelProducto {
  return {
    product_id: id,
    taxable: (tax_type ?? 'GRAVADO') === 'GRAVADO',
    tributos_especificos: tributos?.length ? tributos : undefined,
    iva_inclusive: tributos?.some(({ codigo }) => POR_GALON.includes(codigo)) || undefined,
  };
}

/** The form with a product of the catalogue in it; a line under edit stays the one under edit. */
export function conProducto(antes: Formulario, elegido: Producto, tipo: TipoDte): Formulario {
  const producto = delProducto(elegido);
  // Its automatic discount is meant for sales.
  const rebaja = tiposDte[tipo].cobra && elegido.discount_active ? elegido.discount_percent : 0;
  return {
    ...antes,
    producto,
    descripcion: elegido.name,
    cantidad: '1',
    precio: formatNumber(precioDeCatalogo(tipo, elegido.price, producto.taxable)),
    conDescuento: rebaja > 0,
    descuento: rebaja > 0 ? String(rebaja) : '',
  };
}

/** What one unit comes to once it is picked. */
export function precioAlElegir(producto: Producto, tipo: TipoDte): number {
  const articulo = articuloDe(conProducto(FORMULARIO_VACIO, producto, tipo), tipo);
  return lineaSegunTipo({ ...articulo, unitPrice: articulo.price }, tipo).venta;
}

export const PLANTILLAS = [
  { nombre: 'Consultoría', precio: '50.00' },
  { nombre: 'Producto físico', precio: '0.00' },
  { nombre: 'Servicio', precio: '0.00' },
] as const;

export const conPlantilla = (
  antes: Formulario,
  { nombre, precio }: (typeof PLANTILLAS)[number],
): Formulario => ({
  ...antes,
  producto: SIN_PRODUCTO,
  descripcion: nombre,
  cantidad: '1',
  precio,
});

export const formularioDe = (articulo: ArticuloDelBorrador): Formulario => ({
  id: articulo.id,
  producto: {
    product_id: articulo.product_id,
    taxable: articulo.taxable,
    tributos_especificos: articulo.tributos_especificos,
    iva_inclusive: articulo.iva_inclusive,
  },
  descripcion: articulo.description,
  cantidad: String(articulo.quantity),
  precio: formatNumber(articulo.price),
  conDescuento: !!articulo.discount,
  descuento: articulo.discount ? String(articulo.discount) : '',
  donacion: articulo.tipo_donacion ?? 1,
  depreciacion: articulo.depreciacion ? formatNumber(articulo.depreciacion) : '',
});

export const BIENES = 2;

/** The line that the form stands for. */
export const articuloDe = (formulario: Formulario, tipo: TipoDte): NuevoArticulo => ({
  ...formulario.producto,
  description: formulario.descripcion.trim(),
  quantity: parseAmount(formulario.cantidad),
  price: leerMonto(formulario.precio) ?? 0,
  discount: formulario.conDescuento ? parseAmount(formulario.descuento) : 0,
  ...(ITEMS[tipo].donacion && {
    tipo_donacion: formulario.donacion,
    depreciacion: formulario.donacion === BIENES ? (leerMonto(formulario.depreciacion) ?? 0) : 0,
  }),
});

/** Enough for a line; what is too much is told when it is added. */
export const sePuedeAgregar = ({ description, quantity, price }: NuevoArticulo): boolean =>
  description.length >= 3 && quantity > 0 && price > 0;

/** A percentage as it is typed: what doesn't fit leaves the text as it was. */
export function filtrarPorcentaje(texto: string, anterior: string): string {
  const limpio = texto.replace(/[^0-9.,]/g, '').replace(',', '.');
  return /^\d{0,3}(\.\d{0,2})?$/.test(limpio) && parseAmount(limpio) <= 100 ? limpio : anterior;
}
