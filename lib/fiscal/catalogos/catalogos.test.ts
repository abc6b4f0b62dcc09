/*
 * Pins down the catalogue data and the lookups built on it: territory, economic activities,
 * countries, incoterms, document names and large taxpayers. Most checks run against the real
 * lists, so an edit to the data can fail them as well as an edit to the code. The large taxpayers
 * are the exception, since their lookups are built from a one-row list made in the test. Many
 * cases fix what a lookup returns when nothing matches, because that differs from one function to
 * the next.
 */
import { describe, expect, test } from 'vitest';
import { TIPO_DTE_LABELS } from '../documentos/etiquetasDte';
import {
  codigosDelLugar,
  EL_SALVADOR_TERRITORY,
  getDepartmentCode,
  getDepartmentName,
  getDistritoCode,
  getDistritoName,
  getDistritoOptions,
  getMunicipalityCode,
  getMunicipalityName,
  getMunicipalityOptions,
} from '../territorio/territorio';
import {
  ECONOMIC_ACTIVITIES,
  getBusinessActivityByCode,
  getBusinessActivityCode,
  getBusinessActivityOptions,
} from './actividades';
import { consultarGrandesContribuyentes, isGranContribuyente } from './grandesContribuyentes';
import { getIncotermByName, getIncotermOptions, INCOTERMS } from './incoterms';
import { COUNTRIES, getCountryByName, getCountryOptions } from './paises';

/**
 * Reduces picker options to their values, so that a case can compare order without spelling out
 * labels.
 */
const valores = (opciones: { value: string }[]) => opciones.map(({ value }) => value);

describe('territory', () => {
  // The 262 of the title isn't asserted by itself: it is the sum of the fourteen district counts
  // below.
  test('14 departments, 44 municipalities, 262 districts, codes without a gap', () => {
    const municipios = EL_SALVADOR_TERRITORY.flatMap((d) => d.municipios);
    expect([EL_SALVADOR_TERRITORY.length, municipios.length]).toEqual([14, 44]);
    const porDepartamento = EL_SALVADOR_TERRITORY.map(
      (d) => d.municipios.flatMap((m) => m.distritos).length,
    );
    expect(porDepartamento).toEqual([12, 13, 16, 33, 22, 19, 16, 22, 9, 13, 23, 20, 26, 18]);
    // District codes run through a whole department, not through each municipality. With twelve
    // districts the sorted codes must be '01' to '12'; a gap or a duplicate shifts the list and
    // fails. Two-digit padding makes the text sort agree with the numeric one.
    for (const { municipios: suyos } of EL_SALVADOR_TERRITORY) {
      const codigos = suyos.flatMap((m) => m.distritos.map((d) => d.code)).sort();
      expect(codigos).toEqual(codigos.map((_, i) => String(i + 1).padStart(2, '0')));
    }
  });

  test('pickers are chained by name, in the order of the codes', () => {
    // Oeste before Este shows that the options aren't sorted alphabetically.
    expect(valores(getMunicipalityOptions('Cabañas'))).toEqual(['Cabañas Oeste', 'Cabañas Este']);
    expect(valores(getDistritoOptions('San Salvador', 'San Salvador Centro'))).toEqual([
      'Ayutuxtepeque',
      'Cuscatancingo',
      'Mejicanos',
      'San Salvador',
      'Ciudad Delgado',
    ]);
    // With no parent chosen yet, the dependent picker is empty.
    expect(getMunicipalityOptions('')).toEqual([]);
    expect(getDistritoOptions('San Salvador', '')).toEqual([]);
  });

  test('names become codes: exact match or the stated default', () => {
    // Only the first entry is a real match. The unaccented name, the code given as a name and null
    // all fall back to '06', which is also San Salvador's own code, so the result can't tell a
    // match from the default.
    expect(['San Salvador', 'Ahuachapan', '05', null].map(getDepartmentCode)).toEqual(
      Array(4).fill('06'),
    );
    expect(getMunicipalityCode('La Libertad', 'La Libertad Costa')).toBe('27');
    // The department's name isn't one of its municipalities here, and '20' is the fallback.
    expect(getMunicipalityCode('Ahuachapán', 'Ahuachapán')).toBe('20');
    expect(getDistritoCode('San Salvador', 'San Salvador Centro', 'Mejicanos')).toBe('08');
    // Mejicanos belongs to San Salvador Centro, so under Norte it has no code; a district is
    // looked up only inside its municipality.
    expect(getDistritoCode('San Salvador', 'San Salvador Norte', 'Mejicanos')).toBe('');
    // A district left out still gives '10' here, while San Salvador Centro, with its five
    // districts, gives an empty string.
    expect(getDistritoCode('Santa Ana', 'Santa Ana Centro')).toBe('10');
    expect(getDistritoCode('San Salvador', 'San Salvador Centro')).toBe('');
  });

  test('codes become names again', () => {
    // An unknown department or municipality code comes back unchanged, whereas an unknown district
    // code below becomes an empty string.
    expect([getDepartmentName('01'), getDepartmentName('99')]).toEqual(['Ahuachapán', '99']);
    expect(getMunicipalityName('14', '20')).toBe('La Unión Sur');
    expect(getMunicipalityName('99', '20')).toBe('20');
    expect(getDistritoName('San Salvador', 'San Salvador Centro', '14')).toBe('San Salvador');
    expect(getDistritoName('San Salvador', 'San Salvador Centro', '01')).toBe('');
  });

  test('a stored address takes names or codes and never a guess', () => {
    const completo = { departamento: '05', municipio: '27', distrito: '09' };
    const distrito = getDistritoName('La Libertad', 'La Libertad Costa', '09');
    expect(codigosDelLugar('La Libertad', 'La Libertad Costa', distrito)).toEqual(completo);
    expect(codigosDelLugar('05', 'La Libertad Costa', '09')).toEqual(completo);
    // The municipality belongs to another department, so it is dropped and the district with it,
    // although '09' was accepted above. Only the part that holds from the top down is kept.
    expect(codigosDelLugar('La Libertad', 'San Salvador Norte', '09')).toEqual({
      departamento: '05',
    });
    // Unlike `getDepartmentCode`, no default steps in for the missing accent: a wrong department
    // leaves nothing.
    expect(codigosDelLugar('Ahuachapan', 'Ahuachapán Norte')).toEqual({});
  });
});

