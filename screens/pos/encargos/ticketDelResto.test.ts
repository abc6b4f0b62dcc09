import { expect, test } from 'vitest';
import { azar } from '@/emission/builders/pruebas/alAzar';
import { cuentasDelTicket } from '../puntoDeVenta/ticket/cuentasDelTicket';
import { ticketNuevo } from '../puntoDeVenta/ticket/ticket';
import { type Linea, lineaSuelta } from '../venta/borradorDeLaVenta';
import { ticketDelResto } from './ticketDelResto';

const articulo = (qty: number, price: number, cambios: Partial<Linea> = {}): Linea => ({
  ...lineaSuelta({ id: `pan de ${price}`, name: 'Pan', price, qty }),
  esSuelto: false,
  ...cambios,
});
const suma = (venta: Parameters<typeof cuentasDelTicket>[0]) => cuentasDelTicket(venta, '01').total;

function resto(documento: '01' | '03', lineas: Linea[], documentado: number) {
  const venta = { ...ticketNuevo(documento), lineas };
  const total = suma(venta);
  const pedido = { ventas: [], resto: 'resto', desde: 0, documento: null, falta: 0 };
  const ticket = ticketDelResto({ ...pedido, total, documentado, venta });
  return { ticket, falta: total - documentado - suma(ticket) };
}

const EXENTO = { tax_type: 'EXENTO' } as const;
test.each<[string, Linea[], number, [number, number, string | null][]]>([
  ['one cake', [articulo(1, 60)], 3000, [[1, 30, 'GRAVADO']]],
  [
    'pieces that leave cents over',
    [articulo(24, 1.75)],
    1000,
    [
      [24, 1.33, 'GRAVADO'],
      [1, 0.08, 'GRAVADO'],
    ],
  ],
  [
    'an exempt order',
    [articulo(3, 10, EXENTO)],
    1000,
    [
      [3, 6.66, 'EXENTO'],
      [1, 0.02, 'EXENTO'],
    ],
  ],
  [
    'a discount, beside something exempt',
    [articulo(1, 40, { discount_active: true, discount_percent: 25 }), articulo(1, 10.01, EXENTO)],
    2000,
    [
      [1, 15.01, 'GRAVADO'],
      [1, 5, 'EXENTO'],
    ],
  ],
])('what is left of %s', (_, lineas, documentado, esperadas) => {
  const { ticket, falta } = resto('01', lineas, documentado);
  expect(ticket.lineas.map(({ qty, price, tax_type }) => [qty, price, tax_type])).toEqual(
    esperadas,
  );
  expect(falta).toBe(0);
});

test('an order whose deposit’s invoice was voided is charged whole, and says so', () => {
  const { ticket } = resto('01', [articulo(4, 22)], 0);
  expect(ticket.lineas).toMatchObject([{ name: 'Pan', qty: 4, price: 22 }]);
});

test.each(['01', '03'] as const)(
  'a document "%s" comes to what is left of any order, with all its pieces',
  (tipo) => {
    const n = azar(54);
    for (let vez = 0; vez < 100; vez += 1) {
      const lineas = Array.from({ length: 1 + n(4) }, (_, i) =>
        articulo(1 + n(60), (1 + n(n(2) ? 300 : 20_000)) / 100, {
          id: `${i}`,
          ...(!n(3) && EXENTO),
        }),
      );
      const { ticket, falta } = resto(
        tipo,
        lineas,
        1 + n(suma({ ...ticketNuevo(tipo), lineas }) - 1),
      );
      // A Crédito fiscal can't come to every amount.
      expect(falta === 0 || (tipo === '03' && falta === 1), JSON.stringify(lineas)).toBe(true);
      expect(
        ticket.lineas.flatMap(({ producto, qty }) => (producto ? [[producto, qty]] : [])),
      ).toEqual(lineas.map(({ id, qty }) => [id, qty]));
    }
  },
);
