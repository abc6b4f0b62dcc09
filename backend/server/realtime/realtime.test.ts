/*
 * Starts one server and joins channels on it with Supabase clients, to check who hears row
 * changes, in what order, and what happens when a session closes or a token expires. The tests
 * share the server, its database and the people of two businesses. What one test changes stays for
 * the next: the supervisor's session, once deleted, is gone for those that follow.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { clienteComo } from '@/backend/pruebas/clienteDePrueba';
import { type DosNegocios, dosNegocios } from '@/backend/pruebas/dosNegocios';
import { insertar } from '@/backend/seed/crear';
import type { Persona } from '../base';
import { arrancarServidor, type Servidor } from '../servidor';

let servidor: Servidor;
let n: DosNegocios;
const clientes: SupabaseClient[] = [];
beforeAll(async () => {
  servidor = await arrancarServidor();
  n = await dosNegocios(servidor.base);
});
afterAll(async () => {
  await Promise.all(clientes.map((c) => c.removeAllChannels()));
  await servidor.cerrar();
});

function clienteDe(persona: Persona) {
  const cliente = clienteComo(servidor, persona);
  clientes.push(cliente);
  return cliente;
}

const esperar = (prueba: () => void) => vi.waitFor(prueba, { timeout: 30_000, interval: 10 });

/**
 * Settles with the first state that `subscribe` reports, so a refused join answers its state
 * instead of throwing. Later states are ignored here.
 */
const abrir = (canal: ReturnType<SupabaseClient['channel']>) =>
  new Promise<string>((listo) => canal.subscribe((estado) => listo(estado)));

type Oido = { eventType: string; new: Record<string, unknown>; old: Record<string, unknown> };

/** Follows a table as this person and answers the list that fills with what arrives. */
async function seguir(
  persona: Persona,
  table: string,
  filter: string,
  event: '*' | 'UPDATE' = '*',
  oidos: Oido[] = [],
) {
  const cliente = clienteDe(persona);
  // The token has to be there before the join, because the server takes the person from the token
  // that the join brings.
  await cliente.realtime.setAuth();
  const estado = await abrir(
    cliente
      .channel(`prueba-${Math.random()}`)
      .on('postgres_changes', { event: event as '*', schema: 'public', table, filter }, (cambio) =>
        oidos.push(cambio as unknown as Oido),
      ),
  );
  expect(estado).toBe('SUBSCRIBED');
  return oidos;
}

test('a change reaches the business it belongs to, whole, and nobody else', async () => {
  const filtro = `company_id=eq.${n.empresa}`;
  const [empleado, soloCambios, vecino, despedida] = await Promise.all([
    seguir(n.empleado, 'dtes', filtro),
    seguir(n.duena, 'dtes', filtro, 'UPDATE'),
    seguir(n.vecino, 'dtes', filtro),
    seguir(n.despedida, 'dtes', filtro),
  ]);
  // More than a database notification holds.
  const solicitud = { lineas: 'x'.repeat(20_000) };
  const { id } = await insertar<{ id: string }>(servidor.base, 'dtes', {
    company_id: n.empresa,
    document_type: '01',
    total: 12.5,
    solicitud,
  });
  // Matches none of the filters above, so it must not show up in the employee's count of three.
  await insertar(servidor.base, 'dtes', { company_id: n.otra, document_type: '01' });
  // The server reads the row when it delivers the change, not when the change was made. Without
  // this wait, the insert could arrive already renamed, or not at all if the row had been deleted
  // by then.
  await esperar(() => expect(empleado).toHaveLength(1));
  await servidor.base.consulta(`update dtes set client_name = 'Ana' where id = $1`, [id]);
  await esperar(() => expect(soloCambios).toHaveLength(1));
  await servidor.base.consulta('delete from dtes where id = $1', [id]);

  await esperar(() => expect(empleado).toHaveLength(3));
  expect(empleado.map((c) => c.eventType)).toEqual(['INSERT', 'UPDATE', 'DELETE']);
  expect(empleado[0]?.new).toMatchObject({ id, total: 12.5, solicitud });
  // Once the row is deleted there is nothing left to read, so only its id is told.
  expect(empleado[2]?.old).toEqual({ id });
  expect(soloCambios).toMatchObject([{ eventType: 'UPDATE', new: { client_name: 'Ana' } }]);
  // A filter is only a wish. Both joined with the right one, but their sessions are not among
  // those of the business's owner and active members.
  expect([vecino, despedida]).toEqual([[], []]);
});

