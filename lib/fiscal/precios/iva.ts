/*
 * Converts amounts in cents between net and gross at a single VAT rate, which other modules share.
 */
import { type Centavos, proporcion } from '@/lib/utils/dinero/centavos';

export const IVA_PORCENTAJE = 13;

/** A gross amount in hundredths of its net one: 113. */
const BRUTO = 100 + IVA_PORCENTAJE;

export const ivaDeNetoEnCentavos = (neto: Centavos): Centavos =>
  proporcion(neto, IVA_PORCENTAJE, 100);

/**
 * VAT is rounded before it is added, so 8850 takes 1151 and gives 10001.
 */
export const brutoDeNetoEnCentavos = (neto: Centavos): Centavos => neto + ivaDeNetoEnCentavos(neto);

export const netoDeBrutoEnCentavos = (bruto: Centavos): Centavos => proporcion(bruto, 100, BRUTO);

export const ivaContenidoEnCentavos = (bruto: Centavos): Centavos =>
  proporcion(bruto, IVA_PORCENTAJE, BRUTO);
