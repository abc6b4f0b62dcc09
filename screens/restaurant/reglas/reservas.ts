/** Reservations go by the phone's own clock and calendar. */
import { type FilaDeReserva, numeroDe } from './filas';

/**
 * Both limits are inclusive: a booking for 20:00 holds its table from 19:15 to 20:20, and has
 * expired at 20:21.
 */
const MINUTOS_QUE_RETIENE_ANTES = 45;
const MINUTOS_DE_GRACIA = 20;
export const MINUTOS_DE_ESTANCIA = 90;

const ULTIMO_MINUTO = 23 * 60 + 59;

export const dosCifras = (numero: number) => String(numero).padStart(2, '0');

/**
 * Expects minutes since midnight, from 0 to 1439: 1290 gives "21:30".
 */
const horaDe = (minutos: number) =>
  `${dosCifras(Math.floor(minutos / 60))}:${dosCifras(minutos % 60)}`;

/**
 * Uses the local getters, since an ISO string would give the UTC day, which can differ near
 * midnight. Months count from zero, hence the + 1.
 */
export const diaDelTelefono = (ahora: Date): string =>
  `${ahora.getFullYear()}-${dosCifras(ahora.getMonth() + 1)}-${dosCifras(ahora.getDate())}`;

/** A stay never runs into the next day. */
export function finDeLaReserva(inicio: string, minutos = MINUTOS_DE_ESTANCIA): string {
  // The hour needs two digits, so "7:30" does not match and the stay ends at 23:59. Seconds after
  // the minutes are ignored.
  const [, hora, minuto] = /^([01]\d|2[0-3]):([0-5]\d)/.exec(inicio.trim()) ?? [];
  if (!hora) return horaDe(ULTIMO_MINUTO);
  const estancia = Math.max(1, Math.trunc(minutos));
  // 23:00 plus 90 minutes is 1470, which is cut to 1439 and reads "23:59".
  return horaDe(Math.min(ULTIMO_MINUTO, Number(hora) * 60 + Number(minuto) + estancia));
}

/** "20:00" reads "8:00 PM"; what is no time comes back as it came. */
export function horaEnReloj12(texto: string): string {
  const [, escrita, minuto] = /^(\d{1,2}):([0-5]\d)/.exec(texto.trim()) ?? [];
  const hora = Number(escrita);
  // Without a match the hour is NaN, which fails this comparison just as 24 does, and the text is
  // returned untouched. Hours 0 and 12 both leave 0 after the remainder and read as 12.
  return hora <= 23 ? `${hora % 12 || 12}:${minuto} ${hora < 12 ? 'AM' : 'PM'}` : texto;
}

/**
 * Twelve counts as zero before the half is added: 12 AM gives 00, 12 PM gives 12 and 8 PM gives
 * 20. Values out of range are clamped, and NaN becomes 12 or 0.
 */
export function horaEnReloj24(hora: number, minuto: number, mitad: string): string {
  const deDoce = Math.min(12, Math.max(1, Math.trunc(hora) || 12));
  const minutos = Math.min(59, Math.max(0, Math.trunc(minuto) || 0));
  return horaDe(((deDoce % 12) + (mitad === 'PM' ? 12 : 0)) * 60 + minutos);
}

export interface Reserva {
  id: string;
  nombre: string;
  personas: number;
  hora: string;
  horaLegible: string;
  /** Negative once its time has passed. */
  minutosPara: number;
  retiene: boolean;
  vencida: boolean;
}

function reservaDe(fila: FilaDeReserva, ahora: Date): Reserva | null {
  // With no zone in the text, date and time are read as local time.
  const inicio = new Date(`${fila.booking_date}T${fila.start_time.slice(0, 8)}`);
  // Adding 0 turns the -0 that rounding can give into a plain 0.
  const minutosPara = Math.round((inicio.getTime() - ahora.getTime()) / 60_000) + 0;
  if (Number.isNaN(minutosPara)) return null;
  const hora = fila.start_time.slice(0, 5);
  const vencida = minutosPara < -MINUTOS_DE_GRACIA;
  return {
    id: fila.id,
    nombre: fila.client_name.trim() || 'Reserva',
    personas: Math.max(1, Math.trunc(numeroDe(fila.party_size, 1))),
    hora,
    horaLegible: horaEnReloj12(hora),
    minutosPara,
    retiene: !vencida && minutosPara <= MINUTOS_QUE_RETIENE_ANTES,
    vencida,
  };
}

/** One that holds the table comes first, then one still ahead, then the nearest to now. */
function vaAntes(una: Reserva, otra: Reserva): boolean {
  // At noon 11:50 and 12:10 both hold the table, so the next rule picks 12:10, which is still
  // ahead.
  if (una.retiene !== otra.retiene) return una.retiene;
  if (una.minutosPara >= 0 !== otra.minutosPara >= 0) return una.minutosPara >= 0;
  return Math.abs(una.minutosPara) < Math.abs(otra.minutosPara);
}

const VIVAS = ['pending', 'confirmed'];

export function reservaDeLaMesa(
  filas: readonly FilaDeReserva[],
  tableId: string,
  ahora: Date,
): Reserva | null {
  let elegida: Reserva | null = null;
  for (const fila of filas) {
    // A row without a status counts as confirmed.
    if (fila.table_id !== tableId || !VIVAS.includes(fila.status ?? 'confirmed')) continue;
    const reserva = reservaDe(fila, ahora);
    // On a full tie the row met first stays.
    if (reserva && (!elegida || vaAntes(reserva, elegida))) elegida = reserva;
  }
  return elegida;
}
