/*
 * Runs the real order queue of `tapLink` against a fake tag whose `encender` takes 5 ms, long
 * enough for a stop to arrive in between. The shared `radio` object sets how the phone behaves and
 * shows which address the tag offers; it is reset before each test.
 */
import { readFileSync } from 'node:fs';
import { setTimeout as esperar } from 'node:timers/promises';
import { beforeEach, expect, test, vi } from 'vitest';
import { startTapLink, stopTapLink } from './tapLink';

/** A phone whose radio takes its time. */
const radio = vi.hoisted(() => ({ hay: true, falla: false, muestra: null as string | null }));
vi.mock('./etiquetaNfc', () => ({
  hayEtiquetaNfc: () => radio.hay,
  abrirEtiquetaNfc: async () => ({
    async encender(url: string) {
      await esperar(5);
      if (radio.falla) throw new Error('NFC');
      radio.muestra = url;
    },
    async apagar() {
      radio.muestra = null;
    },
  }),
}));
beforeEach(() => void Object.assign(radio, { hay: true, falla: false, muestra: null }));

test('a stop during a start wins, and the next charge gets the tag', async () => {
  const primera = startTapLink('https://pago.test/1');
  // After 1 ms `encender` is still waiting. The stop becomes the newest order, so the start finds
  // itself outdated, switches the tag off and answers false.
  await esperar(1);
  await stopTapLink();
  expect([await primera, radio.muestra]).toEqual([false, null]);
  // Needs no await: the queue runs this stop before the start that follows, which is then the
  // newest order and keeps its tag.
  void stopTapLink();
  expect(await startTapLink('https://pago.test/2')).toBe(true);
  expect(radio.muestra).toBe('https://pago.test/2');
});

test.each([{ hay: false }, { falla: true }])('a phone with %o offers no tag', async (como) => {
  Object.assign(radio, como);
  expect(await startTapLink('https://pago.test/1')).toBe(false);
  await stopTapLink();
});

test('the installed tag library names no repository that Gradle has dropped', () => {
  const gradle = readFileSync('node_modules/react-native-hce/android/build.gradle', 'utf8');
  expect(gradle).not.toContain('jcenter');
});
