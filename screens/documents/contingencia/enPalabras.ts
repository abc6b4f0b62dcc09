/*
 * Puts a contingency event and the outcome of its report into Spanish phrases and countdown
 * figures. The current time comes in as an argument, so the caller decides how often the countdown
 * moves on. The event's columns go in as they were read, and the day comparisons go through diaSV.
 */
import { causaDeContingencia } from '@/lib/fiscal/catalogos/contingencia';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaCortoSV, fechaCortaSV, horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { conPuntos } from '@/lib/utils/texto/conPuntos';
import type { Evento, Resultado } from './servidor';

const HORA_MS = 3_600_000;
const PLAZO_MS = 72 * HORA_MS;

/** What is left of the 72 hours to report an event, or how long ago they ended. */
export function cuentaRegresiva(inicio: string, ahora: Date) {
  // The clock ticks only now and then, so it may lie before an event that has just begun.
  const resta = Math.min(PLAZO_MS, PLAZO_MS - (ahora.getTime() - Date.parse(inicio)));
  // With 70.5 hours gone, 1.5 remain: horas 1, minutos 30, avance about 0.02. Two hours past the
  // end, vencido is true, horas is 2 and avance jumps from almost 0 to a full 1.
  return {
    vencido: resta < 0,
    horas: Math.floor(Math.abs(resta) / HORA_MS),
    minutos: Math.floor((Math.abs(resta) % HORA_MS) / 60_000),
    avance: resta < 0 ? 1 : resta / PLAZO_MS,
  };
}

export function desdeCuando(
  { start_time, motivo_contingencia, tipo_contingencia }: Evento,
  ahora: Date,
): string {
  const desde =
    diaSV(start_time) === diaSV(ahora)
      ? `las ${horaSV(start_time)}`
      : `el ${fechaCortaSV(start_time)}`;
  return conPuntos(
    `De un plazo de 72 h · desde ${desde}`,
    motivo_contingencia || causaDeContingencia(tipo_contingencia)?.motivo,
  );
}

export function duracion({ start_time, end_time, status }: Evento): string {
  // An end on the start's own day needs only its time. On another day a bare hour would be read as
  // belonging to the first, so the date is written.
  const fin = diaSV(end_time) === diaSV(start_time) ? horaSV(end_time) : fechaCortaSV(end_time);
  return conPuntos(
    diaCortoSV(start_time),
    `${horaSV(start_time)} a ${fin}`,
    status === 'error' && 'toca para reintentar',
  );
}

export function relatoDelInforme(resultado: Resultado | null): string {
  // Null means that the report was accepted but no counts came with it, so nothing is said about
  // seals.
  if (!resultado) return 'Hacienda aceptó el informe de contingencia.';
  const { total, successful, failed } = resultado;
  if (!failed)
    return `Hacienda aceptó el informe y selló ${total === 1 ? 'el documento' : `los ${total} documentos`} que emitiste en contingencia.`;
  return `Hacienda aceptó el informe. ${successful} de ${total} documentos volvieron con sello; ${failed === 1 ? 'uno quedó' : `${failed} quedaron`} sin sellar. Revísalos en Mis facturas.`;
}
