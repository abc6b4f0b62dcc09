/*
 * Checks the arithmetic between prices with VAT inside and the amounts a document states. The same
 * lines are totalled as a consumer invoice and as a tax-credit one, and the cents by which the two
 * differ explain which prices count as exact. Catalogue prices and tips are checked on their own.
 */
import { expect, test } from 'vitest';
import { brutosExactosCercanos, explicarPrecio } from './explicarPrecio';
import { precioDeCatalogo } from './precioDeCatalogo';
import { lineaDePropina, propinaEnCentavos, totalNoGravadoDelCuerpo } from './propina';
import { totalComoCCFEnCentavos, totalComoFEEnCentavos } from './totalesDeVenta';

// On a tax credit the net is rounded for each unit before the quantity multiplies it: 100 and 250
// cents become 88 and 221, so 3 × 88 + 2 × 221 = 706. VAT of 92 makes 798, against 800 for the
// consumer.
test.each<[string, [precio: number, cantidad: number][], number[], number[]]>([
  [
    'two lines',
    [
      [1, 3],
      [2.5, 2],
    ],
    [800, 92],
    [706, 92, 798],
  ],
  ['half a unit more', [[2.5, 1.5]], [375, 43], [332, 43, 375]],
  ['a price that is exact', [[1.13, 1]], [113, 13], [100, 13, 113]],
  ['a cent more on a tax credit', [[100, 1]], [10000, 1150], [8850, 1151, 10001]],
  ['nothing', [], [0, 0], [0, 0, 0]],
])('totals in cents: %s', (_, lineas, [total, ivaContenido], [gravado, iva, totalCcf]) => {
  const conPrecio = lineas.map(([precioUnitario, cantidad]) => ({ precioUnitario, cantidad }));
  expect(totalComoFEEnCentavos(conPrecio)).toEqual({ total, ivaContenido });
  expect(totalComoCCFEnCentavos(conPrecio)).toEqual({ gravado, iva, total: totalCcf });
});

test('a price is explained with the exact ones beside it', () => {
  expect(explicarPrecio(1.13)).toMatchObject({
    exacto: true,
    sugerencias: [],
    mensaje:
      'Precio exacto. A consumidor final cobras $1.13 con $0.13 de IVA incluido; a una empresa, $1.00 + $0.13 de IVA = $1.13. El mismo total y el mismo IVA en los dos casos.',
  });
  expect(explicarPrecio(1)).toEqual({
    exacto: false,
    fe: { total: 1, ivaContenido: 0.12 },
    ccf: { neto: 0.88, iva: 0.11, total: 0.99 },
    sugerencias: [0.99, 1.01],
    mensaje:
      'A consumidor final cobras $1.00 exacto. Pero como Crédito Fiscal el IVA se suma aparte y este precio no da redondo: $0.88 + $0.11 = $0.99. Con 13% no existe un precio sin IVA que llegue a $1.00. Si quieres que el total sea el mismo para los dos, usa $0.99 o $1.01.',
  });
  // Zero survives the round trip, so it is exact here, although esBrutoExacto demands a positive
  // amount.
  expect(explicarPrecio(0)).toMatchObject({ exacto: true, fe: { total: 0 } });
});

test('an amount that is not exact has exact ones a cent away', () => {
  expect(brutosExactosCercanos(4)).toEqual({ abajo: 3, arriba: 5 });
  // One cent has nothing below it because the search refuses zero and negative amounts.
  expect(brutosExactosCercanos(1)).toEqual({ abajo: null, arriba: 2 });
});

// The untaxed product keeps 11.30 even on a type that adds VAT, for there is none inside to
// remove.
test('a catalogue price goes without VAT where the document adds it', () => {
  expect(precioDeCatalogo('01', 11.3)).toBe(11.3);
  expect(precioDeCatalogo('03', 11.3)).toBe(11.3);
  expect(precioDeCatalogo('05', 11.3)).toBe(10);
  expect(precioDeCatalogo('05', 11.3, false)).toBe(11.3);
  expect(precioDeCatalogo('11', 11.3)).toBe(10);
  expect(precioDeCatalogo('14', 11.3)).toBe(11.3);
});

test('a tip is a line outside of every tax', () => {
  const linea = lineaDePropina(3, 149.6, '01');
  expect(linea).toMatchObject({ numItem: 3, noGravado: 1.5, ivaItem: 0, ventaGravada: 0 });
  // Key order matters here, so ivaItem must stay last.
  expect(Object.keys(linea!).at(-1)).toBe('ivaItem');
  expect(lineaDePropina(3, 150, '03')).not.toHaveProperty('ivaItem');
  for (const nada of [0, -5, Number.NaN, null]) expect(lineaDePropina(1, nada, '01')).toBeNull();
  // Amounts held as text are added as numbers, and a line without one counts as 0.
  expect(totalNoGravadoDelCuerpo([{ noGravado: 1.5 }, { noGravado: '0.25' }, {}])).toBe(1.75);
  expect(totalNoGravadoDelCuerpo(null)).toBe(0);
  expect(propinaEnCentavos(1005, 15)).toBe(151);
});
