/*
 * Checks that `aplanar` lifts rows out of nested fragments in order, and that the keys it gives
 * are unique and stable.
 */
import { Fragment, isValidElement, type ReactNode } from 'react';
import { expect, test } from 'vitest';
import { aplanar } from './aplanar';

/**
 * Reduces each element to its tag and leaves other nodes as they are, so a result compares as a
 * short list.
 */
const tipos = (hijos: ReactNode) =>
  aplanar(hijos).map((hijo) => (isValidElement(hijo) ? hijo.type : hijo));

test('rows inside fragments count one by one, and what is not drawn does not count', () => {
  const sinNombre = '';
  const hijos = (
    <>
      <a />
      {false}
      <Fragment key="grupo">
        <b />
        <Fragment key="dentro">
          <i />
        </Fragment>
      </Fragment>
      {null}
      {sinNombre && <hr />}
      {0}
    </>
  );
  // The zero stays, because React draws a number 0 where it skips `false` and `null`.
  expect(tipos(hijos)).toEqual(['a', 'b', 'i', 0]);
});

// Keys 1 and 2 occur in both lists. The array's place and the fragment's key tell them apart, as
// in ".1:$1" and ".$otros.$1".
test('two lists side by side share no key, and a row keeps its own when another comes before it', () => {
  // Without the first row, `false` still holds its place, so the array after it keeps its index
  // and its keys.
  const claves = (primera: boolean) =>
    aplanar([
      primera && <hr key="solo" />,
      [<a key="1" />, <b key="2" />],
      <Fragment key="otros">
        <a key="1" />
        <b key="2" />
      </Fragment>,
    ]).map((hijo) => isValidElement(hijo) && hijo.key);
  expect(new Set(claves(true)).size).toBe(5);
  expect(claves(true).slice(1)).toEqual(claves(false));
});
