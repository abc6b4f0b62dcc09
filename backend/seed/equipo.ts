/*
 * Fills the bakery with three more employees, weekly schedules, past clock-ins, last month's
 * payroll and one open shift for today. HORARIOS drives most of it: sembrarEquipo stores it as
 * schedules, and turnosDesde unrolls it into real shifts, day by day. The same list of shifts goes
 * into the time entries and on to pagarElMes, so the payroll agrees with the clock-ins it is paid
 * from. The hiring must come first, because the payroll reads its members back from the table.
 * Every moment hangs on `ahora`.
 */
import type { Consultable } from '@/backend/server/base';
import {
  COLUMNAS_DE_PAGO,
  type MiembroPorPagar,
  planillaDelMes,
} from '@/lib/planilla/planillaDelMes';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { crearPersona, insertar } from './crear';
import { DEMO } from './ids';

/**
 * Adding this to a UTC midnight lands on the next UTC midnight, since UTC has no clock changes;
 * the date arithmetic below counts on that.
 */
const DIA = 86_400_000;
const company_id = DEMO.panaderia;

/** Luis stays late on Fridays; the baker works nights, an hour beyond the night's seven. */
const HORARIOS = [
  { user_id: DEMO.encargado, dias: [1, 2, 3, 4], de: '07:00', a: '15:00' },
  { user_id: DEMO.encargado, dias: [5], de: '07:00', a: '17:00' },
  { user_id: DEMO.caja, dias: [2, 3, 4, 5, 6], de: '06:00', a: '14:00' },
  { user_id: DEMO.panadero, dias: [0, 2, 4], de: '22:00', a: '06:00' },
  { user_id: DEMO.repostera, dias: [1, 2, 3, 5, 6], de: '09:00', a: '17:00' },
];

/**
 * For each person, creates the account first and then the team row that points to it through
 * user_id. The third has is_active false, so pagarElMes leaves him out of the payroll and HORARIOS
 * gives him no shifts.
 */
async function contratar(tx: Consultable, ahora: number) {
  const desde = (dias: number) => diaSV(ahora - dias * DIA);
  const nuevos = [
    {
      user_id: DEMO.panadero,
      email: 'horno@ejemplo.test',
      full_name: 'Chepe del Horno',
      pay_type: 'hourly',
      hourly_rate: 2.75,
      hire_date: desde(200),
    },
    {
      user_id: DEMO.repostera,
      email: 'pasteles@ejemplo.test',
      full_name: 'Sonia Repostera',
      pay_type: 'biweekly',
      monthly_salary: 260,
      hire_date: desde(1300),
    },
    {
      user_id: DEMO.despedido,
      email: 'reparto@ejemplo.test',
      full_name: 'Mario Repartidor',
      monthly_salary: 410,
      hire_date: desde(600),
      is_active: false,
    },
  ];
  for (const miembro of nuevos) {
    const { user_id: id, email: correo, full_name } = miembro;
    await crearPersona(tx, {
      id,
      correo,
      full_name,
      onboarding_completed: true,
      onboarding_step: 'complete',
    });
    // The spread carries whichever pay fields the member has. An hourly member has hourly_rate and
    // no monthly_salary, and a key that is missing above is not passed here either.
    await insertar(tx, 'public.company_users', {
      ...miembro,
      company_id,
      department: 'Producción',
      assigned_locations: [DEMO.casaMatriz],
      created_at: new Date(ahora + 1),
    });
  }
}

/** The shifts of the days before `hoy`, on El Salvador's wall clock and without a zone. */
function turnosDesde(primero: string, hoy: string) {
  // Works because `dia` is a UTC midnight: cutting the ISO text at ten characters gives back the
  // very calendar day, whatever the machine's zone.
  const fecha = (instante: number) => new Date(instante).toISOString().slice(0, 10);
  const turnos = [];
  for (let dia = Date.parse(primero); dia < Date.parse(hoy); dia += DIA)
    for (const { user_id, dias, de, a } of HORARIOS)
      if (dias.includes(new Date(dia).getUTCDay()))
        turnos.push({
          user_id,
          clock_in: `${fecha(dia)}T${de}`,
          clock_out: `${fecha(a < de ? dia + DIA : dia)}T${a}`,
        });
  // An exit earlier than the entry means the shift crosses midnight: for 22:00 to 06:00 on a
  // Sunday, the clock_in bears Sunday's date and the clock_out Monday's. The comparison is between
  // texts, so hours need their leading zero.
  return turnos;
}

/**
 * Computes the payroll of the month that starts on `primero`, stores it and marks it approved. A
 * night shift belongs to the month of its clock_in, even if it ends on the first of the next.
 */
