/*
 * Checks how identity numbers are cleaned and judged, through a table of kinds and inputs that all
 * pass the same assertions. Two further tests cover a number that may be left out and the DUI's
 * check digit by itself.
 */
import { expect, test } from 'vitest';
import { duiChecksumValido, limpiarDocumento, validarDocumento } from './documentosDeIdentidad';

test.each<[string, string, string, object]>([
  ['a NIT with dashes', '36', '0614-010190-101-3', { clean: '06140101901013', valido: true }],
  [
    'a NIT cut short',
    '36',
    '061401019010',
    { error: 'El NIT debe tener 9 o 14 dígitos (12 ingresados).' },
  ],
  [
    'a NIT too long keeps its first digits',
    '36',
    '061401019010135',
    { clean: '06140101901013', error: 'El NIT no puede tener más de 14 dígitos (15 ingresados).' },
  ],
  ['letters are no NIT', '36', 'abc', { clean: '', error: 'Ingresa el NIT.' }],
  ['a DUI with its dash', '13', '12345678-4', { clean: '123456784', valido: true }],
  [
    'a doubtful DUI only warns',
    '13',
    '123456789',
    { valido: true, advertencia: 'Revisa el DUI: el dígito verificador no coincide.' },
  ],
  [
    'nine digits of another kind are no DUI',
    '37',
    '123456789',
    { clean: '123456789', valido: true },
  ],
  ['a passport keeps its letters', '03', ' vi 123 456', { clean: 'vi123456', valido: true }],
  [
    'a passport too long',
    '03',
    'x'.repeat(21),
    { error: 'El Pasaporte no puede tener más de 20 caracteres (21 ingresados).' },
  ],
  ['an unknown kind follows "Otro"', '99', '', { error: 'Ingresa el Otro.' }],
])('%s', (_, tipo, texto, esperado) => {
  // `toMatchObject` compares only the keys a row lists. Validity is therefore derived from whether
  // the row expects an error, and `clean` must agree with `limpiarDocumento` even when a row
  // leaves it out.
  const revision = validarDocumento(tipo, texto);
  expect(revision).toMatchObject(esperado);
  expect(revision.valido).toBe(!('error' in esperado));
  expect(revision.clean).toBe(limpiarDocumento(tipo, texto));
});

test('an empty number passes where it may be left out', () => {
  // The dash and blanks are stripped first, so this counts as empty.
  expect(validarDocumento('36', ' - ', true)).toEqual({ clean: '', valido: true });
});

test('the DUI’s check digit takes nine digits and nothing else', () => {
  // Nine zeros pass because their weighted sum, 0, asks for check digit 0. The last two fail by
  // shape: one keeps its dash, the other has eight digits.
  const duis = ['123456784', '000000000', '123456789', '12345678-4', '12345678'];
  expect(duis.map(duiChecksumValido)).toEqual([true, true, false, false, false]);
});
