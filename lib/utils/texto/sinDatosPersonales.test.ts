/*
 * Checks that a report is cleaned at every depth shown: addresses lose their query, keys that hold
 * only a query disappear, and the user keeps just the id.
 */
import { expect, test } from 'vitest';
import { sinDatosPersonales } from './sinDatosPersonales';

const TABLA = 'https://respaldo.test/rest/v1/company_users';

test('a report keeps the id of the person, and addresses without their filters', () => {
  // An `Error` is no plain object, so it passes through untouched. "1/2?" resembles a path with a
  // query, but no "=" follows, so the question stays whole.
  const falla = new Error('x');
  expect(
    sinDatosPersonales({
      user: { id: 'u1', email: 'ana@ejemplo.test', username: 'ana', ip_address: '10.0.0.1' },
      request: { url: `${TABLA}?phone=eq.%2B50370000000`, query_string: 'phone=eq.7000' },
      breadcrumbs: [{ category: 'fetch', data: { url: `${TABLA}?email=eq.ana@ejemplo.test` } }],
      spans: [
        {
          description: 'GET /rest/v1/clients?phone=eq.70000000',
          data: { 'http.query': '?phone=eq.70000000', 'http.method': 'GET' },
        },
      ],
      extra: { falla, pregunta: '¿Cuánto es 1/2?' },
    }),
  ).toEqual({
    user: { id: 'u1' },
    request: { url: TABLA },
    breadcrumbs: [{ category: 'fetch', data: { url: TABLA } }],
    spans: [{ description: 'GET /rest/v1/clients', data: { 'http.method': 'GET' } }],
    extra: { falla, pregunta: '¿Cuánto es 1/2?' },
  });
});