test('a business hears of its own change while a neighbour’s hundred are still being told', async () => {
  const oidos = await seguir(n.duena, 'payments', `company_id=eq.${n.empresa}`);
  // Both followers push into the same list, so it keeps the order of arrival across the two
  // sockets.
  await seguir(n.vecino, 'payments', `company_id=eq.${n.otra}`, '*', oidos);
  // One commit, so that all of them are there to be told when the first one is.
  await servidor.base.transaccion(async (tx) => {
    for (const [negocio, cuantos] of [
      [n.otra, 100],
      [n.empresa, 1],
    ])
      await tx.consulta(
        'insert into payments (company_id, amount) select $1, 1 from generate_series(1, $2)',
        [negocio, cuantos],
      );
  });
  await esperar(() => expect(oidos).toHaveLength(101));
  // In a single queue the neighbour's hundred would take indexes 0 to 99 and this one would come
  // at 100. With a queue per business it overtakes most of them.
  expect(oidos.findIndex((oido) => oido.new.company_id === n.empresa)).toBeLessThan(50);
});

test('colleagues’ pay stays with the owner', async () => {
  const filtro = `company_id=eq.${n.empresa}`;
  const duena = await seguir(n.duena, 'company_users', filtro);
  const empleado = await seguir(n.empleado, 'company_users', filtro);
  await servidor.base.consulta(
    `update company_users set monthly_salary = 600 where company_id = $1`,
    [n.empresa],
  );
  // The update makes one change for each member, four here. Each is read again as the person who
  // listens, and a row that the employee may not see is not sent, which leaves only their own.
  await esperar(() => expect(duena).toHaveLength(4));
  await esperar(() => expect(empleado).toMatchObject([{ new: { user_id: n.id(n.empleado) } }]));
});

test('a session is told when it closes, and only it can listen for that', async () => {
  const tema = `sesion:${n.supervisora.claims.session_id}`;
  const escuchar = async (persona: Persona) => {
    const cliente = clienteDe(persona);
    await cliente.realtime.setAuth();
    const oir = vi.fn();
    const canal = cliente.channel(tema, { config: { private: true } });
    return { oir, estado: await abrir(canal.on('broadcast', { event: 'cerrada' }, oir)) };
  };
  // The owner's token is good, but joining a private channel also asks the policies, and this
  // topic belongs to another session.
  expect((await escuchar(n.duena)).estado).toBe('CHANNEL_ERROR');
  const { oir, estado } = await escuchar(n.supervisora);
  expect(estado).toBe('SUBSCRIBED');
  // A second, public channel of the same session, to see that it ends together with the private
  // one.
  const ventas = await seguir(n.supervisora, 'dtes', `company_id=eq.${n.empresa}`);

  await servidor.base.consulta('delete from auth.sessions where id = $1', [
    n.supervisora.claims.session_id,
  ]);
  await esperar(() => expect(oir).toHaveBeenCalledOnce());
  await insertar(servidor.base, 'dtes', { company_id: n.empresa, document_type: '01' });
  // With the session gone, its token no longer opens a channel, though the client still carries
  // it.
  expect((await escuchar(n.supervisora)).estado).toBe('CHANNEL_ERROR');
  expect(ventas).toEqual([]);
});

test('whoever brings a renewed token too late joins anew, and so knows that something was missed', async () => {
  const cliente = clienteDe(n.duena);
  const estados: string[] = [];
  const filter = `company_id=eq.${n.empresa}`;
  await cliente.realtime.setAuth();
  cliente
    .channel('tarde')
    .on('postgres_changes', { event: '*', schema: 'public', table: 'dtes', filter }, () => {})
    .subscribe((estado) => estados.push(estado));
  await esperar(() => expect(estados).toEqual(['SUBSCRIBED']));
  // Only `Date` is faked, so sockets and waits keep running on real timers. The clock jumps 61
  // minutes, past the token's `exp`.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61 * 60_000 });
  try {
    // Expiry is noticed when a change has to be delivered: this row makes the server interrupt the
    // channel, which the client reports as an error.
    await insertar(servidor.base, 'dtes', { company_id: n.empresa, document_type: '01' });
    await esperar(() => expect(estados).toContain('CHANNEL_ERROR'));
    // Brings a token that is valid by the moved clock; the client then joins again without a new
    // `subscribe`.
    await cliente.realtime.setAuth();
    await esperar(() => expect(estados.at(-1)).toBe('SUBSCRIBED'));
  } finally {
    // Also runs when an expectation fails, so the moved clock does not reach the closing steps.
    vi.useRealTimers();
  }
});
