/*
 * Checks how the authority's refusals are classified and how taken control numbers are put into
 * words for the issuer. The first table runs two classifiers on the same answer, since one can say
 * yes where the other says no. The message tests then cover readable numbers and the fallback
 * wording.
 */
import { describe, expect, test } from 'vitest';
import type { RespuestaDelMH } from '../documentos/respuestaDelMH';
import {
  avisoDeNumeracionAdelantada,
  codigoWasRejectReason,
  mensajeDeNumeracionAtrasada,
  mensajeDeNumeroSinConfirmar,
  numeroDeControlYaUsado,
} from './numeroOcupado';

const numero = (n: number) => `DTE-01-M001P001-${String(n).padStart(15, '0')}`;

describe('what the authority says of a taken number', () => {
  // The booleans say whether the control number is taken and whether new codes are needed. Code
  // 004 alone proves only the second; the first also needs a text naming numeroControl, in
  // whatever case. Blanks around the code are ignored, and "Codigo" matches without its accent.
  test.each<[string, RespuestaDelMH | null, boolean, boolean]>([
    [
      'a number',
      { codigoMsg: ' 004 ', observaciones: ['[x.numeroControl] YA EXISTE'] },
      true,
      true,
    ],
    ['only a code', { codigoMsg: '004', descripcionMsg: 'codigoGeneracion repetido' }, false, true],
    [
      'in words',
      { codigoMsg: '020', descripcionMsg: 'El Codigo de Generación no sirve' },
      false,
      true,
    ],
    ['something else', { codigoMsg: '020', descripcionMsg: 'NIT del receptor' }, false, false],
    ['nothing', null, false, false],
  ])('%s', (_, respuesta, numeroUsado, pideCodigosNuevos) => {
    expect(numeroDeControlYaUsado(respuesta)).toBe(numeroUsado);
    expect(codigoWasRejectReason(respuesta)).toBe(pideCodigosNuevos);
  });
});

test('the issuer reads numbers, not codes', () => {
  expect(mensajeDeNumeracionAtrasada([7, 8, 9, 10].map(numero))).toBe(
    'Hacienda ya tiene facturas de tu negocio con los números 7, 8, 9 y 10: tu numeración de este año va más adelante. El dueño del negocio tiene que decir cuál fue su ÚLTIMA factura en Ajustes → Numeración de tus facturas. No se envió ninguna factura repetida.',
  );
  // An unreadable control number drops out of the list, and a generic phrase takes its place.
  expect(mensajeDeNumeracionAtrasada(['?'])).toContain('con el número que probamos: tu');
  expect(avisoDeNumeracionAdelantada([numero(7)], numero(8))).toBe(
    'Hacienda ya tenía la factura N.º 7 de tu negocio, así que esta salió con el N.º 8. Tu numeración sigue desde ahí.',
  );
  expect(mensajeDeNumeroSinConfirmar('?')).toContain('un documento con ese número, y no');
});
