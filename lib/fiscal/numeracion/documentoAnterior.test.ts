/*
 * Exercises the reading of a previous system's last document from pasted text to verdict. Control
 * numbers and generation codes come first, then the turn of the fiscal year, then whole files. One
 * base document and its expected reading are shared: each accepted file must give that reading
 * with a few fields changed, and each refused file must give its own reason. The last table skips
 * reading and hands altered readings straight to the check against a company and a year.
 */
import { describe, expect, test } from 'vitest';
import {
  armarNumeroControl,
  leerCodigoGeneracion,
  leerNumeroControl,
} from '../documentos/codigosDelDte';
import { leerDocumentoAnterior, revisarDocumento } from './documentoAnterior';
import { ejercicioActual } from './ejercicioActual';

const NUMERO = 'DTE-01-M001P001-000000000000341';
const CODIGO = 'A0B1C2D3-0000-4000-8000-00000000000F';
const DTE = {
  identificacion: {
    tipoDte: '01',
    ambiente: '01',
    numeroControl: NUMERO,
    codigoGeneracion: CODIGO,
    fecEmi: '2026-12-20',
  },
  emisor: { nit: '06142803901121', nombre: 'Panadería Ñandú' },
};
/**
 * The expected reading of the base document. The seal is null because that document carries none.
 */
const LEIDO = {
  numeroControl: NUMERO,
  codigoGeneracion: CODIGO,
  tipoDte: '01',
  ambiente: '01',
  nitEmisor: '06142803901121',
  fecEmi: '2026-12-20',
  selloRecibido: null,
};

test('numbers as people type them', () => {
  // Case, outer blanks and a blank inside the number are all forgiven, and the text comes back in
  // its canonical form.
  expect(leerNumeroControl(' dte-01-m001 p001-000000000000341 ')).toEqual({
    tipo: '01',
    segmento: 'M001P001',
    consecutivo: 341,
    texto: NUMERO,
  });
  // Refused in turn: nothing at all, a sequence of zero, fourteen digits and sixteen digits. The
  // sequence takes exactly fifteen.
  for (const malo of [
    null,
    'DTE-01-M001P001-000000000000000',
    'DTE-01-M001P001-00000000000341',
    `${NUMERO}1`,
  ])
    expect(leerNumeroControl(malo)).toBeNull();
  expect(leerCodigoGeneracion(` ${CODIGO.toLowerCase()}\n`)).toBe(CODIGO);
  expect(leerCodigoGeneracion(CODIGO.slice(1))).toBeNull();
  expect(armarNumeroControl('01', 'M001P001', 341)).toBe(NUMERO);
  // The segment is upper-cased and filled with zeros on its right up to eight characters: m001p01
  // becomes M001P010.
  expect(armarNumeroControl('03', 'm001p01', 1)).toBe('DTE-03-M001P010-000000000000001');
});

test("the year turns at El Salvador's midnight", () => {
  // El Salvador is six hours behind UTC, so 05:59:59.999Z on January 1 is still December 31 there.
  expect(ejercicioActual(new Date('2027-01-01T05:59:59.999Z'))).toBe(2026);
  expect(ejercicioActual(new Date('2027-01-01T06:00:00.000Z'))).toBe(2027);
});

describe("another system's last document", () => {
  // Only the middle part has to be real, since the reader never decodes the first and third.
  const firmar = (contenido: unknown) =>
    `eyJhbGciOiJSUzUxMiJ9.${Buffer.from(JSON.stringify(contenido)).toString('base64url')}.firma`;
  // Each layer puts a plain number before the document, so the search has to step over a member
  // that is no record.
  const envolver = (contenido: unknown, veces: number): unknown =>
    veces === 0 ? contenido : envolver({ otro: 1, dentro: contenido }, veces - 1);
  const json = (contenido: unknown) => JSON.stringify(contenido);

  // The third column holds what differs from the expected reading. A seal found only inside the
  // signed text stays null, because the seal search leaves signed texts closed. A type of "1" is
  // not two digits, so the type is taken from the control number.
  test.each<[string, string, object]>([
    ['its JSON, with a byte-order mark', `\uFEFF\n${json(DTE)}\n`, {}],
    ['sealed', json({ ...DTE, selloRecibido: ' 2026ABC ' }), { selloRecibido: '2026ABC' }],
    ['wrapped four times', json(envolver(DTE, 4)), {}],
    ['in a list', json([{ id: 1 }, DTE]), {}],
    ['signed', firmar(DTE), {}],
    ['signed, as a JSON text', json(firmar(DTE)), {}],
    [
      'signed, with the seal beside it',
      json({ documento: firmar(DTE), respuesta: { selloRecibido: 'S1' } }),
      { selloRecibido: 'S1' },
    ],
    [
      'sealed inside the signed text',
      json({ documento: firmar({ ...DTE, selloRecibido: 'S1' }) }),
      {},
    ],
    [
      'without what is not needed',
      json({
        identificacion: { tipoDte: '1', numeroControl: NUMERO, codigoGeneracion: CODIGO },
      }),
      { ambiente: null, nitEmisor: null, fecEmi: null },
    ],
  ])('%s', (_, archivo, cambios) => {
    expect(leerDocumentoAnterior(archivo)).toEqual({
      ok: true,
      documento: { ...LEIDO, ...cambios },
    });
  });

  const con = (cambios: object) => ({
    ...DTE,
    identificacion: { ...DTE.identificacion, ...cambios },
  });

  // Five wrappers put the document at level 5, one past the limit. "null" counts as unreadable,
  // while "7" parses and fails later for lack of a section. In the list, the first section with a
  // control number decides even though that number is malformed; the good document after it is not
  // tried.
  test.each([
    ['\uFEFF \n', 'El archivo está vacío.'],
    ['<xml/>', 'Ese archivo no es el JSON'],
    ['null', 'Ese archivo no es el JSON'],
    ['a.bm8gZXMgdW4ganNvbiBkZSB2ZXJkYWQ.b', 'Ese archivo no es el JSON'],
    [json(envolver(DTE, 5)), 'no trae la sección «identificacion»'],
    ['7', 'no trae la sección «identificacion»'],
    [json([con({ numeroControl: '341' }), DTE]), 'El número de control del archivo'],
    [json(con({ codigoGeneracion: 'x' })), 'no trae un código de generación válido'],
  ])('%j is told what it lacks', (archivo, motivo) => {
    const lectura = leerDocumentoAnterior(archivo);
    // A successful reading yields true here, which cannot contain a text, so the assertion fails
    // then too.
    expect(lectura.ok || lectura.motivo).toContain(motivo);
  });

  test.each<[object, string | null, string[]]>([
    [{}, '01', []],
    [{ ambiente: '00' }, '01', ['PRUEBAS']],
    [{}, '00', ['PRODUCCIÓN']],
    [{ ambiente: null, nitEmisor: null, fecEmi: '20/12/2025' }, '00', []],
    [{ nitEmisor: '0614', fecEmi: '2025-12-31' }, null, ['otro NIT', 'Es de 2025.']],
  ])('%j for a company in %s', (cambios, mh_environment, esperado) => {
    // The company's NIT has hyphens and the document's has none, yet both come to 06142803901121
    // and raise no objection.
    const objeciones = revisarDocumento(
      { ...LEIDO, ...cambios },
      { mh_environment, nit: '0614-280390-112-1' },
      2026,
    );
    // The loop below looks only at expected texts, so a surplus objection would go unnoticed
    // without this count.
    expect(objeciones).toHaveLength(esperado.length);
    esperado.forEach((texto, i) => {
      expect(objeciones[i]?.texto).toContain(texto);
    });
  });
});
