/*
 * Runs validateDTERequest on requests with one thing wrong, or with a gap that is allowed, and
 * compares the exact message.
 */
import { expect, test } from 'vitest';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { unArticulo, unaSolicitud } from './pruebas/ejemplos';
import { validateDTERequest } from './validateDTERequest';

/**
 * The name is a blank and not empty, so that a name of spaces counts as missing.
 */
const anonima = (unitPrice: number): Partial<DTERequest> => ({
  clientName: ' ',
  items: [unArticulo({ unitPrice })],
});
const SIN_NOMBRE = 'El nombre del cliente es requerido.';

// The first two rows stand on either side of the amount from which a Factura needs a name. An NRC
// of a lone dash is reported as missing, not as invalid, because dashes are stripped before the
// check.
test.each<[string, string, Partial<DTERequest>, string | undefined]>([
  ['a large sale to nobody', '01', anonima(200), SIN_NOMBRE],
  ['a cent less', '01', anonima(199.99), undefined],
  ['any other type names its receptor', '04', anonima(1), SIN_NOMBRE],
  [
    'a NIT of 8 digits',
    '03',
    { clientNit: '0614-0101' },
    'NIT inválido: "0614-0101" debe tener 9 o 14 dígitos numéricos.',
  ],
  [
    'no NRC',
    '03',
    { clientNrc: '-' },
    'El NRC del cliente es requerido para Crédito Fiscal (CCF).',
  ],
  ['records instead of articles', '07', { items: [] }, undefined],
  ['no records', '08', { lcItems: [] }, 'Debes agregar al menos un documento a liquidar.'],
  [
    'nothing sold',
    '11',
    { items: [unArticulo({ quantity: 0 })] },
    'La cantidad de cada item debe ser mayor a cero.',
  ],
])('%s', (_, tipo, cambios, error) => {
  expect(validateDTERequest(unaSolicitud(tipo, cambios))).toEqual(
    error ? { valid: false, error } : { valid: true },
  );
});
