import { expect, test } from 'vitest';
import { leerManifiesto, type Manifiesto, queHacer, sePuedeSugerir } from './reglas';

const ORIGENES = {
  artefactos: 'https://paquetes.test/artefactos/',
  hosts: ['descargas.ejemplo.test'],
};

const manifiesto = (cambios: object = {}, ultima: object = {}) => ({
  ultima: {
    version: '1.5.0',
    versionCode: 12,
    apk: 'https://descargas.ejemplo.test/android/quintavela-1.5.0.apk',
    megas: 48.5,
    publicada: '2026-12-01',
    novedades: ['Cobros más rápidos'],
    ...ultima,
  },
  minima: '1.0.0',
  minimaParaEntrar: '1.4.0',
  ...cambios,
});

test('a manifest is taken with its own fields only', () => {
  expect(leerManifiesto(manifiesto({ otra: 1 }, { otra: 1 }), ORIGENES)).toEqual(manifiesto());
  for (const ultima of [
    { apk: 'https://paquetes.test/artefactos/aB_3-x.apk' },
    { megas: 2000, novedades: [] },
  ])
    expect(leerManifiesto(manifiesto({}, ultima), ORIGENES)?.ultima).toMatchObject(ultima);
});

test.each<[string, unknown]>([
  ['no document', null],
  ['no latest version', { minima: '1.0.0' }],
  ['a minimum above the latest', manifiesto({ minima: '1.5.1' })],
  ['a sign-in minimum above the latest', manifiesto({ minimaParaEntrar: '2.0.0' })],
  ['a version of two parts', manifiesto({ minima: '1.0' })],
  ['half a version code', manifiesto({}, { versionCode: 1.5 })],
  ['no weight', manifiesto({}, { megas: 0 })],
  ['seven news', manifiesto({}, { novedades: Array(7).fill('x') })],
  ['too long a text', manifiesto({}, { novedades: ['x'.repeat(141)] })],
  ['a date that is none', manifiesto({}, { publicada: '2026-13-45' })],
  ['a package without https', manifiesto({}, { apk: 'http://descargas.ejemplo.test/a.apk' })],
  ['a package of another host', manifiesto({}, { apk: 'https://otra.test/a.apk' })],
  [
    'a host only in the path',
    manifiesto({}, { apk: 'https://otra.test/descargas.ejemplo.test/a.apk' }),
  ],
  [
    'an artifact in a deeper folder',
    manifiesto({}, { apk: 'https://paquetes.test/artefactos/a/b.apk' }),
  ],
])('a manifest with %s is refused whole', (_, documento) => {
  expect(leerManifiesto(documento, ORIGENES)).toBeNull();
});

test.each([
  ['1.4.9', false, 'sugerir', undefined],
  ['1.3.0', false, 'exigir', 'entrar'],
  ['1.3.0', true, 'sugerir', undefined],
  ['0.9.9', true, 'exigir', 'rota'],
  ['1.5.0', false, 'nada', undefined],
  ['1.10.0', false, 'nada', undefined],
  ['1.2', false, 'nada', undefined],
  [null, false, 'nada', undefined],
])('installed %s, signed in %s: %s', (instalada, adentro, tipo, porque) => {
  expect(queHacer(instalada, manifiesto() as Manifiesto, adentro)).toMatchObject(
    porque ? { tipo, porque } : { tipo },
  );
});

test('a suggestion that was put off waits for its time, a newer version does not', () => {
  const pospuesta = { version: '1.5.0', hasta: 1_000 };
  expect(sePuedeSugerir(pospuesta, '1.5.0', 999)).toBe(false);
  expect(sePuedeSugerir(pospuesta, '1.5.0', 1_000)).toBe(true);
  expect(sePuedeSugerir(pospuesta, '1.5.1', 0)).toBe(true);
});
