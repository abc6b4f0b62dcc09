const HORA_MS = 3_600_000;

/** An entry left open for longer was forgotten. The backend refuses a second one for as long. */
export const TURNO_MAS_LARGO_MS = 16 * HORA_MS;

/** Nobody plans to work for longer: who is still clocked in then has probably gone home. */
const TURNO_DUDOSO_MS = 12 * HORA_MS;

interface Marca {
  clock_in: string;
  clock_out: string | null;
}

/** The device's midnight, `diasAtras` days before that of `ahora`. */
export const medianoche = (ahora: Date, diasAtras = 0): Date =>
  new Date(ahora.getFullYear(), ahora.getMonth(), ahora.getDate() - diasAtras);

/** Since when an open entry is the running shift: all of today, and a night shift past midnight. */
export const turnosAbiertosDesde = (ahora: Date): Date =>
  new Date(Math.min(medianoche(ahora).getTime(), ahora.getTime() - TURNO_MAS_LARGO_MS));

/** Running now, or ended today. */
export const esMarcaDeHoy = ({ clock_in, clock_out }: Marca, ahora: Date): boolean =>
  clock_out
    ? new Date(clock_out) >= medianoche(ahora) || new Date(clock_in) >= medianoche(ahora)
    : new Date(clock_in) >= turnosAbiertosDesde(ahora);

/** Whether a running shift has lasted so long that its end has to be asked for. */
export const faltaSuSalida = ({ clock_in }: Pick<Marca, 'clock_in'>, ahora: Date): boolean =>
  ahora.getTime() - Date.parse(clock_in) > TURNO_DUDOSO_MS;

/** Whole minutes from one instant to another, never below 0. */
export const minutosEntre = (desde: string, hasta: string | Date): number =>
  Math.max(0, Math.floor((new Date(hasta).getTime() - new Date(desde).getTime()) / 60_000));

/** "0 h 45 min" */
export const horasYMinutos = (minutos: number): string =>
  `${Math.floor(minutos / 60)} h ${minutos % 60} min`;

/** "45 min", "1 h 5 min". */
export function tiempoEnTurno(entrada: string, ahora: Date): string {
  const minutos = minutosEntre(entrada, ahora);
  return minutos < 60 ? `${minutos} min` : horasYMinutos(minutos);
}
