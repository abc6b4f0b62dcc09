/*
 * Checks the schema interpreter against a second validator and against expected results written by
 * hand. One generator builds a document that fills a schema, another breaks it one rule at a time,
 * and both validators must agree on every variant. Tables then cover what the generators leave
 * out: fields that exclude or depend on one another, the exact observations and their order,
 * decimal multiples, dates and the final sentences.
 */
import { describe, expect, test } from 'vitest';
import { clavesConocidas, esquemaDe } from './esquemasOficiales';
import {
  type Esquema,
  esMultiploDe,
  fechaValida,
  type Observacion,
  redactar,
  satisface,
  verificar,
} from './interpreteDeEsquemas';
import { validadorIndependiente } from './pruebas/validadorIndependiente';

// biome-ignore lint/suspicious/noExplicitAny: documents and schemas are read freely here
type Suelto = any;

/** These exclude one another, or depend on a neighbour; the cases below turn them on. */
const SE_QUEDAN_VACIOS = ['compraTercero', 'tipoContingencia', 'motivoContin'];

/** A document that fills every field the schema knows. */
function ejemplo(nodo: Suelto): Suelto {
  // The order matters: a constant or an enumeration leaves no freedom, so it is settled before the
  // type is looked at.
  if ('const' in nodo) return nodo.const;
  if (nodo.enum) return nodo.enum.find((uno: unknown) => uno !== null);
  // A nullable field is filled rather than left null, so that the rules beneath it are exercised
  // as well.
  const tipo = [nodo.type].flat().find((uno) => uno !== 'null');
  if (tipo === 'object')
    return Object.fromEntries(
      Object.entries(nodo.properties as Suelto).map(([nombre, hija]) => [
        nombre,
        SE_QUEDAN_VACIOS.includes(nombre) && satisface(null, hija) ? null : ejemplo(hija),
      ]),
    );
  // One element is enough, and `estropear` relies on it when it rebuilds a list around a single
  // broken item.
  if (tipo === 'array') return [ejemplo(nodo.items)];
  if (tipo === 'string') {
    if (nodo.format === 'date') return '2026-02-28';
    if (!nodo.pattern) return 'x'.repeat(Math.max(nodo.minLength ?? 1, 1));
    // Rather than generating text from a pattern, a few fixed texts are tried and the first that
    // matches is taken. The last one borrows its two digits from the pattern itself, so it fits
    // whichever document type the schema names.
    const candidatos = [
      'A0B1C2D3-0000-4000-8000-000000000001',
      '21:30:00',
      '06142803901121',
      `DTE-${/DTE-([0-9]{2})/.exec(nodo.pattern)?.[1]}-M001P001-000000000000001`,
    ];
    return candidatos.find((uno) => new RegExp(nodo.pattern).test(uno));
  }
  // The smallest value allowed: exclusiveMinimum 0 gives max(0, 0 + 1) = 1, and with no limits the
  // result is max(0, -1 + 1) = 0.
  return Math.max(nodo.minimum ?? 0, (nodo.exclusiveMinimum ?? -1) + 1);
}

/** Every way of breaking one rule of the schema, each with the rule's keyword. */
function* estropear(nodo: Suelto, valor: Suelto): Generator<[regla: string, malo: Suelto]> {
  // The replacement is of another kind than the current value: 5 for a text, a text for anything
  // else.
  if (nodo.type) yield ['type', typeof valor === 'string' ? 5 : 'texto'];
  if (nodo.type && ![nodo.type].flat().includes('null')) yield ['type', null];
  if ('const' in nodo) yield ['const', typeof nodo.const === 'string' ? '99' : nodo.const + 1];
  if (nodo.enum) yield ['enum', typeof valor === 'string' ? 'ZZ' : 77];
  if (typeof valor === 'string') {
    if (nodo.minLength) yield ['minLength', 'x'.repeat(nodo.minLength - 1)];
    // The value built by `ejemplo` has at least one character, so adding maxLength more is sure to
    // pass the limit.
    if (nodo.maxLength) yield ['maxLength', valor + 'x'.repeat(nodo.maxLength)];
    if (nodo.pattern) yield ['pattern', `x${valor.slice(1)}`];
    // The first has the right shape but names a day that 2026 lacks; the second has a one-digit
    // month.
    if (nodo.format) for (const malo of ['2026-02-29', '2026-2-01']) yield ['format', malo];
  }
  if (typeof valor === 'number') {
    if ('minimum' in nodo) yield ['minimum', nodo.minimum - 1];
    if ('maximum' in nodo) yield ['maximum', nodo.maximum + 1];
    // An exclusive limit is broken by the limit itself, so no step beyond it is needed.
    if ('exclusiveMinimum' in nodo) yield ['exclusiveMinimum', nodo.exclusiveMinimum];
    if ('exclusiveMaximum' in nodo) yield ['exclusiveMaximum', nodo.exclusiveMaximum];
    // Lands a quarter of a step off: with 0.01 the value is 12345.6725, whose quotient is
    // 1234567.25.
    if ('multipleOf' in nodo) yield ['multipleOf', 12345.67 + nodo.multipleOf / 4];
  }
  if (Array.isArray(valor)) {
    const [uno] = valor;
    if (nodo.minItems) yield ['minItems', []];
    if (nodo.maxItems) yield ['maxItems', Array(nodo.maxItems + 1).fill(uno)];
    if (nodo.uniqueItems) yield ['uniqueItems', [uno, uno]];
    // Faults inside an item are wrapped again in a list, so that each variant yielded is a whole
    // value for this node.
    for (const [regla, malo] of estropear(nodo.items, uno)) yield [regla, [malo]];
  } else if (typeof valor === 'object' && valor !== null) {
    for (const nombre of nodo.required ?? []) {
      // Copies all members but one; the good document stays intact for the next variant.
      const { [nombre]: _, ...resto } = valor;
      yield ['required', resto];
    }
    if (nodo.additionalProperties === false)
      yield ['additionalProperties', { ...valor, demas: null }];
    // Recurses into each member and puts the broken one into a copy, so one rule is broken per
    // variant however deep it lies. A member left null reaches neither the text nor the number
    // rules.
    for (const nombre of Object.keys(valor))
      for (const [regla, malo] of estropear(nodo.properties[nombre], valor[nombre]))
        yield [regla, { ...valor, [nombre]: malo }];
  }
}

