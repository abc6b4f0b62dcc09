/*
 * Checks the specific tributes from their table to the amounts on a line, together with the
 * business sectors that refer to them. Codes are looked up both in the table of rates and in the
 * official catalogue, and several cases turn on a code being in one but not in the other. The rest
 * covers lines already priced by a calculator and how a sector fits an activity.
 */
import { expect, test } from 'vitest';
import { esCodigoCat015 } from '../catalogos/cat015';
import { detectSectorFromGiroCode, evaluarSector, SECTORES_NEGOCIO } from '../catalogos/sectores';
import { montosDelMotor } from './montosDelMotor';
import {
  calcularTributosItem,
  etiquetaCorta,
  getTributo,
  nombreOficial,
  TRIBUTOS_ESPECIFICOS,
  tributosOfrecidos,
} from './tributos';

test('every tribute and every sector of the tables can be computed', () => {
  const codigos = [
    ...TRIBUTOS_ESPECIFICOS.map(({ codigo }) => codigo),
    ...SECTORES_NEGOCIO.flatMap(({ tributosCodigos }) => tributosCodigos),
  ];
  // The codes that fail are compared with an empty list, so a failure names them.
  expect(codigos.filter((codigo) => !getTributo(codigo) || !nombreOficial(codigo))).toEqual([]);
});

// Tributes by the unit ignore the amount: two passengers pay 2 × 7 = 14 whatever the 900 says.
// Those by value ignore the quantity: three nights worth 100 pay 5, not 15.
test.each([
  ['fuel by the gallon', 'D1', 10.5, 40, 2.1],
  ['fuel by the gallon', 'C8', 10.5, 40, 1.05],
  ['two passengers', '71', 2, 900, 14],
  ['lodging', '59', 3, 100, 5],
  ['rounded up', 'A6', 1, 33.33, 10],
  ['cigars', 'C7', 1, 12.5, 12.5],
])('%s: %s', (_, codigo, cantidad, base, monto) => {
  expect(calcularTributosItem([{ codigo }], cantidad, base).tributos).toEqual([
    { codigo, descripcion: nombreOficial(codigo), monto },
  ]);
});

// The rate of the selection wins over the table's, 4 × 0.25 = 1, while the description keeps the
// official name with its $0.20.
test('a tribute nobody can compute is told, and the others are still computed', () => {
  const seleccion = [{ codigo: 'A8' }, { codigo: 'D1', valor: 0.25 }, { codigo: 'ZZ' }];
  expect(calcularTributosItem(seleccion, 4, 10)).toEqual({
    tributos: [{ codigo: 'D1', descripcion: 'FOVIAL ($0.20 Ctvs. por galón)', monto: 1 }],
    fallas: [
      {
        codigo: 'A8',
        motivo: '"A8" está en CAT-015 pero Quintavela todavía no sabe calcularlo',
      },
      {
        codigo: 'ZZ',
        motivo: '"ZZ" no existe en el catálogo de tributos del Ministerio de Hacienda',
      },
    ],
  });
});

test('a tobacco company is offered both of its tributes, others none', () => {
  expect(tributosOfrecidos('tabaco').map(({ codigo }) => codigo)).toEqual(['C6', 'C7']);
  expect(tributosOfrecidos('')).toEqual([]);
});

// Labels need only a catalogue name, so A8 has one without having a rate. The name of 71 has no
// parenthesis and stays whole.
test('short labels', () => {
  expect(['D1', '59', 'A8', '71', 'ZZ'].map(etiquetaCorta)).toEqual([
    'FOVIAL',
    'Turismo: por alojamiento',
    'Impuesto Especial al Combustible',
    'Turismo: salida del país por vía aérea $7.00',
    null,
  ]);
});

test('VAT is in the catalogue and is no specific tribute; a code is text', () => {
  expect(nombreOficial('20')).toBe('Impuesto al Valor Agregado 13%');
  expect(getTributo('20')).toBeUndefined();
  // The number 20 is refused, and so is "constructor", a name that plain objects inherit.
  expect([20, '20', 'constructor', null].map(esCodigoCat015)).toEqual([false, true, false, false]);
});

test('a calculator’s line brings its own amounts', () => {
  const combustible = {
    gallons_input: 10,
    total_paid: 45,
    fuel_subtotal: 42,
    fuel_iva: 4.83,
    fuel_fovial: 2,
    fuel_cotrans: 1,
  };
  const hotel = {
    _hotelItem: true,
    hotel_venta_gravada: 100,
    hotel_iva: 13,
    hotel_contribucion_turismo: 5,
    hotel_total_pagar: 118,
  };
  const montosDelHotel = {
    subtotal: 113,
    iva: 13,
    tributos: [{ codigo: '59', monto: 5 }],
    total: 118,
  };
  // Fuel is looked for first, so a line with both sets of figures is priced as fuel.
  expect(montosDelMotor({ ...combustible, ...hotel })).toEqual({
    subtotal: 42,
    iva: 4.83,
    tributos: [
      { codigo: 'D1', monto: 2 },
      { codigo: 'C8', monto: 1 },
    ],
    total: 45,
  });
  // A total held as text is no finite number, which disqualifies the fuel figures and lets the
  // hotel's answer.
  expect(montosDelMotor({ ...combustible, total_paid: '45', ...hotel })).toEqual(montosDelHotel);
  expect(montosDelMotor({ ...hotel, _hotelItem: 1 })).toBeNull();
});

// Spaces around an activity do not count, and one made of spaces is taken as missing. An activity
// that doesn't match rules out tobacco but only asks for a second look at weapons.
test.each([
  ['general', '47300', 'ninguno', ''],
  ['tabaco', ' 12000 ', 'ninguno', 'Tu actividad económica coincide'],
  ['tabaco', ' ', 'revisar', 'Falta tu actividad económica'],
  ['tabaco', '47300', 'no_corresponde', 'Esto es sólo para productores e importadores'],
  ['armas', '47300', 'revisar', 'Revisa que sea tu caso'],
])('sector %s for the activity %j: %s', (sector, giro, nivel, titulo) => {
  expect(evaluarSector(sector, giro)).toMatchObject({ nivel, titulo });
});

test('an activity implies at most one sector', () => {
  expect(detectSectorFromGiroCode('55101')?.id).toBe('turismo');
  expect(detectSectorFromGiroCode('')).toBeNull();
  const giros = SECTORES_NEGOCIO.flatMap((sector) => sector.girosCodes);
  // A code repeated in two sectors, or twice in one, would make the set smaller than the list.
  expect(new Set(giros).size).toBe(giros.length);
});
