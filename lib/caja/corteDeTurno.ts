/** A cashier's cut: what they took since their shift began, or since their last cut. */
import { destinoDe } from '@/lib/fiscal/catalogos/formasDePago';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { esMovimientoDeCaja } from './movimientos';

interface Turno {
  clock_in: string;
  clock_out: string | null;
  created_at: string;
}

/**
 * Since when sales wait for a cut, unless one was made later. A running shift counts from its
 * clock-in, and so does one that crossed midnight and has ended; otherwise the day does.
 */
export function inicioDelTurno(deHoy: readonly Turno[], ahora: Date): string {
  // Payments carry the backend's clock: a phone that runs ahead must not skip the first ones.
  const inicioDe = ({ clock_in, created_at }: Turno) =>
    Math.min(Date.parse(clock_in), Date.parse(created_at));
  const abierto = deHoy.find(({ clock_out }) => !clock_out);
  const dia = inicioDelDiaSV(diaSV(ahora)).getTime();
  return new Date(
    abierto ? inicioDe(abierto) : Math.min(dia, ...deHoy.map(inicioDe)),
  ).toISOString();
}

/** A sale on credit or of an unknown form counts, and adds to no column. */
export function sumarTurno(pagos: readonly { amount: number; payment_method: string }[]) {
  const suma = { caja: 0, banco: 0, digital: 0, credito: 0, desconocido: 0, retiros: 0 };
  let count = 0;
  for (const { amount, payment_method } of pagos) {
    if (payment_method === 'retiro') suma.retiros += aCentavos(amount);
    if (esMovimientoDeCaja(payment_method)) continue;
    suma[destinoDe(payment_method)] += aCentavos(amount);
    count += 1;
  }
  return {
    efectivo: aDolares(suma.caja),
    tarjeta: aDolares(suma.banco),
    transferencia: aDolares(suma.digital),
    total: aDolares(suma.caja + suma.banco + suma.digital),
    retiros: aDolares(suma.retiros),
    count,
  };
}

export type CifrasDelTurno = ReturnType<typeof sumarTurno>;

/** The same as columns of `cortes_caja`. */
export const columnasDelCorte = ({ total, count, ...montos }: CifrasDelTurno) => ({
  ...montos,
  ventas_total: total,
  cantidad: count,
});
