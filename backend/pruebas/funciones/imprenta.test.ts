import { expect, test } from 'vitest';
import { enLaImprenta } from '@/backend/functions/_comun/documentos/enLaImprenta';

test('each business prints one document at a time, and goes on after one that failed', async () => {
  const hechos: string[] = [];
  let fallar = (_: Error) => {};
  const atascado = enLaImprenta('una', () => new Promise((_, rehusar) => (fallar = rehusar)));
  const siguiente = enLaImprenta('una', async () => hechos.push('una'));
  await enLaImprenta('otra', async () => hechos.push('otra'));
  fallar(new Error('sin papel'));
  await expect(atascado).rejects.toThrow('sin papel');
  await siguiente;
  expect(hechos).toEqual(['otra', 'una']);
});
