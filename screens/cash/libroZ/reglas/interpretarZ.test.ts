/*
 * Runs sample tapes through interpretarZ and compares the keys that a case names. RENGLONES feeds
 * two routes: joined as text it is CINTA, and laid out in frames it is a photo that must pass
 * through fragmentosDe and lineasDelOcr first. Both routes must end in LEIDA.
 */
import type { TextRecognitionResult } from '@react-native-ml-kit/text-recognition';
import { expect, test } from 'vitest';
import { interpretarZ } from './interpretarZ';
import { fragmentosDe, lineasDelOcr } from './lineasDelOcr';

const RENGLONES = [
  ['CAJA Nº', '02'],
  ['Reporte Z No.', '0045'],
  ['FECHA', '15/03/2024'],
  ['DEL TIQUETE 10234', 'AL 10301'],
  ['CANTIDAD DE TIQUETES', '68'],
  ['VENTAS GRAVADAS', '1,130.00'],
  ['VENTAS EXENTAS', '0.00'],
  ['VENTAS NO SUJETAS', '0.00'],
  ['I.V.A. 13%', '130.00'],
  ['TOTAL', '1,130.00'],
];
/**
 * The cases below replace "% 130.00", which occurs once, in the VAT line: the "1,130.00" of the
 * sales and the total has no percent sign before it.
 */
const CINTA = RENGLONES.map((renglon) => renglon.join(' ')).join('\r\n');
/**
 * These figures bear one another out: 10301 - 10234 + 1 is 68, and 1130.00 with 13% inside it is
 * 1000.00 plus 130.00.
 */
const LEIDA = {
  caja: '02',
  numeroZ: 45,
  fecha: '2024-03-15',
  docDel: 10234,
  docAl: 10301,
  cantidad: 68,
  ventaGravada: 1130,
  iva: 130,
  total: 1130,
  gravadaEsBruta: true,
  baseGravada: 1000,
  veredicto: 'verificado',
};
const CONTROL = 'DTE-01-M001P001-000000000000007';

// toMatchObject compares the listed keys and ignores the rest. In the second case 13% on top of
// 1130.00 is 146.90, so the sum is 1276.90 against a printed total of 1130.00, and the verdict
// falls to revisar.
test.each([
  ['a whole tape', CINTA, LEIDA],
  [
    'VAT on top, which the total then lacks',
    CINTA.replace('% 130.00', '% 146.90'),
    { gravadaEsBruta: false, baseGravada: 1130, veredicto: 'revisar' },
  ],
  [
    'VAT that fits neither way',
    CINTA.replace('% 130.00', '% 99.00'),
    { gravadaEsBruta: null, baseGravada: null },
  ],
  ['a partial reading', `${CINTA}\nTOTAL X`, { veredicto: 'otro_reporte', tipoReporte: 'x' }],
  ['the whole month', `TOTAL X\nGRAN TOTAL Z\n${CINTA}`, { tipoReporte: 'gran_total_z' }],
  ['electronic documents', CONTROL, { veredicto: 'ya_es_dte', marcasDte: 1 }],
  ['tickets beside them', `${CINTA}\n${CONTROL}`, { veredicto: 'revisar' }],
  ['nothing', '', { veredicto: 'ilegible', comprobaciones: [], total: null }],
  ['thousands', 'GRAVADAS 1,234\nTIQUETES 1,234', { ventaGravada: 1234, cantidad: 1234 }],
  [
    'one decimal, a decimal comma',
    'GRAVADO $12.5\nEXENTO 1.007,50.',
    { ventaGravada: 12.5, ventaExenta: 1007.5 },
  ],
  ['a line gives one figure', 'TOTAL VENTAS GRAVADAS 10.00', { ventaGravada: 10, total: null }],
  [
    'counts and taxes are no sales',
    'GRAVADAS CANT 7\nTOTAL IMPUESTOS 1.30\nSUMA GRAVADA 10.00',
    { ventaGravada: 10, total: null },
  ],
  ['the start of a line comes first', 'Y GRAN TOTAL 9.00\nTOTAL 5.00', { total: 5 }],
  [
    'a range is no count',
    'CORTE Z No. 145   CAJA 02\nTIQUETES 1240-1389',
    { numeroZ: 145, caja: '02', docAl: 1389, cantidad: null },
  ],
  ['a range backwards', 'DEL 9 AL 3\nFOLIOS 1-2', { docDel: null, docAl: null }],
  ['the month first', '05/13/24', { fecha: '2024-05-13' }],
  ['the year first', '01/02/25 2024-5-3', { fecha: '2024-05-03' }],
  ['too old a date', '15/03/2019', { fecha: null }],
])('%s', (_, cinta, lectura) => expect(interpretarZ(cinta)).toMatchObject(lectura));

test('a photo whose labels and amounts were recognised apart, and slanted, gives the whole tape', () => {
  // An amount sits 7 below its label, within the limit of 0.6 * 20 = 12. The next label is 23
  // below that amount, so it opens a new line.
  const columna = (cual: number) => ({
    text: '',
    recognizedLanguages: [],
    lines: RENGLONES.map((renglon, i) => ({
      text: renglon[cual]!,
      frame: { left: 40 + 400 * cual, top: 30 * i + 7 * cual, width: 200, height: 20 },
      elements: [],
      recognizedLanguages: [],
    })),
  });
  // The amounts come first, so the order of the blocks cannot be what pairs them with their
  // labels.
  const foto: TextRecognitionResult = { text: '', blocks: [columna(1), columna(0)] };
  expect(interpretarZ(lineasDelOcr(fragmentosDe(foto)))).toMatchObject(LEIDA);
});

test('a fragment joins the one added last; one without a frame comes at the end', () => {
  const en = (text: string, y: number) => ({ text, frame: { x: y, y, width: 9, height: 20 } });
  // With a limit of 12, c is 16 below a but 8 below b, the last one added, so it joins; d is 24
  // below c and does not.
  expect(lineasDelOcr([{ text: 'suelto' }, en('c', 16), en('a', 0), en('b', 8), en('d', 40)])).toBe(
    'a  b  c\nd\nsuelto',
  );
});