async function pagarElMes(
  tx: Consultable,
  primero: string,
  turnos: ReturnType<typeof turnosDesde>,
) {
  // Only year and month are taken from the three parts. `mes` counts from 1, so 12 is December,
  // the month that turns on incluirAguinaldo.
  const [anio, mes] = primero.split('-').map(Number) as [number, number];
  const miembros = await tx.consulta<MiembroPorPagar>(
    `select ${COLUMNAS_DE_PAGO} from public.company_users where company_id = $1 and is_active`,
    [company_id],
  );
  // The rules read the machine's clock: a time without zone is the same hour on any machine.
  const marcajes = Object.fromEntries(
    HORARIOS.map(({ user_id }) => [
      user_id,
      turnos.filter(
        (turno) => turno.user_id === user_id && turno.clock_in.startsWith(primero.slice(0, 7)),
      ),
    ]),
  );
  // The manager has two rows in HORARIOS, yet one entry in `marcajes`: both rows filter the same
  // shifts under the same key, so nothing is paid twice.
  const { totales, renglones } = planillaDelMes(miembros, {
    mes,
    anio,
    empleadosActivos: miembros.length,
    marcajes,
    incluirAguinaldo: mes === 12,
  });
  await tx.consulta('select privado.guardar_planilla($1, $2, $3)', [
    company_id,
    JSON.stringify({ month: mes, year: anio, ...totales }),
    JSON.stringify(renglones),
  ]);
  await tx.consulta(`update public.payroll_periods set status = 'aprobada', approved_at = now()`);
}

/** Ana is at work, and has cut her cash once. */
async function turnoDeHoy(tx: Consultable, ahora: number) {
  const inicioDeHoy = inicioDelDiaSV(diaSV(ahora)).getTime();
  // Fractions of the time elapsed since midnight keep both moments in the past and in order at any
  // hour. Seeded at 12:00, the cut opens at 03:00 and closes at 03:39:36.
  const [opened_at, closed_at] = [0.25, 0.305].map(
    (parte) => new Date(inicioDeHoy + (ahora - inicioDeHoy) * parte),
  );
  const deAna = { company_id, location_id: DEMO.casaMatriz };
  // There is no clock_out, which is what leaves the shift open.
  await insertar(tx, 'public.time_entries', { ...deAna, user_id: DEMO.caja, clock_in: opened_at });
  const { id } = await insertar(tx, 'public.cortes_caja', {
    ...deAna,
    cashier_id: DEMO.caja,
    opened_at,
    closed_at,
  });
  // The expected cash is read from the stored row, so the count matches it without a difference;
  // greatest keeps it from going below zero when withdrawals exceed the cash.
  await tx.consulta(
    'update public.cortes_caja set efectivo_contado = greatest(0, efectivo - retiros) where id = $1',
    [id],
  );
}

/** More members, their weeks, two months of time entries and last month's payroll. After the sales. */
export async function sembrarEquipo(tx: Consultable, ahora = Date.now()) {
  await contratar(tx, ahora);
  // unnest makes one row per weekday, so a schedule with days 1 to 4 becomes four rows with the
  // same hours.
  for (const { user_id, dias, de, a } of HORARIOS)
    await tx.consulta(
      `insert into public.staff_schedules (company_id, user_id, day_of_week, start_time, end_time)
       select $1, $2, unnest($3::integer[]), $4, $5`,
      [company_id, user_id, dias, de, a],
    );

  const hoy = diaSV(ahora);
  // Goes to the first of this month, steps back one day and cuts that date to its own first. From
  // 15 March: 1 March, 28 February, 1 February. January leads to December of the year before.
  const mesPasado = `${diaSV(inicioDelDiaSV(`${hoy.slice(0, 8)}01`).getTime() - DIA).slice(0, 8)}01`;
  // Last night's shift ends today, so before 06:00 it is still running and is left out rather than
  // stored with an exit in the future.
  const turnos = turnosDesde(mesPasado, hoy).filter(
    ({ clock_out }) => Date.parse(`${clock_out}-06:00`) < ahora,
  );
  // All shifts travel as one JSON parameter. Appending -06 ties each wall-clock time to El
  // Salvador before the cast, so the session's time zone has no say.
  await tx.consulta(
    `insert into public.time_entries (company_id, location_id, user_id, clock_in, clock_out)
     select $1, $2, user_id, (clock_in || '-06')::timestamptz, (clock_out || '-06')::timestamptz
       from json_to_recordset($3) as t(user_id uuid, clock_in text, clock_out text)`,
    [company_id, DEMO.casaMatriz, JSON.stringify(turnos)],
  );
  await pagarElMes(tx, mesPasado, turnos);
  await turnoDeHoy(tx, ahora);
}
