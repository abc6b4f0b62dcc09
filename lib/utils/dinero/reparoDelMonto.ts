import { leerMonto } from './filtrarMonto';

/** The authority takes no amount of this size, and the backend stores none. */
export const MONTO_SIN_ALCANZAR = 100_000_000_000;

/** Why the amount in a field can't be stored; undefined when it can. */
export const reparoDelMonto = (texto: string | undefined): string | undefined =>
  (leerMonto(texto) ?? 0) >= MONTO_SIN_ALCANZAR ? 'Ese monto es demasiado grande.' : undefined;
