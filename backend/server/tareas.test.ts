/*
 * Tests the background jobs against a real database: deleting accounts that are due, and closing
 * the past days of each business. Jobs run either through `iniciarTareas`, as at the server's
 * start, or directly through `hacerLasDiarias`. The tests share one backend, and a round works on
 * whatever is due in it, so they look up results by company and read failures from a spy on
 * `console.error`.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { type NegocioQueEmite, negocioQueEmite } from '../pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '../pruebas/respaldoDePrueba';
import type { Fila } from './base';
import { hacerLasDiarias, iniciarTareas } from './tareas';

let respaldo: Respaldo;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  // The server began its own round at the start, and is done with it by then.
  await hacerLasDiarias(respaldo);
});
afterAll(() => respaldo.cerrar());

test('work that is due is done at start; what fails is logged and keeps nobody', async () => {
  const registro = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { id, cliente } = await respaldo.persona();
  const { base } = respaldo;
  await base.consulta(
    'insert into privado.eliminaciones (user_id, se_borra_el) values ($1, now())',
    [id],
  );
  // Something that a later table forgot to let go of.
  await base.consulta('create table public.olvidada (de uuid references auth.users)');
  // This reference has no `on delete` rule, so Postgres refuses to delete the user while the row
  // exists.
  await base.consulta('insert into olvidada values ($1)', [id]);
  // The checks below need the round to be over, and awaiting `parar` is the only wait for it.
  await iniciarTareas(respaldo).parar();
  expect(registro.mock.calls).toEqual([
    [
      `Tarea «borrar cuentas» de «${id}»:`,
      expect.objectContaining({ message: expect.stringContaining('olvidada') }),
    ],
  ]);
  // The failed deletion took nothing with it: the person can still read their own profile.
  expect((await cliente.from('profiles').select('id')).data).toEqual([{ id }]);

  await base.consulta('drop table public.olvidada');
  // A stored file is no row that a cascade could reach, so its removal is checked apart from the
  // user's.
  const foto = ['profile-images', `avatars/${id}/1.png`] as const;
  await respaldo.entorno.almacen.guardar(...foto, new Uint8Array(3), 'image/png');
  await iniciarTareas(respaldo).parar();
  // Selects no columns: a user left over would show as an empty object, so an empty list means
  // that none remains.
  expect(await base.consulta('select from auth.users')).toEqual([]);
  expect(await respaldo.entorno.almacen.leer(...foto)).toBeNull();
  // Still the one call from the first round; the second logged nothing.
  expect(registro).toHaveBeenCalledOnce();
});

/**
 * `Date.parse` reads a date alone as midnight UTC, where every day has 86,400,000 ms, so `hace`
 * can subtract whole days. From 10 May, `hace(10)` gives 30 April.
 */
const hoy = Date.parse(diaSV(Date.now()));
const hace = (dias: number) => new Date(hoy - dias * 86_400_000).toISOString().slice(0, 10);

