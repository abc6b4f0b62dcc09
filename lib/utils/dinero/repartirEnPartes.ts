import type { Centavos } from './centavos';

/** Equal parts in whole cents; the cents left over go to the first ones. */
export function repartirEnPartes(monto: Centavos, partes: number): Centavos[] {
  const cuantas = Math.trunc(partes);
  const total = Math.round(monto);
  if (!Number.isFinite(cuantas) || cuantas <= 0 || !Number.isFinite(total) || total < 0) return [];
  const base = Math.floor(total / cuantas);
  const sobrantes = total - base * cuantas;
  return Array.from({ length: cuantas }, (_, i) => base + (i < sobrantes ? 1 : 0));
}
