/*
 * Checks what the credit and debit note builder writes, mostly through the money in its summary.
 * Each note comes from emitir, which changes a few fields of a sample request, builds the document
 * and puts it through esperarAceptado before any figure is compared. A table of single-article
 * cases covers discounts, exempt sales, withholding and zero amounts. The other tests cover the
 * related document, the third party and the refusal for want of an address.
 */
import { expect, test } from 'vitest';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { buildDTEJsonNCND } from './buildDTEJsonNCND';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unArticulo, unaSolicitud } from './pruebas/ejemplos';

const emitir = (tipo: string, cambios: Partial<DTERequest> = {}) => {
  const documento = construir(buildDTEJsonNCND, unaSolicitud(tipo, cambios));
  esperarAceptado(documento);
  return documento;
};

// In the first row 2 × 10 less 10% leaves 18; VAT of 2.34 makes 20.34, and the 1% withheld on 18
// leaves 20.16 to pay. In the second, 25% of 1108.10 is 277.025, which goes up to 277.03, so
// 831.07 remains.
test.each<[string, Partial<DTERequestItem>, boolean, object]>([
  [
    'a large taxpayer withholds from what is paid, not from the total',
    { quantity: 2, unitPrice: 10, discount: 10 },
    true,
    {
      totalDescu: 2,
      totalGravada: 18,
      ivaRete: 0.18,
      montoTotalOperacion: 20.34,
      totalPagar: 20.16,
    },
  ],
  [
    'a discount that ends in half a cent',
    { quantity: 14, unitPrice: 79.15, discount: 25 },
    false,
    { totalDescu: 277.03, totalGravada: 831.07, ivaRete: 0, totalPagar: 939.11 },
  ],
  [
    "the typed price is net, and the product's own tax is what its sale charged",
    { unitPrice: 100, iva_inclusive: true, tributos_especificos: [{ codigo: '59' }] },
    false,
    { totalExenta: 0, totalGravada: 100, montoTotalOperacion: 118, totalPagar: 118 },
  ],
  [
    'what was sold exempt is credited without VAT',
    { unitPrice: 100, taxable: false },
    true,
    { totalExenta: 100, totalGravada: 0, tributos: null, ivaRete: 0, totalPagar: 100 },
  ],
  [
    'half a cent given away whole',
    { quantity: 0.5, unitPrice: 47.69, discount: 100 },
    false,
    { totalGravada: 0, totalPagar: 0 },
  ],
  [
    'nothing charged',
    { unitPrice: 0 },
    true,
    { tributos: null, totalPagar: 0, totalLetras: 'CERO DÓLARES CON 00/100 USD' },
  ],
])('%s', (_, articulo, clientIsGC, esperado) => {
  const { resumen } = emitir('05', { items: [unArticulo(articulo)], clientIsGC });
  expect(resumen).toMatchObject(esperado);
});

test('a note is about the first of its documents, on the account that it was sold on', () => {
  const relacionado = (numeroDocumento: string) => ({
    tipoDocumento: '03',
    tipoGeneracion: 2,
    numeroDocumento,
    fechaEmision: '2026-02-20',
  });
  // Only A carries a third party, so taking the wrong document would also lose the account.
  const documentosRelacionados = ['A', 'B'].map((numero) => ({
    ...relacionado(numero),
    totalOriginal: 500,
    receptorNit: '0614',
    ventaTercero: numero === 'A' ? { nit: '0614-010100-101-9', nombre: 'Mandante' } : null,
  }));
  const nota = emitir('06', { documentosRelacionados, items: [unArticulo(), unArticulo()] });
  // toEqual admits no extra keys, so totalOriginal, receptorNit and ventaTercero must have been
  // dropped.
  expect(nota.documentoRelacionado).toEqual([relacionado('A')]);
  expect(nota.ventaTercero).toMatchObject({ nit: '06140101001019', nombre: 'Mandante' });
  expect(nota.cuerpoDocumento.map(({ numeroDocumento }) => numeroDocumento)).toEqual(['A', 'A']);
  // A debit note has this key even when it is null; a credit note must not have it.
  expect(nota.resumen).toHaveProperty('numPagoElectronico', null);
  expect(emitir('05').resumen).not.toHaveProperty('numPagoElectronico');
});

test('a client without an address is told before anything else', () => {
  expect(() => emitir('05', { clientDistritoName: null })).toThrow(
    /^La Nota de Crédito\/Débito no se puede emitir sin la dirección completa del cliente:/,
  );
});
