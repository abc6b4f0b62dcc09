/*
 * Settles small sets of documents and checks the sums, the tributes and the fallbacks of single
 * fields. Impossible settlements are still built, and it is the schema gate that must refuse them.
 */
import { expect, test } from 'vitest';
import type { DocumentoLiquidado } from '@/lib/fiscal/documentos/solicitud';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { buildDTEJsonCL } from './buildDTEJsonCL';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unaSolicitud } from './pruebas/ejemplos';

/**
 * Each argument is one settled document, laid over a minimal one without amounts; no arguments
 * means an empty settlement.
 */
const liquidar = (...documentos: Partial<DocumentoLiquidado>[]) =>
  construir(
    buildDTEJsonCL,
    unaSolicitud('08', {
      lcItems: documentos.map((cambios) => ({
        tipoDte: '01',
        tipoGeneracion: 2,
        numeroDocumento: 'A0B1C2D3',
        fechaEmision: '2026-02-20',
        ...cambios,
      })),
    }),
  );

test('taxed, exempt and exported sales, and a return', () => {
  // Sales are 80 + 50 + 5 + 10 = 145. The VAT stated is 13 + 0.005 − 2.60 = 10.405, which makes
  // 155.405 and rounds to 155.41. The tribute shows only 10.40, because the document with 0.005
  // does not name code 20.
  const documento = liquidar(
    { ventaGravada: 100, ivaItem: 13, tributos: ['20', 'C3'], obsItem: 'Febrero' },
    { ventaExenta: 50, tributos: [], fechaEmision: null, fechaGeneracion: '2026-02-21' },
    { exportaciones: 10, ventaNoSuj: 5, ivaItem: 0.005 },
    { ventaGravada: -20, ivaItem: -2.6, tributos: ['20'], observaciones: '' },
  );
  esperarAceptado(documento);
  expect(documento.resumen).toMatchObject({
    totalGravada: 80,
    totalExenta: 50,
    totalNoSuj: 5,
    exportacion: 10,
    subTotalVentas: 145,
    tributos: [
      { codigo: '20', descripcion: 'Impuesto al Valor Agregado 13%', valor: 10.4 },
      { codigo: 'C3', descripcion: 'Impuesto', valor: 0 },
    ],
    montoTotalOperacion: 155.41,
    total: 155.41,
    totalLetras: 'CIENTO CINCUENTA Y CINCO DÓLARES CON 41/100 USD',
  });
  expect(documento.cuerpoDocumento[0]?.observaciones).toBe('Febrero');
  // The second document has no issue date, so its generation date is used, and its empty list of
  // tributes is written as null.
  expect(documento.cuerpoDocumento[1]).toMatchObject({
    fechaEmision: '2026-02-21',
    tributos: null,
  });
});

test('more returned than sold, or nothing at all, stops at the gate', () => {
  // A lone return of 1 leaves a negative total; the builder lets it through and the gate names the
  // field.
  expect(() => compuertaDeEsquema('08', liquidar({ ventaGravada: -1 }))).toThrow('#/resumen/total');
  expect(() => compuertaDeEsquema('08', liquidar())).toThrow('#/cuerpoDocumento');
});
