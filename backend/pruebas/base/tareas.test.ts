/*
 * Exercises the stored procedures that send reminders, bill monthly fees and delete accounts, by
 * calling them in SQL and reading back the rows they leave. The tests share one database holding
 * two businesses, opened once and closed at the end, so rows written by one test are still there
 * for the next. The account test has to stay last, because it deletes the business that the other
 * two work on. Dates are computed from the current clock, so the expectations hold on whatever day
 * the tests run.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { abrirSesion, EMPRESA, insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import { type DosNegocios, dosNegocios } from '../dosNegocios';

let n: DosNegocios;
beforeAll(async () => {
  n = await dosNegocios();
});
afterAll(() => n.base.cerrar());

const sql = <F = Fila>(texto: string, ...valores: unknown[]) => n.base.consulta<F>(texto, valores);
/**
 * The year at UTC-6: the clock is moved back six hours before its UTC year is read. At 03:00 UTC
 * on 1 January this still gives the old year.
 */
const anio = new Date(Date.now() - 6 * 3_600_000).getUTCFullYear();
const dentroDe = (dias: number) => new Date(Date.now() + dias * 86_400_000);

test('reminders: one about each thing, to the owner', async () => {
  const { id } = await insertar<{ id: string }>(n.base, 'certificates', {
    company_id: n.empresa,
    valid_until: dentroDe(40),
  });
  const rango = { company_id: n.empresa, tipo_documento: '02' };
  // Numbers 76 to 100 are 25 left, which draws no reminder; moving siguiente to 77 leaves 24,
  // which does.
  await insertar(n.base, 'correlative_authorizations', {
    ...rango,
    rango_desde: 1,
    rango_hasta: 100,
    siguiente: 76,
  });
  // Runs the procedure twice before emptying the outbox, so a reminder sent again on the second
  // pass would show up as an extra entry. Deleting what it reads lets each call report only its
  // own mail.
  const recordar = async () => {
    await sql('select privado.recordar(id) from companies');
    await sql('select privado.recordar(id) from companies');
    return (await sql('delete from privado.buzon returning para, asunto, texto')).map(
      ({ para, texto }) => `${para}: ${String(texto).split('\n')[0]}`,
    );
  };
  expect(await recordar()).toEqual([]);
  await sql('update certificates set valid_until = $2 where id = $1', id, dentroDe(20));
  await sql('update correlative_authorizations set siguiente = 77');
  expect(await recordar()).toEqual([
    expect.stringMatching(/^duena@ejemplo\.test: La firma .* hasta el \d\d\/\d\d\/\d{4}\./),
    'duena@ejemplo.test: Números que te quedan: 24.',
  ]);
  // With a further range of 100 unused numbers and the certificate gone, two more passes must mail
  // nothing.
  await insertar(n.base, 'correlative_authorizations', {
    ...rango,
    rango_desde: 101,
    rango_hasta: 200,
    siguiente: 101,
  });
  await sql('delete from certificates');
  expect(await recordar()).toEqual([]);
});

test('the fee of each whole month is billed once', async () => {
  // Both instants are set to mes, so the payment belongs to that month whichever of the two the
  // billing reads.
  const cobro = (amount: number, mes: string, status = 'paid', es_productivo = true) =>
    insertar(n.base, 'payment_intents', {
      company_id: n.empresa,
      amount,
      status,
      es_productivo,
      rail: 'enlace',
      descripcion: 'Venta',
      vence_en: dentroDe(1),
      created_by: n.id(n.duena),
      created_at: mes,
      updated_at: mes,
    });
  const facturar = (porcentaje: number) =>
    sql('select privado.facturar_cobros(id, $1) from companies', porcentaje);
  // The last evening of the month in El Salvador, and the first morning of this one.
  const [{ fin, este }] = (await sql<{ fin: string; este: string }>(
    `select este + interval '5 hours' as fin, este + interval '7 hours' as este from date_trunc('month', now() - interval '6 hours') este`,
  )) as [{ fin: string; este: string }];
  // Only these two count: 10.15 + 20.20 = 30.35, and 1.5 % of that is 0.45525, rounded to 0.46.
  // Rounding the fee of each payment first would give 0.15 + 0.30 = 0.45. The expired, the
  // non-productive and this month's payment must stay out of the volume.
  await cobro(10.15, fin);
  await cobro(20.2, fin);
  await cobro(99, fin, 'expired');
  await cobro(77, fin, 'paid', false);
  await cobro(50, este);
  // Acceptance falls on the last evening of the month before the billed one. Run in March, fin is
  // 28 or 29 February and acceptance 31 January, so January is a period without sales
  // (skipped_zero) and February holds the 30.35.
  await sql(
    `update companies set cobros_enabled = true, cobros_terms_accepted_at = $2::timestamptz - interval '1 month'
      where id = $1`,
    n.empresa,
    fin,
  );
  await facturar(1.5);
  // A second run at another rate must neither add rows nor reprice: both periods keep 1.5.
  await facturar(9);
  expect(
    await sql(`select volume, tx_count, fee_percent, fee_amount, status from merchant_fee_charges
                order by period`),
  ).toEqual([
    { volume: 0, tx_count: 0, fee_percent: 1.5, fee_amount: 0, status: 'skipped_zero' },
    { volume: 30.35, tx_count: 2, fee_percent: 1.5, fee_amount: 0.46, status: 'pending' },
  ]);

  // Even with charging switched off and the terms accepted only now, the month that had payments
  // is billed; the empty one gets no row this time.
  await sql('delete from merchant_fee_charges');
  await sql('update companies set cobros_enabled = false, cobros_terms_accepted_at = now()');
  await facturar(1.5);
  expect(await sql('select volume from merchant_fee_charges')).toEqual([{ volume: 30.35 }]);
});

