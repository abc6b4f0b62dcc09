import { expect, test } from 'vitest';
import { leerRango } from './leerRango';

test.each([
  ['0', '0049', { cuantos: 50 }],
  ['100', '100', { cuantos: 1 }],
  ['', '5', { motivo: 'incompleto', hastaMal: false }],
  ['9', '5', { motivo: 'alReves', desdeMal: true }],
  ['1', '9'.repeat(16), { motivo: 'enorme', desdeMal: false, hastaMal: true }],
])('from "%s" to "%s"', (desde, hasta, esperado) => {
  expect(leerRango(desde, hasta)).toMatchObject(esperado);
});
