import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar, LUGAR } from '@/backend/seed/crear';
import { construirDocumentoFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { documentoFirmado } from '../documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '../negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '../respaldoDePrueba';

/** A cashier with a token of their own bends neither the day of a sale nor whose drawer it is in. */

let respaldo: Respaldo;
/** The business, as one of its cashiers writes to it. */
let suyo: NegocioQueEmite;
let otroLugar: string;

const HOY = diaSV(Date.now());
const HACE_UN_MES = new Date(Date.now() - 30 * 86_400_000);

beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  const negocio = await negocioQueEmite(respaldo);
  const duena = await respaldo.persona();
  suyo = { ...negocio, duena };
  const company_id = negocio.empresa.id;
  await insertar(respaldo.base, 'company_users', {
    company_id,
    full_name: 'Caja',
    user_id: duena.id,
    assigned_locations: [negocio.locationId],
    can_manage_corte: true,
  });
  const sucursal = { name: 'Sucursal', tipo_establecimiento: '01', cod_establecimiento: 'S001' };
  const { id } = await insertar(respaldo.base, 'locations', { ...LUGAR, ...sucursal, company_id });
  otroLugar = id as string;
});
afterAll(() => respaldo.cerrar());

const filaDe = async (id: string) =>
  (await respaldo.base.consulta('select * from dtes where id = $1', [id]))[0];
const enviar = async (dteId: string) => {
  const body = { dteId, companyId: suyo.empresa.id, ambiente: '00' };
  return (await suyo.duena.cliente.functions.invoke('submit-to-mh', { body })).data;
};

test.each([30, 400])(
  'a document that is sent %i days after it was made goes out as of today',
  async (dias) => {
    const fecha = new Date(Date.now() - dias * 86_400_000);
    const { id, numero } = await documentoFirmado(suyo, '01', { fecha });
    expect(await enviar(id)).toMatchObject({ success: true });
    const fila = await filaDe(id);
    expect(fila).toMatchObject({ status: 'accepted', emission_date: HOY });
    // Numbers begin anew each year.
    expect(fila!.control_number === numero).toBe(diaSV(fecha).slice(0, 4) === HOY.slice(0, 4));
  },
);

test('what is handed over without a seal is of today, and keeps its day from then on', async () => {
  const contingencia = { contingencia: 3 };
  await expect(
    documentoFirmado(suyo, '01', { ...contingencia, fecha: HACE_UN_MES }),
  ).rejects.toThrow('lleva la fecha de hoy');

  const { id, documento } = await documentoFirmado(suyo, '01', contingencia);
  const fechar = async (fecEmi: string) => {
    const identificacion = { ...documento.identificacion, fecEmi };
    const dte_json = { ...documento, identificacion };
    return (await suyo.duena.cliente.from('dtes').update({ dte_json }).eq('id', id)).error;
  };
  expect((await fechar(diaSV(HACE_UN_MES)))?.message).toMatch('lleva la fecha de hoy');
  const entregado = diaSV(Date.now() - 3 * 86_400_000);
  await respaldo.base.consulta('update dtes set emission_date = $2 where id = $1', [id, entregado]);
  expect(await fechar(entregado)).toBeNull();
});

test('the money of a document is of its day, and of the next cut when it came after one', async () => {
  const { duena, empresa } = suyo;
  const cierre = { canal: 'pos', cobrada: false, pagos: [] };
  const hace = (ms: number) => new Date(Date.now() - ms);
  const { id } = await documentoFirmado(suyo, '01', { solicitud: { cierre }, fecha: hace(2_000) });
  const corte = { company_id: empresa.id, cashier_id: duena.id, opened_at: hace(1_000) };
  const hecho = await duena.cliente
    .from('cortes_caja')
    .insert({ ...corte, closed_at: hace(0) })
    .select('closed_at')
    .single();
  await enviar(id);
  const pagos = duena.cliente.from('payments');
  const { data } = await pagos.select('created_at').eq('id', id).single();
  expect(data!.created_at).toBe(hecho.data!.closed_at);

  const vendido = diaSV(HACE_UN_MES);
  const viejo = await insertar<{ id: string }>(respaldo.base, 'dtes', {
    company_id: empresa.id,
    document_type: '01',
    status: 'accepted',
    total: 7,
    emission_date: vendido,
    emission_time: '12:00',
  });
  const suyoDeHoy = { id: viejo.id, dte_id: viejo.id, company_id: empresa.id, amount: 7 };
  const tarde = await pagos.insert(suyoDeHoy).select('created_at').single();
  expect(diaSV(tarde.data!.created_at)).toBe(vendido);
});

