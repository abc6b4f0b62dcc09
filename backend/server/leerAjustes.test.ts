/*
 * Holds the reading of settings to its promises: bad or incomplete ones stop the start without
 * giving away a value, and simulations are announced. The later tests start a whole backend with
 * given settings and ask it over HTTP, so they also cover what the settings switch on or off. Each
 * of those closes its backend at the end.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { respaldoDePrueba } from '../pruebas/respaldoDePrueba';
import { leerAjustes, loSimulado, VARIABLES } from './leerAjustes';

const CORREO = {
  CORREO_URL: 'https://correo.test/emails',
  CORREO_CLAVE: 're_secreta',
  CORREO_REMITENTE: 'Quintavela <hola@quintavela.test>',
  EXPO_PUBLIC_CORREO_DE_SOPORTE: 'ayuda@quintavela.test',
};
const PRUEBAS = {
  ...CORREO,
  HACIENDA_PRUEBAS_URL: 'https://pruebas.test/',
  HACIENDA_CONSULTA_URL: 'https://consulta.test',
};

test('every setting stands in the example, and the example as it is sets nothing', () => {
  const ejemplo = readFileSync(new URL('../../.env.example', import.meta.url), 'utf8');
  const lineas = [...ejemplo.matchAll(/^(\w+)=(.*)$/gm)];
  const puestas = Object.fromEntries(lineas.map(([, nombre, valor]) => [nombre, valor]));
  // The example may name more than `VARIABLES` does, but leaving one of these out fails here.
  expect(Object.keys(puestas)).toEqual(expect.arrayContaining(Object.keys(VARIABLES)));
  expect(leerAjustes(puestas)).toEqual(leerAjustes({}));
});

test.each([
  [{ ...CORREO, CORREO_CLAVE: '' }, 'Falta el ajuste CORREO_CLAVE'],
  [{ ...CORREO, CORREO_URL: 'http://correo.test/secreta' }, 'CORREO_URL debe ser'],
  [{ ...PRUEBAS, CORREO_URL: '' }, 'Falta el ajuste CORREO_URL'],
  [{ BASE_DE_DATOS_URL: 'ana:secreta@base' }, 'BASE_DE_DATOS_URL debe ser'],
  [{ CLAVE_MAESTRA: 'secreta' }, 'CLAVE_MAESTRA debe ser'],
  [{ EXPO_PUBLIC_PORCIENTO_DE_COBROS: '1,5' }, 'PORCIENTO_DE_COBROS debe ser'],
  [{ SUPABASE_URL: 'https://proyecto.test' }, 'Falta el ajuste SUPABASE_DB_URL'],
])('%j stops the start, and its value is not told', (variables, frase) => {
  expect(() => leerAjustes(variables)).toThrow(frase);
  // Given a text, `not.toThrow` passes when the error's message lacks it, so the line before is
  // what proves that there is an error.
  expect(() => leerAjustes(variables)).not.toThrow('secreta');
});

test('the start says so as long as a production document would get a simulated seal', () => {
  const dicho = (variables: Record<string, string>) => loSimulado(leerAjustes(variables)).join();
  expect(dicho({})).toContain('sus sellos no valen');
  expect(dicho(PRUEBAS)).toContain('simulada en producción: sus sellos no valen');
  // Production requires the test address too, which `PRUEBAS` brings; without it this would throw
  // instead.
  expect(dicho({ ...PRUEBAS, HACIENDA_PRODUCCION_URL: 'https://real.test' })).not.toContain(
    'sellos',
  );
});

test('with a real address there is no outbox page and no test certificate', async () => {
  const { url, ajustes, cerrar } = await respaldoDePrueba({ ajustes: leerAjustes(PRUEBAS) });
  // The final slash of the given address is gone, and production, which was not given, points to
  // the backend's own simulator.
  expect(ajustes.haciendaUrl).toEqual({
    '00': 'https://pruebas.test',
    '01': `${url}/simulador/mh`,
  });
  // The path is compared along with the status so that a failure tells which one answered.
  for (const ruta of ['/buzon', '/buzon/1/0', '/simulador/buzon'])
    expect([ruta, (await fetch(url + ruta)).status]).toEqual([ruta, 404]);
  const certificado = await fetch(`${url}/simulador/certificado`, { method: 'POST', body: '{}' });
  expect(certificado.status).toBe(404);
  expect(await (await fetch(`${url}/certificado`)).text()).not.toContain('id="prueba"');
  await cerrar();
});

test.each([
  [false, '127.0.0.1'],
  [true, '203.0.113.9'],
])('behind a proxy (%s) a caller is known as %s', async (detrasDeProxy, direccion) => {
  const { url, base, cerrar } = await respaldoDePrueba({ ajustes: { detrasDeProxy } });
  // The first entry is what a caller could write itself; only the last counts, and only behind a
  // proxy. Otherwise the address of the connection does.
  const headers = { 'x-forwarded-for': '10.0.0.1, 203.0.113.9' };
  await fetch(`${url}/auth/v1/otp`, { method: 'POST', headers, body: '{"email":"a@b.test"}' });
  expect(await base.consulta('select origen from auth.codigos')).toEqual([{ origen: direccion }]);
  // With this header the outbox is refused in both cases, also where the caller is known as
  // 127.0.0.1.
  expect((await fetch(`${url}/buzon`, { headers })).status).toBe(403);
  await cerrar();
});
