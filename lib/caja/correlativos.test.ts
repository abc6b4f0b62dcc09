import { expect, test } from 'vitest';
import { correlativoDe } from './correlativos';
import { posicionFiscal } from './posicionFiscal';
import { avisoDelRango, rangoDelDia } from './rangoDelDia';
import { MAX_HUECOS, saludSecuencia, UMBRAL_TIMESTAMP } from './saludSecuencia';

test('the range of a day counts its gaps exactly, however far apart its numbers lie', () => {
  expect(rangoDelDia([5, '3', 3, 0, -1, 'x', 7.9])).toEqual({
    desde: 3,
    hasta: 7,
    emitidos: 3,
    abarcados: 5,
    huecos: [4, 6],
  });
  expect(avisoDelRango(rangoDelDia([]))).toBeNull();
  expect(avisoDelRango(rangoDelDia([1, 3]))).toMatch(/^Falta el documento N° 2 /);
  expect(avisoDelRango(rangoDelDia([1, 4, 9e14]))).toMatch(
    'Faltan 899999999999997 documentos dentro del rango (2, 3, 5, 6, 7 y 899999999999992 más).',
  );
});

// The evening of 10 March in El Salvador.
const hoy = new Date('2026-03-11T03:00:00Z');
const posicion = (
  siguiente: number,
  vigenciaHasta: string | null,
  emitidosCorrelativos: (number | string)[] = [],
) =>
  posicionFiscal({
    autorizacion: { rangoDesde: 1, rangoHasta: 100, siguiente, vigenciaHasta },
    emitidosCorrelativos,
    hoy,
  });

test.each([
  [101, '2026-03-09', 'vencido', 'El rango venció hace 1 día'],
  [101, '2026-03-10', 'agotado', 'Se acabaron los correlativos autorizados'],
  [100, '2026-03-10', 'critico', 'Te quedan 1 correlativo'],
  [91, null, 'critico', 'Te quedan 10 correlativos'],
  [51, '2026-03-10', 'por_acabarse', 'Te quedan 50 correlativos'],
  [50, '2026-03-10', 'por_vencer', 'El rango vence en 0 días'],
  [1, '2026-04-09', 'por_vencer', 'El rango vence en 30 días'],
  [1, '2026-04-10', 'sana', 'Te quedan 100 correlativos'],
])('a range at %d, valid until %s, is %s', (siguiente, vigencia, salud, dice) => {
  expect(posicion(siguiente, vigencia)).toMatchObject({ salud, dice });
});

test('only consumed numbers of the range can be gaps', () => {
  const { huecos, avisos } = posicion(8, null, [1, '2', 6, 900]);
  expect(huecos).toEqual([3, 4, 5, 7]);
  expect(avisos).toEqual([
    expect.stringMatching(/^Hay 4 correlativos consumidos sin documento detrás \(3–5, 7\)/),
  ]);
});

test.each([
  [[null, 0], '01', null, 'gris', 'Todavía no emitiste documentos en 2025'],
  [[2, '1', 3], '01', 4, 'verde', '3 documentos en 2025, sin un solo hueco'],
  [[1, 2, 5], '01', null, 'ambar', '2 números sin documento'],
  [[1, 9e11], '01', null, 'ambar', `${MAX_HUECOS} números sin documento`],
  [[1, UMBRAL_TIMESTAMP], '00', null, 'ambar', 'Numeración de pruebas — producción arranca limpia'],
  [[UMBRAL_TIMESTAMP], '01', null, 'rojo', 'Tu numeración no es correlativa'],
  [[1, 3], '00', 3, 'rojo', 'Numeración de pruebas — producción arranca limpia'],
] as const)('the sequence %j in %s, next %s', (correlativos, ambiente, proximo, senal, titulo) => {
  expect(saludSecuencia({ correlativos, ambiente, ejercicio: 2025, proximo })).toMatchObject({
    senal,
    titulo,
  });
});

test('a correlative is read from a well-formed control number alone', () => {
  const leidos = [' DTE-01-M001P001-000000000000123 ', 'DTE-01-m001P001-000000000000123', null];
  expect(leidos.map(correlativoDe)).toEqual([123, null, null]);
});
