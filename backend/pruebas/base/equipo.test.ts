/*
 * Checks the rules the database itself enforces on a team's shifts, schedules, cash cuts, email
 * addresses and payrolls, by running SQL as different members of a business. One fixture with two
 * businesses is built before the tests and closed after them. The tests share it and nothing
 * resets it between them, so rows stored by one test are still there for the next. Later queries
 * therefore narrow by person or by time.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Persona } from '@/backend/server/base';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';

let n: DosNegocios;
beforeAll(async () => {
  n = await dosNegocios();
});
afterAll(() => n.base.cerrar());

/**
 * Gives back either the returned rows or the text of the refusal, so one expectation style covers
 * both. The tests count on it leaving nothing stored: the 14:03 shift accepted below must be gone
 * when the employee's rows are later updated and exactly one is expected.
 */
const como = (quien: Persona, texto: string) => intentar(n.base, quien, texto);
/**
 * Unlike como, this keeps what it writes and rejects when the database refuses, so it is used for
 * the steps that later lines build on.
 */
const hacer = (quien: Persona, texto: string, valores: unknown[] = []) =>
  n.base.como(quien, (tx) => tx.consulta(texto, valores));
const entrada = (de: Persona, cuando: string) =>
  `insert into time_entries (company_id, user_id, location_id, clock_in)
   values ('${n.empresa}', '${n.id(de)}', '${n.lugar}', '${cuando}') returning id`;

test('an employee marks only their own running shift, and the owner hears of it', async () => {
  await insertar(n.base, 'privado.aparatos', {
    token: 'duena',
    user_id: n.id(n.duena),
    plataforma: 'android',
  });
  await n.base.consulta(`update company_users set full_name = 'Luis Paz' where id = $1`, [
    n.equipo.empleado.id,
  ]);
  await hacer(n.supervisora, entrada(n.empleado, '2026-03-02T22:02-06'));
  // This open shift of somebody else is what makes the employee's update without a where clause
  // run into a row that is not theirs.
  await hacer(n.supervisora, entrada(n.supervisora, '2026-03-01T08:00-06'));
  const mio = `where user_id = '${n.id(n.empleado)}' returning id`;
  for (const [texto, respuesta] of [
    [entrada(n.supervisora, '2026-03-05T08:00-06'), /tu propio turno/],
    [`update time_entries set note = 'x'`, /tu propio turno/],
    [`update time_entries set clock_in = clock_in - interval '1 hour' ${mio}`, /corregir/],
    [`delete from time_entries ${mio}`, /corregir/],
  ] as const) {
    expect(await como(n.empleado, texto), texto).toMatch(respuesta);
  }
  // The open shift began at 22:02 on 2 March, so sixteen hours end at 14:02 the next day. At 14:01
  // it still blocks a new entry; at 14:03 it no longer does.
  const masTarde = (hora: string) =>
    como(n.supervisora, entrada(n.empleado, `2026-03-03T${hora}-06`));
  expect(await masTarde('14:01')).toMatch(/Ya tienes un turno abierto/);
  expect(await masTarde('14:03')).toHaveLength(1);
  expect(await como(n.duena, entrada(n.vecino, '2026-03-03T14:03-06'))).toMatch(/no es de tu/);

  await insertar(n.base, 'preferencias_de_avisos', { user_id: n.id(n.duena), salida_equipo: true });
  const salir = `update time_entries set clock_out = '2026-03-03T06:10-06' ${mio}`;
  await hacer(n.empleado, salir);
  // The employee can close the shift once but not move its end afterwards, while the supervisor
  // can still correct it.
  expect(await como(n.empleado, salir)).toBe('Ese turno ya terminó.');
  expect(await como(n.supervisora, salir)).toHaveLength(1);
  // The notices carry the first name only, from 'Luis Paz', and local time. From 22:02 to 06:10 is
  // 8 h 8 min. The refused attempts and those made through como must add no line here.
  expect(
    await n.base.consulta(`select texto from privado.buzon where texto like 'Luis%' order by id`),
  ).toEqual([
    { texto: 'Luis marcó entrada · 10:02 p. m. · Casa matriz' },
    { texto: 'Luis marcó salida · 6:10 a. m. · 8 h 8 min' },
  ]);
});

