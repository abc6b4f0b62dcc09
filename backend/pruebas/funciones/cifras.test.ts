/*
 * Tests that the amounts, the day and the state of a sale follow from its document and not from
 * what a client writes. One business and one cashier are made at the start and shared. The cashier
 * tries the forbidden changes with an employee's rights, `respaldo.base` prepares and reads rows
 * directly, and `enviar` sends a document to the simulated authority as the owner. `verdaderas`
 * works out from the document what the row should say.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { type DocumentoDePrueba, documentoFirmado } from '@/backend/pruebas/documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import { construirDocumentoFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { CODIGOS_DTE, tiposDte } from '@/lib/fiscal/tiposDte';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { mesDeHoy } from '@/lib/utils/fechas/mes';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
let cajero: SupabaseClient;
let company_id: string;

beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
  company_id = negocio.empresa.id;
  const { id, email, cliente } = await respaldo.persona();
  await insertar(respaldo.base, 'company_users', {
    company_id,
    full_name: 'Caja',
    email,
    user_id: id,
  });
  cajero = cliente;
});
afterAll(() => respaldo.cerrar());

/**
 * Gives back the function's answer, in which a refusal by the authority reads `success: false`.
 * The second argument has the shared business as its default.
 */
async function enviar({ id }: { id: string }, { duena, empresa } = negocio) {
  const body = { dteId: id, companyId: empresa.id, ambiente: '00' };
  return (await duena.cliente.functions.invoke('submit-to-mh', { body })).data;
}
/**
 * Changes the row as the cashier and gives it back as the database left it, so a corrected value
 * is visible at once.
 */
const cambiar = ({ id }: DocumentoDePrueba, cambios: object) =>
  cajero.from('dtes').update(cambios).eq('id', id).select().single();
const filaDe = async (tabla: string, { id }: { id: string }) =>
  (await respaldo.base.consulta(`select * from ${tabla} where id = $1`, [id]))[0];

/**
 * Wrong in each of the columns that `verdaderas` checks, so a match afterwards means that they
 * were worked out anew.
 */
const FALSAS = { subtotal: 0.01, iva: 0, total: 0.01, emission_date: '2020-01-01' };
const verdaderas = ({ documento }: DocumentoDePrueba, tipo: keyof typeof tiposDte = '01') => ({
  ...tiposDte[tipo].montos(documento),
  emission_date: documento.identificacion.fecEmi,
});

test.each(CODIGOS_DTE)('the row of a document %s has its amounts and its day', async (tipo) => {
  const documento = await documentoFirmado(negocio, tipo);
  // The update is not refused; the false values are replaced by those of the document.
  expect((await cambiar(documento, FALSAS)).data).toMatchObject(verdaderas(documento, tipo));
  // The database's own tables of types say what `tiposDte` says.
  const deLaBase = 'select privado.signo_de_venta($1) as signo, privado.cobra($1) as cobra';
  expect(tiposDte[tipo]).toMatchObject((await respaldo.base.consulta(deLaBase, [tipo]))[0]!);
});

test('the seal puts the amounts of what was sealed on the row, whoever wrote others', async () => {
  const documento = await documentoFirmado(negocio);
  await respaldo.base.consulta('update dtes set total = 0.01, iva = 0 where id = $1', [
    documento.id,
  ]);
  expect(await enviar(documento)).toMatchObject({ success: true });
  expect(await filaDe('dtes', documento)).toMatchObject(verdaderas(documento));
});

/**
 * The status and its date travel in the same update as the signature. Written before it, they
 * would lock the row against being signed.
 */
const entregado = (de = negocio) =>
  documentoFirmado(de, '01', {
    contingencia: 3,
    fila: { status: 'transitorio', transitorio_desde: new Date() },
  });

