/*
 * Pins the sign, rounding and wording of the change between two days, and the null given when
 * yesterday's figure is not above zero.
 */
import { expect, test } from 'vitest';
import { cambioDesdeAyer } from './cambioDesdeAyer';

test.each([
  [150, 100, { sube: true, texto: '+50% vs ayer' }],
  [50, 100, { sube: false, texto: '-50% vs ayer' }],
  [100, 100, { sube: true, texto: '+0% vs ayer' }],
  [99.9, 100, { sube: false, texto: '-0% vs ayer' }],
  [-20, 100, { sube: false, texto: '-120% vs ayer' }],
  [80, 0, null],
  [80, -5, null],
])('%s dollars after %s', (hoy, ayer, cambio) => {
  expect(cambioDesdeAyer(hoy, ayer)).toEqual(cambio);
});
