/*
 * Follows a place from its codes to the documents it issues: proposing and validating a code,
 * listing what the place lacks, reviewing and saving its form, and declaring it as the issuer. Two
 * builders supply a valid place and a valid form, so a case spells out just the fields that matter
 * to it. The last group hands such places to `empresaConIdentidad`, where an incomplete one gives
 * way to the company.
 */
import { describe, expect, test } from 'vitest';
import {
  codigoDeEstablecimiento,
  validarCodigoEstablecimiento,
} from '../catalogos/establecimientos';
import { empresaConIdentidad } from './identidadDelEmisor';
import {
  comoSaleEnLaFactura,
  type FormularioDeUbicacion,
  filaParaGuardar,
  loQueLeFalta,
  revisarSucursal,
  siguienteCodigo,
  type Ubicacion,
} from './ubicaciones';

/**
 * Complete as it stands: `loQueLeFalta` finds nothing missing and `empresaConIdentidad` accepts
 * it. The authority's codes are null, so cases that don't set them exercise the fallback to the
 * place's own.
 */
const unLugar = (cambios: Partial<Ubicacion> = {}): Ubicacion => ({
  id: 'lugar',
  company_id: 'empresa',
  name: 'Centro',
  address: 'Calle Arce 12',
  phone: null,
  is_active: true,
  is_main: false,
  tipo_establecimiento: '01',
  cod_establecimiento: 'S001',
  cod_punto_venta: 'P002',
  cod_establecimiento_mh: null,
  cod_punto_venta_mh: null,
  department: 'Santa Ana',
  municipality: 'Santa Ana Centro',
  distrito_name: 'Santa Ana',
  department_code: '02',
  municipality_code: '15',
  distrito_code: '10',
  ...cambios,
});

/**
 * The codes carry a small letter and stray blanks, so a case that keeps them also proves that they
 * are tidied before being checked or stored.
 */
const unForm = (cambios: Partial<FormularioDeUbicacion> = {}): FormularioDeUbicacion => ({
  nombre: 'Sucursal Centro',
  direccion: 'Calle Arce 12',
  tipo: '01',
  departmentCode: '02',
  municipalityCode: '15',
  distritoCode: '10',
  codEstable: 's002 ',
  codPuntoVenta: ' p001',
  codEstableMH: '',
  codPuntoVentaMH: '',
  telefono: '',
  ...cambios,
});

test('the next code fills the lowest gap of its own kind', () => {
  // After tidying, S001, S002 and S004 are taken. "M001" belongs to another letter and "S1" is not
  // the same text as S001, so 3 is the lowest free number.
  expect(siguienteCodigo('01', ['S001', ' s002 ', 'M001', 'S1', null, 'S004'])).toBe('S003');
  // A kind outside the catalogue has no letter to build a code from, hence null even with nothing
  // in use.
  expect(siguienteCodigo('09', [null])).toBeNull();
  // With numbers 1 to 999 all taken, the search has to end with null and not run on.
  const todos = Array.from({ length: 999 }, (_, i) => codigoDeEstablecimiento('01', i + 1));
  expect(siguienteCodigo('01', todos)).toBeNull();
});

// The validator takes the code as written: "s001" is refused here, whereas `loQueLeFalta` accepts
// the same text because it tidies first. An unknown kind is reported as such, before any talk of
// letters.
test.each([
  ['S001', '01', ''],
  ['P005', '07', ''],
  ['s001', undefined, '«s001» no es un código de establecimiento válido.'],
  ['S001', '03', 'El tipo de establecimiento «03» no está en el catálogo del MH (CAT-009).'],
  [
    'S001',
    '02',
    'El código «S001» empieza con «S», que ante Hacienda significa Sucursal, pero este establecimiento está registrado como Casa Matriz. Cada documento que salga de acá declararía el lugar equivocado. Debería empezar con «M».',
  ],
])('establishment code %s for kind %s', (codigo, tipo, motivo) => {
  expect(validarCodigoEstablecimiento(codigo, tipo)).toEqual({
    ok: !motivo,
    motivo: expect.stringContaining(motivo),
  });
});

