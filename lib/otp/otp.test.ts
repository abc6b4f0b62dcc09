/*
 * Pins down how the result of the check travels from the page to the app, which addresses the
 * sheet may load, and which sentence a failed sign-in gets. Messages are mostly made with the
 * module's own writer and read back with its reader, so both ends have to agree on the format. An
 * expected `null` means that the message was refused.
 */
import { expect, test } from 'vitest';
import { mensajeDeAcceso } from './mensajeDeAcceso';
import {
  cargaPermitidaEnLaHoja,
  DIRECCION_DE_LA_FICHA,
  direccionConFicha,
  fichaDeLaDireccion,
  fichaDelMensaje,
  mensajeDeFicha,
  PAGINA_DE_VERIFICACION,
} from './paginaDeVerificacion';

/**
 * 20 characters is the shortest token that is taken, so `ok(20)` and `ok(19)` stand on either side
 * of the limit.
 */
const ok = (largo: number) => ({ estado: 'ok' as const, token: 'a'.repeat(largo) });

// Each row gives a name, the message, the address it came from and the expected result. `?a` after
// the page's address is still the page, while `es` glued to it makes another one.
test.each<[string, unknown, string, unknown]>([
  ['a token', mensajeDeFicha(ok(20)), PAGINA_DE_VERIFICACION, ok(20)],
  [
    'no check',
    mensajeDeFicha({ estado: 'sin_verificar' }),
    `${PAGINA_DE_VERIFICACION}?a`,
    { estado: 'sin_verificar' },
  ],
  ['too short a token', mensajeDeFicha(ok(19)), PAGINA_DE_VERIFICACION, null],
  [
    'a token with a blank',
    mensajeDeFicha({ estado: 'ok', token: `${'a'.repeat(20)} b` }),
    PAGINA_DE_VERIFICACION,
    null,
  ],
  [
    'a cancellation: only the person cancels',
    mensajeDeFicha({ estado: 'cancelada' }),
    PAGINA_DE_VERIFICACION,
    null,
  ],
  ['a page beside it', mensajeDeFicha(ok(20)), `${PAGINA_DE_VERIFICACION}es`, null],
  ['another page', mensajeDeFicha(ok(20)), 'https://otra.test/verificacion', null],
  ['another message', '{"sobre":"otro","estado":"sin_verificar"}', PAGINA_DE_VERIFICACION, null],
  ['no JSON', 'x', PAGINA_DE_VERIFICACION, null],
])('the page reports %s', (_, mensaje, origen, ficha) => {
  expect(fichaDelMensaje(mensaje, origen)).toEqual(ficha);
});

test('a result may come in an address', () => {
  expect(fichaDeLaDireccion(direccionConFicha(ok(30)))).toEqual(ok(30));
  // A lone `%` cannot be decoded: `decodeURIComponent` throws, and the reader answers null.
  expect(fichaDeLaDireccion(`${DIRECCION_DE_LA_FICHA}#%`)).toBeNull();
});

// An unknown frame is held to the rules of the top one. A frame known to be inner may load any
// https address, but not a plain http one.
test.each<[string, boolean | undefined, boolean]>([
  [PAGINA_DE_VERIFICACION, true, true],
  ['https://challenges.cloudflare.com/x', undefined, true],
  ['https://challenges.cloudflare.com.otra.test/x', true, false],
  ['https://otra.test', true, false],
  ['https://otra.test', false, true],
  ['http://otra.test', false, false],
  ['data:text/html,x', true, false],
  ['about:blank', true, true],
  ['about:config', true, false],
])('the sheet loads %s (top frame: %s): %s', (direccion, principal, si) => {
  expect(cargaPermitidaEnLaHoja(direccion, principal)).toBe(si);
});

// "Código inválido" does not contain "invalid", because of its accent, and so falls to the last
// rule. The `\. Int` in a pattern tells that rule's sentence from the one with "ahora mismo".
test.each([
  ['enviar', '429 captcha', /^Demasiados intentos/, false],
  ['enviar', 'verificacion_cancelada', /toca «Soy una persona»/, false],
  ['enviar', '400 captcha verification failed', /^No pudimos comprobar/, false],
  ['enviar', '500 hook', /enviarte el código ahora mismo/, true],
  ['enviar', null, /^No pudimos enviarte el código\. Int/, true],
  ['verificar', '403 Token has expired or is invalid', /ya venció/, false],
  ['verificar', 'Failed to fetch', /^No hay conexión/, false],
  ['verificar', 'Código inválido', /^No pudimos verificar el código\. Int/, true],
] as const)('%s, %s', (fase, falla, texto, otraPuerta) => {
  const veredicto = mensajeDeAcceso(falla, fase);
  expect(veredicto.texto).toMatch(texto);
  expect(veredicto.ofrecerOtraPuerta).toBe(otraPuerta);
});
