import { round2 } from '@/lib/utils/dinero/round2';

export const FUEL_TYPES = [
  { id: 'regular', label: 'Regular', marca: '🟢', description: 'Gasolina Regular' },
  { id: 'super', label: 'Súper', marca: '🔴', description: 'Gasolina Súper' },
  { id: 'diesel', label: 'Diésel', marca: '🟡', description: 'Diésel' },
] as const;

export type TipoDeCombustible = (typeof FUEL_TYPES)[number]['id'];

const FOVIAL = 0.2;
/** FOVIAL and COTRANS, dollars a gallon. */
const CARGOS = FOVIAL + 0.1;
const CON_IVA = 1.13;

/** Dollars a gallon. No fuel costs less, nor more: the readings were swapped, or one is mistyped. */
const PRECIO_MINIMO = 1;
const PRECIO_MAXIMO = 100;

const a = (decimales: number) => {
  const escala = 10 ** decimales;
  return (valor: number) => Math.round(valor * escala) / escala;
};
const a4 = a(4);
const a5 = a(5);

/** What a dispatch comes to, from the two numbers on the pump's display; null when they can't be. */
export function gasFromPump({
  dollars,
  gallons,
  fuelType,
}: {
  dollars: number;
  gallons: number;
  fuelType: TipoDeCombustible;
}) {
  const precio = dollars / gallons;
  if (!(dollars > 0 && precio > PRECIO_MINIMO && precio < PRECIO_MAXIMO)) return null;
  const sinCargos = precio - CARGOS;
  const cargos = round2(gallons * CARGOS);
  const fovial = round2(gallons * FOVIAL);
  const subtotal = round2(dollars - cargos);
  const neto = sinCargos / CON_IVA;
  const ventasGravadas = a5(gallons * neto);
  return {
    fuelType,
    fuelDescription: FUEL_TYPES.find(({ id }) => id === fuelType)!.description,
    priceAll: a4(precio),
    pumpPrice: a4(sinCargos),
    basePrecio: a4(neto),
    gallons: a5(gallons),
    subtotal,
    ventasGravadas,
    iva: round2(subtotal - round2(ventasGravadas)),
    fovial,
    // What is left of both, so that they add up to what was charged.
    cotrans: round2(cargos - fovial),
    total: dollars,
  };
}

export type DespachoDeCombustible = NonNullable<ReturnType<typeof gasFromPump>>;