test('a place says what it lacks', () => {
  expect(loQueLeFalta(unLugar({ cod_establecimiento: 's001' }))).toEqual([]);
  // S001 is a well-formed code, yet it is reported because kind '04' calls for a B. The kind
  // itself is known and so is not listed, and one absent district is enough to name the whole
  // territory.
  expect(
    loQueLeFalta(
      unLugar({
        tipo_establecimiento: '04',
        cod_punto_venta: null,
        address: ' ',
        distrito_code: null,
      }),
    ),
  ).toEqual([
    'su código de establecimiento',
    'su punto de venta',
    'la dirección',
    'departamento, municipio y distrito',
  ]);
});

test('the first control number prefers the codes that the authority gave', () => {
  const codigos = { cod_establecimiento: 's002', cod_punto_venta: 'p003' };
  const nada = { cod_establecimiento_mh: null, cod_punto_venta_mh: null };
  expect(comoSaleEnLaFactura({ ...codigos, ...nada })).toBe('DTE-01-S002P003-000000000000001');
  // The two halves fall back separately: the authority's S009 is joined to the place's own P003.
  expect(comoSaleEnLaFactura({ ...codigos, ...nada, cod_establecimiento_mh: 'S009' })).toBe(
    'DTE-01-S009P003-000000000000001',
  );
  expect(comoSaleEnLaFactura({ ...nada, cod_establecimiento: '', cod_punto_venta: null })).toBe(
    'DTE-01-M001P001-000000000000001',
  );
});

describe('form of a place', () => {
  const matriz = unLugar({ tipo_establecimiento: '02', cod_establecimiento: 'M001' });
  // Holds the same pair, S002 and P001, that the default form gives once tidied, so it collides
  // unless a case changes one of them.
  const laMisma = unLugar({ cod_establecimiento: 'S002', cod_punto_venta: 'P001' });
  const cerrada = { ...matriz, is_active: false };

  // Columns: title, changes to a valid form, the company's other places, and the exact problems in
  // order. Limits are tested on both sides, as with names of 100 and 101 characters. For an
  // unknown kind only `tipo` is reported, although "X" is no valid code either.
  test.each<[string, Partial<FormularioDeUbicacion>, Ubicacion[], string[][]]>([
    ['complete', {}, [matriz], []],
    ['name of 100, address of 5', { nombre: 'a'.repeat(100), direccion: 'Km 12' }, [], []],
    ['name of 101', { nombre: 'a'.repeat(101) }, [], [['nombre', 'El nombre es muy largo.']]],
    [
      'address of 201',
      { direccion: 'a'.repeat(201) },
      [],
      [['direccion', 'Hacienda acepta hasta 200 caracteres en la dirección.']],
    ],
    [
      "another kind's letter",
      { tipo: '04', codEstable: 'S001' },
      [],
      [['codEstable', 'El código de bodega empieza con «B»: por ejemplo B001.']],
    ],
    ['unknown kind', { tipo: '09', codEstable: 'X' }, [], [['tipo', 'Elige qué es este lugar.']]],
    [
      'second head office',
      { tipo: '02', codEstable: 'M002' },
      [matriz],
      [
        [
          'tipo',
          'Tu negocio ya tiene una casa matriz registrada. Este lugar es una sucursal, bodega o patio.',
        ],
      ],
    ],
    ['head office after a closed one', { tipo: '02', codEstable: 'M001' }, [cerrada], []],
    [
      'codes of another place',
      {},
      [laMisma],
      [['codEstable', 'Ya tienes otro local con S002P001. Cada lugar necesita su propio código.']],
    ],
    ['same establishment, other point of sale', { codPuntoVenta: 'P002' }, [laMisma], []],
    [
      'seven digits of telephone',
      { telefono: '222-3344' },
      [],
      [['telefono', 'El teléfono tiene 8 dígitos.']],
    ],
  ])('%s', (_, cambios, otras, esperados) => {
    const problemas = revisarSucursal(unForm(cambios), otras);
    expect(problemas.map(({ campo, mensaje }) => [campo, mensaje])).toEqual(esperados);
  });

  test('an empty form is told everything, field by field', () => {
    // Built from the keys of the valid form, so a field added to `unForm` is blanked here too.
    const vacio = Object.fromEntries(Object.keys(unForm()).map((campo) => [campo, '']));
    // A neighbour without codes must not count as a duplicate of a form without codes;
    // `codEstable` is therefore absent from the expected list.
    const sinCodigos = unLugar({ cod_establecimiento: null, cod_punto_venta: null });
    const problemas = revisarSucursal(vacio as unknown as FormularioDeUbicacion, [sinCodigos]);
    // The order is that of the checks in `revisarSucursal`. The missing territory appears once,
    // under `distritoCode`.
    expect(problemas.map(({ campo }) => campo)).toEqual([
      'nombre',
      'direccion',
      'distritoCode',
      'tipo',
      'codPuntoVenta',
    ]);
  });

  test('what is written is clean, and absent codes are null', () => {
    // The telephone is only trimmed and keeps its hyphen; its digits are extracted for the length
    // check, not for storage.
    expect(filaParaGuardar(unForm({ telefono: ' 2222-3344 ' }))).toMatchObject({
      cod_establecimiento: 'S002',
      cod_punto_venta: 'P001',
      cod_establecimiento_mh: null,
      cod_punto_venta_mh: null,
      phone: '2222-3344',
    });
  });
});

