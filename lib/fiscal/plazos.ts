import { diaHabilDelMes, diaHabilN, nthBusinessDayOfMonth } from '@/lib/utils/fechas/diasHabiles';
import { fichaDte } from './tiposDte';

const HORA_MS = 3_600_000;
const DIA_MS = 24 * HORA_MS;

/** The monthly declaration, and the invalidation of most documents, end on this business day. */
const DIA_HABIL_LIMITE = 10;

/** Makers and sellers of medicines: their facturas can be invalidated for two years. */
export const ACTIVIDADES_CON_DOS_ANIOS: readonly string[] = [
  '21001',
  '21008',
  '46482',
  '46484',
  '46491',
  '47721',
];

type Momento = Date | number | string | null | undefined;
type Actividad = string | number | null | undefined;

const enMs = (momento: Momento): number =>
  momento == null || momento === '' ? Number.NaN : new Date(momento).getTime();

/** The declaration of special operations of a month (0 to 11) falls due in the next one. */
export const eoeDeadline = (anio: number, mes: number): Date =>
  diaHabilN(anio, mes + 1, DIA_HABIL_LIMITE);

/** What is left to declare last month's special operations; the last day counts as one. */
export function eoeDeadlineForPreviousMonth(hoy = new Date()) {
  const [anio, mes] = [hoy.getFullYear(), hoy.getMonth()];
  const habiles = Array.from({ length: DIA_HABIL_LIMITE }, (_, i) =>
    diaHabilDelMes(anio, mes, i + 1),
  );
  const businessDaysLeft = habiles.filter((dia) => dia >= hoy.getDate()).length;
  return {
    deadline: nthBusinessDayOfMonth(anio, mes, DIA_HABIL_LIMITE),
    businessDaysLeft,
    inWindow: businessDaysLeft > 0,
  };
}

/** Month 0 to 11. A day beyond the end of its month runs on into the next, as in `Date`. */
export type DiaDeCalendario = [anio: number, mes: number, dia: number];

/** The last day to invalidate a document of a day, by the calendar alone: whose, says the caller. */
export function ultimoDiaParaInvalidar(
  tipo: string,
  [anio, mes, dia]: DiaDeCalendario,
  actividad: Actividad,
): DiaDeCalendario {
  if (!fichaDte(tipo)?.esFactura) {
    return [anio, mes + 1, diaHabilDelMes(anio, mes + 1, DIA_HABIL_LIMITE)];
  }
  return ACTIVIDADES_CON_DOS_ANIOS.includes(String(actividad))
    ? [anio + 2, mes, dia]
    : [anio, mes + 3, dia];
}

/** The last instant to invalidate a document, on the device's calendar. */
export function invalidacionDeadline(tipo: string, creado: Momento, actividad?: Actividad): Date {
  const dia = new Date(enMs(creado));
  const ultimo = ultimoDiaParaInvalidar(
    tipo,
    [dia.getFullYear(), dia.getMonth(), dia.getDate()],
    actividad,
  );
  return new Date(...ultimo, 23, 59, 59, 999);
}

/**
 * 72 hours to transmit the documents of a contingency, from the seal of its event. `hoursLeft` is
 * negative once they have passed, and 0 when nothing waits.
 */
export function contingenciaTransmitState(
  selloRecibidoAt: Momento,
  hayPendientes: boolean,
  ahora = new Date(),
) {
  const fin = enMs(selloRecibidoAt) + 72 * HORA_MS;
  const corre = hayPendientes && !Number.isNaN(fin);
  const hoursLeft = corre ? (fin - ahora.getTime()) / HORA_MS : 0;
  return {
    deadline: Number.isNaN(fin) ? null : new Date(fin),
    hoursLeft,
    overdue: hoursLeft < 0,
    urgent: corre && hoursLeft >= 0 && hoursLeft < 12,
  };
}

/** A contingency open for more than three whole days needs a technical report. */
export function informeTecnicoState(inicio: Momento, abierta: boolean, ahora = new Date()) {
  const dias = Math.floor((ahora.getTime() - enMs(inicio)) / DIA_MS);
  if (!abierta || Number.isNaN(dias)) return { daysActive: 0, required: false };
  return { daysActive: dias, required: dias > 3 };
}
