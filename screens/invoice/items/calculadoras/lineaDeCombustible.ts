import type { DespachoDeCombustible } from '@/lib/fiscal/precios/gasFromPump';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import type { NuevoArticulo } from '@/stores/factura/borrador';

/** A dispatch as a line of the draft: its figures go along, since they add up to what was paid. */
export const lineaDeCombustible = (
  despacho: DespachoDeCombustible,
  tipo: TipoDte,
): NuevoArticulo => ({
  description: despacho.fuelDescription,
  quantity: despacho.gallons,
  price: tiposDte[tipo].precio === 'conIva' ? despacho.pumpPrice : despacho.basePrecio,
  discount: 0,
  taxable: true,
  iva_inclusive: true,
  gallons_input: despacho.gallons,
  total_paid: despacho.total,
  fuel_subtotal: despacho.subtotal,
  fuel_fovial: despacho.fovial,
  fuel_cotrans: despacho.cotrans,
  fuel_iva: despacho.iva,
  fuel_ventas_gravadas: despacho.ventasGravadas,
  fuel_pump_price: despacho.pumpPrice,
  fuel_base_precio: despacho.basePrecio,
  fuel_price_all: despacho.priceAll,
  fuel_type: despacho.fuelType,
  tributos_especificos: [{ codigo: 'D1' }, { codigo: 'C8' }],
});
