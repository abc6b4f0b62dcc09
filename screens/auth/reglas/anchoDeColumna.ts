import { medida } from '@/ui/onboarding/tokens';
import { medidas } from '@/ui/tokens';

/** What a sign-in screen's column leaves for its content. */
export const anchoDeColumna = (anchoDeVentana: number): number =>
  Math.min(anchoDeVentana, medidas.columna) - 2 * medida.margen;
