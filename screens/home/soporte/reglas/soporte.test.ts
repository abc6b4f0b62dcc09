import { expect, test } from 'vitest';
import { atajosPara } from './atajos';
import { buscarPreguntas, PREGUNTAS } from './preguntas';

test('a search looks into questions and answers, from two letters on, and drops empty groups', () => {
  expect(buscarPreguntas(' z ')).toBe(PREGUNTAS);
  expect(buscarPreguntas('DTE ')).toEqual(buscarPreguntas('dte'));
  expect(buscarPreguntas('no deseado')).toMatchObject([
    { title: 'Problemas comunes', items: [{ q: 'No puedo entrar a mi cuenta' }] },
  ]);
  expect(buscarPreguntas('(.*')).toEqual([]);
});

const conClave = { isComplete: false, hasApiPassword: true, hasCertificate: false };

test.each([
  [false, null, ['Empezar']],
  [true, null, ['Credenciales MH', 'Certificado']],
  [true, conClave, ['Certificado']],
  [true, { ...conClave, hasCertificate: true, isComplete: true }, ['Primera factura']],
])(
  'with a company (%s) and the verdict %j the shortcuts are %j',
  (hayEmpresa, completitud, suyos) => {
    const titulos = atajosPara({ hayEmpresa, completitud }).map(({ titulo }) => titulo);
    expect(titulos).toEqual([...suyos, 'Migración MH']);
  },
);
