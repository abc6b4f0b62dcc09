/*
 * Pins down the rules for shifts, weeks, holidays and week titles with worked cases. Expected
 * warnings are compared by article number, so their wording may change freely, while their order
 * and number may not.
 */
import { expect, test } from 'vitest';
import {
  asuetosDelAnio,
  CIUDAD_DE_SAN_SALVADOR,
  domingoDePascua,
  esAsueto,
} from '@/lib/planilla/asuetos';
import { semanaDe, tituloDeLaSemana } from './semana';
import { revisarSemana, revisarTurno } from './turnos';

/**
 * Citations open with "Art. 161 CT", so characters 5 to 7 hold the number. A citation that joins
 * two articles yields the first.
 */
const articulos = (avisos: { cita: string }[]) =>
  avisos.map(({ cita }) => Number(cita.slice(5, 8)));

// Four night hours keep the 8-hour day (14:00 to 23:00, 1 extra), while five bring it down to 7
// (15:00 to 00:00, 2 extra). Seconds are dropped, and times that do not read, such as 24:00, count
// as an empty shift.
test.each([
  ['8:00', '17:00:30', 9, 0, 1, [169]],
  ['22:00', '06:00', 8, 8, 1, [161, 168, 169]],
  ['14:00', '23:00', 9, 4, 1, [168, 169]],
  ['15:00', '00:00', 9, 5, 2, [161, 168, 169]],
  ['00:00', '23:59', 23.98, 10.98, 16.98, [161, 168, 169]],
  ['08:00', '08:00', 0, 0, 0, [161]],
  ['08:00', '24:00', 0, 0, 0, [161]],
  ['8.00', '08:60', 0, 0, 0, [161]],
])('a shift from %s to %s', (inicio, fin, horas, horasNocturnas, horasExtra, citados) => {
  const revision = revisarTurno({ inicio, fin, diaSemana: 1 }, null);
  expect(revision).toMatchObject({ horas, horasNocturnas, horasExtra });
  expect(articulos(revision.avisos)).toEqual(citados);
});

// Four shifts of 11h make exactly 44 and pass. With one night shift, 8 + 33 = 41 already exceeds
// 39.
test.each([
  ['44 hours by day', ['07:00-18:00', '07:00-18:00', '07:00-18:00', '07:00-18:00'], []],
  ['a minute more', ['07:00-18:01', '07:00-18:00', '07:00-18:00', '07:00-18:00'], [161]],
  ['41 with a night', ['22:00-06:00', '07:00-18:00', '07:00-18:00', '07:00-18:00'], [161]],
  ['every day', Array(7).fill('08:00-17:00'), [161, 171]],
  ['an empty seventh', [...Array(6).fill('08:00-12:00'), '08:00-08:00'], []],
])('a week of %s', (_, horarios: string[], citados) => {
  // The position in the list serves as the weekday, so the shifts fall on different days.
  const turnos = horarios.map((horas, diaSemana) => ({
    inicio: horas.slice(0, 5),
    fin: horas.slice(6),
    diaSemana,
  }));
  expect(articulos(revisarSemana(turnos))).toEqual(citados);
});

test('the holidays of a year, with a Holy Week that begins in March', () => {
  expect([2024, 2025, 2026].map((anio) => Object.values(domingoDePascua(anio)).join())).toEqual([
    '3,31',
    '4,20',
    '4,5',
  ]);
  // Easter 2029 is 1 April, which puts its three holidays on 29 to 31 March; the local holiday
  // must be sorted in among the rest.
  const fiestas = [{ mes: 12, dia: 12, nombre: '' }];
  expect(
    asuetosDelAnio(2029, CIUDAD_DE_SAN_SALVADOR, fiestas)
      .map(({ mes, dia }) => `${dia}/${mes}`)
      .join(' '),
  ).toBe('1/1 29/3 30/3 31/3 1/5 10/5 17/6 3/8 5/8 6/8 15/9 2/11 12/12 25/12');
});

// With no district the answer is a holiday that depends on the location; another department or
// another district gives none.
test.each([
  [
    { departamento: '06', municipio: '23' },
    { nombre: '3 de agosto', dependeDeUbicacion: true },
  ],
  [{ departamento: '05' }, null],
  [{ ...CIUDAD_DE_SAN_SALVADOR, distrito: '08' }, null],
])('3 August in %o', (lugar, asueto) => {
  expect(esAsueto(new Date(2026, 7, 3), lugar)).toEqual(asueto);
});

// Sunday is the last column, so 12 October goes back six days to Monday 6. The title takes its
// month from the last day only.
test('a week runs from Monday, also seen from its Sunday', () => {
  expect(tituloDeLaSemana(semanaDe(new Date(2025, 9, 12, 23), 0))).toBe('Lun 6 – Dom 12 oct');
  expect(tituloDeLaSemana(semanaDe(new Date(2025, 9, 6), -1))).toBe('Lun 29 – Dom 5 oct');
});
