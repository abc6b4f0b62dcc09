/*
 * Pins down what `aplanar` gives for nested fragments: one flat list in reading order.
 */
import { Fragment, type ReactElement } from 'react';
import { expect, test } from 'vitest';
import { aplanar } from './separar';

test('rows inside fragments count one by one, and what is not drawn does not count', () => {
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
      {0}
    </>
  );
  // Elements are compared by their type; 0 has none, so the number itself is compared.
  expect(aplanar(hijos).map((hijo) => (hijo as ReactElement)?.type ?? hijo)).toEqual([
    'a',
    'b',
    'i',
    0,
  ]);
});
