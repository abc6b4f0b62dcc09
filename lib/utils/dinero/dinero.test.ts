/*
 * Checks cent rounding, shares and splitting, including the rule that no cent is lost.
 */
import { expect, test } from 'vitest';
import { aCentavos, aDolares, proporcion } from './centavos';
import { repartirEnPartes } from './repartirEnPartes';
import { round2 } from './round2';

// `toBe` tells -0 from 0, so the -0.005 row holds only because of the `+ 0` in both roundings.
test.each([
  [2.675, 2.68],
  [1.005, 1],
  [0.145, 0.14],
  [0.125, 0.13],
  [-0.125, -0.12],
  [-0.005, 0],
  [10.005, 10.01],
])('%d dollars to the cent: %d', (monto, esperado) => {
  expect(round2(monto)).toBe(esperado);
  expect(aDolares(aCentavos(monto))).toBe(esperado);
});

test('a share of an amount is rounded once, halves up', () => {
  // 8850 × 13 / 100 is 1150.5, a half that goes up; the next line's 1150.44 goes down.
  expect(proporcion(8850, 13, 100)).toBe(1151);
  expect(proporcion(10000, 13, 113)).toBe(1150);
});

// 1000 in 3 has a base of 333 and one cent over, which the first part takes. A count of 2.9 is cut
// to 2.
test.each([
  [1000, 3, [334, 333, 333]],
  [2, 3, [1, 1, 0]],
  [0, 2, [0, 0]],
  [1000, 2.9, [500, 500]],
  [-5, 2, []],
  [1000, 0, []],
  [Number.NaN, 2, []],
])('%d cents in %d parts', (monto, partes, esperado) => {
  expect(repartirEnPartes(monto, partes)).toEqual(esperado);
});

test('the parts always add up to the whole', () => {
  for (let monto = 1; monto < 5000; monto += 37) {
    for (let partes = 1; partes <= 12; partes++) {
      const reparto = repartirEnPartes(monto, partes);
      expect(reparto.reduce((a, b) => a + b)).toBe(monto);
      expect(Math.max(...reparto) - Math.min(...reparto)).toBeLessThanOrEqual(1);
    }
  }
});
