import { round2 } from '@/lib/utils/dinero/round2';

/** What the fuel calculator leaves on the line it prices, in dollars. */
export interface CifrasDeCombustible {
  gallons_input: number;
  total_paid: number;
  fuel_subtotal: number;
  fuel_iva: number;
  fuel_fovial: number;
  fuel_cotrans: number;
}

/** What the lodging calculator leaves on the line it prices, in dollars. */
export interface CifrasDeHotel {
  _hotelItem: true;
  hotel_venta_gravada: number;
  hotel_iva: number;
  hotel_contribucion_turismo: number;
  hotel_total_pagar: number;
}

export interface MontosDelMotor {
  /** VAT inside, specific taxes outside. */
  subtotal: number;
  iva: number;
  tributos: { codigo: string; monto: number }[];
  total: number;
}

const tieneCifras = (item: object, claves: readonly string[]): boolean =>
  claves.every((clave) => Number.isFinite((item as Record<string, unknown>)[clave]));

const DE_COMBUSTIBLE = [
  'gallons_input',
  'total_paid',
  'fuel_subtotal',
  'fuel_iva',
  'fuel_fovial',
  'fuel_cotrans',
] as const satisfies readonly (keyof CifrasDeCombustible)[];

const DE_HOTEL = [
  'hotel_total_pagar',
  'hotel_venta_gravada',
  'hotel_iva',
  'hotel_contribucion_turismo',
] as const satisfies readonly (keyof CifrasDeHotel)[];

export const esCombustible = (item: object): item is CifrasDeCombustible =>
  tieneCifras(item, DE_COMBUSTIBLE);

export const esHotel = (item: object): item is CifrasDeHotel =>
  '_hotelItem' in item && item._hotelItem === true && tieneCifras(item, DE_HOTEL);

/** The amounts of a line that a calculator priced; they are never computed again from the rates. */
export function montosDelMotor(item: object): MontosDelMotor | null {
  if (esCombustible(item)) {
    return {
      subtotal: item.fuel_subtotal,
      iva: item.fuel_iva,
      tributos: [
        { codigo: 'D1', monto: item.fuel_fovial },
        { codigo: 'C8', monto: item.fuel_cotrans },
      ],
      total: item.total_paid,
    };
  }
  if (esHotel(item)) {
    return {
      subtotal: round2(item.hotel_venta_gravada + item.hotel_iva),
      iva: item.hotel_iva,
      tributos: [{ codigo: '59', monto: item.hotel_contribucion_turismo }],
      total: item.hotel_total_pagar,
    };
  }
  return null;
}
