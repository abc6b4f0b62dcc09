/** A month's payroll of 200 members with 5,000 marks, and a week of 50, each beside the demo's. */
import { DEMO } from '@/backend/seed/ids';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { planillaDelMes } from '@/lib/planilla/planillaDelMes';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { conDemo, cronometrar, enInicio, mediana, peorCuadro, recoger } from './banco';

const MARCAS_POR_PERSONA = 25;

function calcular(personas: number) {
  const miembros = Array.from({ length: personas }, (_, i) => ({
    user_id: `${i}`,
    monthly_salary: 500 + i,
    hire_date: '2020-01-01',
  }));
  // Months count from 0 in `Date`, so 10 is November, the same as `mes: 11` below. Each mark lasts
  // nine hours, and all members share the same 25: 200 people make 5,000.
  const marcas = Array.from({ length: MARCAS_POR_PERSONA }, (_, dia) => ({
    clock_in: new Date(2026, 10, dia + 1, 13).toISOString(),
    clock_out: new Date(2026, 10, dia + 1, 22).toISOString(),
  }));
  const marcajes = Object.fromEntries(miembros.map(({ user_id }) => [user_id, marcas]));
  const opciones = {
    mes: 11,
    anio: 2026,
    empleadosActivos: personas,
    marcajes,
    incluirAguinaldo: true,
  };
  return mediana(() => cronometrar(() => planillaDelMes(miembros, opciones)));
}

async function contratar({ base }: Respaldo, cuantos: number) {
  // One statement does it all: the new members' ids pass to the schedules and the marks.
  // PostgreSQL carries out the insert in `semanas` although nothing reads from it. Days 0 to 24
  // give 25 marks that fit in any month.
  await base.consulta(
    `with nuevos as (
       insert into company_users (company_id, user_id, full_name, monthly_salary, hire_date)
       select $1, gen_random_uuid(), 'Persona ' || n, 500 + n, '2020-01-01' from generate_series(1, $2::int) n
       returning company_id, user_id),
     semanas as (
       insert into staff_schedules (company_id, user_id, day_of_week, start_time, end_time)
       select company_id, user_id, dia, '13:00', '22:00' from nuevos, generate_series(1, 5) dia)
     insert into time_entries (company_id, user_id, clock_in, clock_out)
     select company_id, user_id, $3::timestamptz + dia * interval '1 day', $3::timestamptz + dia * interval '1 day' + interval '9 hours'
       from nuevos, generate_series(0, ${MARCAS_POR_PERSONA - 1}) dia`,
    [DEMO.panaderia, cuantos, `${diaSV(Date.now()).slice(0, 8)}01T13:00-06`],
  );
}

async function generar(respaldo: Respaldo) {
  // Removes the drafts of an earlier call, so that each measurement generates the payroll afresh.
  await respaldo.base.consulta(`delete from payroll_periods where status = 'borrador'`);
  const pagina = await enInicio(respaldo);
  const { boton, texto } = manos(pagina);
  await irA(pagina, 'Planilla');
  await boton('Generar planilla').click();
  // A trial click waits until the button can be pressed but doesn't press it, which keeps the
  // dialog's opening out of the time.
  await boton('Generar').click({ trial: true });
  const ms = await cronometrar(async () => {
    await boton('Generar').click();
    // A minute instead of the driver's usual thirty seconds, so a slow result is measured and not
    // cut off.
    await texto('Planilla generada').waitFor({ timeout: 60_000 });
  });
  await pagina.close();
  return ms;
}

async function deslizar(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo);
  await irA(pagina, 'Horarios');
  // Waits for this member's row and leaves the pointer on it, so the forty turns, 6,000 pixels,
  // move the week.
  await pagina.getByTestId('semana-Ana de Caja').hover();
  const ms = await peorCuadro(pagina, async () => {
    for (let i = 0; i < 40; i++) await pagina.mouse.wheel(0, 150);
  });
  await pagina.close();
  return ms;
}

const respaldo = await conDemo();
/**
 * Must come before anybody is hired: all figures share one backend, and hiring adds to it without
 * undoing.
 */
const chico = {
  calcular: await calcular(5),
  generar: await generar(respaldo),
  deslizar: await deslizar(respaldo),
};
// These 45 bring the demo to the 50 of the week's row. That week is measured before the next 150
// raise it to the 200 of the payroll.
await contratar(respaldo, 45);
const semanaDe50 = await deslizar(respaldo);
await contratar(respaldo, 150);
console.table({
  'calcular el mes (200 personas)': {
    'chico, ms': chico.calcular,
    'grande, ms': await calcular(200),
    meta: 100,
  },
  'leer, calcular y guardar (200)': {
    'chico, ms': chico.generar,
    'grande, ms': await generar(respaldo),
    meta: 1000,
  },
  'peor cuadro de la semana (50)': {
    'chico, ms': chico.deslizar,
    'grande, ms': semanaDe50,
    meta: 33,
  },
});
await recoger();
