/*
 * Checks what a list of payments is told as, comparing title, detail and closing words in one
 * array for each row of the table.
 */
import { expect, test } from 'vitest';
import { relatoDelCobro } from './relatoDelCobro';

/**
 * The transaction id defaults to null, so a row names one only where the reference matters.
 */
const pago = (payment_method: string | null, wompi_transaction_id: string | null = null) => ({
  payment_method,
  wompi_transaction_id,
});

test.each([
  ['nothing', [], null],
  ['cash', [pago('01')], ['Cobro confirmado', 'Efectivo', 'cobrada a mano']],
  [
    'a card, with the first reference a person can read',
    [pago(' 02', 'x'.repeat(23)), pago('02', 'a1b2')],
    ['Pago recibido', 'Tarjeta · ref a1b2', 'pagada con tarjeta'],
  ],
  ['credit', [pago('13')], ['Venta a crédito', 'Al crédito', undefined]],
  ['nobody knows how', [pago(null)], ['Cobro registrado', 'Sin especificar', undefined]],
  ['two ways', [pago('01'), pago('02')], ['Pago recibido', 'Pago dividido', 'pago dividido']],
])('a sale paid with %s', (_, pagos, esperado) => {
  const relato = relatoDelCobro(pagos);
  // A null account passes through `&&` as null, which the first row expects.
  expect(relato && [relato.titulo, relato.detalle, relato.como]).toEqual(esperado);
});
