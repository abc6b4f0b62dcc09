/** What the Labour Code says of a planned shift and of a member's week. */

import { esAsueto, type FiestaLocal, type LugarDelAsueto } from '@/lib/planilla/asuetos';
import { jornadaOrdinariaDelTurno } from '@/lib/planilla/horasTrabajadas';
import {
  JORNADA_DIURNA_HORAS_DIA,
  NOCTURNO_DESDE_HORA,
  NOCTURNO_HASTA_HORA,
  SEMANA_DIURNA_HORAS,
  SEMANA_NOCTURNA_HORAS,
} from '@/lib/planilla/ley/trabajo';
import { round2 } from '@/lib/utils/dinero/round2';

/**
 * Minutes in a day. Times are handled as minutes and become hours only in the final division by
 * 60.
 */
const DIA = 24 * 60;

const ART_161 =
  'Art. 161 CT — jornada diurna 8h, nocturna 7h; nocturnas de 19:00 a 06:00; más de 4 horas nocturnas vuelven nocturna la jornada; semana 44h diurna, 39h nocturna.';
const ART_168 =
  'Art. 168 CT — el trabajo nocturno se paga «con un veinticinco por ciento de recargo».';
const ART_169 =
  'Art. 169 CT — la hora extra lleva «el ciento por ciento del salario básico por hora».';
const ART_171 =
  'Art. 171 CT — «Todo trabajador tiene derecho a un día de descanso remunerado por cada semana laboral.»';
const ART_190 = 'Art. 190 CT — días de asueto remunerado.';
const ART_192 =
  'Art. 192 CT — el asueto trabajado se paga con «el salario ordinario más un recargo del ciento por ciento».';

export interface Turno {
  inicio: string;
  /** Before the start: on the next day. */
  fin: string;
  /**
   * A shift that runs past midnight counts for this day alone, the one on which it starts.
   */
  diaSemana: number;
}

/**
 * `revisarTurno` issues the first two severities and `revisarSemana` only 'ilegal'; `avisoEscrito`
 * gives that last one a different prefix.
 */
export interface AvisoLaboral {
  severidad: 'informativo' | 'recargo' | 'ilegal';
  texto: string;
  cita: string;
}

/** Minutes since midnight of "8:00" or "08:00:30"; null for anything else. */
export function minutosDelReloj(hora: string): number | null {
  // Seconds are matched but not captured, so they are ignored. When nothing matches, as with
  // "24:00" or "8.00", the empty array leaves `horas` undefined.
  const [, horas, minutos] = /^([01]?\d|2[0-3]):([0-5]\d)(?::\d\d)?$/.exec(hora.trim()) ?? [];
  // The test is on the text, not the number: "0" is a non-empty string, so midnight gives 0 and
  // not null.
  return horas ? Number(horas) * 60 + Number(minutos) : null;
}

export const HORA_ILEGIBLE = 'Escribe la hora como 08:00 o 17:30.';

/** Start and end on a line of minutes over two days; an empty stretch when a time does not read. */
function tramoDe(inicio: string, fin: string): [number, number] {
  const [desde, hasta] = [minutosDelReloj(inicio), minutosDelReloj(fin)];
  if (desde === null || hasta === null) return [0, 0];
  // 22:00 to 06:00 becomes [1320, 1800]. Equal times are not moved to the next day, so 08:00 to
  // 08:00 lasts 0 hours and not 24.
  return [desde, hasta < desde ? hasta + DIA : hasta];
}

export function duracionDelTurno(inicio: string, fin: string): number {
  const [desde, hasta] = tramoDe(inicio, fin);
  return round2((hasta - desde) / 60);
}

/**
 * Adds up how much of the shift overlaps each night that a stretch over two days can touch.
 */
export function horasNocturnasDelTurno(inicio: string, fin: string): number {
  const [desde, hasta] = tramoDe(inicio, fin);
  let minutos = 0;
  // Each midnight stands for the night around it. The third is needed for long shifts: 20:00 to
  // 19:30 ends at minute 2610, half an hour into the second evening, which starts at 2580.
  for (const medianoche of [0, DIA, 2 * DIA]) {
    const anochece = medianoche - DIA + NOCTURNO_DESDE_HORA * 60;
    const amanece = medianoche + NOCTURNO_HASTA_HORA * 60;
    // Without the outer `max`, a night that the shift does not touch would subtract minutes. For
    // 15:00 to 00:00, the night from 1140 to 1800 gives 1440 - 1140 = 300 minutes, or 5h.
    minutos += Math.max(0, Math.min(hasta, amanece) - Math.max(desde, anochece));
  }
  return round2(minutos / 60);
}

