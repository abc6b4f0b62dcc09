import { expect, test } from 'vitest';
import { construirDocumentoFSV, extraerIVA } from './documentoFSV';

test.each([
  [10, 8.85, 1.15],
  [1.13, 1, 0.13],
  [0.01, 0.01, 0],
  [100, 88.5, 11.5],
])('%f holds %f and %f of VAT', (total, gravada, iva) => {
  expect(extraerIVA(total)).toEqual({ total, gravada, iva });
});

test('a sale without lines is one line, a blank text no text', () => {
  const documento = construirDocumentoFSV({
    company: { legal_name: ' Ana ', nit: '' },
    total: 2.499,
    metodoPago: ' ',
  });
  expect(documento).toMatchObject({
    emisor: { nombre: 'Ana', nit: null, correo: null },
    items: [{ descripcion: 'Venta', cantidad: 1, precioUnitario: 2.5 }],
    metodoPago: null,
    version: 1,
  });
  expect(Object.keys(documento)).toEqual(['emisor', 'items', 'totales', 'metodoPago', 'version']);
});
