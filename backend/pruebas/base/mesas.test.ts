import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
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
  await en('dtes', { id, document_type: '01', status: 'accepted', solicitud });
  await n.base.consulta('update mesa_cuentas set dte_id = id where id = $1', [id]);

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
