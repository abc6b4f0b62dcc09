/*
 * Checks the wording of whole dollars and the two-digit cents that follow.
 */
import { expect, test } from 'vitest';
import { numeroALetras } from './numeroALetras';

// A remainder of one shortens to UN after hundreds but stays UNO after tens, as 101 and 21 show.
// Rounding comes before the split into dollars and cents, or the last row would say nineteen.
test.each([
  [0.5, 'CERO DÓLARES CON 50'],
  [1, 'UN DÓLAR CON 00'],
  [5.05, 'CINCO DÓLARES CON 05'],
  [16, 'DIECISEIS DÓLARES CON 00'],
  [20, 'VEINTE DÓLARES CON 00'],
  [21.1, 'VEINTE Y UNO DÓLARES CON 10'],
  [100, 'CIEN DÓLARES CON 00'],
  [101.5, 'CIENTO UN DÓLARES CON 50'],
  [110, 'CIENTO DIEZ DÓLARES CON 00'],
  [200, 'DOSCIENTOS DÓLARES CON 00'],
  [521, 'QUINIENTOS VEINTE Y UNO DÓLARES CON 00'],
  [999.99, 'NOVECIENTOS NOVENTA Y NUEVE DÓLARES CON 99'],
  [1234.56, '1,234 DÓLARES CON 56'],
  [1234567, '1,234,567 DÓLARES CON 00'],
  // A sum that binary fractions left a hair under the next cent.
  [19.999999999, 'VEINTE DÓLARES CON 00'],
])('%d in words', (monto, esperado) => {
  expect(numeroALetras(monto)).toBe(`${esperado}/100 USD`);
});