const observar = (valor: unknown, esquema: Suelto): Observacion[] => {
  const observaciones: Observacion[] = [];
  verificar(valor, esquema, '', observaciones);
  return observaciones;
};
/**
 * Flattens each observation to its path and either the member's name or the detail, which keeps
 * the expected values in the table short.
 */
const detalles = (valor: unknown, esquema: Esquema) =>
  observar(valor, esquema).map(({ ruta, campo, detalle }) => `${ruta} ${campo ?? detalle}`);

describe('the same verdict as a compiled validator', () => {
  test.each(clavesConocidas())('%s: a good document, and each rule broken once', (clave) => {
    const esquema = esquemaDe(clave)!;
    const bueno = ejemplo(esquema);
    const independiente = validadorIndependiente(clave);
    // If the example itself were refused, refusals of its variants would prove nothing, so both
    // validators must accept it first.
    expect(independiente(bueno), JSON.stringify(independiente.errors)).toBe(true);
    expect(observar(bueno, esquema)).toEqual([]);

    const intentadas = new Set<string>();
    const rechazadas = new Set<string>();
    for (const [regla, malo] of estropear(esquema, bueno)) {
      intentadas.add(regla);
      const acepta = independiente(malo);
      // Not every variant has to be refused: putting "texto" in a nullable text field that was
      // null may be legal. What counts is that each keyword is refused at least once.
      if (!acepta) rechazadas.add(regla);
      // The message is built only on disagreement, since turning every variant into text would be
      // wasted work.
      if (satisface(malo, esquema) !== acepta)
        expect.fail(`${regla}: ${JSON.stringify(independiente.errors)} ${JSON.stringify(malo)}`);
    }
    // A keyword that was tried but never refused would mean that its variants do not really break
    // it.
    expect(rechazadas).toEqual(intentadas);
  });

  // Called on the member's own schema, `ejemplo` fills it, whereas as a child of the document it
  // would be left null.
  const tercero = (clave: string, nombre: string) =>
    ejemplo({ ...(esquemaDe(clave) as Suelto).properties[nombre] });
  test.each([
    ['11', 'ventaTercero', null, 'compraTercero', null],
    ['11', 'ventaTercero', null, 'compraTercero', tercero('11', 'compraTercero')],
    [
      '11',
      'ventaTercero',
      tercero('11', 'ventaTercero'),
      'compraTercero',
      tercero('11', 'compraTercero'),
    ],
    ['11', 'ventaTercero', undefined, 'compraTercero', null],
    ['retorno', 'ventaTercero', null, 'compraTercero', tercero('retorno', 'compraTercero')],
  ])('%s: %s %j with %s %j', (clave, uno, valorUno, otro, valorOtro) => {
    const documento = { ...ejemplo(esquemaDe(clave)), [uno]: valorUno, [otro]: valorOtro };
    // The interpreter gets the document with its undefined member, the other validator what is
    // left after JSON drops it. Equal verdicts show that undefined counts as absent.
    const recibido = JSON.parse(JSON.stringify(documento));
    expect(satisface(documento, esquemaDe(clave))).toBe(validadorIndependiente(clave)(recibido));
  });

  // In these rows 1/1 goes with both fields null, 2/2 needs a contingency type, type 5 also needs
  // a reason and type 3 must have none.
  test.each([
    [1, 1, null, null, true],
    [1, 1, 5, 'Corte de energía', false],
    [2, 2, 5, 'Corte de energía', true],
    [2, 2, 5, null, false],
    [2, 2, 3, null, true],
    [2, 2, 3, 'Corte de energía', false],
    [2, 2, null, null, false],
    [1, 2, 3, null, false],
  ])(
    'return event: model %j, operation %j, contingency %j for %j',
    (tipoModelo, tipoOperacion, tipoContingencia, motivoContin, esperado) => {
      const evento = ejemplo(esquemaDe('retorno'));
      // Changing the event in place is fine because `ejemplo` builds new records for each row.
      Object.assign(evento.identificacion, {
        tipoModelo,
        tipoOperacion,
        tipoContingencia,
        motivoContin,
      });
      expect(satisface(evento, esquemaDe('retorno'))).toBe(esperado);
      expect(validadorIndependiente('retorno')(evento)).toBe(esperado);
    },
  );
});

