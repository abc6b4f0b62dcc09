import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';

// Whoever adds a table of a business adds a row to `sembrar`: the first test asks for it.

let n: DosNegocios;
let tablas: string[];

async function sembrar({ base, empresa, duena, id }: DosNegocios) {
  const en = async (tabla: string, valores: Record<string, unknown>) =>
    (await insertar(base, tabla, { company_id: empresa, ...valores })).id as string;

  await en('clients', { name: 'Ana' });
  const category_id = await en('product_categories', { name: 'Pan' });
  await en('products', { name: 'Semita', price: 1.25, category_id });
  const table_id = await en('restaurant_tables', { table_number: '1' });
  const cuenta_id = await en('mesa_cuentas', { table_id, nombre: 'Ana' });
  const plato = { descripcion: 'Semita', precio_unitario_centavos: 125 };
  await en('mesa_lineas', { table_id, cuenta_id, ...plato });
  const reserva = { client_name: 'Ana', booking_date: '2026-01-05', start_time: '20:00' };
  await en('bookings', { table_id, ...reserva });
  const tiquetes = { doc_del: 1, doc_al: 1, cantidad: 1, venta_gravada: 1 };
  await en('cortes_z', { fecha: '2026-01-05', veredicto: 'revisar', ...tiquetes });
  await en('certificates', { subject: 'Prueba' });
  const [user_id, ahora] = [id(duena), new Date()];
  await en('time_entries', { user_id, clock_in: ahora });
  await en('staff_schedules', { user_id, day_of_week: 1, start_time: '8:00', end_time: '16:00' });
  await en('cortes_caja', { cashier_id: user_id, opened_at: ahora, closed_at: ahora });
  const payroll_period_id = await en('payroll_periods', { month: 1, year: 2026 });
  await en('payroll_items', { payroll_period_id });
  await en('contingency_events', { tipo_contingencia: 3 });
  const dte_id = await en('dtes', { document_type: '01', client_name: 'Ana', total: 10 });
  await en('payments', { amount: 10, dte_id });
  await en('dte_events', { event_type: '18', status: 'accepted', event_code: 'X', dte_id });
  await en('correlative_authorizations', {
    tipo_documento: '02',
    rango_desde: 1,
    rango_hasta: 500,
    siguiente: 1,
  });
  await en('fsv_documentos', { correlativo: 1, total: 1, fecha_sv: '2026-01-05', documento: {} });
  await en('payment_intents', {
    amount: 10,
    rail: 'enlace',
    descripcion: 'Venta',
    vence_en: '2030-01-01',
    created_by: id(duena),
  });
  await en('consent_records', {
    user_id: id(duena),
    consent_type: 'wompi_terms_v1',
    tos_version: '1.0',
  });
  await en('merchant_fee_charges', { period: '2026-01', status: 'paid' });
  await en('cierres_caja', { fecha: '2026-01-05' });
  await en('purchases', { emission_date: '2026-01-05' });
}

beforeAll(async () => {
  n = await dosNegocios();
  await sembrar(n);
  tablas = (
    await n.base.consulta<{ tabla: string }>(`
      select c.relname as tabla from pg_class c join pg_attribute a on a.attrelid = c.oid
       where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v')
         and a.attname = 'company_id' and not a.attisdropped order by 1`)
  ).map((f) => f.tabla);
});
afterAll(() => n.base.cerrar());

test('the owner reads every table of the business', async () => {
  const vacias = [];
  for (const tabla of tablas) {
    const filas = await intentar(n.base, n.duena, `select company_id from ${tabla}`);
    if (!filas.length || typeof filas === 'string') vacias.push(tabla);
  }
  expect(vacias).toEqual([]);
});

