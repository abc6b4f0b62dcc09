import { afterAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { negocioConectado } from '@/emission/pruebas/negocioConectado';
import { armarDiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { type Cierre, cajonDelDia, cuadreDelCierre } from '@/lib/caja/cierre';
import { efectivoEsperado } from '@/lib/caja/cuadre';
import { diaSiguiente, diaSV } from '@/lib/utils/fechas/diaSV';

const { respaldo, negocio, sql, venta } = await negocioConectado();
const { leerCobroSinComprobante, marcarDevuelto } = await import('./servidor');
const { leerDiaDeCaja } = await import('@/lib/api/leerDiaDeCaja');
const { createAndSubmitInvoice } = await import('@/emission');
afterAll(() => respaldo.cerrar());

const { locationId: location_id, empresa } = negocio;
const poner = async (tabla: string, fila: object) =>
  (await insertar<{ id: string }>(respaldo.base, tabla, { company_id: empresa.id, ...fila })).id;
const enElCajon = async (fecha: string) =>
  efectivoEsperado(cajonDelDia(armarDiaDeCaja(await leerDiaDeCaja(empresa.id, fecha))));

/** A guest paid $10.00 in cash, the account fell to $8.00, and those came in anew. */
test.each([
  ['before anybody counts', null, 0],
  ['before the count, and is noted after it', 8, 0],
  ['after the count', 18, -10],
])('a part that its account fell below goes back %s', async (_, efectivo_contado, luego) => {
  for (const tabla of ['cierres_caja', 'payments', 'dtes']) await sql(`delete from ${tabla}`);
  const table_id = await poner('restaurant_tables', { table_number: `${efectivo_contado}` });
  const dteId = await poner('mesa_cuentas', { table_id, nombre: 'Ana' });
  const pago = { location_id, venta_id: dteId, amount: 10, payment_method: '01' };
  const parte = await poner('payments', pago);
  expect(await createAndSubmitInvoice(venta('01', 8, { dteId }))).toMatchObject({ success: true });
  const fecha = diaSV(Date.now());
  const cierre = { location_id, fecha, venta_gravada: 18, efectivo: 18, efectivo_contado };
  if (efectivo_contado !== null) await poner('cierres_caja', cierre);

  expect(await leerCobroSinComprobante(parte)).toMatchObject({ que: 'devolver' });
  await expect(marcarDevuelto(dteId)).rejects.toThrow('no hay que devolverlo');
  await marcarDevuelto(parte);
  expect([await enElCajon(fecha), await enElCajon(diaSiguiente(fecha))]).toEqual([
    efectivo_contado ?? 8,
    luego,
  ]);
  for (const guardado of await sql<Cierre>('select * from cierres_caja'))
    expect(cuadreDelCierre(guardado).estado).toBe('cuadra');
});
