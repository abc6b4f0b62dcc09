/**
 * The day of the month on which its n-th business day (Monday to Friday) falls; 1 for n below 1.
 * Months count from 0 and may run over, as in `Date`. No clock or time zone takes part.
 */
export function diaHabilDelMes(anio: number, mes: number, n: number): number {
  if (n < 1) return 1;
  const primero = new Date(Date.UTC(anio, mes, 1)).getUTCDay();
  // The Monday of the first business day's week, which may lie before the 1st.
  const [lunes, saltados] =
    primero === 0 ? [2, 0] : primero === 6 ? [3, 0] : [2 - primero, primero - 1];
  const habiles = saltados + Math.trunc(n) - 1;
  return lunes + Math.floor(habiles / 5) * 7 + (habiles % 5);
}

/** The n-th business day of a month on the device's calendar, at its last millisecond. */
export const diaHabilN = (anio: number, mes: number, n: number): Date =>
  new Date(anio, mes, diaHabilDelMes(anio, mes, n), 23, 59, 59, 999);

/** The same day at its start. */
export const nthBusinessDayOfMonth = (anio: number, mes: number, n: number): Date =>
  new Date(anio, mes, diaHabilDelMes(anio, mes, n));