test('neighbours, former members and strangers reach no row of it, whatever they try', async () => {
  const alcanzado = [];
  for (const quien of ['vecino', 'despedida', 'invitada', 'nadie'] as const) {
    for (const tabla of tablas) {
      // The invitation itself is all that an invited person sees.
      if (quien === 'invitada' && tabla === 'company_users') continue;
      const donde = `where company_id = '${n.empresa}'`;
      const [columna] = await n.base.consulta<{ nombre: string }>(
        `select attname as nombre from pg_attribute
          where attrelid = $1::regclass and attnum > 0 and not attisdropped
            and has_column_privilege('authenticated', attrelid, attnum, 'update') limit 1`,
        [`public.${tabla}`],
      );
      const intentos = [
        `select company_id from ${tabla} ${donde}`,
        `delete from ${tabla} ${donde} returning company_id`,
        columna &&
          `update ${tabla} set ${columna.nombre} = ${columna.nombre} ${donde} returning company_id`,
      ];
      for (const texto of intentos) {
        if (!texto) continue;
        const filas = await intentar(n.base, n[quien], texto);
        if (
          typeof filas === 'string'
            ? !/^permission denied|^cannot delete from view/.test(filas)
            : filas.length
        ) {
          alcanzado.push([quien, texto, filas]);
        }
      }
    }
  }
  expect(alcanzado).toEqual([]);
});

test('a row never points into another business', async () => {
  const [dte] = await n.base.consulta('select id from dtes');
  const [categoria] = await n.base.consulta('select id from product_categories');
  const [evento] = await n.base.consulta('select id from contingency_events');
  const ajeno = [
    ['payments (company_id, amount, dte_id) values ($1, 5, $2)', dte],
    ['payments (company_id, amount, location_id) values ($1, 5, $2)', { id: n.lugar }],
    [`products (company_id, name, price, category_id) values ($1, 'X', 1, $2)`, categoria],
    [`dtes (company_id, document_type, contingency_event_id) values ($1, '01', $2)`, evento],
  ] as const;
  for (const [texto, fila] of ajeno) {
    expect(await intentar(n.base, n.vecino, `insert into ${texto}`, [n.otra, fila!.id])).toMatch(
      /foreign key/,
    );
  }
  // Nor is a row written straight into it.
  expect(
    await intentar(n.base, n.vecino, `insert into clients (company_id, name) values ($1, 'X')`, [
      n.empresa,
    ]),
  ).toMatch(/row-level security/);
});

test('procedures refuse a business that is not the caller’s', async () => {
  const [cobro] = await n.base.consulta('select id from payment_intents');
  const [producto] = await n.base.consulta('select id from products');
  const [recibo] = await n.base.consulta('select id from fsv_documentos');
  const [dte] = await n.base.consulta('select id from dtes');
  const [rango] = await n.base.consulta('select id from correlative_authorizations');
  for (const [llamada, valor] of [
    ['next_dte_number($1)', n.empresa],
    ['estado_de_la_numeracion($1)', n.empresa],
    [`guardar_planilla($1, '{}', '[]')`, n.empresa],
    [`emitir_fsv($1, 1, '{}', '2026-01-05')`, n.empresa],
    [`anular_fsv($1, 'se equivocó')`, recibo!.id],
    ['decrement_stock($1, 1)', producto!.id],
    ['bajar_existencias($1)', dte!.id],
    [`reclamar_emision($1, 'este')`, dte!.id],
    ['reclamar_emision_del_cobro($1)', cobro!.id],
    ['soltar_emision_del_cobro($1)', cobro!.id],
    [`cierre_del_dia($1, '2026-01-05')`, n.empresa],
    [`dias_con_ventas($1, '2026-01-01', '2026-01-05')`, n.empresa],
    ['numeros_emitidos($1, 2026)', n.empresa],
    ['numeros_del_rango($1)', rango!.id],
    [`productos_y_tributos($1, '2020-01-01', '2030-01-01')`, n.empresa],
    [`dia_de_caja($1, '2026-01-05')`, n.empresa],
    ['expirar_cobros_vencidos($1)', n.empresa],
    [`get_summary_stats($1, '2020-01-01', '2030-01-01')`, n.empresa],
    [`get_top_clients($1, '2020-01-01', '2030-01-01')`, n.empresa],
  ] as const) {
    for (const quien of [n.vecino, n.despedida]) {
      expect(await intentar(n.base, quien, `select ${llamada}`, [valor]), llamada).toMatch(
        /No tienes acceso a este negocio\.$/,
      );
    }
  }
});

test('the whole business can be deleted by the backend', async () => {
  await n.base.consulta('delete from companies where id = $1', [n.empresa]);
  for (const tabla of tablas) {
    expect(
      await n.base.consulta(`select from ${tabla} where company_id = $1`, [n.empresa]),
    ).toEqual([]);
  }
});
