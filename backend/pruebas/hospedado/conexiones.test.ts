import { afterAll, beforeAll, expect, test } from 'vitest';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import type { Consultable } from '@/backend/server/base';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';

// What one connection can never show.

const PNG_DE_UN_PUNTO =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
});
afterAll(() => respaldo.cerrar());

/** Who waits for a row that another transaction keeps. */
async function esperan(tx: Consultable) {
  await tx.consulta('select pg_stat_clear_snapshot()');
  return tx.consulta(
    `select from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'`,
  );
}

test('baskets with the same goods, all at once, each lower the stock', async () => {
  const { base } = respaldo;
  const company_id = negocio.empresa.id;
  const productos = await base.consulta<{ id: string }>(
    `insert into products (company_id, name, price, stock)
     select $1, 'Pan ' || n, 1, 1000 from generate_series(1, 30) n returning id`,
    [company_id],
  );
  const ventas = await base.consulta<{ id: string }>(
    `insert into dtes (company_id, document_type, solicitud)
     select $1, '01', json_build_object('cierre', '{}'::json, 'items', (
       select json_agg(json_build_object('product_id', p, 'quantity', 1) order by md5(p::text || n))
         from unnest($2::uuid[]) p))
       from generate_series(1, 400) n returning id`,
    [company_id, productos.map(({ id }) => id)],
  );
  await Promise.all(
    ventas.map(({ id }) =>
      base.consulta(`update dtes set status = 'accepted' where id = $1`, [id]),
    ),
  );
  expect(await base.consulta('select distinct stock from products')).toEqual([{ stock: 600 }]);
}, 60_000);

test('an order that is noted, or paid on, while its deposit’s document goes out waits for that', async () => {
  const { base } = respaldo;
  const { cliente } = negocio.duena;
  const company_id = negocio.empresa.id;
  const [anotado, sinAnotar] = [crypto.randomUUID(), crypto.randomUUID()];
  const anotar = async (id: string) =>
    cliente.from('encargos').insert({ id, company_id, total: 60, venta: { documento: '01' } });
  await anotar(anotado);
  for (const id of [anotado, sinAnotar]) {
    await insertar(base, 'dtes', { id, company_id, document_type: '01', total: 30 });
    // As whoever sends it does first.
    await base.consulta(`select privado.tomar_venta($1, $2, '00', $2)`, [company_id, id]);
  }
  const parte = { company_id, venta_id: anotado, amount: 30, payment_method: '01' };
  const pagar = async () => cliente.from('payments').insert(parte);
  const pedidos = await base.transaccion(async (tx) => {
    await tx.consulta(`update dtes set status = 'accepted' where id = any ($1)`, [
      [anotado, sinAnotar],
    ]);
    const enCurso = [pagar(), anotar(sinAnotar)];
    await expect.poll(() => esperan(tx)).toHaveLength(2);
    return enCurso;
  });
  for (const { error } of await Promise.all(pedidos)) expect(error).toBeNull();
  expect(
    await base.consulta(
      `select (select sum(amount)::int from payments where venta_id = any (restos)) as pagado
         from encargos where restos <> '{}' order by id = $1`,
      [sinAnotar],
    ),
  ).toEqual([{ pagado: 30 }, { pagado: null }]);
});

test('both parts of a refused sale handed back at once leave nothing to send', async () => {
  const { base } = respaldo;
  const company_id = negocio.empresa.id;
  const id = crypto.randomUUID();
  const ayer = new Date(Date.now() - 86_400_000);
  const parte = { company_id, venta_id: id, amount: 10, payment_method: '01', created_at: ayer };
  const partes = [await insertar(base, 'payments', parte), await insertar(base, 'payments', parte)];
  const pagos = partes.map((una) => una.id);
  const solicitud = { paymentCondition: '1', cierre: { cobrada: true, pagos } };
  await insertar(base, 'dtes', { id, company_id, document_type: '01', total: 20, solicitud });
  const cambiar = (status: string) =>
    base.consulta(
      `update dtes set status = $2, mh_response = '{}', mh_responded_at = now() where id = $1`,
      [id, status],
    );
  await cambiar('rejected');
  // Half corrected since.
  await cambiar('draft');
  const devolver = async (p_pago_id: unknown) =>
    negocio.duena.cliente.rpc('marcar_devuelto', { p_pago_id, p_repetido: false });
  // Both wait behind one lock: neither sees what the other one does.
  const pedidos = await base.transaccion(async (tx) => {
    await tx.consulta('select from companies where id = $1 for update', [company_id]);
    const enCurso = pagos.map(devolver);
    await expect.poll(() => esperan(tx)).toHaveLength(2);
    return enCurso;
  });
  for (const { error } of await Promise.all(pedidos)) expect(error).toBeNull();
  expect(
    await base.consulta('select status, mh_responded_at from dtes where id = $1', [id]),
  ).toEqual([{ status: 'rejected', mh_responded_at: null }]);
});

