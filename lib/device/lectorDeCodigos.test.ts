/*
 * Checks that codes padded to thirteen digits come out as a phone reads them.
 */
import { expect, test, vi } from 'vitest';
import { textoDelCodigo } from './lectorDeCodigos.web';

vi.mock('zxing-wasm/reader/zxing_reader.wasm', () => ({ default: '' }));

// In 0042100005264 the body 4210000526 shortens to 425261, between number system 0 and check digit
// 4.
test.each([
  ['ean13', '7411000310014', '7411000310014'],
  ['ean13', '0036000291452', '036000291452'],
  ['code128', '0036000291452', '0036000291452'],
  ['upc_e', '0042100005264', '04252614'],
  ['upc_e', '0012300000451', '01234531'],
  ['upc_e', '0012340000053', '01234543'],
  ['upc_e', '0012345000065', '01234565'],
])('a browser hands on its %s %s as a phone reads it, %s', (type, data, texto) => {
  expect(textoDelCodigo({ type, data })).toBe(texto);
});
