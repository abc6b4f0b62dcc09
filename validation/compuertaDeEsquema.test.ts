/*
 * Exercises the two checks on a finished document: the gate, which throws an `ErrorDeEsquema` when
 * the official schema is not met, and `verificarAritmetica`, which re-adds the totals and returns
 * its observations instead of throwing. Refusals go through `rechazo`, which turns the thrown
 * error into a value to inspect. The sums start from one balanced fiscal credit and replace parts
 * of it. Messages are compared as text, so rewording one means changing it here too.
 */
import { expect, test } from 'vitest';
import { CODIGOS_DTE, tiposDte } from '@/lib/fiscal/tiposDte';
import { compuertaDeEsquema, ErrorDeEsquema } from './compuertaDeEsquema';
import { clavesConocidas, esquemaDe, nombreDeEsquema, versionDeEsquema } from './esquemasOficiales';
import { verificarAritmetica } from './verificarAritmetica';

/**
 * Returns the refusal itself, so that a test can look at its fields as well as its message.
 */
const rechazo = (clave: string, documento: unknown, etiqueta?: string): ErrorDeEsquema => {
  try {
    compuertaDeEsquema(clave, documento, etiqueta);
  } catch (error) {
    if (error instanceof ErrorDeEsquema) return error;
    // Any other error goes on up, so a crash inside the gate is not taken for a refusal.
    throw error;
  }
  // Reached only when the gate did not throw; `expect.fail` throws, so the helper never returns
  // undefined.
  return expect.fail('the gate let it through');
};

test('the registry and the table of types name the same schemas', () => {
  // A fixed count, so that adding or removing a schema has to be acknowledged here.
  expect(clavesConocidas()).toHaveLength(16);
  for (const tipo of CODIGOS_DTE)
    expect([nombreDeEsquema(tipo), versionDeEsquema(tipo)]).toEqual([
      tiposDte[tipo].esquema,
      tiposDte[tipo].version,
    ]);
  // "constructor" is a name that plain objects inherit; the lookup must answer null for it as for
  // any unknown type.
  expect([esquemaDe('99'), nombreDeEsquema('constructor'), versionDeEsquema('')]).toEqual([
    null,
    null,
    null,
  ]);
});

test('without a schema nothing passes', () => {
  // No label is passed, so the message opens with the default "DTE".
  const error = rechazo('02', {});
  expect(error).toMatchObject({ clase: 'esquema', esquema: '(desconocido)' });
  expect(error.message).toBe(
    'DTE: el documento no cumple (desconocido) — No hay esquema oficial registrado para "02" — sin esquema no se puede afirmar que el documento cumple.',
  );
});

test('a refusal shows the first fault, counts the others and reads like the authority’s', () => {
  // The missing receptor is the fault shown first; the pattern accepts any number of others, so it
  // does not depend on how many the schema finds.
  const error = rechazo('07', { identificacion: {}, emisor: null }, 'DTE 07');
  expect(error.message).toMatch(
    /^DTE 07: el documento no cumple fe-cr-v2 — Campo receptor es requerido en # \(\+\d+ más\)$/,
  );
  expect(error.mhResponse).toEqual({
    estado: 'RECHAZADO',
    codigoMsg: '096',
    descripcionMsg: 'El documento no cumple el esquema oficial fe-cr-v2 del Ministerio de Hacienda',
    observaciones: error.observaciones,
    origen: 'local',
  });
  // The third argument changes the wording from a schema fault to a fault in the sums, and an
  // empty list of observations reads "sin detalle".
  expect(new ErrorDeEsquema({ esquema: 'x', observaciones: [] }, 'A', 'calculo').message).toBe(
    'A: las cuentas no cuadran con lo que el MH recalcula (x) — sin detalle',
  );
});

/** A Crédito fiscal of 100.00 with 1 % withheld. */
const credito = (resumen: object = {}, lineas = [{ ventaGravada: 100 }]) => ({
  cuerpoDocumento: lineas,
  resumen: {
    totalGravada: 100,
    totalExenta: 0,
    totalNoSuj: 0,
    totalDescu: 0,
    totalNoGravado: 0,
    subTotalVentas: 100,
    tributos: [{ codigo: '20', valor: 13 }],
    montoTotalOperacion: 113,
    ivaRete: 1,
    totalPagar: 112,
    pagos: [{ montoPago: 112 }],
    ...resumen,
  },
});

// The base document balances: 100 + 13 = 113, less 1 withheld = 112, paid in full. Each check
// starts from the figures as issued, not as corrected: with 112 as the operation's amount, the
// first fault expects 113 and the second expects 112 - 1 = 111. A difference of 0.004 passes and
// one of 0.01 does not, so three payments of 37.33, which make 111.99, are refused. With D1 at 2
// and A6 at 30, only D1 is added: 102. Null payments raise no fault.
test.each<[string, string, unknown, string[]]>([
  ['a good one', '03', credito(), []],
  [
    'the withholding taken off twice',
    '03',
    credito({ montoTotalOperacion: 112 }),
    [
      '[resumen.montoTotalOperacion] CALCULO INCORRECTO — se emitió 112.00 y debe ser subTotalVentas + IVA (tributo 20) + los tributos fuera de la base de IVA (113.00)',
      '[resumen.totalPagar] CALCULO INCORRECTO — se emitió 112.00 y debe ser montoTotalOperacion − retenciones + totalNoGravado (111.00)',
    ],
  ],
  ['less than half a cent', '03', credito({}, [{ ventaGravada: 100.004 }]), []],
  [
    'a cent in the lines',
    '03',
    credito({}, [{ ventaGravada: 100 }, { ventaGravada: 0.01 }]),
    [
      '[resumen.totalGravada] CALCULO INCORRECTO — se emitió 100.00 y debe ser la suma de cuerpoDocumento[].ventaGravada (2 línea(s)) (100.01)',
    ],
  ],
  [
    'three thirds',
    '03',
    credito({ pagos: [{ montoPago: 37.33 }, { montoPago: 37.33 }, { montoPago: 37.33 }] }),
    [
      '[resumen.pagos[].montoPago] CALCULO INCORRECTO — se emitió 111.99 y la suma de los 3 pago(s) debe igualar el total a pagar (112.00)',
    ],
  ],
  [
    'a tax outside the VAT base adds, one inside does not',
    '01',
    credito({
      tributos: [
        { codigo: 'D1', valor: 2 },
        { codigo: 'A6', valor: 30 },
      ],
      montoTotalOperacion: 102,
      ivaRete: 0,
      totalPagar: 102,
      pagos: null,
    }),
    [],
  ],
  [
    'an export has no subtotal; insurance is in its total',
    '11',
    {
      cuerpoDocumento: [{ ventaGravada: 100 }],
      resumen: { totalGravada: 100, montoTotalOperacion: 110, totalPagar: 110 },
    },
    [],
  ],
  [
    'no body',
    '01',
    { resumen: {} },
    ['Campo #/resumen no cumple el formato requerido — falta el cuerpo o el resumen'],
  ],
  ['a type that is not re-added', '14', null, []],
])('sums: %s', (_, tipo, documento, observaciones) => {
  // `cubierto` tells sums that agree from sums that were not done: type 14 comes out valid even
  // with a null document, but not covered.
  expect(verificarAritmetica(tipo, documento)).toMatchObject({
    valido: observaciones.length === 0,
    cubierto: tipo !== '14',
    observaciones,
  });
});