describe('issuer identity', () => {
  // Its authority codes, M007 and P007, differ from its own, so they would be noticed if they
  // leaked into a place's identity.
  const empresa = {
    nit: '06140101800019',
    tipo_establecimiento: '02',
    cod_establecimiento: 'M001',
    cod_punto_venta: 'P001',
    cod_establecimiento_mh: 'M007',
    cod_punto_venta_mh: 'P007',
    department: 'San Salvador',
    municipality: 'San Salvador Centro',
    distrito_name: 'San Salvador',
    department_code: '06',
    municipality_code: '23',
    distrito_code: '14',
    address: 'Alameda Roosevelt 100',
  };

  test('a complete place speaks for itself, with its own codes where the authority gave none', () => {
    // Compares the whole object: `nit` survives from the company, while both authority codes
    // become the place's S001 and P002 and not the company's M007 and P007.
    expect(empresaConIdentidad(empresa, unLugar())).toEqual({
      nit: '06140101800019',
      tipo_establecimiento: '01',
      cod_establecimiento: 'S001',
      cod_punto_venta: 'P002',
      cod_establecimiento_mh: 'S001',
      cod_punto_venta_mh: 'P002',
      department: 'Santa Ana',
      municipality: 'Santa Ana Centro',
      distrito_name: 'Santa Ana',
      department_code: '02',
      municipality_code: '15',
      distrito_code: '10',
      address: 'Calle Arce 12',
    });
    const deHacienda = unLugar({ cod_establecimiento_mh: 'S009', cod_punto_venta_mh: '' });
    // An empty text is an answer: only null falls back.
    expect(empresaConIdentidad(empresa, deHacienda)).toMatchObject({
      cod_establecimiento_mh: 'S009',
      cod_punto_venta_mh: '',
    });
  });

  test('names without codes are looked up, never written as codes', () => {
    // Only department and municipality are found by name. The district has no such lookup, so its
    // code stays in the row.
    const soloNombres = unLugar({ department_code: null, municipality_code: null });
    expect(empresaConIdentidad(empresa, soloNombres)).toMatchObject({
      department_code: '02',
      municipality_code: '15',
    });
  });

  // Each place has a single flaw, enough to discard its whole identity: nothing is mixed from the
  // two rows. "s001" counts as a flaw because the completeness check does not tidy codes.
  test.each<[string, Ubicacion | null]>([
    ['no place', null],
    ['without a district', unLugar({ distrito_code: '' })],
    ['a kind outside the catalogue', unLugar({ tipo_establecimiento: '20' })],
    ["another kind's letter", unLugar({ cod_establecimiento: 'M002' })],
    ['a code in small letters', unLugar({ cod_establecimiento: 's001' })],
  ])('%s: the company speaks', (_, lugar) => {
    // `toBe` asks for the very same object, not an equal copy.
    expect(empresaConIdentidad(empresa, lugar)).toBe(empresa);
  });
});
