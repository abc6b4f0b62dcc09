import { formatCurrency } from '../utils/dinero/formatCurrency';
import { round2 } from '../utils/dinero/round2';
import { diaAnterior } from '../utils/fechas/diaSV';
import { horaSV } from '../utils/fechas/fechaEnPalabras';
import type { Noche } from './filasDelDia';

/** The day whose drawer is open at a place: after midnight it may still be yesterday's. */
export const diaDelCajon = (
  { hoy, de_anoche }: { hoy: string; de_anoche: readonly (string | null)[] },
  lugar: string | null,
): string => (de_anoche.includes(lugar) ? diaAnterior(hoy) : hoy);

/** By how much the drawer holds more cash than its calendar day's sales brought. */
export const desfaseDe = ({ despues, antes }: Noche): number => round2(despues - antes);

/** "la 1:05 a. m.", "las 2:05 a. m." */
export const laHora = (instante: string): string => {
  const hora = horaSV(instante);
  return `${hora.startsWith('1:') ? 'la' : 'las'} ${hora}`;
};

/** Why a drawer's figures add up only with cash of another day, or without some of its own. */
export function frasesDeLaNoche({ despues, ultima, antes }: Noche): string[] {
  const monto = (cuanto: number) => formatCurrency(Math.abs(cuanto));
  return [
    despues > 0 &&
      (ultima
        ? `Con ${monto(despues)} que entraron hasta ${laHora(ultima)}`
        : `Con ${monto(despues)} que al contar estaban en la caja.`),
    despues < 0 &&
      `Sin ${monto(despues)} que entraron después de contar: quedan en la caja del día siguiente.`,
    antes > 0 &&
      `Sin ${monto(antes)} de la madrugada, que ya estaban en la caja de la noche anterior.`,
    antes < 0 && `Con ${monto(antes)} que entraron después del conteo anterior.`,
  ].filter((frase) => frase !== false);
}
