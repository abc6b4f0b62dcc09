import { expect, test, vi } from 'vitest';
import { cargadorDeLinks } from './cargadorDeLinks';

test.each<[string, () => Promise<number>, number, number]>([
  ['nothing happens meanwhile', async () => 0, 0, 1],
  ['twenty requests come meanwhile', async () => 0, 20, 2],
  ['the sweep expired two', async () => 2, 0, 2],
  ['both', async () => 2, 20, 2],
  ['the sweep fails', () => Promise.reject(new Error('sin red')), 0, 1],
])('reads and one sweep when %s', async (_, barrido, pedidos, lecturas) => {
  const leer = vi.fn(async () => {});
  const barrer = vi.fn(barrido);
  const cargar = cargadorDeLinks(leer, barrer);
  const primera = cargar(true);
  for (let i = 0; i < pedidos; i += 1) cargar(true);
  await primera;
  await new Promise((listo) => setTimeout(listo));
  expect([leer.mock.calls.length, barrer.mock.calls.length]).toEqual([lecturas, 1]);
});
