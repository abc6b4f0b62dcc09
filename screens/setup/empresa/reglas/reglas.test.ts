/*
 * Checks the company form's rules, the row that is stored from it and the codes of its places, on
 * plain data without any screen. Most cases start from unForm, a form that passes all the rules,
 * and change only what the case is about, so a problem that shows up comes from that change. Forms
 * go out through filaDeEmpresa and, where reopening matters, come back through formularioDe. The
 * last group builds a whole Factura from the stored row and compares the app's list of missing
 * data with the objections of a separate validator.
 */
import { describe, expect, test } from 'vitest';
import { buildDTEJson } from '@/emission/builders/buildDTEJson';
import { construir, unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import type { Empresa } from '@/lib/api/filas';
import { ECONOMIC_ACTIVITIES } from '@/lib/fiscal/catalogos/actividades';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import { loQueFaltaParaFacturar } from '@/lib/fiscal/emisor/loQueFaltaParaFacturar';
import { objecionesIndependientes } from '@/validation/pruebas/validadorIndependiente';
import { buscarActividad } from './buscarActividad';
import { type ClaveDeTexto, validateCompanyForm, validateField } from './companySchema';
import { formalidadDeEmpresa } from './formalidad';
import {
  conTipo,
  type FormularioDeEmpresa,
  filaDeEmpresa,
  formularioDe,
  problemasDe,
} from './formulario';

/**
 * Fields not listed keep the defaults of an empty form, such as the codes M001 and P001 and no
 * logo. The identity has to be given: formularioDe(null) finds no NRC and answers 'informal'. The
 * changes are spread last, so they win.
 */
const unForm = (cambios: Partial<FormularioDeEmpresa> = {}): FormularioDeEmpresa => ({
  ...formularioDe(null),
  legalName: 'Inversiones Las Flores, S.A. de C.V.',
  nit: '0614-280390-112-1',
  nrc: '123456-7',
  identidad: 'formal',
  giro: 'Venta al por menor de productos lácteos',
  giroCode: '47814',
  department: 'San Salvador',
  municipality: 'San Salvador Centro',
  distrito: 'San Salvador',
  address: 'Calle Arce 12, Colonia Centro',
  phone: '22223333',
  email: 'ventas@ejemplo.test',
  ...cambios,
});

// Each row holds a field, values it accepts and values it refuses, mostly on both sides of a
// limit: 200 letters pass as a legal name and 201 don't. Three blanks fail because they are
// trimmed to nothing, '-----' because it has no digits. '12A45' has enough digits and falls only
// to the rule on allowed characters. The long e-mail has 99 + 4 = 103 characters, over its 100.
test.each<[ClaveDeTexto, string[], string[]]>([
  ['legalName', ['Ana', 'x'.repeat(200)], ['', '   ', 'An', 'x'.repeat(201)]],
  [
    'nit',
    ['0614-280390-112-1', '06142803901121', '012345678'],
    ['', '0614280390', '061428-0390-112-1', '0614-280390-112-A'],
  ],
  ['nrc', ['12', '123456-7', '12345678'], ['', '1', '-----', '123456789', '12A45']],
  ['commercialName', ['', 'x'.repeat(150)], ['x'.repeat(151)]],
  ['address', ['Calle 1 #2', 'x'.repeat(200)], ['Calle 1', 'x'.repeat(201)]],
  ['phone', ['22223333', '70000000'], ['', '52223333', '2222333', '222233334']],
  ['email', ['', 'a@ejemplo.test', ' a@ejemplo.test '], ['a@', 'a b@c.d', `${'a'.repeat(99)}@c.d`]],
])('%s', (clave, buenos, malos) => {
  // The value travels with the result so that a failure names the one that caused it.
  for (const valor of buenos) expect([valor, validateField(clave, valor)]).toEqual([valor, null]);
  for (const valor of malos) expect([valor, validateField(clave, valor)]).not.toContain(null);
});

// 'A' breaks two NRC rules: it has no digits, which is the first, and it is not a digit or a dash,
// which is the third. One function takes index 0 of the messages and the other the last, hence the
// different texts.
test('a field tells its first fault, the whole form the last of each field', () => {
  const formal = { informal: false };
  expect(validateField('otra', 'A')).toBe('Error de validación');
  expect(validateField('nrc', 'A')).toContain('al menos 2');
  expect(validateCompanyForm(unForm({ nrc: 'A' }), formal).errors.nrc).toContain('solo puede');
  expect(validateCompanyForm(unForm({ nrc: 'A' }), { informal: true }).success).toBe(true);
  // Of the 11 texts, only the commercial name and the e-mail may be empty, which leaves 9 errors.
  expect(Object.keys(validateCompanyForm(formularioDe(null), formal).errors)).toHaveLength(9);
});

describe('what is stored', () => {
  test('opens again as it was', () => {
    // The empty commercial name is stored as the legal name and must come back empty. The informal
    // form has its NRC empty from the start, since a number there would be stored as null and not
    // return. An authority code left empty must not turn into the M001 that a new form offers.
    for (const form of [
      unForm(),
      unForm({ identidad: 'informal', nrc: '', email: '', tipoEstablecimiento: '07' }),
      unForm({ commercialName: 'Las Flores', codEstablecimientoMh: '' }),
    ])
      expect(formularioDe(filaDeEmpresa(form) as Empresa)).toEqual(form);
  });

  test('is the activity that was tapped, and no NRC of an informal business', () => {
    // The search finds two activities for one text, so the name can't tell them apart and
    // giro_code has to be stored as well.
    const dosIguales = buscarActividad(ECONOMIC_ACTIVITIES, ' productos LACTEOS');
    expect(dosIguales.map(({ code }) => code)).toEqual(expect.arrayContaining(['47214', '47814']));
    expect(filaDeEmpresa(unForm())).toMatchObject({ giro_code: '47814', nrc: '123456-7' });
    // The form still holds 123456-7 here: the identity decides, not the text.
    expect(filaDeEmpresa(unForm({ identidad: 'informal' })).nrc).toBeNull();
    expect(formalidadDeEmpresa({ nrc: '-----' })).toBe('informal');
  });

  test('never guesses a place: a name without its code is chosen anew', () => {
    // The department still has its code and stays. The municipality gets none, and the distrito
    // under it is emptied too, although its own name did not change.
    const vieja = { ...filaDeEmpresa(unForm()), municipality: 'Mejicanos' } as Empresa;
    expect(formularioDe(vieja)).toMatchObject({
      department: 'San Salvador',
      municipality: '',
      distrito: '',
    });
  });
});

// The first row leaves M001 under kind '01': the own code is reported and the authority's equal
// one is not. Empty authority codes are accepted.
test.each<[string, Partial<FormularioDeEmpresa>, string[]]>([
  ['the letter of another kind', { tipoEstablecimiento: '01' }, ['codEstablecimiento']],
  ['a letter that no kind has', { codEstablecimientoMh: 'O001' }, ['codEstablecimientoMh']],
  ['a short point of sale', { codPuntoVenta: 'P1' }, ['codPuntoVenta']],
  ['none from the authority', { codEstablecimientoMh: '', codPuntoVentaMh: '' }, []],
])('codes: %s', (_, cambios, claves) => {
  // The whole list of keys is compared, so a problem in an unrelated field would fail the case
  // too.
  expect(Object.keys(problemasDe(unForm(cambios)))).toEqual(claves);
});

// After the changes come the kind that is tapped, then the own code and the authority's code
// expected. Only the first row replaces both. 'X1' begins with none of M, S, B or P, so just the
// kind changes.
test.each<[string, Partial<FormularioDeEmpresa>, string, string, string]>([
  ['another kind begins with its own code', {}, '07', 'P001', 'P001'],
  ['the same kind keeps the number', { codEstablecimiento: 'M002' }, '02', 'M002', 'M001'],
  ['a code without a rule stays', { codEstablecimiento: 'X1' }, '04', 'X1', 'M001'],
])('%s', (_, cambios, tipo, propio, delMH) => {
  const form = unForm(cambios);
  // conTipo returns only what changes; spread over the form, the keys it leaves out keep their
  // values.
  const { codEstablecimiento, codEstablecimientoMh } = { ...form, ...conTipo(form, tipo) };
  expect([codEstablecimiento, codEstablecimientoMh]).toEqual([propio, delMH]);
});

// The authority's own schema judges: whoever passes the form and lacks nothing can issue.
test.each<[string, Partial<FormularioDeEmpresa>]>([
  ['a whole business', {}],
  ['texts at their limits', { legalName: 'x'.repeat(200), commercialName: 'x'.repeat(150) }],
  ['a long address and a short NRC', { address: 'x'.repeat(200), nrc: '12' }],
  ['no e-mail', { email: '' }],
  ['an informal business', { identidad: 'informal' }],
  ['neither', { identidad: 'informal', email: ' ' }],
])('a Factura of %s lacks what the last step says', (_, cambios) => {
  const form = unForm(cambios);
  // The form must pass first: the comparison below is about businesses that could be saved.
  expect(problemasDe(form)).toEqual({});
  const fila = filaDeEmpresa(form) as IdentidadDeEmpresa;
  const objeciones = objecionesIndependientes(
    '01',
    construir(buildDTEJson, unaSolicitud('01'), fila),
  );
  // Only the counts are compared, so each missing thing has to match one objection in number, not
  // in wording.
  expect(loQueFaltaParaFacturar(fila)).toHaveLength(objeciones.length);
});