test('an employee’s marks are of this moment, and no shift is longer than 16 hours', async () => {
  // Whole minutes between the stored entry and now. An entry kept ten minutes ahead would give
  // -10, so the 0 expected below shows that the stored time was brought back to now.
  const minutos = `extract(epoch from now() - clock_in)::int / 60 as hace`;
  const entrar = (cuando: string) =>
    como(
      n.empleado,
      `insert into time_entries (company_id, user_id, clock_in)
       values ('${n.empresa}', '${n.id(n.empleado)}', now() ${cuando}) returning ${minutos}`,
    );
  // The one-month bound leaves out older open shifts, which clock_out is null would match on its
  // own.
  const salir = (cuando: string) =>
    como(
      n.empleado,
      `update time_entries set clock_out = ${cuando} where clock_out is null
        and clock_in > now() - interval '1 month' returning clock_out <= now() as pasada`,
    );
  for (const lejos of [`- interval '21 days'`, `- interval '16 min'`, `+ interval '16 min'`])
    expect(await entrar(lejos), lejos).toMatch(/no tiene la hora correcta/);
  // A phone that runs a little ahead is no reason to refuse: the backend's own time counts.
  expect(await entrar(`+ interval '10 min'`)).toEqual([{ hace: 0 }]);
  // Written directly on the base, because an employee may not enter a time this far back. At 72
  // hours, leaving now is well past the sixteen-hour limit.
  await insertar(n.base, 'time_entries', {
    company_id: n.empresa,
    user_id: n.id(n.empleado),
    clock_in: new Date(Date.now() - 72 * 3_600_000),
  });
  // An exit may lie in the past, unlike an entry: nine hours after an entry 72 hours ago is 63
  // hours ago, and it is accepted. The other three break one rule each.
  for (const [cuando, respuesta] of [
    ['now()', /16 horas como mucho/],
    [`now() + interval '1 day'`, /no tiene la hora correcta/],
    [`clock_in - interval '1 hour'`, /antes de la entrada/],
    [`clock_in + interval '9 hours'`, [{ pasada: true }]],
  ] as const) {
    const dicho = expect(await salir(cuando), cuando);
    if (respuesta instanceof RegExp) dicho.toMatch(respuesta);
    else dicho.toEqual(respuesta);
  }
  // In and out, time and again: no minute is counted twice.
  for (let vez = 0; vez < 3; vez++)
    for (const texto of [
      `insert into time_entries (company_id, user_id, clock_in)
       values ('${n.empresa}', '${n.id(n.empleado)}', now() - interval '14 min')`,
      `update time_entries set clock_out = now()
        where clock_out is null and clock_in > now() - interval '15 min'`,
    ])
      await hacer(n.empleado, texto);
  // Three rounds of 14 minutes would add up to 42 if they overlapped. The total must stay 14, with
  // rounding to absorb the moments between rounds. The 15-minute bound keeps the 72-hour shift out
  // of the sum.
  const [suma] = await n.base.consulta(
    `select round(extract(epoch from sum(clock_out - clock_in)) / 60)::int as minutos
       from time_entries where user_id = $1 and clock_in > now() - interval '15 min'`,
    [n.id(n.empleado)],
  );
  expect(suma).toEqual({ minutos: 14 });
});

test('schedules are written by owner and supervisor', async () => {
  const turno = `insert into staff_schedules (company_id, user_id, day_of_week, start_time, end_time)
    values ('${n.empresa}', '${n.id(n.empleado)}', 1, '08:00', '16:00') returning id`;
  expect(await como(n.empleado, turno)).toMatch(/Sólo el dueño o un supervisor/);
  // Stored through hacer so that the employee has a row to read and to try to change.
  await hacer(n.supervisora, turno);
  expect(await como(n.empleado, 'select id from staff_schedules')).toHaveLength(1);
  expect(await como(n.empleado, 'update staff_schedules set is_active = false')).toMatch(/Sólo/);
});

