/*
 * Turns counts, cents and names into the Spanish texts that the rules and the screens share.
 */
import { aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';

export const monto = (centavos: Centavos): string => formatCurrency(aDolares(centavos));

export const personas = (cuantas: number): string => contar(cuantas, 'persona', 'personas');

/** "Mesa 7", but "Terraza". */
export const tituloDeMesa = (numero: string): string =>
  numero.length > 2 ? numero : `Mesa ${numero}`;

export const CUENTA_QUE_NO_ESTA = 'Esa cuenta ya no está en la mesa.';

/**
 * Ends in a full stop because puedeTomarOrden appends another sentence right after it.
 */
export const yaTieneDocumento = (nombre: string): string => `«${nombre}» ya tiene su documento.`;