test('economic activities: order, telling rows, one label on two codes', () => {
  const codigos = ECONOMIC_ACTIVITIES.map(({ code }) => code);
  expect(new Set(codigos).size).toBe(774);
  // The first 768 rows are sorted and end with '99000' at index 767. The six rows from '10001' on
  // follow out of order, which makes 774 in all.
  expect(codigos.slice(0, 768)).toEqual(codigos.slice(0, 768).sort());
  expect(codigos.slice(767)).toEqual([
    '99000',
    '10001',
    '10002',
    '10003',
    '10004',
    '10005',
    '10006',
  ]);
  expect(getBusinessActivityOptions()[0]).toEqual({
    label: '01111 - Cultivo de cereales excepto arroz y para forrajes',
    value: 'Cultivo de cereales excepto arroz y para forrajes',
  });
  // The code is read back from the text before the first " - ".
  expect(ECONOMIC_ACTIVITIES.some(({ label }) => label.includes(' - '))).toBe(false);
  // Matching is case-sensitive, and a label shared by two codes gives the code of the row that
  // comes first, here '47214'.
  expect(
    ['Restaurantes', 'restaurantes', 'Venta al por menor de productos lácteos', ''].map(
      getBusinessActivityCode,
    ),
  ).toEqual(['56101', '99999', '47214', '99999']);
  expect(getBusinessActivityByCode('10005')?.label).toBe('Otros');
  // The leading zero is part of the code: '01111' exists, '1111' doesn't.
  expect(getBusinessActivityByCode('1111')).toBeUndefined();
});

test("countries: the authority's 249, sorted as Spanish sorts them; a free zone is El Salvador", () => {
  expect(COUNTRIES).toHaveLength(249);
  expect(getCountryByName('EL SALVADOR')).toEqual({ name: 'EL SALVADOR', iso: 'SV' });
  expect(getCountryByName('ZONA FRANCA')).toEqual({ name: 'EL SALVADOR', iso: 'SV' });
  expect(getCountryByName('El Salvador')).toBeUndefined();
  const nombres = valores(getCountryOptions());
  expect(getCountryOptions()[0]).toEqual({ label: 'AFGANISTÁN (AF)', value: 'AFGANISTÁN' });
  // A plain sort by character code would put 'Í' after 'K' and 'É' after 'O', reversing both of
  // these pairs.
  expect(nombres.indexOf('PAÍSES BAJOS')).toBeLessThan(nombres.indexOf('PAKISTÁN'));
  expect(nombres.indexOf('MÉXICO')).toBeLessThan(nombres.indexOf('MONTENEGRO'));
});

test('incoterms carry the codes by which the authority reads them', () => {
  expect(new Set(INCOTERMS.map(({ code }) => code)).size).toBe(11);
  expect(getIncotermOptions()[0]).toEqual({
    label: 'CFR — Costo y Flete (puerto de destino)',
    value: 'CFR',
  });
  // Pickers store the name, and the code is found through it; a lower-case name finds nothing.
  expect(['FOB', 'CIF', 'EXW', 'fob'].map((nombre) => getIncotermByName(nombre)?.code)).toEqual([
    '09',
    '11',
    '01',
    undefined,
  ]);
});

test('document names: eleven types and three events', () => {
  expect(Object.keys(TIPO_DTE_LABELS)).toHaveLength(14);
  expect(['04', '06', '18', '02'].map((codigo) => TIPO_DTE_LABELS[codigo])).toEqual([
    'Nota de Remisión',
    'Nota de Débito',
    'Evento de Retorno',
    undefined,
  ]);
});

test('large taxpayers: a stored NIT loses hyphens and blanks, a typed one all but its digits', () => {
  const lista = consultarGrandesContribuyentes({
    metadata: { fuente: '', titulo: '', fecha: '15/01/2019', total_contribuyentes: 1 },
    contribuyentes: [
      { numero: 1, nit: '06140101800019', nombre: 'INGENIO DEL VALLE, S.A. DE C.V.' },
    ],
  });
  // Puts one NIT to the three lookups, in this order: stored form, typed form, name.
  const preguntar = (nit: string | null) => [
    lista.isGranContribuyente(nit),
    lista.isGrandesContribuyente(nit),
    lista.getGCName(nit),
  ];
  const nombre = 'INGENIO DEL VALLE, S.A. DE C.V.';
  expect(preguntar('0614-010180-001-9 ')).toEqual([true, true, nombre]);
  // Dots survive the removal of hyphens and blanks, so only the digits-only lookup finds this one;
  // the name lookup follows the stricter rule and gives null.
  expect(preguntar('0614.010180.001.9')).toEqual([false, true, null]);
  expect(preguntar('061401018')).toEqual([false, false, null]);
  expect(preguntar(null)).toEqual([false, false, null]);
  // This asks the module's own list, not the one-row list above.
  expect(isGranContribuyente('')).toBe(false);
});
