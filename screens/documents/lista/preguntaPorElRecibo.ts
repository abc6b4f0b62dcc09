import { type EstadoDeVenta, leerVenta } from '@/lib/api/leerVentas';
import { uuid } from '@/lib/device/azar';
import { type Borrador, borradorNuevo, conTotal } from '@/stores/factura/borrador';
import { useProfileStore } from '@/stores/useProfileStore';
import { faltaSaberDeSuDinero } from '../suVenta/usePreguntaPorSuDinero';
import type { Simplificada } from './filas';

/** What a simplified invoice sold, as a Factura over the same money. */
const comoFactura = ({ documento }: Simplificada, { pagos }: EstadoDeVenta): Borrador => ({
  // Its sale bears the payment's id.
  ...borradorNuevo('01', pagos[0]!),
  client_name: documento.cliente?.nombre ?? '',
  payment_method: documento.metodoPago ?? '01',
  items: documento.items.map(({ descripcion, cantidad, precioUnitario }) =>
    conTotal(
      {
        id: uuid(),
        product_id: null,
        description: descripcion,
        quantity: cantidad,
        price: precioUnitario,
        discount: 0,
        taxable: true,
        iva_inclusive: true,
      },
      '01',
    ),
  ),
});

/** Asks where the money of a voided simplified invoice is, like that of any voided sale; null when nothing is left to say. */
export async function preguntaPorElRecibo(fsv: Simplificada) {
  const venta = await leerVenta(useProfileStore.getState().company?.id ?? '', fsv.id);
  return faltaSaberDeSuDinero(venta) ? { venta, borrador: comoFactura(fsv, venta) } : null;
}
