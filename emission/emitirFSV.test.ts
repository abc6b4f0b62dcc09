import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { lineaQueSeCorta, negocioConectado } from './pruebas/negocioConectado';

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let emitirFSV: typeof import('./emitirFSV').emitirFSV;
const linea = lineaQueSeCorta();

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  mundo = await negocioConectado();
  ({ emitirFSV } = await import('./emitirFSV'));
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(async () => {
  linea.reparar();
  await mundo.sql('delete from payments');
  await mundo.sql('delete from fsv_documentos');
  await mundo.sql('delete from correlative_authorizations');
});

const rango = (cambios = {}) =>
  insertar(mundo.respaldo.base, 'correlative_authorizations', {
    company_id: mundo.negocio.empresa.id,
    tipo_documento: '02',
    rango_desde: 7,
    rango_hasta: 8,
    siguiente: 7,
    ...cambios,
  });

const HOY = diaSV(Date.now());

const vender = (solicitud: string = crypto.randomUUID()) =>
  emitirFSV({
    companyId: mundo.negocio.empresa.id,
    total: 11.3,
    metodoPago: '01',
    // Ten at night in El Salvador.
    fecha: new Date(`${HOY}T22:00:00-06:00`),
    solicitud,
  });

test('a sale whose answer was lost gets its own number on the next try', async () => {
  await rango();
  const solicitud = crypto.randomUUID();
  linea.cortar(/emitir_fsv/, 'despues', 1);
  await expect(vender(solicitud)).rejects.toMatchObject({
    name: 'ErrorFSV',
    codigo: 'sin_respuesta',
  });
  expect(await vender(solicitud)).toMatchObject({
    correlativo: 7,
    restantes: 1,
    fechaSv: HOY,
    total: 11.3,
    documento: { emisor: { nit: mundo.negocio.empresa.nit }, totales: { gravada: 10, iva: 1.3 } },
  });
  expect(await vender()).toMatchObject({ correlativo: 8, restantes: 0 });
  expect(await mundo.sql('select correlativo, amount from payments order by 1')).toEqual([
    { correlativo: 7, amount: 11.3 },
    { correlativo: 8, amount: 11.3 },
  ]);
});

test.each([
  ['sin_rango_autorizado', null],
  ['rango_agotado', { siguiente: 9 }],
  ['rango_vencido', { vigencia_hasta: '2020-01-01' }],
])('no number, and why: %s', async (codigo, cambios) => {
  if (cambios) await rango(cambios);
  await expect(vender()).rejects.toMatchObject({ codigo });
});

test('a business that is being deleted reads why, and nothing of its range', async () => {
  await rango();
  await mundo.sql(`insert into privado.eliminaciones (user_id, se_borra_el)
    select owner_id, now() + interval '1 day' from companies`);
  await expect(vender()).rejects.toMatchObject({
    detalle: expect.stringMatching(/^Este negocio está por eliminarse/),
  });
  await mundo.sql('delete from privado.eliminaciones');
});

test('without the data of the business no number is taken', async () => {
  await rango();
  linea.cortar(/companies/);
  await expect(vender()).rejects.toMatchObject({ codigo: 'empresa_no_encontrada' });
  linea.reparar();
  expect(await vender()).toMatchObject({ correlativo: 7 });
});
