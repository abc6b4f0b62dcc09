/*
 * Checks `recorridoDe` through `valorEn`, reading the movement's tables at chosen phases instead
 * of running an animation. One test fixes the opening picture of the real phrases; the other holds
 * the rules that keep the loop's seam hidden.
 */
import { expect, test } from 'vitest';
import { valorEn } from '../movimiento/curva';
import { FRASES_DEL_CRAWL } from './frases';
import { recorridoDe } from './perspectiva';

test('the crawl begins with these five lines in the window', () => {
  const { renglones, movimiento } = recorridoDe(FRASES_DEL_CRAWL);
  // Lines come in content order, so they are filtered by opacity and sorted from top to bottom.
  const vistos = renglones
    .map(({ texto, fase }) => ({
      texto,
      y: valorEn(movimiento.translateY!, fase),
      ancho: valorEn(movimiento.scaleX!, fase),
      alto: valorEn(movimiento.scaleY!, fase),
      opacidad: valorEn(movimiento.opacity!, fase),
    }))
    .filter(({ opacidad }) => opacidad > 0)
    .sort((a, b) => a.y - b.y);
  // The first phrase starts at 140 on the plane: 280 / (280 + 140 · sin 40°) = 0.757. The two rows
  // above it are the end of the content, wrapped round to 242 and 204.
  const esperados = [
    ['Planilla con ISSS, AFP y renta.', -3.6, 0.643, 0.507, 0.13],
    ['Tu numeración sigue donde iba.', 16.78, 0.681, 0.569, 0.412],
    ['Cada factura, firmada y sellada.', 57.2, 0.757, 0.702, 0.937],
    ['Revisada antes de ir a Hacienda.', 85.75, 0.81, 0.805, 0.94],
    ['Nunca dos facturas por una venta.', 118.64, 0.872, 0.932, 0.94],
  ] as const;
  expect(vistos.map(({ texto }) => texto)).toEqual(esperados.map(([texto]) => texto));
  for (const [i, [, y, ancho, alto, opacidad]] of esperados.entries()) {
    expect(Math.abs(vistos[i]!.y - y)).toBeLessThan(0.05);
    expect(vistos[i]!.ancho).toBeCloseTo(ancho, 2);
    expect(vistos[i]!.alto).toBeCloseTo(alto, 2);
    expect(vistos[i]!.opacidad).toBeCloseTo(opacidad, 2);
  }
});

test('a line comes back while it cannot be seen, however short the content', () => {
  for (const grupos of [FRASES_DEL_CRAWL, [['Una sola frase.']], [['Una.', 'Dos.'], ['Tres.']]]) {
    const { opacity } = recorridoDe(grupos).movimiento;
    expect([valorEn(opacity!, 0), valorEn(opacity!, 1)]).toEqual([0, 0]);
    // One phrase takes 64, so it repeats five times to 320, and the last measured spot falls at
    // 264 / 320 = 0.825.
    expect(opacity!.every(([en]) => en <= 1)).toBe(true);
  }
  expect(recorridoDe([]).renglones).toEqual([]);
});
