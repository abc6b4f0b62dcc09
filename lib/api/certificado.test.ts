/*
 * Checks how a certificate's end date becomes a status, first on the pure function with a fixed
 * moment, then through a real Supabase client whose `fetch` is replaced. Each backend test sets
 * `backend.responder` before it reads, and the fake `fetch` leaves the requested address in
 * `backend.pedido` for inspection.
 */
import { createClient } from '@supabase/supabase-js';
import { expect, test, vi } from 'vitest';
import { estadoDelCertificado, getActiveCertificate, getCertificateStatus } from './certificado';
import type { Certificado } from './filas';

/** What the backend answers to the next read, and what it was asked. */
const backend = vi.hoisted(() => ({
  // A function, not a stored `Response`, because a body can be read only once. Hoisted because
  // `vi.mock` runs before the file's ordinary declarations.
  responder: (): Response => new Response('[]'),
  pedido: new URL('http://x'),
}));
vi.mock('./supabase', () => ({
  supabase: createClient('http://backend.test', 'anon', {
    global: {
      fetch: async (url) => {
        backend.pedido = new URL(String(url));
        return backend.responder();
      },
    },
  }),
}));

const DIA = 86_400_000;
const ahora = Date.parse('2026-12-26T12:00:00Z');
const vence = (ms: number | null) =>
  ({
    id: 'c',
    valid_until: ms === null ? null : new Date(ahora + ms).toISOString(),
  }) as Certificado;

// Days are rounded down: 30 days and 23 hours give 30, which already brings the renewal notice,
// and 5 hours give 0 while the certificate is still valid.
test.each<[string, number | null, object]>([
  [
    '31 days',
    31 * DIA,
    { isValid: true, daysUntilExpiry: 31, message: 'Certificado activo y válido' },
  ],
  [
    '30 days and 23 hours',
    31 * DIA - 3_600_000,
    {
      isValid: true,
      daysUntilExpiry: 30,
      message: 'Tu certificado expira en 30 días. Considera renovarlo pronto.',
    },
  ],
  ['5 hours', 18_000_000, { isValid: true, daysUntilExpiry: 0, needsAction: false }],
  ['past', -1, { hasCertificate: true, isValid: false, daysUntilExpiry: 0, needsAction: true }],
  ['no date', null, { hasCertificate: true, isValid: false, daysUntilExpiry: 0 }],
])('certificate that ends in: %s', (_, ms, esperado) => {
  expect(estadoDelCertificado(vence(ms), ahora)).toMatchObject({ ...esperado, sinLeer: false });
});

test('the newest active row counts, and only while it is valid', async () => {
  const fila = (valid_until: string) => new Response(JSON.stringify([{ id: 'c', valid_until }]));
  // These reads are judged by the real clock, not by `ahora`, hence years far to either side.
  backend.responder = () => fila('2999-01-01T00:00:00Z');
  expect((await getActiveCertificate('empresa'))?.id).toBe('c');
  expect(Object.fromEntries(backend.pedido.searchParams)).toMatchObject({
    company_id: 'eq.empresa',
    is_active: 'eq.true',
    order: 'created_at.desc',
    limit: '1',
  });
  backend.responder = () => fila('2020-01-01T00:00:00Z');
  expect(await getActiveCertificate('empresa')).toBeNull();
});

test('a failed read is not a missing certificate', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  backend.responder = () => new Response('[]');
  expect(await getCertificateStatus('empresa')).toMatchObject({
    sinLeer: false,
    needsAction: true,
  });
  // The 500 makes the read throw, and the catch turns that into `sinLeer`; the empty list above is
  // an answer, so it asks for action.
  backend.responder = () => new Response('{"message":"boom"}', { status: 500 });
  expect(await getCertificateStatus('empresa')).toMatchObject({
    hasCertificate: false,
    sinLeer: true,
    needsAction: false,
  });
  expect(await getActiveCertificate('empresa')).toBeNull();
});
