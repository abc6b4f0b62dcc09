import { round2 } from '@/lib/utils/dinero/round2';
import { type TipoDte, tiposDte } from '../tiposDte';
import { IVA_PORCENTAJE } from './iva';

export const ROOM_TYPES = [
  { id: 'standard', label: 'Habitación Estándar', marca: '🛏️' },
  { id: 'superior', label: 'Habitación Superior', marca: '🌟' },
  { id: 'suite', label: 'Suite', marca: '💎' },
  { id: 'cabin', label: 'Cabaña', marca: '🏡' },
  { id: 'custom', label: 'Otro', marca: '✏️' },
] as const;

const IVA = IVA_PORCENTAJE / 100;
const CON_IVA = (100 + IVA_PORCENTAJE) / 100;
const CONTRIBUCION = 0.05;
const TRIBUTO = { codigo: '59', descripcion: 'Turismo — Alojamiento' };

/** A hotel quotes its rate to companies without VAT, to everybody else with it. */
export const tarifaSinIva = (tipo: TipoDte): boolean => tipo !== '01';

/** What a stay comes to, from its nights and the nightly rate as the hotel quotes it. */
export function hotelFromBooking({
  nights,
  dailyRate,
  tipoFactura,
  roomType,
}: {
  nights: number;
  dailyRate: number;
  tipoFactura: TipoDte;
  roomType: string;
}) {
  const neta = tarifaSinIva(tipoFactura);
  const subtotalAlojamiento = round2(nights * dailyRate);
  const baseImponible = neta ? subtotalAlojamiento : round2(subtotalAlojamiento / CON_IVA);
  const iva = neta
    ? round2(subtotalAlojamiento * IVA)
    : round2(subtotalAlojamiento - baseImponible);
  const contribucionTurismo = round2(baseImponible * CONTRIBUCION);
  return {
    description: `Alojamiento 🏨 - ${roomType} (${nights === 1 ? '1 noche' : `${nights} noches`})`,
    nights,
    dailyRate,
    subtotalAlojamiento,
    baseImponible,
    iva,
    contribucionTurismo,
    /** A night as a line of the document is priced. */
    precioUni:
      neta && tiposDte[tipoFactura].precio === 'conIva' ? round2(dailyRate * CON_IVA) : dailyRate,
    ventaGravada: baseImponible,
    totalPagar: round2(baseImponible + iva + contribucionTurismo),
    resumenTributo: { ...TRIBUTO, valor: contribucionTurismo },
  };
}

export type EstanciaDeHotel = ReturnType<typeof hotelFromBooking>;
