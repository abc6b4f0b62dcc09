import { expect, test } from 'vitest';
import { inicioDelTurno } from './corteDeTurno';

const en = (momento: string) => new Date(`2026-03-${momento}:00-06:00`).toISOString();
const turno = (desde: string, hasta?: string, anotado = desde) => ({
  clock_in: en(desde),
  clock_out: hasta ? en(hasta) : null,
  created_at: en(anotado),
});

test.each([
  ['off shift', [turno('03T06:00', '03T09:00')], '03T00:00'],
  ['on shift', [turno('03T10:00'), turno('03T06:00', '03T09:00')], '03T10:00'],
  ['through the night', [turno('02T22:00')], '02T22:00'],
  ['after that night', [turno('02T22:00', '03T06:10')], '02T22:00'],
  ['on a phone that runs ahead', [turno('03T10:05', undefined, '03T10:00')], '03T10:00'],
])('sales wait for a cut %s', (_, turnos, desde) => {
  expect(inicioDelTurno(turnos, new Date(en('03T11:00')))).toBe(en(desde));
});
