/** El Salvador keeps UTC−6 all year. */
const ATRASO_MS = 21_600_000;

export type Instante = Date | number | string | null | undefined;

/** The instant moved so that its UTC fields read El Salvador's date and time; null if unreadable. */
export function relojSV(instante: Instante): Date | null {
  if (instante == null || instante === '') return null;
  const reloj = new Date(new Date(instante).getTime() - ATRASO_MS);
  return Number.isNaN(reloj.getTime()) ? null : reloj;
}

/**
 * El Salvador's day of an instant, "YYYY-MM-DD", or "" when there is none. A bare date text is
 * midnight UTC, so its day is the one before: who holds a date uses it as it stands.
 */
export const diaSV = (instante: Instante): string =>
  relojSV(instante)?.toISOString().slice(0, 10) ?? '';

/** Has the form "YYYY-MM-DD"; whether the calendar knows that day is not asked. */
export const esTextoDeDia = (valor: unknown): valor is string =>
  typeof valor === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(valor);

/** The day a document counts for: its own date, else the day of the instant. */
export function diaDeOperacion(fecha: string | null | undefined, instante: Instante): string {
  const dia = typeof fecha === 'string' ? fecha.slice(0, 10) : '';
  return esTextoDeDia(dia) ? dia : diaSV(instante);
}

/** The day a sale counts for in the cash close: when its money came in, else its own day. */
export const diaDeCaja = (
  fecha: string | null | undefined,
  instante: Instante,
  cobradoEn?: Instante,
): string =>
  cobradoEn == null || cobradoEn === '' ? diaDeOperacion(fecha, instante) : diaSV(cobradoEn);

/** Midnight in El Salvador at the start of a day "YYYY-MM-DD". */
export const inicioDelDiaSV = (dia: string): Date =>
  new Date(Date.parse(`${dia}T00:00:00Z`) + ATRASO_MS);

export const diaSiguiente = (dia: string): string =>
  diaSV(inicioDelDiaSV(dia).getTime() + 86_400_000);

export const diaAnterior = (dia: string): string => diaSV(inicioDelDiaSV(dia).getTime() - 1);
