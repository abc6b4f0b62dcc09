/*
 * Case and accents don't affect the order, and ñ sorts after every plain n: "nuez" comes before
 * "Ñandú".
 */
import { expect, test } from 'vitest';
import { porNombre } from './claveDeOrden';

test('names stand in the order of a Spanish phone book', () => {
  const enOrden = ['Ana', 'ángel', 'Nube', 'nuez', 'Ñandú', 'ópalo', 'Oro', 'Zoila'];
  const revueltos = [...enOrden].reverse().map((name) => ({ name }));
  expect(porNombre(revueltos).map(({ name }) => name)).toEqual(enOrden);
});