/**
 * Derives the hours first and then the warnings, which are pushed in a fixed order that the tests
 * rely on. With a null `fecha` the holiday check is skipped.
 */
export function revisarTurno(
  { inicio, fin }: Turno,
  fecha: Date | null,
  lugar?: LugarDelAsueto,
  fiestas?: readonly FiestaLocal[],
) {
  const horas = duracionDelTurno(inicio, fin);
  const horasNocturnas = horasNocturnasDelTurno(inicio, fin);
  const jornadaOrdinaria = jornadaOrdinariaDelTurno(horasNocturnas);
  // Rounded again because subtracting decimals can leave a tail: 23.98 - 7 should read 16.98.
  const horasExtra = round2(Math.max(0, horas - jornadaOrdinaria));
  // The shorter ordinary day is what marks a shift as nocturnal. One with 4 night hours still
  // earns the night surcharge below without being nocturnal.
  const esNocturno = jornadaOrdinaria < JORNADA_DIURNA_HORAS_DIA;
  // An empty shift gets no holiday warning, since nobody works it.
  const asueto = horas > 0 && fecha && esAsueto(fecha, lugar, fiestas);

  const avisos: AvisoLaboral[] = [];
  const avisar = (severidad: AvisoLaboral['severidad'], cita: string, texto: string) =>
    avisos.push({ severidad, texto, cita });
  if (horas === 0)
    avisar(
      'informativo',
      ART_161,
      'Este turno no dura nada: la hora de salida es igual a la de entrada.',
    );
  if (esNocturno)
    avisar(
      'informativo',
      ART_161,
      `Turno nocturno: ${horasNocturnas}h caen después de las 19:00, así que su jornada ordinaria es de ${jornadaOrdinaria} horas, no de ${JORNADA_DIURNA_HORAS_DIA}.`,
    );
  if (horasNocturnas > 0)
    avisar(
      'recargo',
      ART_168,
      `${horasNocturnas}h de este turno son nocturnas y se pagan con 25% de recargo.`,
    );
  if (horasExtra > 0)
    avisar(
      'recargo',
      ART_169,
      `${horasExtra}h pasan de la jornada ordinaria de ${jornadaOrdinaria}h: son horas extra y valen el doble.`,
    );
  if (asueto)
    avisar(
      'recargo',
      `${ART_190} ${ART_192}`,
      asueto.dependeDeUbicacion
        ? `${asueto.nombre} es asueto sólo en la ciudad de San Salvador. Si tu negocio está ahí, este turno se paga doble — decláralo en la dirección de tu sucursal.`
        : `${asueto.nombre} es asueto: trabajar este día se paga doble.`,
    );
  return { horas, horasNocturnas, jornadaOrdinaria, horasExtra, esNocturno, avisos };
}

/**
 * Adds durations already rounded to hundredths: 11.02 + 3 × 11 = 44.02.
 */
export const horasDeLaSemana = (turnos: readonly Turno[]): number =>
  round2(turnos.reduce((suma, { inicio, fin }) => suma + duracionDelTurno(inicio, fin), 0));

export function revisarSemana(turnos: readonly Turno[]): AvisoLaboral[] {
  const total = horasDeLaSemana(turnos);
  // A single nocturnal shift lowers the limit for the whole week, day shifts included.
  const nocturna = turnos.some((turno) => revisarTurno(turno, null).esNocturno);
  const tope = nocturna ? SEMANA_NOCTURNA_HORAS : SEMANA_DIURNA_HORAS;
  // Shifts of zero length are left out, so an empty seventh one still leaves a day of rest.
  const trabajados = turnos.filter(({ inicio, fin }) => duracionDelTurno(inicio, fin) > 0);
  const avisos: AvisoLaboral[] = [];
  // Strictly greater: a week of exactly 44 daytime hours passes.
  if (total > tope) {
    const porque = nocturna ? ' (nocturna, porque hay turnos de noche)' : '';
    const texto = `${total}h programadas en la semana pasan del tope de ${tope}h${porque}.`;
    avisos.push({ severidad: 'ilegal', texto, cita: ART_161 });
  }
  // The set counts distinct weekdays, so two shifts on the same day count once.
  if (new Set(trabajados.map(({ diaSemana }) => diaSemana)).size === 7) {
    const texto = 'Están programados los 7 días de la semana: no queda día de descanso.';
    avisos.push({ severidad: 'ilegal', texto, cita: ART_171 });
  }
  return avisos;
}
