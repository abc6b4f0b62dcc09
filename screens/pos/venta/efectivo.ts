import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';

const BILLETES = [1, 5, 10, 20, 50, 100];

/** The bills that cover an amount with change to give, in dollars, smallest first. */
export const billetesMayores = (debe: Centavos): number[] =>
  BILLETES.filter((billete) => aCentavos(billete) > debe);

/** What a customer is likely to hand over: the next whole dollar, or a bill. */
export function billetesSugeridos(debe: Centavos): number[] {
  if (debe <= 0) return [];
  const redondo = debe % 100 === 0 ? [] : [Math.ceil(debe / 100)];
  return [...new Set([...redondo, ...billetesMayores(debe)])].slice(0, 3);
}

/** The change for what was tendered, as typed; negative when that is short. Nothing typed is exact. */
export function cambioDe(debe: Centavos, entregado: string): Centavos {
  const dolares = leerMonto(entregado);
  return dolares === null ? 0 : aCentavos(dolares) - debe;
}
