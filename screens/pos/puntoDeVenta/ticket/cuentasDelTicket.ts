import { totalesDe } from '@/emission/builders/totalesDe';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { laPropinaViajaEnElDocumento } from '@/lib/fiscal/precios/propina';
import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { type CuentasDeLaVenta, conExtras } from '@/lib/ventas/sumaDeEtiquetas';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import {
  borradorDeLaVenta,
  esGravada,
  type Linea,
  type Venta,
} from '../../venta/borradorDeLaVenta';

export { enDinero } from '@/lib/ventas/sumaDeEtiquetas';

export const montoDeLaLinea = (linea: Linea): Centavos =>
  aCentavos(precioConDescuento(linea)) * linea.qty;

export const loExento = (lineas: Linea[]): Centavos =>
  lineas.reduce((suma, linea) => suma + (esGravada(linea) ? 0 : montoDeLaLinea(linea)), 0);

export interface Cuentas extends CuentasDeLaVenta {
  articulos: number;
  /** A table's tip that its document leaves out: the customer hands it over beside the total. */
  propinaAparte: Centavos;
}

export function cuentasDelTicket(venta: Venta, ambiente: string | undefined): Cuentas {
  const totales = totalesDe(solicitudDelBorrador(borradorDeLaVenta(venta), { ambiente }));
  const total = aCentavos(totales.total);
  const iva = aCentavos(totales.iva);
  const subtotal = aCentavos(totales.subtotal) - (venta.documento === '01' ? iva : 0);
  const retenido = aCentavos(totales.iva_retenido);
  const deLaMesa = venta.mesa?.propinaCentavos ?? 0;
  const propina = laPropinaViajaEnElDocumento(ambiente ?? '00') ? deLaMesa : 0;
  const etiquetas = venta.lineas.reduce((suma, linea) => suma + montoDeLaLinea(linea), 0);
  return {
    articulos: venta.lineas.reduce((suma, { qty }) => suma + qty, 0),
    propinaAparte: deLaMesa - propina,
    ...conExtras({ subtotal, iva, total, propina, etiquetas }, retenido),
  };
}
