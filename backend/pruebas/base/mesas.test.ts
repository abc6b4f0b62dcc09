import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Persona } from '@/backend/server/base';
import { type DosNegocios, dosNegocios } from '../dosNegocios';

let n: DosNegocios;
beforeAll(async () => {
  n = await dosNegocios();
});
afterAll(() => n.base.cerrar());

test('a table is not released as paid over a dish that the sealed document left out', async () => {
  const en = async (tabla: string, fila: object) =>
    (await insertar<{ id: string }>(n.base, tabla, { company_id: n.empresa, ...fila })).id;
  const table_id = await en('restaurant_tables', { table_number: '1' });
  const id = await en('mesa_cuentas', { table_id, nombre: 'Ana' });
  const plato = { descripcion: 'Cerveza', precio_unitario_centavos: 225 };
  await en('mesa_lineas', { table_id, cuenta_id: id, cantidad: 3, ...plato });
  const solicitud = { items: [{ description: 'Cerveza', quantity: 2, unitPrice: 2.25 }] };
  await en('dtes', { id, document_type: '01', solicitud });
  const pagar = () => n.base.consulta('update mesa_cuentas set dte_id = id where id = $1', [id]);
  await expect(pagar()).rejects.toThrow('El documento de «Ana» todavía no sale.');
  await n.base.consulta(`update dtes set status = 'accepted' where id = $1`, [id]);
  // Of the third one, which was paid before Ana's account fell to two.
  const pago = await en('payments', { venta_id: id, amount: 6.75, payment_method: '01' });
  await pagar();
  const [deMas] = await n.base.como(n.empleado, (tx) =>
    tx.consulta('select pagos_por_devolver($1) as pagos', [n.empresa]),
  );
  expect(deMas).toEqual({ pagos: [expect.objectContaining({ id: pago, amount: 6.75 })] });

  const [respuesta] = await n.base.como(n.empleado, (tx) =>
    tx.consulta(
      `select liberar_mesa($1, array(select id from mesa_cuentas where table_id = $1)) ->> 'error' as error`,
      [table_id],
    ),
  );
  expect(respuesta).toEqual({ error: expect.stringMatching(/^Una cuenta se queda sin documento/) });
  expect(
    await n.base.consulta(
      `select nombre, centavos from mesa_lineas l join mesa_cuentas c on c.id = l.cuenta_id
        where l.table_id = $1 order by centavos`,
      [table_id],
    ),
  ).toEqual([
    { nombre: 'Ana (resto)', centavos: 225 },
    { nombre: 'Ana', centavos: 450 },
  ]);
});

test('an account at one register waits for it: the others are told whose it is, and may go on', async () => {
  const en = async (tabla: string, fila: object) =>
    (await insertar<{ id: string }>(n.base, tabla, { company_id: n.empresa, ...fila })).id;
  const table_id = await en('restaurant_tables', { table_number: '2' });
  const cuenta = await en('mesa_cuentas', { table_id, nombre: 'Mamá' });
  const plato = { descripcion: 'Cerveza', precio_unitario_centavos: 225 };
  const linea = await en('mesa_lineas', { table_id, cuenta_id: cuenta, ...plato });
  await n.base.consulta(`update company_users set full_name = 'Luis Rivas' where user_id = $1`, [
    n.id(n.empleado),
  ]);
  const llevar = 'select llevar_cuenta_a_caja($1)';
  const liberar = `select liberar_mesa('${table_id}', array[$1::uuid], 'se_fue_sin_pagar') as r`;
  const como = (quien: Persona, sql: string, id = cuenta) =>
    n.base.como(quien, (tx) => tx.consulta<{ r: object }>(sql, [id]));

  await como(n.empleado, llevar);
  const SUYA = '«Mamá» está en la caja de Luis';
  for (const [sql, id] of [
    [llevar, cuenta],
    ['update mesa_lineas set cantidad = 2 where id = $1', linea],
    ['update mesa_cuentas set propina_centavos = 50 where id = $1', cuenta],
  ] as const) {
    await expect(como(n.supervisora, sql, id)).rejects.toThrow(SUYA);
    await como(n.empleado, sql, id);
  }
  expect((await como(n.supervisora, liberar))[0]?.r).toEqual({
    ok: false,
    error: SUYA,
    en_caja: cuenta,
  });
  await expect(como(n.vecino, 'select soltar_cuenta_de_mesa($1, true)')).rejects.toThrow();
  // Leaving one's own register takes no mark off that is another's.
  await como(n.supervisora, 'select soltar_cuenta_de_mesa($1)');
  await expect(como(n.supervisora, llevar)).rejects.toThrow(SUYA);
  await como(n.supervisora, 'select soltar_cuenta_de_mesa($1, true)');
  expect((await como(n.supervisora, liberar))[0]?.r).toMatchObject({ ok: true });

  // Luis was still charging it, and his document went out.
  await en('dtes', { id: cuenta, document_type: '01', status: 'accepted' });
  await n.base.consulta('update mesa_cuentas set dte_id = id where id = $1', [cuenta]);
  expect(
    await n.base.consulta('select motivo_cierre, en_caja_por from mesa_cuentas where id = $1', [
      cuenta,
    ]),
  ).toEqual([{ motivo_cierre: 'todas_pagaron', en_caja_por: null }]);
});
