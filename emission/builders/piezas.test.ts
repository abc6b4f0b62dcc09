/*
 * Checks the small builders that documents are put together from: identification, addresses,
 * issuer, receptor, third party, sums and payments. Each test starts from the valid example
 * records and changes only what it is about. Several expectations concern the presence or order of
 * keys, not just their values.
 */
import { describe, expect, test } from 'vitest';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { buildDireccion, direccionDelCliente, exigirDireccion } from './direccion';
import { buildEmisorSection, buildEmisorSectionDCL } from './emisor';
import { identificacionDe } from './identificacion';
import { sumar } from './lineas';
import { referenciaElectronicaDe, repartirPagos } from './pagos';
import { AHORA, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';
import { buildVentaTercero, identidadDelReceptor } from './receptor';

test('identification: version, contingency keys and El Salvador clock', () => {
  // The empty request shows the default environment, '00'.
  const de = (tipo: string) => identificacionDe(tipo, {}, 'codigo', 'numero', AHORA);
  expect(de('05')).toEqual({
    version: 4,
    ambiente: '00',
    tipoDte: '05',
    numeroControl: 'numero',
    codigoGeneracion: 'codigo',
    tipoModelo: 1,
    tipoOperacion: 1,
    tipoContingencia: null,
    motivoContin: null,
    fecEmi: '2026-02-28',
    horEmi: '21:30:00',
    tipoMoneda: 'USD',
    fusion: null,
  });
  // Looks for the key, not its value, since both keys are there with null. The codes come out in
  // the order of CODIGOS_DTE.
  const con = (clave: string) => CODIGOS_DTE.filter((tipo) => clave in de(tipo)).join(' ');
  expect(con('tipoContingencia')).toBe('01 03 04 05 06 07 11 14');
  expect(con('fusion')).toBe('05 06 08');
});

describe('addresses', () => {
  // Three ways for a code to be absent: null, empty and undefined. Each has to send the builder to
  // the names.
  const sinCodigos = { department_code: null, municipality_code: '', distrito_code: undefined };

  test('codes come from the row, else from its names', () => {
    const porNombres = buildDireccion(unaEmpresa({ ...sinCodigos, address: ' ' }));
    // The names must lead to the same codes that the row carries, so the address built from the
    // codes serves as the expectation. Only the blank street differs.
    expect(porNombres).toEqual({
      ...buildDireccion(unaEmpresa()),
      complemento: 'No especificada',
    });
  });

  test('without a district there is no address, and it is said which document needs it', () => {
    // With no codes and a district name that matches nothing, the issuer's builder throws by
    // itself.
    expect(() => buildDireccion(unaEmpresa({ ...sinCodigos, distrito_name: 'Otro' }))).toThrow(
      'El documento no se puede emitir sin la dirección completa del negocio: departamento, municipio y distrito (CAT-012 / CAT-013 / CAT-008). Completala en la ficha y vuelve a intentar — mandarla vacía la rechaza Hacienda con un mensaje que no dice cuál dato faltaba.',
    );
    // The client's builder returns null instead, and exigirDireccion turns that into an error
    // naming the document and whose address it is.
    const cliente = direccionDelCliente(unaSolicitud('03', { clientDistritoName: 'Otro' }));
    expect(cliente).toBeNull();
    expect(() => exigirDireccion(cliente, 'del cliente', 'El Crédito Fiscal')).toThrow(
      /^El Crédito Fiscal no se puede emitir sin la dirección completa del cliente:/,
    );
  });
});

test('issuer: numbers without hyphens, both orders, nothing made up', () => {
  const emisor = buildEmisorSection(unaEmpresa());
  expect(emisor).toMatchObject({
    nit: '06142803901121',
    nrc: '1234567',
    nombreComercial: 'Las Flores',
  });
  // toEqual ignores the order of keys, so they are joined into a string to pin it down.
  expect(Object.keys(buildEmisorSectionDCL(unaEmpresa())).join(' ')).toBe(
    'nit nrc nombre codActividad descActividad nombreComercial telefono correo direccion codEstable codPuntoVenta',
  );
  // Without a trade name the legal name takes its place, and at 151 characters it is one over the
  // limit, so the result is null and not a cut name.
  expect(
    buildEmisorSection(
      unaEmpresa({ email: ' ', giro_code: '', commercial_name: null, legal_name: 'x'.repeat(151) }),
    ),
  ).toMatchObject({ correo: null, codActividad: '00000', nombreComercial: null });
  expect(() => buildEmisorSection(unaEmpresa({ nit: null }))).toThrow('sin el NIT del negocio');
});

// The example request has a NIT and an NRC in every case. Only type '36' keeps the NRC, '13' takes
// its number from the DUI, and '03' takes it from the NIT field without the spaces.
test.each([
  [{}, { tipoDocumento: '36', numDocumento: '06140101001019', nrc: '987654' }],
  [
    { clientTipoDocumento: '13', clientDui: '01234567-8' },
    { tipoDocumento: '13', numDocumento: '012345678', nrc: null },
  ],
  [
    { clientTipoDocumento: '03', clientNit: 'AB 123 456' },
    { tipoDocumento: '03', numDocumento: 'AB123456', nrc: null },
  ],
])('identity of a receptor %j', (cambios, esperado) => {
  expect(identidadDelReceptor(unaSolicitud('04', cambios))).toEqual(esperado);
});

test('a third party needs a name', () => {
  expect(buildVentaTercero({ nit: '0614', nombre: ' ' })).toBeNull();
  // The leading space goes before the cut to 250; cutting first would leave only 249 letters.
  expect(buildVentaTercero({ nit: '0614-28 0390-1', nombre: ` ${'x'.repeat(300)}` })).toEqual({
    nit: '06142803901',
    nombre: 'x'.repeat(250),
    codDomiciliado: 1,
  });
});

test('ten thousand tenths of a cent-true amount add up to the cent', () => {
  // Adding 0.1 in plain floating point drifts away from 1000, which the exact comparison would
  // catch.
  expect(sumar(Array(10_000).fill(0.1))).toBe(1000);
});

describe('split payments', () => {
  // Runs a split on cash terms and keeps only code, amount and reference, or null when the split
  // is refused.
  const partes = (total: number, pagos: [codigo: string, monto: number, referencia?: string][]) =>
    repartirPagos(
      pagos.map(([codigo, monto, referencia]) => ({ codigo, monto, referencia })),
      total,
      1,
    )?.map(({ codigo, montoPago, referencia }) => [codigo, montoPago, referencia]) ?? null;

  // Traced in cents: 1000 + 997 misses 2000 by 3, within the tolerance of 5, so the largest share
  // becomes 1003. With 994 the gap is 6 and the split is refused. For 998 against two shares of
  // 500 the 2 extra come off the first, because a later share must be strictly larger to replace
  // it. Fewer than two shares left after merging and dropping gives null.
  test.each<[string, number, [string, number, string?][], unknown]>([
    [
      'the largest takes the missing cents',
      20,
      [
        ['01', 10],
        ['02', 9.97],
      ],
      [
        ['01', 10.03, null],
        ['02', 9.97, null],
      ],
    ],
    [
      'more than rounding explains',
      20,
      [
        ['01', 10],
        ['02', 9.94],
      ],
      null,
    ],
    [
      'the first of two equals gives',
      9.98,
      [
        ['01', 5],
        ['04', 5],
      ],
      [
        ['01', 4.98, null],
        ['04', 5, null],
      ],
    ],
    [
      'cash and cash is one form',
      8,
      [
        ['01', 5],
        ['01', 3],
      ],
      null,
    ],
    [
      'cash merges where it stood first',
      10,
      [
        ['01', 5],
        ['02', 3],
        ['01', 2],
      ],
      [
        ['01', 7, null],
        ['02', 3, null],
      ],
    ],
    [
      'cards stay apart, each with its reference',
      8,
      [
        ['02', 5, 'A'],
        ['02', 3, 'B'.repeat(60)],
      ],
      [
        ['02', 5, 'A'],
        ['02', 3, 'B'.repeat(50)],
      ],
    ],
    [
      'a cheque has no reference here',
      8,
      [
        ['04', 5, 'A'],
        ['01', 3],
      ],
      [
        ['04', 5, null],
        ['01', 3, null],
      ],
    ],
    [
      'blank codes and zeros are dropped',
      8,
      [
        [' ', 5],
        ['01', 8],
        ['02', 0],
      ],
      null,
    ],
  ])('%s', (_, total, pagos, esperado) => {
    expect(partes(total, pagos)).toEqual(esperado);
  });

  test('on credit every part has its term, and a stored split is read back as it was', () => {
    const pagos = [
      { codigo: '01', monto: 5, referencia: null },
      { codigo: '02', monto: 3, referencia: 'A' },
    ];
    // Condition 2 is credit, which gives every share the term '01' and 30 days.
    const delResumen = repartirPagos(pagos, 8, 2);
    expect(delResumen?.map(({ plazo, periodo }) => [plazo, periodo])).toEqual([
      ['01', 30],
      ['01', 30],
    ]);
    // The cash share comes first but is neither electronic nor referenced, so the search goes on
    // to the card.
    expect(referenciaElectronicaDe(delResumen)).toBe('A');
  });
});
