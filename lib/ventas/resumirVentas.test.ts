/*
 * Checks which figures a single document moves: today's, yesterday's, the drafts or none. Each
 * case is compared with the whole result, zeros included, so a figure that changes unexpectedly
 * fails as well.
 */
import { expect, test } from 'vitest';
import { type DocumentoVendido, resumirVentas } from './resumirVentas';

/**
 * Both are midnights in El Salvador, 06:00Z. A day includes its first instant, so `HOY - 1`
 * belongs to yesterday and `AYER - 1` to neither day.
 */
const HOY = Date.parse('2026-12-26T06:00:00Z');
const AYER = Date.parse('2026-12-25T06:00:00Z');

const NADA = { total: 0, count: 0, yesterday: 0, dtes: 0, simplificadas: 0, borradores: 0 };
const unDocumento = (cambios: Partial<DocumentoVendido>): DocumentoVendido => ({
  status: 'accepted',
  document_type: '01',
  created_at: HOY,
  total: 10,
  ...cambios,
});

// A credit note subtracts its 10 without changing `count`, whereas a sale with an unreadable
// amount adds 0 and is still counted. Status is compared without regard to case, and drafts count
// only for today.
test.each<[string, Partial<DocumentoVendido>, object]>([
  ['the first instant of today', {}, { total: 10, dtes: 10, count: 1 }],
  ['the last one of yesterday', { created_at: HOY - 1 }, { yesterday: 10 }],
  ['the first one of yesterday', { created_at: '2026-12-25T00:00:00-06:00' }, { yesterday: 10 }],
  ['the day before', { created_at: AYER - 1 }, {}],
  ['in contingency', { status: 'TRANSITORIO' }, { total: 10, dtes: 10, count: 1 }],
  ['withdrawn', { status: 'cancelled' }, {}],
  ['refused', { status: 'rejected' }, {}],
  ['a draft', { status: 'PENDING' }, { borradores: 1 }],
  ['a draft of yesterday', { status: 'draft', created_at: AYER }, {}],
  ['a credit note', { document_type: '05' }, { total: -10, dtes: -10 }],
  ['goods on their way', { document_type: '04' }, {}],
  ['a purchase', { document_type: '14' }, {}],
  ['without its type', { document_type: null }, { total: 10, dtes: 10, count: 1 }],
  ['without an amount', { total: 'abc' }, { count: 1 }],
  ['without a date', { created_at: '' }, {}],
])('a document %s', (_, cambios, cuenta) => {
  expect(resumirVentas([unDocumento(cambios)], HOY, AYER)).toEqual({ ...NADA, ...cuenta });
});