test('a business continues its numbers while another is taking one', async () => {
  const { duena, empresa, nit } = negocio;
  const declarado = {
    numeroControl: 'DTE-01-M001P001-000000000000041',
    codigoGeneracion: crypto.randomUUID().toUpperCase(),
  };
  await insertar(respaldo.base, 'simulador.documentos', {
    nit,
    numero_control: declarado.numeroControl,
    codigo_generacion: declarado.codigoGeneracion,
  });
  const otro = await negocioQueEmite(respaldo);
  await respaldo.base.transaccion(async (tx) => {
    await tx.consulta(`insert into privado.numeracion values ($1, '00', $2, 'M001P001', 1)`, [
      otro.empresa.id,
      ejercicioActual(),
    ]);
    const { data } = await duena.cliente.functions.invoke('continuar-numeracion', {
      body: { companyId: empresa.id, modo: 'aplicar', documentos: [declarado] },
    });
    expect(data.vista).toMatchObject({ aplicado: true, series: [{ siguiente_nuevo: 42 }] });
  });
});

test('the welcome comes once, also when it is asked for twice at once', async () => {
  const { base } = respaldo;
  const { duena, empresa } = negocio;
  const pedir = () =>
    duena.cliente.functions.invoke('send-welcome-email', { body: { companyId: empresa.id } });
  // Both wait behind one lock, so that neither has seen the other's mail when it began.
  const pedidos = await base.transaccion(async (tx) => {
    await tx.consulta('select from companies where id = $1 for update', [empresa.id]);
    const enCurso = [pedir(), pedir()];
    await expect.poll(() => esperan(tx)).toHaveLength(2);
    return enCurso;
  });
  await Promise.all(pedidos);
  expect(
    await base.consulta('select from privado.buzon where para = $1', [duena.email]),
  ).toHaveLength(1);
});

test('whatever one person asks for, of tables and files, keeps five connections at most', async () => {
  const { base } = respaldo;
  const { duena, empresa } = negocio;
  const logo = `logos/${empresa.id}/1.png`;
  const png = Buffer.from(PNG_DE_UN_PUNTO, 'base64');
  const subir = () =>
    duena.cliente.storage.from('profile-images').upload(logo, png, { upsert: true });
  expect((await subir()).error).toBeNull();
  const otra = await respaldo.persona();
  const pedidos = await base.transaccion(async (tx) => {
    await tx.consulta('select from companies where id = $1 for update', [empresa.id]);
    await tx.consulta('select from storage.objects where name = $1 for update', [logo]);
    const cambiar = async () =>
      duena.cliente.from('companies').update({ phone: '22220000' }).eq('id', empresa.id);
    const enCurso = Array.from({ length: 10 }, () => [cambiar(), subir()]).flat();
    await expect.poll(() => esperan(tx)).toHaveLength(5);
    expect((await otra.cliente.from('profiles').select('id')).data).toEqual([{ id: otra.id }]);
    expect(await esperan(tx)).toHaveLength(5);
    return enCurso;
  });
  for (const { error } of await Promise.all(pedidos)) expect(error).toBeNull();
});

test('after the database dropped every connection, requests and notifications go on', async () => {
  const { base } = respaldo;
  const oidos: string[] = [];
  await base.escuchar('canal', (dato) => oidos.push(dato));
  await base.consulta(
    `select pg_terminate_backend(pid) from pg_stat_activity
      where datname = current_database() and usename = current_user and pid <> pg_backend_pid()`,
  );
  const avisar = () => base.consulta(`select pg_notify('canal', 'sigue')`).then(() => oidos[0]);
  await expect.poll(avisar).toBe('sigue');
});
