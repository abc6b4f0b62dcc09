/*
 * Tests the receptor step without rendering it: what each document type requires, when the step
 * may go on, which errors are told, and how saved clients and referenced documents fill it. Most
 * cases start from a new draft with a few fields changed, turned into a receptor by `receptorDe`
 * and handed to the rules. The first test holds two separate descriptions of the fields against
 * each other, the step's configuration and the validation rules, so a change in one alone fails
 * here.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/lib/api/filas';
import { CODIGOS_DTE, type TipoDte } from '@/lib/fiscal/tiposDte';
import { type Borrador, borradorNuevo } from '@/stores/factura/borrador';
import { type CampoDelReceptor, getClientFieldRules } from '@/validation/camposDelReceptor';
import { RECEPTOR } from '../porTipo';
import type { NombreDeCampo } from '../porTipo/receptor';
import { datosDeCliente, datosReferidos, type Receptor, receptorDe } from './receptor';
import { clienteConocido, erroresDelReceptor, loQueFaltaDelReceptor } from './reglaDeContinuar';

/**
 * Pairs the step's names for its fields with those of the validation rules. Only fields listed
 * here are compared, so a new one has to be added to be covered.
 */
const CAMPOS: Partial<Record<NombreDeCampo, CampoDelReceptor>> = {
  nrc: 'client_nrc',
  actividad: 'client_desc_actividad',
  telefono: 'client_phone',
  correo: 'client_email',
  departamento: 'client_departamento',
  municipio: 'client_municipio',
  distrito: 'client_distrito',
  direccion: 'client_direccion',
  pais: 'client_cod_pais',
};