test('accounts go when their day has come; numbers, payroll and the others stay', async () => {
  const emitido = (numero: string, valores: Fila) =>
    insertar(n.base, 'dtes', {
      company_id: n.empresa,
      document_type: '01',
      control_number: `DTE-01-${numero}`,
      emission_date: `${anio}-01-02`,
      ...valores,
    });
  await emitido('M001P001-000000000000041', { status: 'accepted', seal: 'S' });
  await emitido('M001P001-000000000000042', { status: 'cancelled', seal: 'S' });
  await emitido('M001P001-000000000000043', { status: 'rejected' });
  await insertar(n.base, 'privado.numeracion_respuestas', {
    company_id: n.empresa,
    ambiente: '00',
    origen: 'heredada',
    documentos: JSON.stringify(['DTE-03-S002P001-000000000000500']),
  });
  const archivos = [`${n.empresa}/1.png`, `logos/${n.empresa}/1.png`, `${n.otra}/1.png`];
  for (const name of archivos)
    await insertar(n.base, 'storage.objects', { bucket_id: 'avatars', name, version: name });
  const irse = (persona: string, dias: number) =>
    insertar(n.base, 'privado.eliminaciones', { user_id: persona, se_borra_el: dentroDe(dias) });
  const borrar = () =>
    sql(
      'select privado.borrar_cuenta(user_id) from privado.eliminaciones where se_borra_el <= now()',
    );
  // Only the employee is due at the first pass; the owner becomes due further down, and the
  // neighbour never does within this test.
  await irse(n.id(n.empleado), -1);
  await irse(n.id(n.duena), 1);
  await irse(n.id(n.vecino), 2);

  await borrar();
  expect(
    await sql('select is_active, user_id from company_users where id = $1', n.equipo.empleado.id),
  ).toEqual([{ is_active: false, user_id: n.id(n.empleado) }]);
  // Their old row leads to nobody.
  await expect(
    n.base.como(n.duena, (tx) =>
      tx.consulta('update company_users set is_active = true where id = $1', [
        n.equipo.empleado.id,
      ]),
    ),
  ).rejects.toThrow('agrégala de nuevo con su correo');

  await sql(
    `update privado.eliminaciones set se_borra_el = now() where user_id = $1`,
    n.id(n.duena),
  );
  await borrar();
  expect(await sql('select id from companies')).toEqual([{ id: n.otra }]);
  // Whether a file's row is gone or its path is queued for deletion, it drops out of this result.
  // Only the neighbour's file may be left.
  expect(
    await sql(
      'select name from storage.objects except select ruta from privado.archivos_por_borrar',
    ),
  ).toEqual([{ name: `${n.otra}/1.png` }]);
  expect(
    await sql(`select email from auth.users where email like 'duena%' or email like 'empleado%'`),
  ).toEqual([]);

  // Back with the same NIT.
  const nadie = await abrirSesion(n.base, { id: n.id(n.nadie), correo: 'nadie@ejemplo.test' });
  const { id } = await insertar<{ id: string }>(n.base, 'companies', {
    ...EMPRESA,
    nit: '0614-010190-100-0',
    owner_id: n.id(n.nadie),
    mh_environment: '00',
  });
  const siguiente = (serie: string) =>
    n.base.como(nadie, async (tx) => {
      const [fila] = await tx.consulta('select next_dte_number($1, $2) as numero', [id, serie]);
      return Number(fila!.numero);
    });
  // The accepted 41 and the cancelled 42 stay used, while the rejected 43 is free again, so the
  // first series resumes at 43. The second knows only the inherited 500 and goes on at 501.
  expect([await siguiente('M001P001'), await siguiente('S002P001')]).toEqual([43, 501]);
});
