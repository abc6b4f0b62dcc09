/*
 * Checks how a client's documents are picked from a list, put in order and summed. The factory
 * gives an accepted document that bears the NIT of `EMPRESA`, and each case overrides just the
 * fields it is about. The later tests take apart two steps the history rests on: matching by
 * identity numbers and working out the instant to sort by.
 */
import { expect, test } from 'vitest';
import {
  type DocumentoDeCliente,
  historialDelCliente,
  instanteDelDocumento,
} from './historialDelCliente';

let cuantos = 0;
const documento = (cambios: Partial<DocumentoDeCliente> = {}): DocumentoDeCliente => ({
  id: String(++cuantos),
  document_type: '01',
  status: 'accepted',
  environment: '01',
  client_nit: '06141007981031',
  client_nrc: null,
  client_dui: null,
  total: 10,
  control_number: null,
  emission_date: '2026-03-05',
  emission_time: '14:30',
  created_at: '2026-03-05T20:30:00Z',
  ...cambios,
});
const EMPRESA = { id: 'e', nit: '0614-100798-103-1', nrc: '98765-4' };

test('sales add, credit notes subtract, and what was invalidated or only moved adds nothing', () => {
  const historial = historialDelCliente(
    EMPRESA,
    [
      documento({ total: 100.1, emission_date: '2026-01-31' }),
      documento({ total: 0.2, document_type: '03' }),
      documento({ total: 30, document_type: '05', emission_time: '15:00:00' }),
      documento({ total: 5, document_type: '06' }),
      documento({ total: 900, document_type: '04' }),
      documento({ total: 900, status: 'cancelled', emission_date: '2026-04-01' }),
      documento({ total: 900, status: 'rejected' }),
      documento({ total: 900, environment: '00' }),
      documento({ total: 900, document_type: '14' }),
    ],
    '01',
  );
  // 100.1 + 0.2 - 30 + 5 gives 75.3. Five documents are accepted, but only the '01' and the '03'
  // count as purchases, so each averages 37.65. The cancelled one adds no money, yet it is listed
  // and sets `ultima`.
  expect(historial).toMatchObject({
    facturado: 75.3,
    documentos: 5,
    compras: 2,
    porCompra: 37.65,
    primera: '2026-01-31',
    ultima: '2026-04-01T14:30:00-06:00',
  });
  // The cancelled document of April leads, then the '05' of 15:00. The three of 14:30 tie and keep
  // the order they were passed in; January's comes last.
  expect(historial.lista.map(({ document_type }) => document_type)).toEqual([
    '01',
    '05',
    '03',
    '06',
    '04',
    '01',
  ]);
});

const PERSONA = { id: 'p', nit: '03456789-8' };
const SIN_NIT = { id: 'n', nrc: '987654' };
/**
 * Empty numbers must match nothing, or this client would own every document that names nobody.
 */
const SIN_NUMEROS = { id: 'x', nit: '', nrc: null };

test.each([
  ['by NIT, however it was written', documento(), ['e']],
  ['by DUI in its own column', documento({ client_nit: null, client_dui: '034567898' }), ['p']],
  ['by DUI in the NIT column', documento({ client_nit: '034567898' }), ['p']],
  ['by NIT and NRC at once, each client once', documento({ client_nrc: '98765-4' }), ['e', 'n']],
  ['without numbers, nobody', documento({ client_nit: null }), []],
])('a document finds its clients %s', (_, uno, duenos) => {
  const clientes = [EMPRESA, PERSONA, SIN_NIT, SIN_NUMEROS];
  // A null environment lets documents of any environment through.
  const suyos = clientes.filter(
    (cliente) => historialDelCliente(cliente, [uno], null).documentos === 1,
  );
  expect(suyos.map(({ id }) => id)).toEqual(duenos);
});

// Without a time the day's midnight stands in. Without an emission date the creation instant is
// moved to El Salvador's clock: 04:00Z becomes 22:00 of the day before.
test.each([
  [{}, '2026-03-05T14:30:00-06:00'],
  [{ emission_time: null }, '2026-03-05T00:00:00-06:00'],
  [{ emission_date: null, created_at: '2026-03-05T04:00:00Z' }, '2026-03-04T22:00:00-06:00'],
  [{ emission_date: null, created_at: null }, ''],
])('the instant of a document with %j is %s', (cambios, instante) => {
  expect(instanteDelDocumento(documento(cambios))).toBe(instante);
});
