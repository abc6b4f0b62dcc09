import { type ColorDeCristal, CRISTAL } from '../tokens';

/** A glass colour at a strength from 0 to 1. */
export const vidrioDe = (color: ColorDeCristal, fuerza: number) =>
  `rgba(${CRISTAL[color].join(',')},${fuerza})`;

/** One value for each glass colour, made once: cards are drawn by the dozen. */
export const porCristal = <T>(hacer: (color: ColorDeCristal) => T) =>
  Object.fromEntries(
    (Object.keys(CRISTAL) as ColorDeCristal[]).map((color) => [color, hacer(color)]),
  ) as Record<ColorDeCristal, T>;
