/*
 * Checks the plain geometry behind the charts, without rendering anything. Results are rounded
 * before comparison, so floating-point noise can't fail a case.
 */
import { expect, test } from 'vitest';
import { arcosDe } from './arcosDe';
import { histograma } from './histograma';
import { trazarTendencia } from './trazarTendencia';

// For 50 in the first case the top of the scale is 100 * 1.08 = 108, so y = 120 - 4 - (50 / 108) *
// 104 = 67.9. Zeros and NaN both land on the base, 116.
test.each([
  ['growing', [0, 50, 100], [116, 67.9, 19.7]],
  ['nothing sold', [0, 0], [116, 116]],
  ['not a number', [Number.NaN, 10], [116, 19.7]],
])('line of a %s period', (_, valores, alturas) => {
  const { puntos, linea } = trazarTendencia(valores, 300, 120);
  expect(puntos.map(([, y]) => Number(y.toFixed(1)))).toEqual(alturas);
  expect(linea).toMatch(/^M0\.0 .*L300\.0 [\d.]+$/);
});

// The turn is 314.16, so each half is 157.08 long, less the gap of 2.5. A share of 1 in 101 is
// 3.11 long and keeps 0.61. A lone arc has no gap.
test('arcs of a ring follow each other, and a small share still shows', () => {
  const vuelta = 2 * Math.PI * 50;
  const arcos = (...pesos: number[]) =>
    arcosDe(
      pesos.map((peso) => ({ peso, color: '#000' })),
      vuelta,
    ).map(({ inicio, largo }) => [Number(inicio.toFixed(2)), Number(largo.toFixed(2))]);
  expect(arcos(1, 0, 1)).toEqual([
    [0, 154.58],
    [157.08, 154.58],
  ]);
  expect(arcos(100, 1)[1]![1]).toBe(0.61);
  expect(arcos(7)).toEqual([[0, 314.16]]);
  expect(arcos(0, -2, Number.NaN)).toEqual([]);
});

/**
 * Fills in all 24 hours, with zero for those not given.
 */
const cuentas = (horas: Record<number, number>) =>
  Array.from({ length: 24 }, (_, hora) => ({ hora, cuenta: horas[hora] ?? 0 }));
// From 5 to 22 there are 18 bars, and the middle, 13.5, rounds up to 14. Hours that tie for the
// highest count are both tops, hence 2.
test.each([
  ['a day of work', { 9: 2, 15: 4 }, 14, ['7 a. m.', '2 p. m.', '8 p. m.'], 1],
  ['early and late', { 5: 3, 22: 3 }, 18, ['5 a. m.', '2 p. m.', '10 p. m.'], 2],
  ['midnight', { 0: 1 }, 21, ['12 a. m.', '10 a. m.', '8 p. m.'], 1],
  ['nothing', {}, 14, ['7 a. m.', '2 p. m.', '8 p. m.'], 0],
])('hours of %s', (_, horas, cuantas, etiquetas, encendidas) => {
  const h = histograma(cuentas(horas));
  expect(h.etiquetas).toEqual(etiquetas);
  expect(h.barras).toHaveLength(cuantas);
  expect(h.barras.filter(({ cima }) => cima)).toHaveLength(encendidas);
});
