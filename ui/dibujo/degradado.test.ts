/*
 * Pins the exact CSS text, rounding included, that a gradient's options turn into.
 */
import { expect, test } from 'vitest';
import { textoDeDegradado } from './degradado';

const colores = ['#000', '#FFF'];

test.each([
  ['down', {}, 'linear-gradient(180deg, #000 0%, #FFF 100%)'],
  ['with stops', { paradas: [0, 0.38] }, 'linear-gradient(180deg, #000 0%, #FFF 38%)'],
  [
    'from corner to corner',
    { de: [0, 0], a: [1, 1] },
    'linear-gradient(135deg, #000 0%, #FFF 100%)',
  ],
  [
    'between points inside the box',
    { de: [0.25, 0.5], a: [0.75, 0.5], proporcion: 2 },
    'linear-gradient(90deg, #000 25%, #FFF 75%)',
  ],
] as const)('gradient %s', (_, opciones, texto) => {
  expect(textoDeDegradado({ colores, ...opciones })).toBe(texto);
});
