/*
 * Adds rows for one business, table after table, through the local helper `en`, which puts the
 * company on each row and answers its new id. Rows that others point to go in first and their ids
 * are kept: category before product, table before account and account before line, period before
 * payroll item, `dtes` before its payment and event. The inserts are awaited one by one, so the
 * order of the lines is the order in the database.
 */
import { insertar } from '@/backend/seed/crear';
import type { DosNegocios } from './dosNegocios';

/** A row in every table of the business; whoever adds a table adds one here. */
export async function sembrar({ base, empresa, duena, id }: DosNegocios) {
  // The company goes first in the spread, so a `company_id` among the values would win over it.
  const en = async (tabla: string, valores: Record<string, unknown>) =>
    (await insertar(base, tabla, { company_id: empresa, ...valores })).id as string;

  await en('clients', { name: 'Ana' });
  const category_id = await en('product_categories', { name: 'Pan' });
  await en('products', { name: 'Semita', price: 1.25, category_id });
  const table_id = await en('restaurant_tables', { table_number: '1' });
  const cuenta_id = await en('mesa_cuentas', { table_id, nombre: 'Ana' });
  // The product's price of 1.25 again, here in whole cents: 125.
  const plato = { descripcion: 'Semita', precio_unitario_centavos: 125 };
  await en('mesa_lineas', { table_id, cuenta_id, ...plato });
  const reserva = { client_name: 'Ana', booking_date: '2026-01-05', start_time: '20:00' };
  await en('bookings', { table_id, ...reserva });
  // One ticket, numbered 1 to 1, so the range and the count agree.
  const tiquetes = { doc_del: 1, doc_al: 1, cantidad: 1, venta_gravada: 1 };
  await en('cortes_z', { fecha: '2026-01-05', veredicto: 'revisar', ...tiquetes });
  await en('certificates', { subject: 'Prueba' });
  // One user and one moment serve the clock-in and the register's cut, which therefore opens and
  // closes at the same instant.
  const [user_id, ahora] = [id(duena), new Date()];
  await en('time_entries', { user_id, clock_in: ahora });
  await en('staff_schedules', { user_id, day_of_week: 1, start_time: '8:00', end_time: '16:00' });
  await en('cortes_caja', { cashier_id: user_id, opened_at: ahora, closed_at: ahora });
  const payroll_period_id = await en('payroll_periods', { month: 1, year: 2026 });
  await en('payroll_items', { payroll_period_id });
  await en('contingency_events', { tipo_contingencia: 3 });
  const dte_id = await en('dtes', { document_type: '01', client_name: 'Ana', total: 10 });
  await en('payments', { amount: 10, dte_id });
  await en('encargos', { total: 20, venta: {} });
  await en('dte_events', { event_type: '18', status: 'accepted', event_code: 'X', dte_id });
  // `siguiente` equals `rango_desde`: none of the 500 numbers is taken yet.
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
