import { afterAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { negocioConectado } from '@/emission/pruebas/negocioConectado';

const { respaldo, negocio } = await negocioConectado();
const { leerDevueltas, leerSalidas } = await import('./servidor');
afterAll(() => respaldo.cerrar());

test('a phone learns whether the money of its refused sales has another document, or went back', async () => {
  const company_id = negocio.empresa.id;
  const poner = async (tabla: string, fila: object) =>
    (await insertar<{ id: string }>(respaldo.base, tabla, { company_id, ...fila })).id;
  const factura = (status: string) => poner('dtes', { document_type: '01', status, total: 5 });
  const [pasada, devuelta, dejada, nueva] = [
    await factura('rejected'),
    await factura('rejected'),
    await factura('rejected'),
    await factura('accepted'),
  ];
  const pago = { amount: 5, payment_method: '01' };
  await poner('payments', { ...pago, id: pasada, dte_id: nueva });
  await poner('payments', { ...pago, venta_id: devuelta, devuelto_en: new Date().toISOString() });
  await poner('payments', { ...pago, id: dejada, dte_id: dejada });
  const ventas = [pasada, devuelta, dejada];
  expect(await leerSalidas(company_id, ventas)).toMatchObject([
    { ventaId: pasada, lista: { dteId: nueva } },
  ]);
  expect(await leerDevueltas(company_id, ventas)).toEqual([devuelta]);
});