test('money that was noted before its document stays in its day and its cut', async () => {
  const { duena, empresa } = suyo;
  const created_at = new Date(Date.now() - 86_400_000).toISOString();
  const fila = { id: crypto.randomUUID(), company_id: empresa.id };
  await insertar(respaldo.base, 'payments', { ...fila, amount: 12, created_at });
  await insertar(respaldo.base, 'dtes', {
    ...fila,
    document_type: '01',
    status: 'transitorio',
    total: 12,
    emission_date: HOY,
    solicitud: { cierre: { cobrada: true, pagos: [fila.id] } },
  });
  const { data } = await duena.cliente
    .from('payments')
    .update({ dte_id: fila.id })
    .eq('id', fila.id)
    .select('created_at')
    .single();
  expect(new Date(data!.created_at).toISOString()).toBe(created_at);
});

test('a sale, its money and a withdrawal are in the drawer of the own place', async () => {
  const { empresa, locationId, duena } = suyo;
  const { cliente } = duena;
  const fila = { company_id: empresa.id, location_id: otroLugar };
  const rango = { tipo_documento: '02', rango_desde: 1, rango_hasta: 9, siguiente: 1 };
  const { base } = respaldo;
  await insertar(base, 'correlative_authorizations', { company_id: empresa.id, ...rango });
  const hechos = await Promise.all([
    cliente
      .from('dtes')
      .insert({ ...fila, document_type: '01' })
      .select('id, location_id'),
    cliente
      .from('payments')
      .insert({ ...fila, amount: 5 })
      .select('location_id'),
    cliente
      .from('payments')
      .insert({ ...fila, amount: 5, payment_method: 'retiro' })
      .select('location_id'),
  ]);
  for (const { data } of hechos) expect(data).toMatchObject([{ location_id: locationId }]);
  const llevado = await cliente
    .from('dtes')
    .update({ location_id: otroLugar })
    .eq('id', hechos[0].data![0]!.id)
    .select('location_id');
  expect(llevado.data).toEqual([{ location_id: locationId }]);
  // Yesterday would be taken as it is in the first hour after midnight.
  const manana = diaSV(Date.now() + 86_400_000);
  await cliente.rpc('emitir_fsv', {
    p_company_id: empresa.id,
    p_total: 5,
    p_documento: construirDocumentoFSV({ total: 5 }),
    p_fecha_sv: manana,
    p_location_id: otroLugar,
  });
  expect(await base.consulta('select location_id, fecha_sv from fsv_documentos')).toMatchObject([
    { location_id: locationId, fecha_sv: HOY },
  ]);

  const cerrar = (location_id: string) =>
    cliente.from('cierres_caja').insert({ ...fila, location_id, fecha: HOY });
  expect((await cerrar(otroLugar)).error?.message).toMatch('Esa caja es de otro lugar');
  expect((await cerrar(locationId)).error).toBeNull();

  // The document of somebody else's place, sent by this phone: its money stays with it.
  const deAlla = await insertar<{ id: string }>(base, 'dtes', {
    ...fila,
    document_type: '01',
    status: 'accepted',
    total: 7,
  });
  const pago = { ...fila, id: deAlla.id, dte_id: deAlla.id, amount: 7, location_id: locationId };
  const { data } = await cliente.from('payments').insert(pago).select('location_id');
  expect(data).toEqual([{ location_id: otroLugar }]);
});
