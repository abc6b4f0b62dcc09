/*
 * Checks with a limit of two that one person's queue doesn't delay another, and that a failure
 * still passes the turn on.
 */
import { expect, test } from 'vitest';
import { porPersona } from './porPersona';

test('whoever asks for a hundred things at once waits behind their own, and nobody else does', async () => {
  const enSuFila = porPersona(2);
  const hechas: string[] = [];
  const pedir = (quien: string, que: string) =>
    enSuFila(quien, async () => {
      await new Promise(setImmediate);
      hechas.push(que);
      if (que === 'a1') throw new Error('falla');
    }).catch(() => {});
  await Promise.all([...['a1', 'a2', 'a3', 'a4'].map((que) => pedir('a', que)), pedir('b', 'b1')]);
  // `a3` starts only once `a1` has ended, `b1` at once.
  expect(hechas).toEqual(['a1', 'a2', 'b1', 'a3', 'a4']);
});
