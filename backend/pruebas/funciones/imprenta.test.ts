/*
 * Checks the order in which enLaImprenta runs its jobs, which each push a name into a list when
 * they run. Jobs under one key wait for each other, other keys do not wait for them, and a failed
 * job lets the next one through.
 */
import { expect, test } from 'vitest';
import { enLaImprenta } from '@/backend/functions/_comun/documentos/enLaImprenta';
import { quienPide } from '@/backend/server/datos/repartirConexiones';

test('each business prints one document at a time, and goes on after one that failed', async () => {
  const hechos: string[] = [];
  let fallar = (_: Error) => {};
  const atascado = enLaImprenta('una', () => new Promise((_, rehusar) => (fallar = rehusar)));
  const siguiente = enLaImprenta('una', async () => hechos.push('una'));
  await enLaImprenta('otra', async () => hechos.push('otra'));
  // The stuck job is released only after the other business has printed, which proves that the two
  // do not share a queue.
  fallar(new Error('sin papel'));
  await expect(atascado).rejects.toThrow('sin papel');
  await siguiente;
  expect(hechos).toEqual(['otra', 'una']);
});

test('what the owner prints comes before the rest of a cashier’s hundred', async () => {
  const hechos: string[] = [];
  const imprimir = (quien: string) =>
    quienPide.run(quien, () => enLaImprenta('una', async () => hechos.push(quien)));
  await Promise.all([...Array.from({ length: 100 }, () => imprimir('caja')), imprimir('duena')]);
  // The first job of the cashier is already under way, so the best place left is 1; in plain order
  // of arrival it would be 100.
  expect(hechos.indexOf('duena')).toBe(1);
});
