import { expect, test } from 'vitest';
import { comoSeAnotaElCobro } from './comoSeAnotaElCobro';
import { type FilaDeCobro, type Link, leerLink, resumenDeLinks } from './links';
import { puedeMandarLink, puedeQuedarPorCobrar } from './puedeMandarLink';
import { cronometro, cuando, textoCorto, textoLargo } from './tiempos';

const MINUTO = 60_000;
const HORA = 60 * MINUTO;
// Ten past midnight in El Salvador.
const AHORA = Date.parse('2027-03-06T06:10:00Z');
const hace = (ms: number) => new Date(AHORA - ms).toISOString();
const fila = (cambios: Partial<FilaDeCobro>): FilaDeCobro => ({
  id: 'a',
  amount: 10,
  status: 'pending',
  created_at: hace(HORA),
  updated_at: hace(HORA),
  url_enlace: 'https://pago.test/a',
  url_qr: null,
  mode: null,
  ...cambios,
});

test.each<[string, Partial<FilaDeCobro>, Partial<Link>]>([
  ['24 h old', { created_at: hace(24 * HORA) }, { estado: 'vencido', queda: 0, avance: 0 }],
  ['a moment younger', { created_at: hace(24 * HORA - 1) }, { estado: 'vivo', queda: 1 }],
  ['made in the future', { created_at: hace(-HORA) }, { queda: 24 * HORA, avance: 1 }],
  ['2 h left', { created_at: hace(22 * HORA) }, { vencePronto: true }],
  ['a moment more', { created_at: hace(22 * HORA - 1) }, { vencePronto: false }],
  ['without address', { url_enlace: null }, { estado: 'vencido' }],
  ['unreadable date', { created_at: 'ayer' }, { estado: 'vencido' }],
  ['paid 10 min ago', { status: 'paid', updated_at: hace(10 * MINUTO) }, { recienPagado: true }],
  ['before that', { status: 'paid', updated_at: hace(10 * MINUTO + 1) }, { recienPagado: false }],
  ['declined now', { status: 'declined', updated_at: hace(0) }, { recienPagado: false }],
])('a charge as a link: %s', (_, cambios, esperado) => {
  expect(leerLink(fila(cambios), AHORA)).toMatchObject(esperado);
});

test('the summary sorts by urgency and counts El Salvador’s today', () => {
  const resumen = resumenDeLinks(
    [
      fila({ id: 'nuevo', amount: 0.1 }),
      fila({ id: 'anoche', status: 'paid', updated_at: hace(20 * MINUTO) }),
      fila({ id: 'viejo', amount: 0.2, created_at: hace(23 * HORA) }),
      fila({ id: 'hoy', amount: 4.5, status: 'paid', updated_at: hace(5 * MINUTO) }),
      fila({ id: 'vencido', created_at: hace(30 * HORA) }),
      fila({ id: 'cancelado', status: 'cancelled' }),
    ],
    AHORA,
  );
  const { vivos, pagados, recienPagados, sinPagar } = resumen;
  expect([vivos, pagados, recienPagados, sinPagar].map((l) => l.map(({ id }) => id))).toEqual([
    ['viejo', 'nuevo'],
    ['hoy', 'anoche'],
    ['hoy'],
    ['cancelado', 'vencido'],
  ]);
  expect(resumen).toMatchObject({ porCobrar: 0.3, cobradoHoy: 4.5, pagosHoy: 1 });
});

test('times in words', () => {
  const tiempos = [0, HORA - 1, HORA, 90 * MINUTO, 2 * HORA];
  expect(tiempos.map(textoCorto)).toEqual(['1 m', '59 m', '1 h', '1 h', '2 h']);
  expect(tiempos.map(textoLargo)).toEqual(['1 m', '59 m', '1 h', '1 h 30 m', '2 h']);
  expect([hace(0), hace(HORA), hace(25 * HORA), ''].map((i) => cuando(i, AHORA))).toEqual([
    'Hoy · 12:10 a. m.',
    'Ayer · 11:10 p. m.',
    '4 mar · 11:10 p. m.',
    '',
  ]);
  expect([cronometro(5, 0), cronometro(0, 75_000)]).toEqual(['0:00', '1:15']);
});

test.each<[Partial<Parameters<typeof puedeQuedarPorCobrar>[0]>, string | null, string | null]>([
  [{ documento: '03', dividido: true }, 'crédito fiscal', 'crédito fiscal'],
  [{ dividido: true, mesa: true }, 'dividido', 'dividido'],
  [{ mesa: true, rail: 'quickpay' }, 'mesa', 'mesa'],
  [{ rail: 'quickpay' }, null, 'QuickPay'],
  [{ total: 200 }, null, 'Desde $200,'],
  [{ total: 200, identificado: true }, null, null],
  [{ total: 199.99 }, null, null],
])('sending a link and leaving it for later: %j', (cambios, alMandar, alDejar) => {
  const cobro = { documento: '01', total: 10, ...cambios };
  const dicho = (porque: string | null) =>
    porque ? { si: false, porque: expect.stringContaining(porque) } : { si: true };
  expect([puedeMandarLink(cobro), puedeQuedarPorCobrar(cobro)]).toEqual(
    [alMandar, alDejar].map(dicho),
  );
});

test('gateway money always gets a transaction id, as text', () => {
  expect(comoSeAnotaElCobro({ txId: '', authCode: 4711 }, '')).toEqual({
    wompi_transaction_id: '4711',
    wompi_authorization_code: '4711',
    reference: null,
  });
});
