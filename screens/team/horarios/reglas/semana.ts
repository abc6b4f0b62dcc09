import { medianoche } from '@/lib/planilla/turnoEnCurso';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import type { AvisoLaboral } from './turnos';

/** The weekdays in the order of the columns: Monday first. */
export const COLUMNAS = [1, 2, 3, 4, 5, 6, 0];

/** Monday to Sunday, so many weeks from that of `hoy`. */
export const semanaDe = (hoy: Date, semanas: number): Date[] =>
  COLUMNAS.map((_, i) => medianoche(hoy, COLUMNAS.indexOf(hoy.getDay()) - 7 * semanas - i));

/** "Lun 6 – Dom 12 oct" */
export function tituloDeLaSemana(fechas: readonly Date[]): string {
  const extremos = [fechas[0]!, fechas[6]!].map(
    (fecha) => `${DIAS_CORTOS[fecha.getDay()]} ${fecha.getDate()}`,
  );
  return `${extremos.join(' – ')} ${mesCorto(fechas[6]!.getMonth())}`;
}

/** "9h", "7h 30m". */
export function horasEscritas(horas: number): string {
  const minutos = Math.round(horas * 60);
  return `${Math.floor(minutos / 60)}h${minutos % 60 ? ` ${minutos % 60}m` : ''}`;
}

export const avisoEscrito = ({ severidad, texto }: AvisoLaboral): string =>
  `${severidad === 'ilegal' ? 'No se puede: ' : 'Ojo: '}${texto}`;