// Lengths count UTF-16 units, so "ñ😀" is 3. A pattern that does not compile restricts nothing, and
// an inherited `constructor` does not satisfy `required`. The order within a record is part of the
// contract: missing members first, then faults inside members, then extra ones.
test.each<[unknown, Suelto, string[]]>([
  [[], { type: 'object', required: ['a'] }, ['# se esperaba object, llegó array']],
  [1.5, { type: 'integer' }, ['# se esperaba integer, llegó number']],
  [5, { type: ['string', 'null'] }, ['# se esperaba string | null, llegó number']],
  [null, { type: ['integer', 'null'], enum: [1] }, []],
  [7, { enum: [null, 1, 'a'] }, ['# permitidos: null, 1, "a"']],
  ['03', { const: '05' }, ['# debe ser "05"']],
  ['ñ😀', { minLength: 4 }, ['# mínimo 4 caracteres, llegó 3']],
  ['cualquiera', { pattern: '(' }, []],
  ['a/b', { pattern: '^/' }, ['# no calza con ^/']],
  [0.123456789, { multipleOf: 1e-8 }, ['# debe ser múltiplo de 1e-8, llegó 0.123456789']],
  [1e11, { exclusiveMaximum: 1e11 }, ['# debe ser menor que 100000000000, llegó 100000000000']],
  [0, { exclusiveMinimum: 0 }, ['# debe ser mayor que 0, llegó 0']],
  [[{ a: 1 }, { a: 1 }], { uniqueItems: true }, ['# los elementos deben ser únicos']],
  [{}, { $ref: '#/x' }, ['# $ref']],
  [{ toString: 1 }, { additionalProperties: false }, ['# toString']],
  [
    {},
    { properties: { constructor: { type: 'string' } }, required: ['constructor'] },
    ['# constructor'],
  ],
  [
    { b: 5, z: 1 },
    {
      required: ['c', 'a'],
      properties: { a: {}, b: { type: 'string' }, c: {} },
      additionalProperties: false,
    },
    ['# c', '# a', '#/b se esperaba string, llegó number', '# z'],
  ],
  [
    { lineas: [{ n: 1 }, { n: 'x' }] },
    { properties: { lineas: { items: { properties: { n: { type: 'number' } } } } } },
    ['#/lineas/1/n se esperaba number, llegó string'],
  ],
  [
    1,
    { anyOf: [{ type: 'string' }, { const: 2 }] },
    ['# no cumple ninguna de las alternativas permitidas'],
  ],
  [1, { not: { type: 'number' } }, ['# cumple una condición que el esquema prohíbe']],
  [1, { oneOf: [{}, {}] }, ['# cumple 2 combinaciones y el esquema exige exactamente una']],
])('observations of %j under %j', (valor, esquema, esperado) => {
  expect(detalles(valor, esquema)).toEqual(esperado);
});

test('multiples and dates', () => {
  // The amount is compared along with the result so that a failure shows which one it was.
  for (const monto of [0.07, 19.99, 1234567.89, 99999999999.99])
    expect([monto, esMultiploDe(monto, 0.01)]).toEqual([monto, true]);
  // Quotients of 0.5 and 1234.5 are as far from a whole number as they can be.
  for (const monto of [0.005, 12.345]) expect(esMultiploDe(monto, 0.01)).toBe(false);
  // In order: a leap day, the same day in a common year, April 31, month 13, a year below 100 and
  // a trailing line break.
  expect(
    ['2024-02-29', '2023-02-29', '2024-04-31', '2024-13-01', '0050-01-01', '2024-01-05\n'].map(
      fechaValida,
    ),
  ).toEqual([true, false, false, false, false, false]);
});

test.each<[Observacion, string]>([
  [
    { ruta: '#/identificacion', campo: 'fusion', clase: 'requerido' },
    'Campo fusion es requerido en #/identificacion',
  ],
  [
    { ruta: '#', campo: 'extension', clase: 'sobra' },
    'Campo extension no es permitido en # (el esquema prohíbe campos extra)',
  ],
  [{ ruta: '#/a', clase: 'valor' }, 'Valor ingresado no es de los permitidos en el campo #/a'],
  [
    { ruta: '#/a', clase: 'formato', detalle: 'mínimo 1 caracteres, llegó 0' },
    'Campo #/a no cumple el formato requerido — mínimo 1 caracteres, llegó 0',
  ],
  [
    { ruta: '#/a', clase: 'desconocida', detalle: '$ref' },
    'El esquema usa una regla que esta compuerta no interpreta ($ref) en #/a',
  ],
])('%j in words', (observacion, frase) => {
  expect(redactar(observacion)).toBe(frase);
});
