/*
 * Pins the order of the checks on a liquidation: each row spoils a valid form, and the title shows
 * which check answered first.
 */
import { expect, test } from 'vitest';
import { faltaEnLaLiquidacion, type LiquidacionEscrita } from './faltaEnLaLiquidacion';

/**
 * Figures of 1,000.00 in operations with a commission of 50, so they agree with each other.
 */
const ESCRITA: LiquidacionEscrita = {
  fechaInicio: '2026-01-01',
  fechaFin: '2026-01-31',
  nombEntrega: 'Ana Cruz',
  docuEntrega: '01234567-8',
  descripSinPercepcion: '',
  valorOperaciones: 1000,
  montoSinPercepcion: 0,
  subTotal: 1000,
  iva: 115.04,
  montoSujetoPercepcion: 884.96,
  ivaPercibido: 17.7,
  liquidoApagar: 925.8,
};

// Several rows break more than one rule on purpose: with subTotal 0 and liquidoApagar -1, the
// subtotal has to win.
test.each<[string | undefined, Partial<LiquidacionEscrita>]>([
  [undefined, {}],
  ['Campos incompletos', { fechaFin: '' }],
  ['Campos incompletos', { nombEntrega: '  ' }],
  ['Campos incompletos', { docuEntrega: '--' }],
  ['Revisa el período', { fechaFin: '2025-12-31' }],
  ['Revisa los montos', { subTotal: 0, iva: 0, liquidoApagar: -1 }],
  ['Monto demasiado bajo', { ivaPercibido: 0, liquidoApagar: -1 }],
  ['Líquido a pagar inválido', { liquidoApagar: -3.47, montoSinPercepcion: 5 }],
  ['Falta descripción', { montoSinPercepcion: 5, descripSinPercepcion: ' ' }],
])('the first thing amiss is told: %s', (titulo, cambios) => {
  expect(faltaEnLaLiquidacion({ ...ESCRITA, ...cambios })?.titulo).toBe(titulo);
});
