import { expect, test } from 'vitest';
import { analyzeObservaciones, rechazoEnBreve } from './analyzeObservaciones';
import { REGLA_DEL_EXCLUIDO, REGLAS } from './camposObservados';

const de = (observaciones: string[], codigoMsg = '096', tipo = '01') =>
  analyzeObservaciones({ codigoMsg, observaciones }, tipo);

test.each([
  [
    'Campo nit es requerido en #/ventaTercero',
    'ventaTercero/nit',
    'tercero',
    'NIT del tercero',
    REGLAS['ventaTercero/nit']!.formatRule,
  ],
  [
    'CAMPO nit ES REQUERIDO EN #/emisor',
    'emisor/nit',
    'emisor',
    'NIT de tu empresa',
    REGLAS.nit!.formatRule,
  ],
  [
    '[cuerpoDocumento.2.precioUni] mal',
    'cuerpoDocumento/precioUni',
    'items',
    'Precio unitario',
    REGLAS.precioUni!.formatRule,
  ],
  [
    '[emisor.nit] #/receptor/nrc valor no válido',
    'receptor/nrc',
    'cliente',
    'NRC del cliente',
    REGLAS.nrc!.valueRule,
  ],
  ['#/receptor/codPais', 'receptor/codPais', 'cliente', 'País', undefined],
  [
    '#/receptor/direccion/municipio no es de los permitidos',
    'receptor/direccion/municipio',
    'cliente',
    'Municipio',
    REGLAS.municipio!.formatRule,
  ],
  ['[firma] no válida', 'firma', 'certificado', 'Firma electrónica', undefined],
  ['[constructor.toString]', 'constructor/toString', 'documento', 'Documento', undefined],
  ['Algo pasó', null, 'documento', 'Documento', undefined],
])('%s', (texto, path, step, field, hint) => {
  const [campo] = de([texto]).mapped;
  expect([campo?.path, campo?.step, campo?.field, campo?.hint]).toEqual([path, step, field, hint]);
});

test('a refused identity of an excluded subject has a hint of its own', () => {
  const pista = (tipo: string) => de(['[receptor.numDocumento] X'], '007', tipo).mapped[0]?.hint;
  expect([pista('14'), pista('01')]).toEqual([REGLA_DEL_EXCLUIDO, REGLAS.numDocumento!.valueRule]);
});

test('the verdict', () => {
  expect(analyzeObservaciones(null, '01')).toMatchObject({
    mapped: [],
    isOpaque: true,
    canResendVerbatim: false,
    firstStep: 'cliente',
  });
  expect(de(['[identificacion.codigoGeneracion] X'])).toMatchObject({
    canResendVerbatim: true,
    firstStep: 'documento',
  });
  expect(
    analyzeObservaciones(
      {
        codigoMsg: ' 004',
        descripcionMsg: '[identificacion.numeroControl] X',
        observaciones: [' '],
      },
      '01',
    ),
  ).toMatchObject({
    canResendVerbatim: true,
    resumen: expect.stringMatching(/^Ese número de control/),
  });
  expect(de(['[receptor.nrc] a', '[receptor.nrc] b'], '004')).toMatchObject({
    mapped: [{}, {}],
    canResendVerbatim: false,
    resumen: 'Hacienda objetó este campo: NRC del cliente.',
  });
  expect(de(['[resumen.totalIva] a', '[emisor.correo] b'])).toMatchObject({
    firstStep: 'emisor',
    resumen: 'Hacienda objetó estos 2 campos: IVA, Correo electrónico de tu empresa.',
  });
});

test('the first of several objections is told apart from the others', () => {
  const [primera, otra] = ['[receptor.nit] NO EXISTE', '[receptor.nrc] NO CORRESPONDE'];
  const campos = (descripcionMsg: string, observaciones: string[]) =>
    analyzeObservaciones({ descripcionMsg, observaciones }, '03').mapped.map(({ raw }) => raw);
  expect(campos(primera, [otra])).toEqual([primera, otra]);
  expect(campos(primera, [primera, otra])).toEqual([primera, otra]);
  expect(campos('DOCUMENTO NO CUMPLE ESQUEMA JSON', [otra])).toEqual([otra]);
});

test.each([
  [
    ['[receptor.nrc] NO CORRESPONDE AL NIT'],
    'Hacienda objetó este campo: NRC del cliente. Revisa los datos del cliente.',
  ],
  [
    ['[receptor.nit] X', '[receptor.correo] X', '[cuerpoDocumento.1.cantidad] X'],
    'Hacienda objetó estos 3 campos: NIT del cliente, Correo electrónico del cliente, Cantidad. Revisa los datos del cliente y los productos.',
  ],
  [
    ['[emisor.nit] NO ES EL DEL USUARIO'],
    'Hacienda objetó este campo: NIT de tu empresa. Lo corrige el dueño en Ajustes → Mi negocio.',
  ],
  [
    ['[identificacion.codigoGeneracion] YA EXISTE UN REGISTRO CON ESE VALOR'],
    'Hacienda objetó el código del documento. Vuelve a enviarlo: saldrá con uno nuevo.',
  ],
  [
    ['NRC DEL RECEPTOR NO EXISTE'],
    'Hacienda respondió: «NRC DEL RECEPTOR NO EXISTE». Revisa los datos antes de reenviar.',
  ],
  [[], 'Hacienda no detalló el campo. Revisa los datos del documento antes de reenviar.'],
])('at the till, %j', (observaciones, dicho) => {
  expect(rechazoEnBreve({ codigoMsg: '020', observaciones }, '03')).toBe(dicho);
});
