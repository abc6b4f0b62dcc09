import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { aCentavos, aDolares, type Centavos, proporcion } from '@/lib/utils/dinero/centavos';
import { type Ticket, ticketNuevo } from '../puntoDeVenta/ticket/ticket';
import { type Linea, lineaSuelta } from '../venta/borradorDeLaVenta';
import type { Encargo } from './servidor';

const RESTO = 'Resto de';

/**
 * The articles of an order, so that they leave the stock, at what is left of their price. Where that doesn't
 * come out in whole cents, or an article bears taxes of its own, one line stands for all of them.
 */
function lineasDelResto(lineas: readonly Linea[], resto: Centavos): Linea[] {
  const montos = lineas.map((linea) => aCentavos(precioConDescuento(linea)) * linea.qty);
  const total = montos.reduce((suma, monto) => suma + monto, 0);
  let [antes, repartido] = [0, 0];
  const suyas = lineas.map((linea, i) => {
    antes += montos[i]!;
    const monto = proporcion(resto, antes, total) - repartido;
    repartido += monto;
    return { linea, porUnidad: monto / linea.qty };
  });
  if (
    suyas.every(
      ({ linea, porUnidad }) =>
        porUnidad > 0 && Number.isInteger(porUnidad) && !linea.tributos_especificos?.length,
    )
  )
    return suyas.map(({ linea, porUnidad }) => ({
      ...linea,
      name: `${RESTO} ${linea.name}`,
      price: aDolares(porUnidad),
      discount_active: false,
      discount_percent: 0,
    }));
  const otras = lineas.length > 1 ? ` y ${lineas.length - 1} más` : '';
  const name = `${RESTO} ${lineas[0]?.name ?? 'un pedido'}${otras}`;
  return [lineaSuelta({ id: 'resto', name, price: aDolares(resto) })];
}

/** What is left of an order, as a sale of its own: its first part has its document. */
export const ticketDelResto = ({ resto, total, documentado, venta }: Encargo): Ticket => ({
  ...ticketNuevo(venta.documento),
  ...venta,
  correoPreguntado: true,
  dteId: resto,
  lineas: lineasDelResto(venta.lineas, total - documentado),
  encargo: { total, documentado },
});
