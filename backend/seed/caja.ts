/*
 * Gives the demo a history of closed days and a drawer in use today. The database closes the days
 * from the start of last month to yesterday, one of them is taken away again, and the bakery's
 * closes are then counted by turns following `JORNADAS`. Today's movements come last, at moments
 * that have already passed.
 */
import type { Consultable } from '@/backend/server/base';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { insertar } from './crear';
import { DEMO } from './ids';

const DIA = 86_400_000;
const FONDO = 40;

/** How the counted days went, in turn; between them stand days that nobody closed. */
const JORNADAS = [
  { quien: DEMO.caja, diferencia: 0, notas: null },
  {
    quien: DEMO.caja,
    diferencia: -0.75,
    notas: 'Diferencia de caja ($-0.75): le di mal el vuelto a un cliente',
  },
  null,
  { quien: DEMO.duena, diferencia: 0, notas: null },
  {
    quien: DEMO.encargado,
    diferencia: 1,
    notas: 'Diferencia de caja ($1.00): una clienta no esperó su vuelto',
  },
  { quien: DEMO.encargado, diferencia: 0, notas: 'Llovió toda la tarde.' },
  null,
];

/** Closes of last month and this one, one day left open, and today's drawer. After all the sales. */
export async function sembrarCaja(tx: Consultable, ahora = Date.now()): Promise<void> {
  const hoy = diaSV(ahora);
  const inicioDeHoy = inicioDelDiaSV(hoy).getTime();
  // The last day that is over: the closes stop here, and today stays open.
  const ayer = diaSV(inicioDeHoy - DIA);
  await tx.consulta(
    `select privado.cerrar_dias(dia::date) from generate_series(
       date_trunc('month', $1::timestamp) - interval '1 month', $2::timestamp, '1 day') dia`,
    [hoy, ayer],
  );
  // The night makes up for yesterday, and for days that it has not come to yet.
  await tx.consulta(
    `delete from public.cierres_caja where fecha = (select max(fecha) from public.cierres_caja
       where fecha < $2::date and fecha >= date_trunc('month', $1::timestamp))`,
    [hoy, ayer],
  );
  // The mark is yesterday's date for each company, also where no `mh_environment` is set.
  await tx.consulta(
    `insert into privado.dias_revisados
     select id, coalesce(mh_environment, ''), $1, '{}' from public.companies`,
    [ayer],
  );
  // Newest first, so the pattern starts at the latest close whatever the length of the month.
  const cierres = await tx.consulta<{ id: string }>(
    'select id from public.cierres_caja where company_id = $1 order by fecha desc, location_id',
    [DEMO.panaderia],
  );
  for (const [i, { id }] of cierres.entries()) {
    const jornada = JORNADAS[i % JORNADAS.length];
    // A null turn leaves the close uncounted, as the database made it.
    if (!jornada) continue;
    // Counted is float plus cash less withdrawals, plus the difference: with 100 in cash and 12
    // withdrawn, 40 + 100 - 12 - 0.75 gives 127.25.
    await tx.consulta(
      `update public.cierres_caja set cerrado_por = $2, notas = $3, fondo_inicial = $4,
         efectivo_contado = $4 + efectivo - retiros + $5 where id = $1`,
      [id, jornada.quien, jornada.notas, FONDO, jornada.diferencia],
    );
  }

  // `parte` is a share of the day so far: at 10:00, 0.65 means 06:30, so nothing lies in the
  // future.
  const deHoy = (parte: number, valores: Record<string, unknown>) =>
    insertar(tx, 'public.payments', {
      company_id: DEMO.panaderia,
      location_id: DEMO.casaMatriz,
      created_by: DEMO.duena,
      payment_date: hoy,
      created_at: new Date(inicioDeHoy + (ahora - inicioDeHoy) * parte),
      ...valores,
    });
  await deHoy(0.1, { amount: FONDO, payment_method: 'fondo_inicial' });
  await deHoy(0.65, { amount: 12, payment_method: 'retiro', notes: 'Pago del gas' });
  await deHoy(0.7, {
    amount: 4.5,
    payment_method: '01',
    channel: 'mostrador',
    notes: 'Sin comprobante: se fue la luz, lo facturo después',
  });
}
