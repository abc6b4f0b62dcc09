/*
 * Checks totalesDe against the documents themselves: for each code in CODIGOS_DTE it builds 150
 * requests, has buildDteJsonForType make the JSON, and compares the amounts read back from it. Two
 * further tests pin a product tax that fails and the rounding of a Crédito fiscal.
 */
import { expect, test } from 'vitest';
import { CODIGOS_DTE, tiposDte } from '@/lib/fiscal/tiposDte';
import { buildDteJsonForType } from './buildDteJsonForType';
import { azar, solicitudAlAzar, unDespacho } from './pruebas/alAzar';
import { AHORA, unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';
import { totalesDe } from './totalesDe';

test.each(CODIGOS_DTE)('a "%s" comes to what its document will say', async (tipo) => {
  const n = azar(2026);
  for (let vez = 0; vez < 150; vez += 1) {
    const solicitud = solicitudAlAzar(tipo, n);
    const documento = await buildDteJsonForType(tipo, solicitud, unaEmpresa(), '', '', AHORA);
    const { subtotal, iva, total } = tiposDte[tipo].montos(documento);
    const totales = totalesDe(solicitud);
    expect(totales).toMatchObject({ subtotal, total });
    // A retention's row repeats what was withheld where others have their VAT.
    expect(tipo === '07' ? totales.iva_retenido : totales.iva).toBe(iva);
  }
});

test('a tax that cannot be computed stops the document and not the sums', () => {
  const items = [unArticulo({ unitPrice: 10, tributos_especificos: [{ codigo: 'ZZ' }] })];
  // The 10 survives because the sums are taken again without the tax, which then counts as zero.
  expect(totalesDe(unaSolicitud('01', { items }))).toMatchObject({ total: 10, tributos_total: 0 });
});

test('a Crédito fiscal takes its VAT once, on the sum; a dispatch by itself comes to what was paid', () => {
  // Six lines of 3.50 net make 21.00, and 13% of that is 2.73. Taken line by line, 0.455 would
  // round to 0.46 and give 2.76.
  const items = Array(6).fill(unArticulo({ unitPrice: 3.95 }));
  expect(totalesDe(unaSolicitud('03', { items }))).toMatchObject({ subtotal: 21, iva: 2.73 });
  const n = azar(4);
  for (let vez = 0; vez < 3000; vez += 1) {
    const pagado = (2000 + n(3000)) / 100;
    const despacho = unDespacho(pagado, (6000 + n(4000)) / 1000);
    expect(totalesDe(unaSolicitud('03', { items: [despacho] })).total).toBe(pagado);
  }
});
