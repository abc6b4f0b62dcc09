/*
 * Pins the exact messages, and their order, that the entry rules give for a receptor under several
 * document types and for a single item. The rows start from a filled or an empty receptor, change
 * a few fields and compare the flattened verdict with a list. A message too many, too few or out
 * of place fails the row, which matters because a form shows the last one of each field.
 */
import { expect, test } from 'vitest';
import { type DatosDelReceptor, validateClientInfo, validateItem } from './reglasDeEntrada';

type Resultado = ReturnType<typeof validateItem>;
/**
 * Flattens a verdict to "field: message" lines, with an empty list for success, so that both
 * tables can compare plain texts.
 */
const mensajes = (resultado: Resultado) =>
  resultado.success
    ? []
    : resultado.error.errors.map(({ path, message }) => `${path[0]}: ${message}`);

/**
 * Meets the rules of a Crédito Fiscal as it stands; rows spread it and spoil single fields.
 */
const completo: DatosDelReceptor = {
  client_name: 'Ana',
  client_nrc: '1234567',
  client_phone: '78901234',
  client_email: 'ana@correo.test',
  client_cod_actividad: '47521',
  client_desc_actividad: 'Ferretería',
  client_departamento: 'San Salvador',
  client_municipio: 'San Salvador Centro',
  client_direccion: 'Calle Arce',
};
/**
 * The same fields, all as empty texts. With type 01 they must raise nothing, since the basic rules
 * take an empty optional field as not given.
 */
const vacio = Object.fromEntries(Object.keys(completo).map((campo) => [campo, '']));

// Types 01, 04 and 15 have no rules of their own and show the basic ones; 09 shares those of 03.
// The name of three blanks passes because its length is counted untrimmed. In the row for type 11
// the telephone and the NRC "x" raise nothing, because that set of rules has no entry for them.
test.each<[string, string, DatosDelReceptor, string[]]>([
  ['a name alone', '01', { ...vacio, client_name: '   ' }, []],
  [
    'a short name',
    '04',
    { client_name: 'Al' },
    ['client_name: El nombre debe tener al menos 3 caracteres'],
  ],
  [
    'a NIT of eight digits',
    '15',
    { client_name: 'Ana', client_tipo_documento: '36', client_nit: '1234-5678' },
    ['client_nit: El NIT debe tener 9 o 14 dígitos (8 ingresados).'],
  ],
  [
    'a passport is no NIT',
    '01',
    { client_name: 'Ana', client_tipo_documento: '03', client_nit: 'VI123456' },
    [],
  ],
  ['a DUI with a doubtful check digit', '01', { client_name: 'Ana', client_dui: '123456789' }, []],
  [
    'forms that are none',
    '01',
    {
      ...completo,
      client_phone: '7890-1234',
      client_email: 'a@b',
      client_cod_actividad: '1234567',
    },
    [
      'client_phone: Formato de teléfono inválido. Debe ser 8 dígitos (ej: 7890-1234)',
      'client_email: Formato de email inválido',
      'client_cod_actividad: La actividad económica debe ser un código de 5 dígitos',
    ],
  ],
  [
    'a Crédito fiscal to nobody known',
    '09',
    { client_name: 'Ana' },
    [
      'client_nrc: El NRC es obligatorio para Comprobante de Crédito Fiscal',
      'client_cod_actividad: La actividad económica es obligatoria para CCF',
    ],
  ],
  ['an old NRC of three digits', '03', { ...completo, client_nrc: '154' }, []],
  [
    'an excluded subject out of reach: the form of a number is the last word',
    '14',
    { ...completo, client_phone: '', client_email: '' },
    [
      'client_phone: El teléfono es obligatorio para Sujeto Excluido',
      'client_phone: Formato de teléfono inválido. Debe ser 8 dígitos',
      'client_email: El correo es obligatorio para Sujeto Excluido',
      'client_email: Formato de email inválido',
    ],
  ],
  [
    'a retention without place nor activity',
    '07',
    { client_name: 'Ana', client_phone: '22223333', client_email: 'ana@correo.test' },
    [
      'client_cod_actividad: La actividad económica es obligatoria para Comprobante de Retención',
      'client_desc_actividad: La descripción de actividad es obligatoria para Comprobante de Retención',
      'client_departamento: El departamento es obligatorio para Comprobante de Retención',
      'client_municipio: El municipio es obligatorio para Comprobante de Retención',
      'client_direccion: La dirección es obligatoria para Comprobante de Retención',
    ],
  ],
  [
    'a buyer abroad',
    '11',
    { client_name: 'Acme', client_nit: 'AB', client_phone: '+1 305 555 0199', client_nrc: 'x' },
    ['client_nit: El documento debe tener entre 3 y 20 caracteres'],
  ],
])('%s', (_, tipo, datos, esperados) => {
  // The whole list is compared, so the order of the fields in the rules is part of what is tested.
  expect(mensajes(validateClientInfo(datos, tipo))).toEqual(esperados);
});

// The upper limits are themselves allowed: 999999 units and a price of 999999.99 pass, 1000000 and
// 999999.991 do not. A quantity of 0 gets one message and not a second one about decimals.
test.each([
  [{ description: 'Pan', quantity: 999999, price: 999999.99 }, []],
  [
    { description: 'ab', quantity: 0, price: 999999.991 },
    [
      'description: La descripción debe tener al menos 3 caracteres',
      'quantity: La cantidad debe ser mayor a 0',
      'price: El precio es demasiado grande',
    ],
  ],
  [
    { description: 'a'.repeat(501), quantity: 1_000_000, price: 0 },
    [
      'description: La descripción es demasiado larga',
      'quantity: La cantidad es demasiado grande',
      'price: El precio debe ser mayor a 0',
    ],
  ],
])('item %#', (item, esperados) => {
  expect(mensajes(validateItem(item))).toEqual(esperados);
});
