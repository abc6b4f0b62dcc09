import { afterAll, afterEach, expect, test, vi } from 'vitest';
import {
  conWompi,
  pagarCobro,
  pasarSinTelefono,
  pedirCobro,
  unaVenta,
} from '@/backend/pruebas/cobrosDePrueba';
import { pararElReloj } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { lineaQueSeCorta, negocioConectado } from '@/emission/pruebas/negocioConectado';
import type { CobroCreado } from '@/lib/cobros/pedidoDeCobro';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';

pararElReloj();
const { respaldo, negocio, sql } = await negocioConectado();
await conWompi(respaldo, negocio.empresa.id);
const { iniciarCobro } = await import('./iniciarCobro');
const turnos = await import('@/emission/turnoDelCobro');
const { emitirFSV } = await import('@/emission/emitirFSV');
const { emitir } = await import('@/emission/createAndSubmitInvoice');
const linea = lineaQueSeCorta();
afterEach(linea.reparar);
afterAll(() => respaldo.cerrar());

function pedir(amount: number, dteId?: string) {
  let alCrear = (_: CobroCreado) => {};
  const creado = new Promise<CobroCreado>((resolver) => {
    alCrear = resolver;
  });
  const solicitud = unaVenta(amount, dteId ? { dteId } : {});
  const pedido = { company_id: negocio.empresa.id, amount, descripcion: 'Venta', solicitud };
  const mando = iniciarCobro({ ...pedido, mode: 'cobro_only', rail: 'enlace' }, 'pi-', alCrear);
  return { mando, dteId: solicitud.dteId, id: creado.then(({ intentId }) => intentId) };
}

test('a charge counts as left for later only when the backend holds it so', async () => {
  const { mando, id } = pedir(5);
  await id;
  linea.cortar(/PATCH .*payment_intents/, 'antes', 1);
  expect(await mando.dejarPorCobrar()).toBe(false);
  linea.cortar(/PATCH .*payment_intents/, 'despues', 1);
  expect(await mando.dejarPorCobrar()).toBe(true);
  expect(await mando.fin).toEqual({ clase: 'porCobrar' });
});

test.each(['cancelar', 'dejarPorCobrar'] as const)(
  'money that came first wins over %s',
  async (que) => {
    const { mando, id } = pedir(5);
    await id;
    // Unheard: a change that the channel does not carry.
    await respaldo.base.transaccion(async (tx) => {
      await tx.consulta('set local session_replication_role = replica');
      await tx.consulta(
        `update payment_intents set status = 'paid', atendido_en = now() where id = $1`,
        [await id],
      );
    });
    expect(await mando[que]()).toBe(true);
    expect(await mando.fin).toMatchObject({ clase: 'pagado', cobro: { id: await id } });
  },
);

test('a cancelled charge that is paid late pays the same sale, but not a changed one', async () => {
  const primero = pedir(5);
  const id = await primero.id;
  await primero.mando.cancelar();
  await pagarCobro(respaldo, id);
  expect(await primero.mando.fin).toEqual({ clase: 'cancelado' });
  expect(await pedir(5, primero.dteId).mando.fin).toMatchObject({ clase: 'pagado', cobro: { id } });
  expect(await pedir(7, primero.dteId).mando.fin).toMatchObject({
    clase: 'fallo',
    error: expect.stringContaining('por $5.00, sí se pagó'),
  });
});

test('a simplified sale whose given-up charge was paid gets no second receipt for cash', async () => {
  const companyId = negocio.empresa.id;
  const rango = { tipo_documento: '02', rango_desde: 1, rango_hasta: 1, siguiente: 1 };
  await insertar(respaldo.base, 'correlative_authorizations', { company_id: companyId, ...rango });
  const venta = unaVenta(5);
  const { intentId } = await pedirCobro(negocio.duena.cliente, companyId, venta, {
    mode: undefined,
  });
  await pagarCobro(respaldo, intentId);
  await expect(
    emitirFSV({ companyId, total: 5, metodoPago: '01', solicitud: venta.dteId!, canal: 'pos' }),
  ).rejects.toMatchObject({ codigo: 'ya_pagada' });
  expect(
    await sql('select correlativo from fsv_documentos where company_id = $1', companyId),
  ).toEqual([{ correlativo: 1 }]);
});

test('a terminal payment does not pass for the gateway’s that has the sale’s document', async () => {
  const { id, dteId } = pedir(5);
  await pagarCobro(respaldo, await id);
  await pasarSinTelefono(respaldo);
  const { solicitud } = await vi.waitUntil(
    async () =>
      (await sql(`select solicitud from dtes where id = $1 and status = 'accepted'`, dteId))[0],
    { timeout: 20_000 },
  );
  const pagada = { ...(solicitud as DTERequest), certificateId: negocio.certificateId };
  expect(await emitir(dteId!, pagada)).toMatchObject({ success: true });
  for (const pagos of [[], [crypto.randomUUID()]])
    expect(await emitir(dteId!, { ...pagada, cierre: { cobrada: false, pagos } })).toMatchObject({
      success: false,
      error: expect.stringContaining('con otro pago'),
    });
});

test('one claimant gets the turn; whoever cannot tell waits for the document of another', async () => {
  const { mando, id: creado } = pedir(5);
  const id = await creado;
  await pagarCobro(respaldo, id);
  await mando.fin;
  linea.cortar(/reclamar_emision_del_cobro/, 'antes', 1);
  expect(await turnos.reclamarEmisionDelCobro(id)).toBe('de_otro');
  expect(await turnos.reclamarEmisionDelCobro(id)).toBe('mio');
  expect(await turnos.reclamarEmisionDelCobro(id)).toBe('de_otro');
  expect(await turnos.esperarDocumentoDelCobro(id, { intentos: 2, cadaMs: 1 })).toBeNull();

  await turnos.soltarEmisionDelCobro(id);
  await fetch(`${respaldo.url}/functions/v1/emitir-cobros`, {
    method: 'POST',
    headers: { authorization: `Bearer ${respaldo.ajustes.claveDeServicio}` },
  });
  const [cobro] = await sql('select dte_id from payment_intents where id = $1', id);
  expect(await turnos.esperarDocumentoDelCobro(id)).toMatchObject({
    dteId: cobro!.dte_id,
    sellada: true,
  });
});

test.each([
  [null, { code: 'PGRST202' }, 'sin_turno'],
  [null, { message: 'FUNCTION public.reclamar(uuid) does not exist' }, 'sin_turno'],
  [null, { code: '42501', message: 'No tienes acceso' }, 'de_otro'],
  [{ reclamado: 'true' }, null, 'de_otro'],
])('the reply %o with the error %o is the turn %s', (data, error, turno) => {
  expect(turnos.turnoSegunRespuesta(data, error)).toBe(turno);
});
