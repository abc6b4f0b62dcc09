import { expect, test, vi } from 'vitest';
import { totalesDe } from '@/emission/builders/totalesDe';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { ticketNuevo } from '../puntoDeVenta/ticket/ticket';
import { lineaSuelta } from '../venta/borradorDeLaVenta';
import type { Encargo } from './servidor';

vi.mock('@/lib/fiscal/catalogos/grandesContribuyentes', () => ({
  isGranContribuyente: (nit: string) => nit === 'GRANDE',
}));
const { borradorDelAnticipo } = await import('./borradorDelAnticipo');

const linea = (price: number, tax_type: 'GRAVADO' | 'EXENTO' = 'GRAVADO') =>
  lineaSuelta({ id: tax_type, name: 'Pastel', price, tax_type });
const ana = { nombre: 'Ana Paz', tipo: '13', numero: '01234567-8', correo: null } as const;
const ceiba = { client_name: 'La Ceiba', client_nit: '0614', client_email: 'pagos@ceiba.test' };
const credito = { documento: '03', contribuyente: ceiba } as const;
const grande = { ...credito, contribuyente: { ...ceiba, client_nit: 'GRANDE' } };

const encargoDe = (venta: Encargo['venta'], cambios: Partial<Encargo> = {}): Encargo => ({
  ...{ ventas: ['pedido'], resto: 'pedido', desde: 0, documento: null },
  ...{ total: 6000, documentado: 0, falta: 0, venta, ...cambios },
});

/** What was ordered, what was paid of it, and what the document then says. */
test.each<[string, Partial<Encargo['venta']> | null, number, object]>([
  ['nobody ordered', null, 30, { document_type: '01', client_name: '', total: 30 }],
  [
    'Ana ordered',
    { comprador: ana, correo: 'ana@paz.test' },
    30,
    { client_name: 'Ana Paz', client_dui: ana.numero, client_email: 'ana@paz.test', total: 30 },
  ],
  [
    'a business ordered',
    credito,
    150,
    { document_type: '03', client_name: 'La Ceiba', client_email: 'pagos@ceiba.test', total: 150 },
  ],
  ['a Crédito fiscal can’t come to', credito, 1, { total: 1.01 }],
  ['a large taxpayer withholds 1 % of', grande, 150, { iva_retenido: 1.34, total: 150 }],
  ['is exempt', { lineas: [linea(60, 'EXENTO')] }, 30, { iva: 0, total: 30 }],
  [
    'is exempt by a third',
    { ...credito, lineas: [linea(40), linea(20, 'EXENTO')] },
    30,
    { items: [{ price: 20 }, { price: 10, taxable: false }], iva: 2.3, total: 30 },
  ],
])('the document of a deposit that %s', (_, pedido, amount, dice) => {
  const pago = { id: 'p', amount, payment_method: '02', reference: 'R1', payer_email: null };
  const anticipo = { ventaId: 'pedido', partes: [pago], lugar: 'centro', canal: 'pos' };
  const venta = { ...ticketNuevo(), lineas: [linea(60)], ...pedido };
  const borrador = borradorDelAnticipo(anticipo, pedido ? encargoDe(venta) : undefined);
  expect({ ...borrador, ...totalesDe(solicitudDelBorrador(borrador)) }).toMatchObject({
    ...{ dte_id: 'pedido', location_id: 'centro', cobro_prepaid: true, payment_ids: ['p'] },
    ...{ payment_method: '02', payment_reference: 'R1', ...dice },
  });
});

test('the document of an order’s last part takes its articles out of the stock', () => {
  const venta = {
    ...ticketNuevo(),
    lineas: [{ ...linea(20), id: 'pastel', esSuelto: false, qty: 3 }],
  };
  const pago = { id: 'p', amount: 40, payment_method: '01', reference: null, payer_email: null };
  const { items } = borradorDelAnticipo(
    { ventaId: 'resto', partes: [pago], lugar: null, canal: 'pos' },
    encargoDe(venta, { ventas: ['pedido', 'resto'], resto: 'resto', documentado: 2000 }),
  );
  expect(items).toMatchObject([
    { product_id: 'pastel', quantity: 3, price: 13.33 },
    { description: 'Redondeo', price: 0.01 },
  ]);
});

test('the last part of an order that its articles can’t come to is no document smaller than its money', () => {
  const pago = { id: 'p', amount: 1, payment_method: '01', reference: null, payer_email: null };
  const borrador = borradorDelAnticipo(
    { ventaId: 'resto', partes: [pago], lugar: null, canal: 'pos' },
    encargoDe(
      { ...ticketNuevo(), lineas: [linea(60)], ...credito },
      { ventas: ['pedido', 'resto'], resto: 'resto', documentado: 5900 },
    ),
  );
  expect(totalesDe(solicitudDelBorrador(borrador)).total).toBe(1.01);
});
