/*
 * Checks how instants become El Salvador's days, clock times and Spanish words, and how business
 * days are found. The first group runs once per device time zone: the Salvadoran readings must
 * stay the same in all three, while business days and `formatFechaSV` are built from the device's
 * own calendar. The tests after it stub no zone and cover unreadable input, the choice between
 * several dates, and month arithmetic.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { diaDeCaja, diaDeOperacion, diaSV, inicioDelDiaSV } from './diaSV';
import { diaHabilDelMes, diaHabilN, nthBusinessDayOfMonth } from './diasHabiles';
import { diaEnPalabras, fechaCortaSV, horaSV } from './fechaEnPalabras';
import { formatFechaSV } from './formatFechaSV';

describe.each(['America/El_Salvador', 'Asia/Tokyo', 'Pacific/Honolulu'])(
  'on a phone in %s',
  (zona) => {
    beforeEach(() => void vi.stubEnv('TZ', zona));
    afterEach(() => void vi.unstubAllEnvs());

    // El Salvador is at UTC-6 all year, so its day starts at 06:00Z: one millisecond earlier is
    // still 29 February. Each instant is read as text, as a `Date` and as milliseconds.
    test.each([
      ['2024-03-01T05:59:59.999Z', '2024-02-29', '11:59 p. m.', '29 feb, 11:59 p. m.'],
      ['2024-03-01T06:00:00.000Z', '2024-03-01', '12:00 a. m.', '1 mar, 12:00 a. m.'],
      ['2024-03-01T12:05:00-06:00', '2024-03-01', '12:05 p. m.', '1 mar, 12:05 p. m.'],
    ])('%s is El Salvador’s %s', (instante, dia, hora, corta) => {
      expect(diaSV(instante)).toBe(dia);
      expect(diaSV(new Date(instante))).toBe(dia);
      expect(diaSV(Date.parse(instante))).toBe(dia);
      expect(horaSV(instante)).toBe(hora);
      expect(fechaCortaSV(instante)).toBe(corta);
    });

    test('business days follow the device’s calendar', () => {
      // Months count from 0. 1 June 2025 is a Sunday, so the first business day is the 2nd, given
      // as its last millisecond; the 10th of March 2025 is the 14th, given as its midnight.
      expect(diaHabilN(2025, 5, 1)).toEqual(new Date(2025, 5, 2, 23, 59, 59, 999));
      expect(nthBusinessDayOfMonth(2025, 2, 10)).toEqual(new Date(2025, 2, 14));
      expect(formatFechaSV(new Date(2025, 8, 9, 12))).toBe('9 Sep 2025');
    });
  },
);

test('no day for what is no instant', () => {
  for (const nada of ['', 'ayer', null, undefined, Number.NaN]) {
    expect(diaSV(nada)).toBe('');
    expect(horaSV(nada)).toBe('');
  }
});

test('a day’s own date counts before its instant, the money’s day before both', () => {
  const instante = '2024-05-12T03:00:00Z';
  // The instant is 21:00 of 11 May in El Salvador. A date shaped "YYYY-MM-DD" wins over it, even
  // with month 13; one of another shape falls back to the 11th.
  expect(diaDeOperacion('2024-05-10T08:00', instante)).toBe('2024-05-10');
  expect(diaDeOperacion('2024-13-45', instante)).toBe('2024-13-45');
  expect(diaDeOperacion('10/05/2024', instante)).toBe('2024-05-11');
  expect(diaDeOperacion(null, '')).toBe('');
  expect(diaDeCaja('2024-05-10', instante, '2024-05-15T12:00:00Z')).toBe('2024-05-15');
  // An unreadable payment date gives no day at all, while an empty one falls back to the day of
  // the operation.
  expect(diaDeCaja('2024-05-10', instante, 'ilegible')).toBe('');
  expect(diaDeCaja('2024-05-10', instante, '')).toBe('2024-05-10');
  expect(diaSV(inicioDelDiaSV('2024-05-10'))).toBe('2024-05-10');
  expect(diaSV(inicioDelDiaSV('2024-05-10').getTime() - 1)).toBe('2024-05-09');
});

test('the n-th business day is the one a walk through the month finds', () => {
  // Months past 11 run on into 2025 and 2026, and 30 business days run past the month's end, so
  // both overflows are compared with `Date.UTC`.
  for (let mes = 0; mes < 28; mes++) {
    let habiles = 0;
    for (let dia = 1; habiles < 30; dia++) {
      const semana = new Date(Date.UTC(2024, mes, dia)).getUTCDay();
      if (semana === 0 || semana === 6) continue;
      habiles += 1;
      expect(diaHabilDelMes(2024, mes, habiles)).toBe(dia);
    }
  }
  expect(diaHabilDelMes(2025, 5, 0)).toBe(1);
});

test('a day in words', () => {
  expect(diaEnPalabras('2027-03-05')).toBe('5 de marzo de 2027');
  expect(diaEnPalabras('2027-03-05', false)).toBe('5 de marzo');
  expect(diaEnPalabras('')).toBe('');
});