test.each(CODIGOS_DTE)('%s requires of its receptor what its document does', (tipo) => {
  const reglas = getClientFieldRules(tipo);
  const { campos, referencia } = RECEPTOR[tipo];
  for (const [nombre, campo] of Object.entries(CAMPOS)) {
    // May be undefined, which counts as not required below. A field that the rules demand and the
    // step doesn't show therefore fails.
    const delPaso = campos[nombre as NombreDeCampo];
    // A note is about a taxpayer's document, and its builder writes the number whatever it is.
    const exigido =
      reglas[campo].status === 'required' || (nombre === 'nrc' && referencia !== undefined);
    // The name stands on both sides only so that a failure tells which field it was.
    expect([nombre, delPaso?.exigido ?? false]).toEqual([nombre, exigido]);
    // The label has to agree with the rule as well. The parenthesis is left open in the pattern so
    // that longer wordings after "obligatorio" match too.
    expect(/\(obligatorio/.test(delPaso?.etiqueta ?? '')).toBe(exigido);
  }
});

/**
 * Enough for a Crédito fiscal, with e-mail and telephone left out on purpose. The cases below
 * blank or shorten one field at a time, so a refusal can be put down to that field.
 */
const lleno: Partial<Borrador> = {
  client_name: 'Ferretería El Progreso',
  client_nit: '06140101901011',
  client_nrc: '12345-6',
  client_cod_actividad: '47521',
  client_desc_actividad: 'Venta de artículos de ferretería',
  client_departamento: 'San Salvador',
  client_municipio: 'San Salvador Centro',
  client_distrito: 'San Salvador',
  client_direccion: 'Calle Arce 12',
};
const referencia = {
  tipoDocumento: '03',
  tipoGeneracion: 2,
  numeroDocumento: 'A',
  fechaEmision: '2026-12-01',
};
/**
 * The id is fixed, as no case depends on it; `cambios` comes last and wins over the new draft's
 * values.
 */
const nuevo = (tipo: TipoDte, cambios: Partial<Borrador> = {}) => ({
  ...borradorNuevo(tipo, 'uno'),
  ...cambios,
});

// Each row gives a description, the document type, the changes to a new draft and whether the step
// may go on.
test.each<[string, TipoDte, Partial<Borrador>, boolean]>([
  ['a small sale to nobody in particular', '01', {}, true],
  ['a name that was only begun', '01', { client_name: ' Al ' }, false],
  ['a Crédito fiscal without e-mail and telephone', '03', lleno, true],
  ['a NIT of ten digits', '03', { ...lleno, client_nit: '0614010190' }, false],
  ['a NIT with its dashes', '03', { ...lleno, client_nit: '0614-010190-101-1' }, true],
  ['no NRC', '03', { ...lleno, client_nrc: '' }, false],
  ['no district', '03', { ...lleno, client_distrito: '' }, false],
  [
    'a remission to a person without address',
    '04',
    {
      client_name: 'Ana',
      client_tipo_documento: '13',
      client_dui: '012345678',
      client_cod_actividad: '10005',
      client_desc_actividad: 'Otros',
    },
    true,
  ],
  ['a note about nothing', '05', lleno, false],
  ['a note about a document', '05', { ...lleno, documentos_relacionados: [referencia] }, true],
  ['an affiliate without e-mail', '09', lleno, false],
  ['a buyer from nowhere', '11', { ...lleno, client_cod_pais: '' }, false],
  [
    'a buyer abroad',
    '11',
    {
      client_name: 'Acme',
      client_tipo_documento: '03',
      client_nit: 'VI123456',
      client_desc_actividad: 'Comercio',
      client_cod_actividad: '46900',
      client_direccion: 'Miami',
      client_cod_pais: 'US',
    },
    true,
  ],
  ['a seller of whom nobody asks for an e-mail', '14', { ...lleno, client_nrc: '' }, true],
  ['a donor with a name and a number', '15', { client_name: 'Ana', client_nit: '012345678' }, true],
])('going on: %s', (_, tipo, cambios, esperado) => {
  const borrador = nuevo(tipo, cambios);
  // Null means that nothing is lacking. Only that is checked here; the wording has its own test
  // below.
  expect(loQueFaltaDelReceptor(receptorDe(borrador), borrador) === null).toBe(esperado);
});

// The phrase goes from singular to plural with the number of things lacking. Two are joined by
// "y"; of nine, the first three are named and the other six only counted. A name of two letters,
// like "Al", is told as too short and not as absent.
test.each<[TipoDte, Partial<Borrador>, string]>([
  ['03', { ...lleno, client_nrc: '', client_distrito: '' }, 'Faltan el NRC y el distrito.'],
  [
    '05',
    { client_nit: '0614' },
    'Faltan el documento que corriges, el nombre, el número de documento completo y 6 datos más.',
  ],
  ['01', { client_name: 'Al' }, 'Falta un nombre de 3 letras o más.'],
])('a "%s" says what it lacks', (tipo, cambios, frase) => {
  const borrador = nuevo(tipo, cambios);
  expect(loQueFaltaDelReceptor(receptorDe(borrador), borrador)).toBe(frase);
});

test('only what was typed can be wrong', () => {
  const vendedor = receptorDe(nuevo('14', { ...lleno, client_nit: '012345678', client_nrc: '' }));
  // The empty e-mail and telephone of this seller are no errors: lacking something and having it
  // wrong are told apart.
  expect(erroresDelReceptor(vendedor, '14')).toEqual({});
  expect(
    erroresDelReceptor({ ...vendedor, client_email: 'a@b', client_phone: '123' }, '14'),
  ).toEqual({
    client_email: 'Formato de email inválido',
    client_phone: 'Formato de teléfono inválido. Debe ser 8 dígitos',
  });
  // An untouched step shows no errors at all.
  expect(erroresDelReceptor(receptorDe(nuevo('01')), '01')).toEqual({});

  // A saved client's, which this step does not show.
  expect(erroresDelReceptor({ ...vendedor, client_nrc: '12345' }, '14')).toEqual({
    client_nit: expect.stringContaining('NO puede ser sujeto excluido'),
  });

  // A place without its district is an error for type 04 only once an address is written, and it
  // is told at the address. With the address empty as well, or in type 01, the same gap passes.
  const aMedias = { ...vendedor, client_distrito: '' };
  expect(Object.keys(erroresDelReceptor(aMedias, '04'))).toEqual(['client_direccion']);
  expect(erroresDelReceptor({ ...aMedias, client_direccion: '' }, '04')).toEqual({});
  expect(erroresDelReceptor(aMedias, '01')).toEqual({});
});

/**
 * Saved with dashes and a country code, unlike the forms in `lleno`, so that the tests see both
 * being converted. The cast lets it do without the remaining columns.
 */
const cliente = {
  id: 'c1',
  name: 'Ferretería El Progreso',
  nit: '0614-010190-101-1',
  nrc: '123456',
  phone: '+503 2222-3333',
  department: '06',
  municipality: '20',
  distrito: null,
} as Cliente;

// The telephone "+503 2222-3333" becomes 50322223333 as digits, and dropping the 503 before eight
// digits leaves 22223333. The e-mail that the client lacks arrives as an empty text, not as
// undefined.
test('a saved client fills the step in the forms that documents take', () => {
  expect(datosDeCliente('01', cliente)).toMatchObject({
    client_nit: '06140101901011',
    client_phone: '22223333',
    client_departamento: 'San Salvador',
    client_municipio: 'San Salvador Norte',
    client_email: '',
  });
  const receptor = receptorDe(nuevo('03', lleno));
  // Dashes don't matter here: the client's NIT has them and the receptor's doesn't. Without NIT
  // and NRC the client isn't recognised, although the name is the same.
  expect(clienteConocido([cliente], receptor)).toBe(cliente);
  expect(
    clienteConocido([cliente], { ...receptor, client_nit: '', client_nrc: '' }),
  ).toBeUndefined();
});

test('a referenced document fills what it knows and empties the rest', () => {
  const datos = datosReferidos('05', {
    name: 'Ana',
    nit: '06140101901011',
    email: '',
    phone: null,
    direccion: { departamento: '06', municipio: '23', distrito: '14', complemento: 'Calle Arce' },
  });
  // Spread over an empty receptor, so any field not listed has to come out as in a new draft. The
  // fourteen digits of the NIT get their dashes, and the place codes turn into names.
  expect(datos).toEqual<Receptor>({
    ...receptorDe(borradorNuevo('05', 'nota')),
    client_name: 'Ana',
    client_nit: '0614-010190-101-1',
    client_departamento: 'San Salvador',
    client_municipio: 'San Salvador Centro',
    client_distrito: 'San Salvador',
    client_direccion: 'Calle Arce',
  });
});

// Each row writes a single field that is too long or of the wrong kind. The e-mail, for one, has
// 95 letters and 13 characters of domain with its @, 108 against a limit of 100.
test.each<[TipoDte, Partial<Receptor>, string]>([
  ['01', { client_direccion: 'x'.repeat(201) }, 'pasar de 200'],
  ['11', { client_email: `${'x'.repeat(95)}@ejemplo.test` }, 'pasar de 100'],
  ['04', { client_nrc: '1234567890' }, '8 como máximo'],
  ['14', { client_nit: '06140101901011' }, 'Ingresa el DUI'],
])('what the schema of a "%s" would refuse is told at its field', (tipo, escrito, mensaje) => {
  const errores = erroresDelReceptor(
    { ...receptorDe(borradorNuevo(tipo, 'uno')), ...escrito },
    tipo,
  );
  // The only key of `escrito` is the field where the message must appear. `toEqual` also rules out
  // errors at other fields.
  expect(errores).toEqual({ [Object.keys(escrito)[0]!]: expect.stringContaining(mensaje) });
});
