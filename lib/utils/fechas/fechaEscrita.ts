import { enGrupos } from '../texto/mascaras';
import { soloDigitos } from '../texto/soloDigitos';
import { diaSV } from './diaSV';

/** "DD/MM/AAAA" while it is typed. */
export const formatoDeFecha = (texto: string): string =>
  enGrupos(soloDigitos(texto), [2, 2, 4], '/');

/** The day "YYYY-MM-DD" of a typed date, whose year may have two digits; null when there is none. */
export function leerFecha(texto: string): string | null {
  const [, dia, mes, anio] = /^(\d\d)\/(\d\d)\/(\d\d|\d{4})$/.exec(texto) ?? [];
  if (!dia || !mes || !anio) return null;
  const fecha = `${anio.padStart(4, '20')}-${mes}-${dia}`;
  const instante = new Date(`${fecha}T00:00:00Z`);
  // A 31 of February would roll over into March.
  return !Number.isNaN(instante.getTime()) && instante.toISOString().startsWith(fecha)
    ? fecha
    : null;
}

/** The same for a day that has come already, as that of a document has; null for a later one. */
export function leerFechaPasada(texto: string, ahora = new Date()): string | null {
  const dia = leerFecha(texto);
  return dia && dia <= diaSV(ahora) ? dia : null;
}

/** A stored day as the field shows it; any other text as it stands. */
export const escribirFecha = (dia: string | null | undefined): string =>
  (dia ?? '').replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3/$2/$1');
