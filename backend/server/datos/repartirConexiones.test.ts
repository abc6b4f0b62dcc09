/*
 * Queues requests under made-up names and records in `tienen` the order in which they get a
 * connection. Each one lent stays taken until its resolver in `devolver` is called, so the test
 * decides when the next turn comes.
 */
import { expect, test } from 'vitest';
import { quienPide, repartirConexiones } from './repartirConexiones';

/** Asks under a name, and keeps the connection until it is told to give it back. */
function banco(conexiones: number) {
  const conConexion = repartirConexiones(conexiones);
  const tienen: string[] = [];
  const devolver: (() => void)[] = [];
  const pedir = (quien: string | undefined, veces: number) => {
    for (let vez = 0; vez < veces; vez++)
      quienPide.run(quien, () =>
        conConexion(() => {
          tienen.push(quien ?? 'nadie');
          return new Promise<void>((listo) => devolver.push(listo));
        }),
      );
  };
  // Pending promise callbacks run before this resolves, so whoever got a turn already stands in
  // `tienen`.
  const pasar = () => new Promise(setImmediate);
  return { tienen, devolver, pedir, pasar };
}

test('whoever asks for a hundred things at once waits behind their own, and nobody else does', async () => {
  const { tienen, devolver, pedir, pasar } = banco(1);
  pedir('a', 100);
  pedir('b', 2);
  pedir(undefined, 1);
  for (let vez = 0; vez < 6; vez++) {
    await pasar();
    devolver.at(-1)!();
  }
  expect(tienen).toEqual(['a', 'b', 'nadie', 'a', 'b', 'a']);
});

test('a few people who keep all that they get leave connections for the next', async () => {
  const { tienen, pedir, pasar } = banco(20);
  for (const quien of ['a', 'b', 'c', 'd']) pedir(quien, 40);
  pedir('caja', 1);
  // Of the 20, a, b and c hold 5 each; d stops at 3, because only 2 are left, and caja takes one.
  await pasar();
  expect(tienen.filter((quien) => quien === 'a')).toHaveLength(5);
  expect(tienen).toContain('caja');
});
