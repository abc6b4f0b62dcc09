/*
 * Checks the headings, file names, phone numbers and mail addresses that a delivery derives from a
 * document or from typed text.
 */
import { expect, test } from 'vitest';
import {
  correoValido,
  type DocumentoDeEntrega,
  encabezadoDeEntrega,
  nombreDelArchivo,
  numeroDeWhatsApp,
} from './documentoDeEntrega';

/**
 * No `codigo` here, so it counts as '01'; without a control number the file name takes the first 8
 * signs of the id.
 */
const dte = { tipo: 'dte', id: 'abcdef12-3456', token: null, monto: 1234.505 } as const;
const fsv = { tipo: 'fsv', id: null, token: null, monto: 2 } as const;
const CONTROL = 'DTE-03-M001P001-000000000000042';

test.each<[DocumentoDeEntrega, string, string, string]>([
  [dte, 'factura', 'Factura · $1,234.51', 'Factura-abcdef12'],
  [
    { ...dte, codigo: '03', numeroControl: CONTROL },
    'crédito fiscal',
    'Crédito fiscal …0042 · $1,234.51',
    CONTROL,
  ],
  [
    { ...fsv, correlativo: 7 },
    'comprobante',
    'Factura Simplificada N° 7 · $2.00',
    'Factura-Simplificada-7',
  ],
  [
    { ...fsv, correlativo: 0 },
    'comprobante',
    'Factura Simplificada · $2.00',
    'Factura-Simplificada-0',
  ],
])('heading and file name %#', (documento, enfasis, detalle, archivo) => {
  expect(encabezadoDeEntrega(documento)).toMatchObject({ enfasis, detalle });
  expect(nombreDelArchivo(documento)).toBe(archivo);
});

test('numbers and addresses as people type them', () => {
  // '+503 7123 4567' has 11 digits and loses its prefix before it is put back. '50312345' has just
  // 8, so its 503 belongs to the number and stays.
  expect(
    ['+503 7123 4567', '1123-4567', '50312345', '7123456', null].map(numeroDeWhatsApp),
  ).toEqual(['50371234567', '50311234567', '50350312345', '', '']);
  expect([' a@b.sv ', 'a@b.s', 'a b@c.sv'].map(correoValido)).toEqual([true, false, false]);
});