test('a document that was handed over stays as it is until the authority answers', async () => {
  const documento = await entregado();
  // Each case touches something that was handed over: the state, the document, the signature, the
  // date or the request. The successful send at the end shows that the refused changes left
  // nothing behind.
  for (const cambios of [
    { status: 'draft', dte_json: null, signature: null, total: 0 },
    { status: 'rejected' },
    { dte_json: { ...documento.documento, resumen: {} } },
    { signature: 'otra' },
    { transitorio_desde: null },
    { solicitud: null },
  ]) {
    expect((await cambiar(documento, cambios)).error?.message).toContain('ya se entregó');
  }
  expect(await enviar(documento)).toMatchObject({ success: true });
});

test('another business that names its code reports nothing and spoils nothing', async () => {
  const documento = await entregado();
  const vecino = await negocioQueEmite(respaldo);
  const { cliente } = vecino.duena;
  const suyo = await documentoFirmado(vecino, '01', { contingencia: 3 });
  const { data: evento } = await cliente
    .from('contingency_events')
    .insert({ company_id: vecino.empresa.id, tipo_contingencia: 3 })
    .select('id')
    .single();
  // The neighbour keeps a valid document of its own but writes the first business's generation
  // code into it, so that its contingency event would name a document that is not the neighbour's.
  const identificacion = { ...suyo.documento.identificacion, codigoGeneracion: documento.codigo };
  await cliente
    .from('dtes')
    .update({ dte_json: { ...suyo.documento, identificacion }, contingency_event_id: evento!.id })
    .eq('id', suyo.id);
  await cliente.functions.invoke('submit-contingency-event', { body: { eventId: evento!.id } });
  // The event gets no seal and the other's document is not marked as reported. That it can still
  // be sent shows that nothing about it was spent.
  expect(await filaDe('contingency_events', evento!)).toMatchObject({ sello_recibido_at: null });
  expect(await filaDe('dtes', documento)).toMatchObject({ informado_en: null });
  expect(await enviar(documento)).toMatchObject({ success: true });
});

test('a simplified invoice is stored with the total and the VAT that it shows, dated today and in no declared month', async () => {
  const rango = { tipo_documento: '02', rango_desde: 1, rango_hasta: 9, siguiente: 1 };
  await insertar(respaldo.base, 'correlative_authorizations', { company_id, ...rango });
  const recibo = construirDocumentoFSV({ total: 11.3 });
  const emitir = (cambios: object) =>
    cajero.rpc('emitir_fsv', {
      p_company_id: company_id,
      p_total: 11.3,
      p_documento: recibo,
      p_fecha_sv: diaSV(Date.now()),
      ...cambios,
    });
  // In PostgreSQL NaN equals NaN, so comparing the total with the document's would not stop the
  // second case. The third shows no VAT on 11.30, although the price includes it.
  for (const cambios of [
    { p_total: 0.01 },
    { p_total: 'NaN', p_documento: { totales: { total: 'NaN', gravada: 'NaN', iva: 'NaN' } } },
    { p_documento: { ...recibo, totales: { total: 11.3, gravada: 11.3, iva: 0 } } },
    { p_documento: {} },
    { p_fecha_sv: diaSV(Date.now() - 3 * 86_400_000) },
    { p_fecha_sv: '2999-01-01' },
  ]) {
    expect((await emitir(cambios)).status, JSON.stringify(cambios)).toBe(400);
  }
  const p_solicitud = crypto.randomUUID();
  // The number is still 1, so the refused attempts above used up none.
  expect((await emitir({ p_solicitud })).data).toMatchObject({ correlativo: 1, total: 11.3 });
  const declarado = {
    event_type: '17',
    event_code: 'X',
    tipo_documento: '02',
    periodo: mesDeHoy(),
  };
  // From here on the current month counts as declared, and a new receipt dated today is refused.
  await insertar(respaldo.base, 'dte_events', { company_id, status: 'accepted', ...declarado });
  expect((await emitir({})).error?.message).toContain('fecha_lejana');
  // A repeated request gets the receipt that it already made, number 1, even with an old date and
  // in a declared month. It is an answer given again, not a new sale.
  expect((await emitir({ p_solicitud, p_fecha_sv: '2020-01-01' })).data).toMatchObject({
    correlativo: 1,
  });
});

