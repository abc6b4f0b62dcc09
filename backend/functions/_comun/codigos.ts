import { createHmac, randomInt, timingSafeEqual } from 'node:crypto';
import type { Ajustes } from '@/backend/server/ajustes';

export const INTENTOS_POR_CODIGO = 5;
/** Of one caller at one account, however many codes are asked for. */
export const FALLOS_AL_DIA = 15;
export const MINUTOS_DE_CODIGO = 10;

export const codigoNuevo = (): string => String(randomInt(1_000_000)).padStart(6, '0');

/** Keyed: six digits behind a plain hash would be tried through in a second. */
export const huellaDeCodigo = (ajustes: Ajustes, motivo: string, codigo: string): string =>
  createHmac('sha256', Buffer.from(ajustes.claveMaestra, 'hex'))
    .update(`${motivo}\n${codigo}`)
    .digest('hex');

export function mismaHuella(una: string, otra: string): boolean {
  const [a, b] = [Buffer.from(una), Buffer.from(otra)];
  return a.length === b.length && timingSafeEqual(a, b);
}
