import { lineaSegunTipo } from '@/emission/builders/lineaSegunTipo';
import { DONACION } from '@/emission/builders/sumas';
import type { Producto } from '@/lib/api/filas';
import { precioDeCatalogo } from '@/lib/fiscal/precios/precioDeCatalogo';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { parseAmount } from '@/lib/utils/dinero/parseAmount';
import { leerCantidad } from '@/lib/utils/texto/leerCantidad';
import type { ArticuloDelBorrador, NuevoArticulo } from '@/stores/factura/borrador';
import { enFrase } from '../enFrase';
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
  // Its automatic discount is meant for sales, and for giving one back.
  const { cobra, signo } = tiposDte[tipo];
  const rebaja = (cobra || signo < 0) && elegido.discount_active ? elegido.discount_percent : 0;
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
  cantidad: articulo.quantity.toFixed(8).replace(/\.?0+$/, ''),
  precio: formatNumber(articulo.price),
  conDescuento: !!articulo.discount,
  descuento: articulo.discount ? String(articulo.discount) : '',
  donacion: articulo.tipo_donacion ?? 1,
  depreciacion: articulo.depreciacion ? formatNumber(articulo.depreciacion) : '',
});

/** The line that the form stands for. */
export const articuloDe = (formulario: Formulario, tipo: TipoDte): NuevoArticulo => ({
  ...formulario.producto,
  description: formulario.descripcion.trim(),
  quantity: leerCantidad(formulario.cantidad) ?? 0,
  price: leerMonto(formulario.precio) ?? 0,
  discount: formulario.conDescuento ? parseAmount(formulario.descuento) : 0,
  ...(ITEMS[tipo].donacion && {
    tipo_donacion: formulario.donacion,
    depreciacion:
      formulario.donacion === DONACION.bienes ? (leerMonto(formulario.depreciacion) ?? 0) : 0,
  }),
});

/** What is plainly wrong with a field, told while it is typed. */
export function erroresAlEscribir(formulario: Formulario, tipo: TipoDte) {
  const { cantidad } = formulario;
  const articulo = articuloDe(formulario, tipo);
  const { venta } = lineaSegunTipo({ ...articulo, unitPrice: articulo.price }, tipo);
  // A lone mark is a fraction that has just begun.
  const ilegible = !/^[.,]?$/.test(cantidad.trim()) && leerCantidad(cantidad) === null;
  return {
    cantidad: ilegible ? 'Escribe un número, como 2 o 1.5' : null,
    depreciacion:
      articulo.price > 0 && venta < 0 ? 'La depreciación no puede ser mayor que el valor' : null,
  };
}

/** What keeps the form from being a line, in a sentence; what is too much is told when it is added. */
export function loQueLeFalta(formulario: Formulario, tipo: TipoDte): string | null {
  const { description, quantity, price } = articuloDe(formulario, tipo);
  const faltan = [
    description.length < 3 &&
      (description ? 'una descripción de 3 letras o más' : 'la descripción'),
    quantity <= 0 && 'la cantidad',
    price <= 0 && (ITEMS[tipo].donacion ? 'el valor' : 'el precio'),
  ].filter((falta) => falta !== false);
  return faltan.length > 0
    ? enFrase(faltan)
    : erroresAlEscribir(formulario, tipo).depreciacion && 'Revisa la depreciación.';
}

/** A percentage as it is typed: what doesn't fit leaves the text as it was. */
export function filtrarPorcentaje(texto: string, anterior: string): string {
  const limpio = texto.replace(/[^0-9.,]/g, '').replace(',', '.');
  return /^\d{0,3}(\.\d{0,2})?$/.test(limpio) && parseAmount(limpio) <= 100 ? limpio : anterior;
}
