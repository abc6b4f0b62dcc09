import type { Producto } from '@/lib/api/filas';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';

type Buscable = Partial<Pick<Producto, 'name' | 'code' | 'sku' | 'barcode'>>;

const normalizar = (valor: unknown): string => sinTildes(String(valor ?? '')).trim();

/** Each key would fold two thousand names anew. */
const textos = new WeakMap<Buscable, string>();

function textoDe(producto: Buscable): string {
  const { name, code, sku, barcode } = producto;
  const texto = textos.get(producto) ?? normalizar([name, code, sku, barcode].join(' '));
  textos.set(producto, texto);
  return texto;
}

/** The test of a search: each of its words stands somewhere in a product's name or codes. */
export function productoCoincide(consulta: string): (producto: Buscable) => boolean {
  const palabras = normalizar(consulta).split(/\s+/);
  return (producto) => palabras.every((palabra) => textoDe(producto).includes(palabra));
}
