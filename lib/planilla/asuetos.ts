/*
 * Tells which paid holiday a date is, and from that lists a year's holidays and those that worked
 * shifts touched. A date is tried against the national list and the three days before Easter, then
 * the capital's August days, then the local feasts, so a national name wins over a local one.
 * Dates are read in the device's calendar. A place that is not fully known yields a holiday marked
 * as depending on it.
 */
import type { Empresa } from '@/lib/api/filas';
import type { Marca } from './horasTrabajadas';
import { ASUETOS_NACIONALES } from './ley/trabajo';

/** Territory codes; any may be unknown. */
export type LugarDelAsueto = Partial<
  Record<'departamento' | 'municipio' | 'distrito', string | null>
>;

type LugarDeLaEmpresa = Pick<Empresa, 'department_code' | 'municipality_code' | 'distrito_code'>;

export const lugarDelAsueto = (empresa: LugarDeLaEmpresa | null): LugarDelAsueto => ({
  departamento: empresa?.department_code,
  municipio: empresa?.municipality_code,
  distrito: empresa?.distrito_code,
});

export interface FiestaLocal {
  mes: number;
  dia: number;
  nombre: string;
}

export interface Asueto {
  nombre: string;
  /** A holiday only in a place that the business may or may not be in. */
  dependeDeUbicacion?: true;
}

export const CIUDAD_DE_SAN_SALVADOR = {
  departamento: '06',
  municipio: '23',
  distrito: '14',
} as const;

/**
 * Ordered backwards from Easter, because the index is the number of days left until it, less one.
 */
const SEMANA_SANTA = ['Sábado Santo', 'Viernes Santo', 'Jueves Santo'];

/** The anonymous Gregorian computus. */
export function domingoDePascua(anio: number): { mes: number; dia: number } {
  const div = (n: number, entre: number) => Math.floor(n / entre);
  // For 2024: a = 10, b = 20, c = 24, then g = 6, h = 4, l = 5 and n = 123, which is 31 March.
  const [a, b, c] = [anio % 19, div(anio, 100), anio % 100];
  const g = div(b - div(b + 8, 25) + 1, 3);
  const h = (19 * a + b - div(b, 4) - g + 15) % 30;
  const l = (32 + 2 * (b % 4) + 2 * div(c, 4) - h - (c % 4)) % 7;
  // Holds month and day in one number: 123 is 3 × 31 + 30, so month 3 and day 30 + 1.
  const n = h + l - 7 * div(a + 11 * h + 22 * l, 451) + 114;
  return { mes: div(n, 31), dia: (n % 31) + 1 };
}

/**
 * A known department or municipality that differs rules the day out. Once both fit or are unknown,
 * a missing or blank code leaves it open: department "06" alone gives the holiday with
 * `dependeDeUbicacion`.
 */
function diaDeLaCapital(dia: number, lugar: LugarDelAsueto): Asueto | null {
  const ciudad = CIUDAD_DE_SAN_SALVADOR;
  const [departamento, municipio, distrito] = [
    lugar.departamento,
    lugar.municipio,
    lugar.distrito,
  ].map((codigo) => codigo?.trim());
  if (departamento && departamento !== ciudad.departamento) return null;
  if (municipio && municipio !== ciudad.municipio) return null;
  if (!departamento || !municipio || !distrito)
    return { nombre: `${dia} de agosto`, dependeDeUbicacion: true };
  return distrito === ciudad.distrito
    ? { nombre: `${dia} de agosto (ciudad de San Salvador)` }
    : null;
}

/** The paid holiday that a date of the device's calendar is, if any. */
export function esAsueto(
  fecha: Date,
  lugar: LugarDelAsueto = {},
  fiestas: readonly FiestaLocal[] = [],
): Asueto | null {
  const [anio, mes, dia] = [fecha.getFullYear(), fecha.getMonth() + 1, fecha.getDate()];
  const esHoy = (uno: FiestaLocal) => uno.mes === mes && uno.dia === dia;
  const pascua = domingoDePascua(anio);
  const faltan =
    (Date.UTC(anio, pascua.mes - 1, pascua.dia) - Date.UTC(anio, mes - 1, dia)) / 86_400_000;
  // On Friday 29 March 2024 two days are left, so index 1 gives "Viernes Santo". Easter itself,
  // later days and earlier weeks fall outside the list and give undefined.
  const nombre = ASUETOS_NACIONALES.find(esHoy)?.nombre ?? SEMANA_SANTA[faltan - 1];
  if (nombre) return { nombre };
  if (mes === 8 && (dia === 3 || dia === 5)) return diaDeLaCapital(dia, lugar);
  const fiesta = fiestas.find(esHoy);
  return fiesta ? { nombre: fiesta.nombre || 'Fiesta patronal del lugar' } : null;
}

/** The holidays that somebody worked on, by name: also one that a night's shift ran into. */
export function asuetosTrabajados(marcas: readonly Marca[] = [], lugar?: LugarDelAsueto): string[] {
  const nombres = new Set<string>();
  for (const { clock_in, clock_out } of marcas) {
    // Without a clock-out this is NaN, the comparison below is false, and the open shift adds
    // nothing.
    const salida = Date.parse(clock_out ?? '');
    let dia = new Date(clock_in ?? '');
    while (dia.getTime() < salida) {
      const asueto = esAsueto(dia, lugar);
      if (asueto) nombres.add(asueto.nombre);
      // Moves on to the next midnight: a shift from 22:00 to 06:00 has both its dates looked at,
      // while one that ends exactly at midnight does not touch the next day.
      dia = new Date(dia.getFullYear(), dia.getMonth(), dia.getDate() + 1);
    }
  }
  return [...nombres];
}

export const asuetosDelAnio = (
  anio: number,
  lugar?: LugarDelAsueto,
  fiestas?: readonly FiestaLocal[],
) =>
  Array.from({ length: 366 }, (_, i) => new Date(anio, 0, i + 1)).flatMap((fecha) => {
    // In a common year the 366th date is already 1 January of the next one, and the comparison of
    // years drops it.
    const asueto = fecha.getFullYear() === anio && esAsueto(fecha, lugar, fiestas);
    return asueto ? [{ mes: fecha.getMonth() + 1, dia: fecha.getDate(), ...asueto }] : [];
  });
