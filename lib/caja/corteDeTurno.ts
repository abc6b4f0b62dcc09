/** A cashier's cut: what they took since their shift began, or since their last cut. */
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';

/** As the backend adds them up, before the cut and in it. */
export type CifrasDelTurno = Record<
  'efectivo' | 'tarjeta' | 'transferencia' | 'ventas_total' | 'retiros' | 'cantidad',
  number
>;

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
