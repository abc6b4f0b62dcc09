import { type Instante, relojSV } from './diaSV';

export const MESES = [
  'enero',
  'febrero',
  'marzo',
  'abril',
  'mayo',
  'junio',
  'julio',
  'agosto',
  'septiembre',
  'octubre',
  'noviembre',
  'diciembre',
] as const;

export const conMayuscula = (texto: string): string =>
  texto.charAt(0).toUpperCase() + texto.slice(1);

/** Month 0 to 11: "ene" … "dic". */
export const mesCorto = (mes: number): string => (MESES[mes] ?? '').slice(0, 3);

/** "3:07 p. m." */
export function hora12(hora: number, minutos: number): string {
  const mitad = hora < 12 ? 'a. m.' : 'p. m.';
  return `${hora % 12 || 12}:${String(minutos).padStart(2, '0')} ${mitad}`;
}

/** El Salvador's time of an instant, "3:07 p. m."; "" when unreadable. */
export function horaSV(instante: Instante): string {
  const reloj = relojSV(instante);
  return reloj ? hora12(reloj.getUTCHours(), reloj.getUTCMinutes()) : '';
}

/** El Salvador's day of an instant, "3 ene"; "" when unreadable. */
export function diaCortoSV(instante: Instante): string {
  const reloj = relojSV(instante);
  return reloj ? `${reloj.getUTCDate()} ${mesCorto(reloj.getUTCMonth())}` : '';
}

/** A calendar day "YYYY-MM-DD" as "5 mar 2027"; the year of `hoy` is left off. */
export function diaAbreviado(dia: string, hoy = ''): string {
  const [anio, mes, numero] = dia.slice(0, 10).split('-').map(Number);
  if (!mes || !numero) return '';
  return `${numero} ${mesCorto(mes - 1)}${hoy.startsWith(`${anio}`) ? '' : ` ${anio}`}`;
}

/** El Salvador's day and time of an instant, "3 ene, 2:05 p. m.". */
export const fechaCortaSV = (instante: Instante): string =>
  [diaCortoSV(instante), horaSV(instante)].filter(Boolean).join(', ');

/** A calendar day "YYYY-MM-DD" as "5 de marzo de 2027", or "5 de marzo". */
export function diaEnPalabras(dia: string, conAnio = true): string {
  const [anio, mes, numero] = dia.slice(0, 10).split('-').map(Number);
  const nombre = MESES[(mes ?? 0) - 1];
  if (!nombre || !numero) return '';
  return `${numero} de ${nombre}${conAnio ? ` de ${anio}` : ''}`;
}
