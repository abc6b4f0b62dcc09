/*
 * Checks that a calculator's figure survives the whole way to the document: result, draft line,
 * request and the totals built from it. Four hundred dispatches and as many stays are run for each
 * of three document types.
 */
import { expect, test } from 'vitest';
import { totalesDe } from '@/emission/builders/totalesDe';
import { gasFromPump } from '@/lib/fiscal/precios/gasFromPump';
import { hotelFromBooking } from '@/lib/fiscal/precios/hotelFromBooking';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { borradorNuevo, conTotal, type NuevoArticulo } from '@/stores/factura/borrador';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { lineaDeCombustible } from './lineaDeCombustible';
import { lineaDeHospedaje } from './lineaDeHospedaje';

const totalDe = (tipo: TipoDte, articulo: NuevoArticulo) => {
  const items = [conTotal({ ...articulo, id: 'uno' }, tipo)];
  return totalesDe(solicitudDelBorrador({ ...borradorNuevo(tipo, 'uno'), items })).total;
};

test.each(['01', '03', '05'] as const)(
  'on a "%s" the document comes to what the calculator said',
  (tipo) => {
    // Mismatches are gathered instead of failing at the first, so a failure lists every input that
    // went wrong.
    const difieren: unknown[] = [];
    for (let i = 1; i <= 400; i += 1) {
      // Runs from 5.04 to 5925.00 dollars, in whole cents; the divisor below keeps the price
      // between 3 and about 4.78 a gallon.
      const dollars = Math.round(i * i * 3.7 + 500) / 100;
      const despacho = gasFromPump({
        dollars,
        gallons: dollars / (3 + (i % 17) / 9),
        fuelType: 'super',
      })!;
      if (totalDe(tipo, lineaDeCombustible(despacho, tipo)) !== dollars) difieren.push(despacho);

      const estancia = hotelFromBooking({
        nights: 1 + (i % 9),
        dailyRate: Math.round(i * 137.3) / 100,
        tipoFactura: tipo,
        roomType: 'Suite',
      });
      if (totalDe(tipo, lineaDeHospedaje(estancia)) !== estancia.totalPagar)
        difieren.push(estancia);
    }
    expect(difieren).toEqual([]);
  },
);
