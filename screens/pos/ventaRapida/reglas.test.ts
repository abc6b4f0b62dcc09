import { expect, test } from 'vitest';
import { conDigito, conDolares, modoDe } from './reglas';
import type { Rango } from './servidor';

test('the keypad stops at $9,999,999.99', () => {
  const lleno = Array<number>(10).fill(9).reduce(conDigito, 0);
  expect([lleno, conDolares(lleno, 5)]).toEqual([999_999_999, 999_999_999]);
});

const rango = (id: string, cambios: Partial<Rango> = {}): Rango => ({
  id,
  tipo_documento: '02',
  siguiente: 100,
  rango_hasta: 100,
  vigencia_hasta: null,
  ...cambios,
});

test.each([
  ['its last number', 'simplificada', [rango('a')], 'a'],
  [
    'an older range behind a used-up one',
    'simplificada',
    [rango('a', { siguiente: 101 }), rango('b')],
    'b',
  ],
  ['a range on its last day', 'simplificada', [rango('a', { vigencia_hasta: '2026-03-05' })], 'a'],
  ['an expired range', 'simplificada', [rango('a', { vigencia_hasta: '2026-03-04' })], undefined],
  ['a range of another kind', 'simplificada', [rango('a', { tipo_documento: '97' })], undefined],
  ['another business mode', null, [rango('a')], undefined],
] as const)('simplified invoices with %s', (_, perfil, rangos, esperado) => {
  expect(modoDe(perfil, rangos, '2026-03-05').simplificadas?.id).toBe(esperado);
});
