/*
 * Pins down the amounts that the fuel and lodging calculators derive from a few raw inputs. Tables
 * of cases feed each calculator, and toMatchObject compares just the figures a case lists.
 */
import { expect, test } from 'vitest';
import { gasFromPump } from './gasFromPump';
import { hotelFromBooking } from './hotelFromBooking';

// In the second case the charges are rounded together first: 8.123 × 0.30 gives 2.44. COTRANS is
// what FOVIAL's 1.62 leaves, 0.82, though 8.123 × 0.10 alone would round to 0.81.
test.each([
  [
    { dollars: 20, gallons: 5 },
    {
      priceAll: 4,
      pumpPrice: 3.7,
      basePrecio: 3.2743,
      fovial: 1,
      cotrans: 0.5,
      subtotal: 18.5,
      ventasGravadas: 16.37168,
      iva: 2.13,
      total: 20,
    },
  ],
  [
    { dollars: 35, gallons: 8.123 },
    { fovial: 1.62, cotrans: 0.82, subtotal: 32.56, ventasGravadas: 28.8169, iva: 3.74 },
  ],
])('the pump reads %j', (lectura, cifras) => {
  expect(gasFromPump({ ...lectura, fuelType: 'diesel' })).toMatchObject(cifras);
});

test.each([
  ['swapped', { dollars: 8.123, gallons: 35 }],
  ['swapped, of a cheap fuel', { dollars: 10, gallons: 31 }],
  ['thousands read as decimals', { dollars: 5000, gallons: 1.5 }],
  ['empty', { dollars: Number.NaN, gallons: 5 }],
  ['zero', { dollars: 20, gallons: 0 }],
])('readings that cannot be give no dispatch: %s', (_, lectura) => {
  expect(gasFromPump({ ...lectura, fuelType: 'regular' })).toBeNull();
});

test.each([
  [
    '01',
    2,
    'Habitación Estándar',
    {
      description: 'Alojamiento 🏨 - Habitación Estándar (2 noches)',
      baseImponible: 88.5,
      iva: 11.5,
      contribucionTurismo: 4.43,
      totalPagar: 104.43,
      precioUni: 50,
    },
  ],
  [
    '03',
    2,
    'Suite',
    { baseImponible: 100, iva: 13, contribucionTurismo: 5, totalPagar: 118, precioUni: 56.5 },
  ],
  ['01', 1, 'Suite', { description: 'Alojamiento 🏨 - Suite (1 noche)' }],
] as const)('on a "%s", %d nights at 50.00 in a %s', (tipoFactura, nights, roomType, cifras) => {
  expect(hotelFromBooking({ nights, dailyRate: 50, tipoFactura, roomType })).toMatchObject(cifras);
});
