import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { diaHabilDelMes, diaHabilN, nthBusinessDayOfMonth } from '@/lib/utils/fechas/diasHabiles';
import { fichaDte } from './tiposDte';

const HORA_MS = 3_600_000;
const DIA_MS = 24 * HORA_MS;

/** The monthly declaration, and the invalidation of most documents, end on this business day. */
const DIA_HABIL_LIMITE = 10;

/** Makers and sellers of medicines: their facturas can be invalidated for two years. */
const ACTIVIDADES_CON_DOS_ANIOS: readonly string[] = [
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

/** Ours know no public holidays: for this many days past a last day the authority decides. */
const DIAS_DE_DUDA = 10;

export const tieneDosAnios = (actividad: Actividad): boolean =>
  ACTIVIDADES_CON_DOS_ANIOS.includes(String(actividad));

/** The last day to invalidate what dates from a day, both "YYYY-MM-DD". A short month runs over. */
export function ultimoDiaDesde(tipo: string, dia: string, actividad: Actividad): string {
  const [anio = 0, mes = 0, deMes = 0] = dia.split('-').map(Number);
  // `mes` counts from 1, so as a month of `Date` it is the next one.
  const ultimo = fichaDte(tipo)?.esFactura
    ? Date.UTC(anio, mes - 1 + (tieneDosAnios(actividad) ? 24 : 3), deMes)
    : Date.UTC(anio, mes, diaHabilDelMes(anio, mes, DIA_HABIL_LIMITE));
  return new Date(ultimo).toISOString().slice(0, 10);
}

/** The last instant to invalidate a document, in El Salvador; no instant when its own is unreadable. */
export function invalidacionDeadline(tipo: string, sellado: Momento, actividad?: Actividad): Date {
  const dia = diaSV(sellado);
  if (!dia) return new Date(Number.NaN);
  return new Date(inicioDelDiaSV(ultimoDiaDesde(tipo, dia, actividad)).getTime() + DIA_MS - 1);
}

export interface PlazoDelDocumento {
  ultimoDia: string;
  /** 0 on the last day, below 0 after it. */
  dias: number;
  vencido: boolean;
  /** Over by so little that an invalidation may still be tried. */
  dudoso: boolean;
}

/** How the term to invalidate a sealed document stands; a factura's returns have the same one. */
export function plazoDelDocumento(
  tipo: string,
  sellado: Momento,
  actividad: Actividad,
  ahora: Date | number,
): PlazoDelDocumento | null {
  const fin = invalidacionDeadline(tipo, sellado, actividad);
  const dias = Math.floor((fin.getTime() - enMs(ahora)) / DIA_MS);
  if (Number.isNaN(dias)) return null;
  return {
    ultimoDia: diaSV(fin),
    dias,
    vencido: dias < 0,
    dudoso: dias < 0 && dias >= -DIAS_DE_DUDA,
  };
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
