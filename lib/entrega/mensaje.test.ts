/*
 * Checks which receipt tokens give a link, and how the message to the client changes with the
 * token, the files and the client's name.
 */
import { expect, test } from 'vitest';
import { createWhatsAppMessage } from './createWhatsAppMessage';
import { BASE_DEL_RECIBO, enlaceDelRecibo } from './enlaceDelRecibo';

/**
 * All 26 signs are from the token alphabet, so each bad case below breaks just one rule.
 */
const FICHA = 'ABCDEFGHJKMNPQRSTUVWXYZ234';

// Spaces and small letters are forgiven. The 'o' case keeps the length at 26 and fails for its
// letter alone.
test.each([
  ['as stored', FICHA, true],
  ['typed by hand', `  ${FICHA.toLowerCase()} `, true],
  ['too short', FICHA.slice(1), false],
  ['too long', `${FICHA}5`, false],
  ['with a sign that the alphabet leaves out', `o${FICHA.slice(1)}`, false],
  ['none', null, false],
])('a receipt token %s', (_, token, sirve) => {
  expect(enlaceDelRecibo(token)).toBe(sirve ? `${BASE_DEL_RECIBO}/${FICHA}` : null);
});

test('the receipt page takes the place of the files', () => {
  const archivos = { pdfUrl: 'https://a.test/1.pdf', jsonUrl: 'https://a.test/1.json' };
  const negocio = 'Panadería, S.A.';
  expect(createWhatsAppMessage({ negocio, cliente: ' Ana ', token: FICHA, ...archivos })).toBe(
    `Hola Ana 👋\n\nTu comprobante electrónico de *Panadería, S.A.*\n\nVerlo y descargarlo:\n${BASE_DEL_RECIBO}/${FICHA}\n\n¡Gracias por tu preferencia! 🙏`,
  );
  // 'otra' is no valid token, so the links of both files step in, and without a client the
  // greeting has no name.
  expect(createWhatsAppMessage({ negocio, token: 'otra', ...archivos }).split('\n\n')).toEqual([
    '¡Hola! 👋',
    'Tu comprobante electrónico de *Panadería, S.A.*',
    '📄 PDF:\nhttps://a.test/1.pdf',
    '📋 JSON:\nhttps://a.test/1.json',
    '¡Gracias por tu preferencia! 🙏',
  ]);
});

test.each(['CONSUMIDOR final', 'Cliente', 'N/A', 'na', ' ', null])(
  'nobody is greeted as "%s"',
  (cliente) => expect(createWhatsAppMessage({ cliente })).toMatch(/^¡Hola! 👋\n/),
);
