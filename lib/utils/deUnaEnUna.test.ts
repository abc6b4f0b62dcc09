/*
 * Drives the request gate with fake timers, counting how often the load runs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { deUnaEnUna } from './deUnaEnUna';

afterEach(() => void vi.useRealTimers());

test('a burst starts one load, twenty changes during it one more, and none after the stop', async () => {
  vi.useFakeTimers();
  const cargar = vi.fn(() => new Promise((listo) => setTimeout(listo, 1_000)));
  const { pedir, parar } = deUnaEnUna(cargar, 100);
  const rafaga = () => Array.from({ length: 20 }, pedir);
  rafaga();
  await vi.advanceTimersByTimeAsync(500);
  rafaga();
  expect(cargar).toHaveBeenCalledTimes(1);
  // The first load runs from 100 to 1,100 ms; the requests kept meanwhile start the second at
  // 1,200, so it is still running when the stop comes.
  await vi.advanceTimersByTimeAsync(1_000);
  expect(cargar).toHaveBeenCalledTimes(2);
  rafaga();
  parar();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(cargar).toHaveBeenCalledTimes(2);
});
