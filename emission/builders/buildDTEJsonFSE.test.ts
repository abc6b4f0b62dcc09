/*
 * Checks document 14, a purchase from a person outside the VAT register: its sums, the identity
 * written for the seller and the order of its refusals. `armar` builds from a sample request with
 * changes. The sums are compared with the lines as well as with fixed figures, so a rounding
 * difference between the two would show.
 */
import { expect, test } from 'vitest';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { buildDTEJsonFSE } from './buildDTEJsonFSE';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';

const armar = (cambios: Partial<DTERequest> = {}, empresa = unaEmpresa()) =>
  construir(buildDTEJsonFSE, unaSolicitud('14', cambios), empresa);

test.each<[string, Partial<DTERequest>, object]>([
  ['goods', { rentaRate: 0.2 }, { subTotal: 100, reteRenta: 0, totalPagar: 100 }],
  [
    'a service pays ten percent of income tax',
    { enableRetencionRenta: true, rentaRate: 0 },
    {
      reteRenta: 10,
      totalPagar: 90,
      totalLetras: 'NOVENTA DÓLARES CON 00/100 USD',
      pagos: [{ codigo: '01', montoPago: 90, referencia: null, plazo: null, periodo: null }],
    },
  ],
  ['or another rate', { enableRetencionRenta: true, rentaRate: 0.05 }, { totalPagar: 95 }],
  [
    'a discount',
    { items: [unArticulo({ quantity: 3, unitPrice: 10, discount: 10 })] },
    { totalCompra: 27, descu: 0, totalDescu: 3, subTotal: 27, totalPagar: 27 },
  ],
  [
    'a price with thousandths counts as its line shows it',
    { items: [unArticulo({ quantity: 1000, unitPrice: 0.125 })] },
    { totalCompra: 130, subTotal: 130 },
  ],
  [
    'cents of many lines',
    { items: Array(3).fill(unArticulo({ quantity: 0.5, unitPrice: 0.33, discount: 50 })) },
    { totalCompra: 0.27, totalDescu: 0.24, subTotal: 0.27 },
  ],
])('%s', (_, cambios, esperado) => {
  // Two units at 50 make the base of 100, unless a case brings its own items.
  const documento = armar({ items: [unArticulo({ quantity: 2, unitPrice: 50 })], ...cambios });
  esperarAceptado(documento);
  expect(documento.resumen).toMatchObject(esperado);
  const lineas = documento.cuerpoDocumento;
  expect(lineas.reduce((suma, { compra }) => suma + compra, 0)).toBeCloseTo(
    documento.resumen.subTotal,
    6,
  );
  // The withholding switch also decides whether the lines are goods or services.
  expect(lineas[0]?.tipoItem).toBe(cambios.enableRetencionRenta ? 2 : 1);
});

// Nine digits make a DUI in whichever field they were typed, and they win over a 14-digit NIT
// beside them. The passport also has nine characters once cleaned, but its declared type keeps it
// from being taken for a DUI.
test.each<[string, string | null, string | null, string | null, string]>([
  ['a DUI with its hyphen', '13', '01234567-8', null, '13 012345678'],
  ['a DUI typed as NIT', '36', null, '01234567-8', '13 012345678'],
  ['a DUI beside an old NIT', '36', '012345678', '0614-280390-112-1', '13 012345678'],
  ['neither length', null, null, '061428039-0', '36 0614280390'],
  ['a passport as long as a DUI', '03', null, 'A 12345678', '03 A12345678'],
])('the seller shows %s', (_, clientTipoDocumento, clientDui, clientNit, esperado) => {
  const { receptor } = armar({ clientTipoDocumento, clientDui, clientNit });
  expect(`${receptor.tipoDocumento} ${receptor.numDocumento}`).toBe(esperado);
});

test('what stops it, in this order', () => {
  // This request has two faults and the company a third. Mending them one at a time shows which is
  // reported first: the business address, the old NIT, then the seller's address.
  const soloNit = { clientDui: null, clientNit: '0614-280390-112-1', clientDistritoName: null };
  expect(() => armar(soloNit, unaEmpresa({ distrito_code: null, distrito_name: null }))).toThrow(
    'sin la dirección completa del negocio',
  );
  expect(() => armar(soloNit)).toThrow('ya no acepta el NIT de 14 dígitos de personas naturales');
  expect(() => armar({ clientDistritoName: null })).toThrow(
    /^La Factura de Sujeto Excluido no se puede emitir sin la dirección completa del sujeto excluido:/,
  );
  // Without a DUI the builder still returns a document, and the gate refuses it.
  expect(() => compuertaDeEsquema('14', armar({ clientDui: null }))).toThrow(
    '#/receptor/numDocumento',
  );
});
