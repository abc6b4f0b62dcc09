/*
 * Builds the two answers a judged text can get, a rejection without a seal or an acceptance with
 * one, and the seal itself. Callers can tell them apart by estado or by whether selloRecibido is
 * null.
 */
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { relojSV } from '@/lib/utils/fechas/diaSV';

/** The authority's answers, with the members and texts of the real ones. */

/** "26/12/2026 14:05:00" */
function fechaYHora(instante: Date): string {
  // The shifted clock is read as if it were UTC, so the ISO text shows local time. Splitting at
  // the T leaves the day, which is turned around, and the time, cut to eight characters to drop
  // the milliseconds.
  const [dia = '', hora = ''] = relojSV(instante)!.toISOString().split('T');
  return `${dia.split('-').reverse().join('/')} ${hora.slice(0, 8)}`;
}

/** 40 characters, the year first. */
export const selloNuevo = (ahora: Date): string =>
  `${relojSV(ahora)!.getUTCFullYear()}${crypto.randomUUID().replaceAll('-', '').toUpperCase()}PRUE`;

export const rechazo = (
  codigoMsg: string,
  descripcionMsg: string,
  observaciones: string[] = [],
): RespuestaDelMH => ({
  version: 2,
  versionApp: 2,
  estado: 'RECHAZADO',
  selloRecibido: null,
  fhProcesamiento: fechaYHora(new Date()),
  clasificaMsg: '11',
  codigoMsg,
  descripcionMsg,
  observaciones,
});

/**
 * `recibido` lets the look-up repeat the stored time of receipt instead of the present one.
 */
export const aceptacion = (
  selloRecibido: string,
  codigoGeneracion: string,
  recibido = new Date(),
): RespuestaDelMH => ({
  version: 2,
  versionApp: 2,
  estado: 'PROCESADO',
  codigoGeneracion,
  selloRecibido,
  fhProcesamiento: fechaYHora(recibido),
  clasificaMsg: '10',
  codigoMsg: '001',
  descripcionMsg: 'RECIBIDO',
  observaciones: [],
});