test('a night closes each business by itself, and the days on which nobody was here', async () => {
  const registro = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { base } = respaldo;
  const [uno, otro] = [await negocioQueEmite(respaldo), await negocioQueEmite(respaldo)];
  // Sells at noon with El Salvador's offset, which is 18:00 UTC, so the sale falls on the same
  // date in both. `mas` comes last and can override any field.
  const vender = (
    { empresa, locationId }: NegocioQueEmite,
    dias: number,
    amount: number,
    mas: Fila = {},
  ) =>
    insertar<{ id: string }>(base, 'payments', {
      company_id: empresa.id,
      location_id: locationId,
      amount,
      payment_method: '01',
      created_at: `${hace(dias)}T12:00-06:00`,
      ...mas,
    });
  // The round covers all businesses, though only the given one's closes are returned. Clearing the
  // spy first leaves in it just the failures of this round.
  const cerrados = async ({ empresa }: NegocioQueEmite) => {
    registro.mockClear();
    await hacerLasDiarias(respaldo);
    const cierres = await base.consulta<{ fecha: string; venta_gravada: number }>(
      'select fecha, venta_gravada from cierres_caja where company_id = $1 order by fecha',
      [empresa.id],
    );
    return cierres.map(({ fecha, venta_gravada }) => [fecha, venta_gravada]);
  };

  // Amounts of 1, 2, 32 and 33. Only 2 and 32 turn up in closes: today is not over, and 32 days
  // ago is one day too far back.
  for (const dias of [0, 1, 31, 32]) await vender(uno, dias, dias + 1);
  await vender(uno, 4, 5, { environment: '01' });
  // A day with a sale of 10 that already has a close of 99. The round must leave that one as it
  // is, which the 99 in `aMano` proves.
  await vender(uno, 9, 10);
  await insertar(base, 'cierres_caja', {
    company_id: uno.empresa.id,
    location_id: uno.locationId,
    fecha: hace(9),
    venta_gravada: 99,
    cerrado_por: uno.duena.id,
  });
  // More than a close can hold, and a beginning that no month ever reaches.
  const imposible = await vender(otro, 3, 999_999_999_999.99);
  // One such sale fits in a close, as the end of the test shows; the two together make
  // 1,999,999,999,999.98 and do not.
  await vender(otro, 3, 999_999_999_999.99);
  await vender(otro, 2, 3);
  await base.consulta(
    `update companies set cobros_enabled = true, cobros_terms_accepted_at = '-infinity' where id = $1`,
    [otro.empresa.id],
  );

  const aMano = [hace(9), 99];
  // The other business fails in this same round, and this one still gets its closes. The sale of
  // four days ago is absent because of its environment.
  expect(await cerrados(uno)).toEqual([[hace(31), 32], aMano, [hace(1), 2]]);
  expect(registro.mock.calls.map(([que]) => que)).toEqual([
    `Tarea «cerrar días» de «${otro.empresa.id}»:`,
  ]);
  // With one of the two sales gone the day fits again, and the next round closes it without anyone
  // asking.
  await base.consulta('delete from payments where id = $1', [imposible.id]);
  expect(await cerrados(otro)).toEqual([
    [hace(3), 999_999_999_999.99],
    [hace(2), 3],
  ]);
  expect(registro).not.toHaveBeenCalled();

  // What was sold in the other environment waits for the business's return.
  await base.consulta(`update companies set mh_environment = '01' where id = $1`, [uno.empresa.id]);
  // The closes made before the change stay, and the sale of 5 joins them in its place by date.
  expect(await cerrados(uno)).toEqual([[hace(31), 32], aMano, [hace(4), 5], [hace(1), 2]]);
});

test('receipts of a missed day whose month was declared meanwhile count as declared', async () => {
  const { base } = respaldo;
  const { empresa, locationId: location_id } = await negocioQueEmite(respaldo);
  const suyo = { company_id: empresa.id, location_id };
  const fecha_sv = hace(5);
  // A receipt of five days ago with no close for its day yet: the close is made only by the round
  // further down.
  const recibo = { ...suyo, fecha_sv, correlativo: 7, total: 3, documento: {} };
  const { id } = await insertar<{ id: string }>(base, 'fsv_documentos', recibo);
  await insertar(base, 'payments', {
    ...suyo,
    fsv_documento_id: id,
    amount: 3,
    payment_method: '01',
    created_at: `${fecha_sv}T12:00-06:00`,
  });
  // Accepted for the receipt's own month, the first seven characters of its date, so the test also
  // holds when five days ago was last month.
  const declaracion = await insertar<{ id: string }>(base, 'dte_events', {
    company_id: empresa.id,
    event_type: '17',
    event_code: crypto.randomUUID(),
    status: 'accepted',
    tipo_documento: '02',
    periodo: fecha_sv.slice(0, 7),
  });
  await hacerLasDiarias(respaldo);
  // The close made afterwards must point to that declaration by itself. `doc_del` is text, so the
  // number 7 comes back as `'7'`.
  expect(
    await base.consulta('select doc_del, dte_event_id from cierres_caja where company_id = $1', [
      empresa.id,
    ]),
  ).toEqual([{ doc_del: '7', dte_event_id: declaracion.id }]);
});
