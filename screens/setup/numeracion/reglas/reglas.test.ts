/*
 * Checks the plain functions behind the numbering screens with hand-made input, so no server,
 * screen or mock is involved. The first two tests follow a document from file or keyboard into the
 * list; the last two feed an answer to vistaDeRespuesta and look at the numbers and texts that
 * come out. The constants below describe one valid document and its company, and the file cases
 * each alter one thing about them.
 */
import { expect, test } from 'vitest';
import { conDeclarado, type Declarado, leerArchivoDeclarado, leerEscrito } from './declarados';
import { vistaDeRespuesta } from './vista';

const NUMERO = 'DTE-01-M001P001-000000000000341';
/**
 * Codes differ only in their last twelve digits. The capital letters matter: the typed-numbers
 * test enters them in lower case and expects these back.
 */
const codigo = (n: number) => `AAAAAAAA-0000-4000-8000-${String(n).padStart(12, '0')}`;
/**
 * The hyphens are deliberate input: without them this is 06140101901010, the default issuer in
 * dte, and the first case expects the two to match.
 */
const EMPRESA = { mh_environment: '00', nit: '0614-010190-101-0' };
const dte = (nit = '06140101901010', fecEmi = '2026-03-01') =>
  JSON.stringify({
    identificacion: { numeroControl: NUMERO, codigoGeneracion: codigo(1), ambiente: '00', fecEmi },
    emisor: { nit },
  });

// An undefined phrase means no objection. The huge case pads valid JSON with spaces to 2,000,001
// bytes, one over the limit, so only its size can refuse it.
test.each([
  ['its own', dte(), undefined],
  ['signed', `e30.${Buffer.from(dte()).toString('base64url')}.firma`, undefined],
  ['empty', '', 'está vacío'],
  ['huge', dte().padEnd(2_000_001), 'demasiado grande'],
  ['binary', Buffer.from([0x89, 0x50, 0xff, 0, 0xfe]), 'no es el JSON'],
  ['of another NIT', dte('06149999991010'), 'otro NIT'],
  ['of another year', dte(undefined, '2025-12-31'), 'Es de 2025'],
])('a file that is %s', (_, contenido, frase) => {
  const lectura = leerArchivoDeclarado('a.json', Buffer.from(contenido), EMPRESA, 2026);
  // A file can be refused outright, with a motivo, or be read and carry objections; this brings
  // both to one text. The last two cases take the second way.
  const dicho = lectura.ok ? lectura.declarado.reparos[0]?.texto : lectura.motivo;
  expect(dicho).toEqual(frase && expect.stringContaining(frase));
});

test('typed numbers are tidied, and the list holds nine, one for each code', () => {
  let docs: Declarado[] = [];
  // Eleven entries with ten different codes: the second 1 adds nothing, and 10 finds the list
  // full.
  for (const n of [1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10]) {
    const lectura = leerEscrito(` ${NUMERO.toLowerCase()}`, codigo(n).toLowerCase());
    if (lectura.ok) docs = conDeclarado(docs, lectura.declarado);
  }
  expect(docs.map(({ clave }) => clave)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9].map(codigo));
  expect(docs[0]!.numeroControl).toBe(NUMERO);
});

test('one counter for all types is told, with the number of the first series that jumps', () => {
  const documento = (tipoDte: string, estado: string) => ({
    numeroControl: '',
    tipoDte,
    estado,
    mensaje: '',
  });
  // The first series stays at 9, so salto comes from the second. Type 05 has an unknown state,
  // counts as refused and is passed over, which leaves 03 as the other type.
  const vista = vistaDeRespuesta(
    {
      documentos: [
        documento('01', 'confirmado'),
        documento('05', 'raro'),
        documento('03', 'confirmado'),
      ],
      vista: {
        series: [
          { serie: 'S001P001', siguiente_hoy: 9, siguiente_nuevo: 9, declarado: 3 },
          { serie: '*', siguiente_hoy: 1, siguiente_nuevo: 1342, declarado: 1341 },
        ],
      },
    },
    { cod_establecimiento_mh: 'M002', cod_punto_venta_mh: null },
  );
  expect(vista).toMatchObject({ salto: '1,342', otroTipo: 'Comprobante de Crédito Fiscal' });
  expect(vista.documentos[1]!.suerte).toBe('rehusado');
  // "*" takes the company's own codes, M002 and, for the null one, P001.
  expect(vista.series[1]!.numeroControl).toBe('DTE-01-M002P001-000000000001342');
});

test('a number is promised only where the business sells', () => {
  const vista = vistaDeRespuesta(
    {
      documentos: [],
      vista: {
        modelo: 'por_establecimiento',
        series: [
          {
            serie: 'S009P001',
            siguiente_hoy: 1,
            siguiente_nuevo: 342,
            declarado: 341,
            en_uso: false,
          },
        ],
      },
    },
    null,
  );
  // The series does jump, from 1 to 342, but en_uso is false, so no next number is announced.
  expect(vista).toMatchObject({
    salto: undefined,
    sinSalto: expect.stringContaining('Hoy no vendes con ese código'),
  });
});
