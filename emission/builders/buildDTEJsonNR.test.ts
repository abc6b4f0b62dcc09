/*
 * Checks the builder of type '04' documents: how discounts and unpriced goods show in lines and
 * summary, and what happens without an address or a related document. Each document comes from
 * remitir, which also has it accepted by esperarAceptado.
 */
import { expect, test } from 'vitest';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { buildDTEJsonNR } from './buildDTEJsonNR';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unArticulo, unaSolicitud } from './pruebas/ejemplos';

const remitir = (cambios: Partial<DTERequest> = {}) => {
  const documento = construir(buildDTEJsonNR, unaSolicitud('04', cambios));
  esperarAceptado(documento);
  return documento;
};

test('a discount stays in its line', () => {
  const { resumen, cuerpoDocumento } = remitir({
    items: [unArticulo({ quantity: 2, unitPrice: 10, discount: 10 })],
  });
  // 2 × 10 less 10% leaves 18, and 2.34 of VAT makes 20.34. The discount is already out of the
  // line, so descuGravada stays 0 and totalDescu only reports it.
  expect(cuerpoDocumento[0]).toMatchObject({ montoDescu: 2, ventaGravada: 18 });
  expect(resumen).toMatchObject({
    descuGravada: 0,
    totalDescu: 2,
    totalGravada: 18,
    montoTotalOperacion: 20.34,
  });
});

test('goods without a price keep their tribute, and the summary names it', () => {
  const { resumen, cuerpoDocumento } = remitir({ items: [unArticulo({ unitPrice: 0 })] });
  expect(cuerpoDocumento[0]?.tributos).toEqual(['20']);
  expect(resumen).toMatchObject({
    tributos: [{ codigo: '20', valor: 0 }],
    montoTotalOperacion: 0,
  });
});

test('to somebody without a known address, after another document', () => {
  const relacionado = {
    tipoDocumento: '03',
    tipoGeneracion: 2,
    numeroDocumento: 'A',
    fechaEmision: '2026-02-20',
  };
  // Unlike a credit or debit note, this document goes out with a null address. The added
  // totalOriginal must not reach the output.
  const nota = remitir({
    clientDistritoName: null,
    bienTitulo: '03',
    documentosRelacionados: [{ ...relacionado, totalOriginal: 9 } as typeof relacionado],
  });
  expect(nota.receptor).toMatchObject({ direccion: null, nrc: '987654', bienTitulo: '03' });
  expect(nota.documentoRelacionado).toEqual([relacionado]);
  // An empty list must come out as null, not as an empty array, and bienTitulo falls back to '01'.
  expect(remitir({ documentosRelacionados: [] })).toMatchObject({
    documentoRelacionado: null,
    receptor: { bienTitulo: '01' },
  });
});
