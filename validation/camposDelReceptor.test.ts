/*
 * Checks which receptor fields each document type requires, first as read from the official
 * schemas and then as rules with a reason. The lists are worked out from the real schemas, so a
 * new schema version can change them and make these cases fail.
 */
import { expect, test } from 'vitest';
import { getClientFieldRules, pisoDeCamposRequeridos } from './camposDelReceptor';

const direccion = [
  'client_departamento',
  'client_municipio',
  'client_distrito',
  'client_direccion',
];
const actividad = ['client_cod_actividad', 'client_desc_actividad'];
const identidad = ['client_tipo_documento', 'client_document'];

// Order counts, since `toEqual` compares arrays position by position: each list follows its
// schema's own `required` order, which is why the shared groups sit in different places. Type 99
// has no schema and yields an empty list.
test.each([
  ['01', []],
  ['03', ['client_document', 'client_name', ...actividad, ...direccion]],
  ['04', [...identidad, 'client_name', ...actividad, 'bien_titulo']],
  ['05', [...identidad, 'client_name', ...actividad, ...direccion]],
  ['06', [...identidad, 'client_name', ...actividad, ...direccion]],
  ['07', [...identidad, ...actividad, 'client_name', ...direccion]],
  ['08', [...identidad, 'client_cod_domiciliado', 'client_name', ...actividad, ...direccion]],
  [
    '09',
    ['client_document', 'client_name', 'client_email', 'client_tipo_establecimiento', ...actividad],
  ],
  [
    '11',
    [
      'client_name',
      ...identidad,
      'client_desc_actividad',
      'client_cod_pais',
      'client_nombre_pais',
      'client_direccion',
      'client_tipo_persona',
    ],
  ],
  ['14', [...identidad, 'client_name', ...direccion]],
  ['15', [...identidad, 'client_name', 'client_cod_domiciliado', 'client_cod_pais']],
  ['contingencia', []],
  ['99', []],
])('what the schema of %s takes neither absent nor null', (tipo, campos) => {
  expect(pisoDeCamposRequeridos(tipo)).toEqual(campos);
});

test('each required field says why', () => {
  const remision = getClientFieldRules('04');
  expect(remision.client_name).toEqual({
    status: 'required',
    reason:
      'Hacienda exige el nombre o razón social para la Nota de Remisión: su esquema oficial no lo acepta vacío.',
  });
  // `bien_titulo` has no label of its own, so its reason falls back to "este dato".
  expect(remision.bien_titulo).toEqual({
    status: 'required',
    reason:
      'Hacienda exige este dato para la Nota de Remisión: su esquema oficial no lo acepta vacío.',
  });
  expect(remision.client_direccion).toEqual({ status: 'optional' });
  // Its schema asks for a number and not for the kind of document.
  expect(getClientFieldRules('09').client_tipo_documento.status).toBe('required');

  const exigidos = (total: number) =>
    Object.values(getClientFieldRules('01', { total })).filter((r) => r.status === 'required');
  // The limit itself counts: at 199.99 nothing is required, and at 200 the name, the kind of
  // document and its number all are.
  expect([exigidos(199.99).length, exigidos(200).length]).toEqual([0, 3]);
});