test.each([
  ['payments', { amount: 'NaN', payment_method: '01' }],
  ['payments', { amount: -5, payment_method: '01' }],
  ['dtes', { document_type: '01', total: 'NaN' }],
  ['products', { name: 'Pan', price: 'Infinity' }],
])('%s refuses %j', async (tabla, fila) => {
  // 23514 is PostgreSQL's code for a violated check constraint, so these rows fail on their values
  // and not for lack of rights. NaN needs its own guard: PostgreSQL sorts it above all numbers, so
  // a check for a positive amount lets it through.
  expect((await cajero.from(tabla).insert({ company_id, ...fila })).error?.code).toBe('23514');
});

test('no amount of any table can be NaN', async () => {
  // Lists the numeric columns of the public tables that no constraint named `cifras_finitas…`
  // covers. Adding such a column without the constraint makes this test fail and name it. Dropped
  // columns do not show up, since their type is reset to 0.
  const sinGuarda = await respaldo.base.consulta(
    `select c.relname, a.attname from pg_class c join pg_attribute a on a.attrelid = c.oid
      where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
        and a.atttypid = 'numeric'::regtype and not exists (
          select from pg_constraint k where k.conrelid = c.oid and a.attnum = any (k.conkey)
             and k.conname like 'cifras_finitas%')`,
  );
  expect(sinGuarda).toEqual([]);
});

test('a refused sale keeps its payment and its day; once sealed it lowers the stock, at the next send if need be', async () => {
  // The failure provoked below is logged as an error. The spy is taken away when the test ends,
  // also when it fails.
  const registro = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => registro.mockRestore());
  const { base } = respaldo;
  const pan = await insertar<{ id: string }>(base, 'products', {
    company_id,
    name: 'Pan',
    price: 1,
    stock: 10,
  });
  const items = [{ ...unaSolicitud('01').items[0]!, product_id: pan.id, quantity: 3 }];
  const venta = await documentoFirmado(negocio, '01', {
    solicitud: { items, paymentCondition: 1, cierre: { canal: 'pos', cobrada: false, pagos: [] } },
  });

  // Refuses once; the send after that is accepted.
  await insertar(base, 'simulador.hacienda', { modo: 'rechaza', descripcion_msg: 'NO', veces: 1 });
  expect(await enviar(venta)).toMatchObject({ success: false });
  const created_at = '2026-01-05 18:00:00+00';
  // As if it had been refused on another day, as a transfer with another total.
  const antes = `update payments set created_at = $2, amount = amount + 1, payment_method = '05'
    where dte_id = $1 returning id`;
  // The payment exists although the sale was refused, exactly one, and is now altered in its day,
  // amount and method.
  expect(await base.consulta(antes, [venta.id, created_at])).toHaveLength(1);

  // Selling 3 of 10 leaves 7, the very value forbidden here. Lowering the stock therefore fails,
  // and the seal must succeed in spite of it.
  await base.consulta('alter table products add constraint atascado check (stock <> 7)');
  expect(await enviar(venta)).toMatchObject({ success: true });
  const { total: amount } = verdaderas(venta);
  // The amount and the method are again those of the sale, while the day stays as it was. The
  // payment is looked up by the sale's id, which it shares.
  expect(await filaDe('payments', venta)).toMatchObject({
    amount,
    created_at,
    payment_method: '01',
  });
  expect(await filaDe('products', pan)).toMatchObject({ stock: 10 });

  await base.consulta('alter table products drop constraint atascado');
  // The first send makes up for the missed stock. The second must find it done: 7 and not 4.
  await enviar(venta);
  await enviar(venta);
  expect(await filaDe('products', pan)).toMatchObject({ stock: 7 });
  expect(await base.consulta('select from payments where dte_id = $1', [venta.id])).toHaveLength(1);
});
