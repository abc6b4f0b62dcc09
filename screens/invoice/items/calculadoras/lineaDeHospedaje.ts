import type { EstanciaDeHotel } from '@/lib/fiscal/precios/hotelFromBooking';
import type { NuevoArticulo } from '@/stores/factura/borrador';

/** A stay as a line of the draft, with the contribution that it was calculated with. */
export const lineaDeHospedaje = (estancia: EstanciaDeHotel): NuevoArticulo => ({
  description: estancia.description,
  quantity: estancia.nights,
  price: estancia.precioUni,
  discount: 0,
  taxable: true,
  _hotelItem: true,
  hotel_nights: estancia.nights,
  hotel_daily_rate: estancia.dailyRate,
  hotel_base_imponible: estancia.baseImponible,
  hotel_iva: estancia.iva,
  hotel_contribucion_turismo: estancia.contribucionTurismo,
  hotel_venta_gravada: estancia.ventaGravada,
  hotel_total_pagar: estancia.totalPagar,
  hotel_resumen_tributo: estancia.resumenTributo,
  tributos_especificos: [{ codigo: '59' }],
});
