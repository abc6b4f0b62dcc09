import { expect, test } from 'vitest';
import { totalesDe } from '@/emission/builders/totalesDe';
import { type Borrador, borradorNuevo, conTotal } from '@/stores/factura/borrador';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { loQueFalta } from './loQueFalta';

test.each<[number, Partial<Borrador>, string[]]>([
  [199.99, {}, []],
  [
    250,
    {},
    [
      'Agrega el nombre del cliente.',
      'Ingresa un DUI o NIT válido del cliente para ventas de $200 o más.',
    ],
  ],
])('a Factura of %d with %j lacks %j', (price, cambios, mensajes) => {
  const items = [conTotal({ id: 'uno', description: 'Banquete', quantity: 1, price }, '01')];
  const borrador = { ...borradorNuevo('01', 'uno'), ...cambios, items };
  const completo = { ...borrador, ...totalesDe(solicitudDelBorrador(borrador)) };
  expect(loQueFalta(completo).map(({ message }) => message)).toEqual(mensajes);
});
