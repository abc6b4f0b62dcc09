/*
 * Lays out the café's tables, opens two tabs on table 2 with their dishes, and books table 5 for
 * this evening. The inserts pass through `en`, which adds the company and a rising creation time.
 * Tables come before the tabs, and tabs before the lines, since each refers to the earlier ids.
 */
import type { Consultable } from '@/backend/server/base';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { insertar } from './crear';
import { DEMO } from './ids';

/** Number, seats and place on the plan. */
const MESAS: [string, number, number, number][] = [
  ['1', 2, 22, 22],
  ['2', 4, 132, 22],
  ['3', 4, 242, 22],
  ['4', 6, 22, 132],
  ['5', 8, 132, 132],
  ['Terraza', 4, 242, 132],
];

/**
 * Fixed ids let PLATOS name the tabs before they are inserted. A dish carries either one cuenta_id
 * or, when shared, both ids as a Postgres array literal.
 */
const MAMA = DEMO.cuentaDeMesa(1);
const TIA = DEMO.cuentaDeMesa(2);

/** Product, quantity and who pays. */
const PLATOS: [number, number, Record<string, unknown>][] = [
  [9, 2, { cuenta_id: MAMA }],
  [7, 2, { cuenta_id: MAMA }],
  [10, 1, { cuenta_id: TIA }],
  [6, 1, { compartida_con: `{${MAMA},${TIA}}` }],
];

/** The bakery's café: six tables, one of them served, another booked for tonight. */
export async function sembrarMesas(tx: Consultable) {
  const company_id = DEMO.panaderia;
  // Rows are listed by age, and those of one transaction would all be equally old.
  let instante = Date.now() - 60_000;
  // Each call moves the clock one millisecond, starting a minute back so that no row is dated in
  // the future.
  const en = (tabla: string, fila: Record<string, unknown>) =>
    insertar(tx, `public.${tabla}`, { company_id, created_at: new Date(++instante), ...fila });

  for (const [i, [table_number, capacity, position_x, position_y]] of MESAS.entries()) {
    // Tables of 6 and 8 seats are round, those of 2 and 4 square.
    const shape = capacity >= 6 ? 'round' : 'square';
    const mesa = { table_number, capacity, shape, position_x, position_y };
    await en('restaurant_tables', { id: DEMO.mesa(i + 1), ...mesa });
  }
  const table_id = DEMO.mesa(2);
  await en('mesa_cuentas', { id: MAMA, table_id, nombre: 'Mamá', personas: 2 });
  await en('mesa_cuentas', { id: TIA, table_id, nombre: 'Tía' });
  for (const [numero, cantidad, pagan] of PLATOS) {
    // Name and price are copied from the catalogue into the line, the price in whole cents: 1.25
    // becomes 125.
    const [producto] = await tx.consulta(
      `select id as product_id, name as descripcion, round(price * 100)::int as precio_unitario_centavos
         from public.products where id = $1`,
      [DEMO.producto(numero)],
    );
    await en('mesa_lineas', { table_id, cantidad, pedida_por: DEMO.caja, ...producto, ...pagan });
  }
  // The party of 7 fits the 8 seats of table 5.
  await en('bookings', {
    table_id: DEMO.mesa(5),
    client_name: 'Familia Rivas',
    party_size: 7,
    booking_date: diaSV(Date.now()),
    start_time: '19:00',
    end_time: '20:30',
  });
}