test('a cashier cuts their own sales once, and a cut never changes', async () => {
  const corte = (de: Persona, desde: string, hasta: string) =>
    `insert into cortes_caja (company_id, cashier_id, opened_at, closed_at) values ('${n.empresa}',
     '${n.id(de)}', '2026-03-02T${desde}-06', '2026-03-02T${hasta}-06') returning fecha::text`;
  // The date is not passed in. 20:00 at -06 is already 02:00 on 3 March in UTC, so the expected 2
  // March is the local day.
  expect(await hacer(n.empleado, corte(n.empleado, '15:00', '20:00'))).toEqual([
    { fecha: '2026-03-02' },
  ]);
  expect(await como(n.empleado, corte(n.empleado, '15:00', '20:01'))).toMatch(/otro corte/);
  // Cuts may touch but not overlap: 20:00 is the end of the stored cut and may be the start of the
  // next, whereas 15:00 to 20:01 above collides with it.
  expect(await como(n.empleado, corte(n.empleado, '20:00', '21:00'))).toHaveLength(1);
  expect(await como(n.empleado, corte(n.supervisora, '08:00', '09:00'))).toMatch(/tu propia caja/);
  expect(await como(n.duena, 'update cortes_caja set efectivo = 1')).toMatch(/permission denied/);
  // Applies to all members and is not undone. The cut tried next is the one just accepted, so only
  // the missing permission can explain its refusal.
  await n.base.consulta('update company_users set can_manage_corte = false');
  expect(await como(n.empleado, corte(n.empleado, '20:00', '21:00'))).toMatch(/No tienes permiso/);
});

test('the owner cannot hand a member’s access to another address', async () => {
  const cambiar = (quien: 'empleado' | 'invitada', correo: string) =>
    como(
      n.duena,
      `update company_users set email = '${correo}' where id = '${n.equipo[quien].id}' returning id`,
    );
  expect(await cambiar('empleado', 'otra@ejemplo.test')).toMatch(/^Esta persona ya entró/);
  expect(await cambiar('empleado', 'Empleado@ejemplo.test')).toHaveLength(1);
  // The same address was refused for empleado, so what decides is whether the person has already
  // entered, not the address.
  expect(await cambiar('invitada', 'otra@ejemplo.test')).toHaveLength(1);
});

test('a payroll is the owner’s, is stored whole, pays one aguinaldo and stays once approved', async () => {
  // Splits on any run of whitespace, so a column list may wrap over lines, but a space at either
  // end would add an empty key.
  const ceros = (columnas: string) => Object.fromEntries(columnas.split(/\s+/).map((c) => [c, 0]));
  const totales = ceros(`total_gross total_net total_isss_employee total_isss_employer
    total_afp_employee total_afp_employer total_isr total_insaforp`);
  const renglon = {
    ...ceros(`regular_hours overtime_hours gross_salary overtime_pay total_gross isss_employee
      isss_employer afp_employee afp_employer isr_withheld insaforp net_pay total_employer_cost`),
    user_id: n.id(n.empleado),
    employee_name: 'Luis',
    aguinaldo: 250,
  };
  const guardar = (quien: Persona, month: number, cambios = {}) =>
    hacer(quien, 'select guardar_planilla($1, $2, $3)', [
      n.empresa,
      JSON.stringify({ ...totales, month, year: 2026 }),
      JSON.stringify([{ ...renglon, ...cambios }]),
    ]);
  await expect(guardar(n.supervisora, 11)).rejects.toThrow(/Sólo el dueño/);
  // The null makes the item fail after valid totals. The period must not survive it, or the next
  // save of month 11 would be refused as a duplicate.
  await expect(guardar(n.duena, 11, { net_pay: null })).rejects.toThrow();
  await guardar(n.duena, 11);
  await expect(guardar(n.duena, 11)).rejects.toThrow('Ya existe una planilla de ese mes.');
  // November already paid the 250, so December is refused until its aguinaldo is 0.
  await expect(guardar(n.duena, 12)).rejects.toThrow(/Luis ya cobró el aguinaldo de 2026/);
  await guardar(n.duena, 12, { aguinaldo: 0 });
  // For the supervisor the payroll rows are simply not visible: an empty result, not an error.
  for (const tabla of ['payroll_periods', 'payroll_items'])
    expect(await como(n.supervisora, `select id from ${tabla}`)).toEqual([]);

  // Only November is approved. The two statements below have no where clause, so they reach it as
  // well as December and must fail as a whole.
  await hacer(n.duena, `update payroll_periods set status = 'aprobada' where month = 11`);
  for (const texto of [
    `update payroll_periods set status = 'borrador'`,
    'delete from payroll_periods',
  ])
    expect(await como(n.duena, texto)).toBe('Esta planilla ya está aprobada.');
  // December is still unapproved and can be deleted. Its item must go with it, leaving only
  // November's.
  await hacer(n.duena, 'delete from payroll_periods where month = 12');
  expect(await como(n.duena, 'select id from payroll_items')).toHaveLength(1);
});
