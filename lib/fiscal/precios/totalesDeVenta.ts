import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { ivaContenidoEnCentavos, ivaDeNetoEnCentavos, netoDeBrutoEnCentavos } from './iva';

export interface LineaConPrecio {
  /** In dollars, VAT inside. */
  precioUnitario: number;
  cantidad: number;
}

const sumar = (
  lineas: readonly LineaConPrecio[],
  precio: (enCentavos: Centavos) => Centavos,
): Centavos =>
  lineas.reduce(
    (suma, linea) => suma + Math.round(precio(aCentavos(linea.precioUnitario)) * linea.cantidad),
    0,
  );

/** A consumer invoice: each line to the cent, the VAT inside taken once from their sum. */
export function totalComoFEEnCentavos(lineas: readonly LineaConPrecio[]) {
  const total = sumar(lineas, (precio) => precio);
  return { total, ivaContenido: ivaContenidoEnCentavos(total) };
}

/**
 * A tax-credit invoice of the same prices: the net comes from each unit and the VAT goes on their
 * sum, so its total may lie some cents beside the consumer invoice's.
 */
export function totalComoCCFEnCentavos(lineas: readonly LineaConPrecio[]) {
  const gravado = sumar(lineas, netoDeBrutoEnCentavos);
  const iva = ivaDeNetoEnCentavos(gravado);
  return { gravado, iva, total: gravado + iva };
}
