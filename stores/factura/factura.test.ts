import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { lineaQueSeCorta, negocioConectado } from '@/emission/pruebas/negocioConectado';
import type { Borrador } from './borrador';

vi.mock('@/lib/device/red', () => ({ hayRed: async () => true }));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let tiendas: Awaited<ReturnType<typeof cargar>>;
const linea = lineaQueSeCorta();

async function cargar() {
  const { useInvoiceStore } = await import('./useInvoiceStore');
  const { useProfileStore } = await import('../useProfileStore');
  return { useInvoiceStore, useProfileStore, ...(await import('./emitirBorrador')) };
}

beforeAll(async () => {
  for (const nivel of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, nivel).mockImplementation(() => {});
  mundo = await negocioConectado();
  tiendas = await cargar();
  await tiendas.useProfileStore.getState().loadProfile(mundo.negocio.duena.id);
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(async () => {
  linea.reparar();
  await mundo.sql('delete from simulador.hacienda');
  await mundo.sql('update certificates set is_active = true');
});

const factura = () => tiendas.useInvoiceStore.getState();
const EMPRESA = () => mundo.negocio.empresa.id;

const CLIENTE: Partial<Borrador> = {
  client_name: 'Comercial Los Pinos',
  client_nit: '0614-010100-101-9',
  client_nrc: '98765-4',
  client_cod_actividad: '46900',
  client_desc_actividad: 'Venta al por mayor',
  client_departamento: 'San Salvador',
  client_municipio: 'San Salvador Centro',
  client_distrito: 'San Salvador',
  client_direccion: 'Avenida España 5',
  client_email: ' Compras@Example.com ',
};

async function producto(stock: number) {
  const fila = await insertar<{ id: string }>(mundo.respaldo.base, 'products', {
    company_id: EMPRESA(),
    name: 'Café',
    price: 11.3,
    stock,
  });
  return fila.id;
}
const existencias = async (id: string) =>
  (await mundo.sql('select stock from products where id = $1', id))[0]!.stock;
const pagosDe = (dteId: string) =>
  mundo.sql('select id, amount, payment_method from payments where dte_id = $1 order by id', dteId);

/** A draft of two coffees at 11.30, one with a discount. */
function componer(tipo: string, product_id?: string) {
  factura().createDraft(tipo);
  factura().updateClient(CLIENTE);
  factura().addItem({ description: 'Café molido', quantity: 2, price: 11.3, product_id });
  factura().addItem({ description: 'Taza', quantity: 1, price: 5, discount: 10 });
  return factura().draft!;
}

describe('a sale is settled once its document is out', () => {
  test('stock falls and the money is noted, once for two presses', async () => {
    const cafe = await producto(10);
    const { dte_id, total } = componer('01', cafe);
    expect(total).toBe(27.1);
    const [listo, segundo] = await Promise.all([
      tiendas.emitirBorrador(),
      tiendas.emitirBorrador(),
    ]);
    expect(listo).toEqual({
      clase: 'lista',
      exito: { invoiceId: dte_id, correoDestino: 'compras@example.com', avisoDeNumeracion: null },
    });
    expect(segundo).toBeNull();
    await expect.poll(() => existencias(cafe)).toBe(8);
    await expect
      .poll(() => pagosDe(dte_id))
      .toMatchObject([{ amount: 27.1, payment_method: '01' }]);
    expect(await mundo.filaDe(dte_id)).toMatchObject({ status: 'accepted', total: 27.1 });
    expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'fallo' });
  });

  test('goods that travelled with a remission leave the stock once they are sold', async () => {
    const taladro = await producto(2);
    const { dte_id } = componer('04', taladro);
    expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
    // As an app of another version may ask.
    await mundo.sql('select privado.bajar_existencias($1)', dte_id);
    componer('03', taladro);
    expect(await existencias(taladro)).toBe(2);
    expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
    await expect.poll(() => existencias(taladro)).toBe(0);
  });

  test('money that was taken before is linked and not noted again', async () => {
    const pagos = await Promise.all(
      [20, 7.1].map((amount) =>
        insertar<{ id: string }>(mundo.respaldo.base, 'payments', {
          company_id: EMPRESA(),
          amount,
          payment_method: '01',
        }),
      ),
    );
    const ids = pagos.map(({ id }) => id);
    const { dte_id } = componer('01');
    factura().updateDraftDetails({
      cobro_prepaid: true,
      payment_ids: ids,
      payment_id: ids[1],
      channel: 'pos',
    });
    await tiendas.emitirBorrador();
    await expect
      .poll(async () => (await pagosDe(dte_id)).map(({ id }) => id))
      .toEqual([...ids].sort());
  });

  test.each([
    ['on credit', '01', { payment_condition: 2 }],
    ['a purchase', '14', { client_nrc: '', client_nit: '', client_dui: '01234567-8' }],
  ])('%s brings no money yet', async (_, tipo, cambios) => {
    const cafe = await producto(10);
    const { dte_id } = componer(tipo, cafe);
    factura().updateDraftDetails({
      client_tipo_documento: tipo === '14' ? '13' : '36',
      ...cambios,
    });
    expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
    await expect.poll(() => existencias(cafe)).toBe(tipo === '14' ? 10 : 8);
    expect(await pagosDe(dte_id)).toEqual([]);
  });
});

test('without a certificate the draft is kept, and issued whole once there is one', async () => {
  await mundo.sql('update certificates set is_active = false');
  const cafe = await producto(10);
  const { dte_id, total } = componer('03', cafe);
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'sinCertificado' });
  expect(await tiendas.guardarComoBorrador(true)).toEqual({
    clase: 'lista',
    exito: { invoiceId: dte_id, needsCertificate: true },
  });
  expect(await mundo.filaDe(dte_id)).toMatchObject({
    status: 'draft',
    environment: '00',
    control_number: null,
    total,
  });
  expect(await existencias(cafe)).toBe(10);

  await mundo.sql('update certificates set is_active = true');
  const { submitDraftInvoiceToMH } = await import('@/emission');
  const resultado = await submitDraftInvoiceToMH(dte_id, EMPRESA(), '00');
  expect(resultado, resultado.error).toMatchObject({
    success: true,
    selloRecibido: expect.any(String),
  });
  expect((await mundo.filaDe(dte_id)).dte_json).toMatchObject({
    receptor: { direccion: { complemento: 'Avenida España 5' }, nrc: '987654' },
    resumen: { totalPagar: total },
  });
  await expect.poll(() => existencias(cafe)).toBe(8);
  await expect.poll(() => pagosDe(dte_id)).toMatchObject([{ amount: total }]);
});

test('a draft whose document is out with another payment ends there, and says so', async () => {
  const { dte_id } = componer('01');
  const borrador = factura().draft!;
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
  factura().loadDraft({ ...borrador, cobro_prepaid: true, payment_ids: [crypto.randomUUID()] });
  expect(await tiendas.emitirBorrador()).toMatchObject({
    clase: 'yaSalio',
    invoiceId: dte_id,
    mensaje: expect.stringContaining('con otro pago'),
  });
  expect(factura().draft?.status).toBe('submitted');
});

test('a deposit that somebody invoiced while the rest was charged is no payment to hand back', async () => {
  componer('01');
  const [deposito, resto] = [crypto.randomUUID(), crypto.randomUUID()];
  const borrador = { ...factura().draft!, cobro_prepaid: true, payment_ids: [deposito] };
  factura().loadDraft(borrador);
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
  factura().loadDraft({ ...borrador, payment_ids: [deposito, resto] });
  expect(await tiendas.emitirBorrador()).toMatchObject({
    clase: 'yaSalio',
    mensaje: expect.stringContaining('No devuelvas nada'),
  });
});

test('a lost connection is no missing certificate', async () => {
  componer('01');
  linea.cortar(/certificates/);
  expect(await tiendas.emitirBorrador()).toMatchObject({
    clase: 'fallo',
    mensaje: expect.stringContaining('Revisa tu conexión'),
  });
});

test('what the business itself lacks is told in words, and not for a sale to mend', async () => {
  const { company } = tiendas.useProfileStore.getState();
  const conDatos = (datos: Partial<typeof company>) =>
    tiendas.useProfileStore.getState().updateCompany(datos!);
  await conDatos({ nrc: null, email: null });
  componer('01');
  const desenlace = await tiendas.emitirBorrador();
  await conDatos({ nrc: company!.nrc, email: company!.email });
  expect(desenlace).toMatchObject({
    clase: 'faltaDelNegocio',
    mensaje: expect.stringMatching(/^Tu NRC: .*\n\nEl correo del negocio/),
  });
});

test('a refused document comes back whole, and its correction is settled as the sale it is', async () => {
  const cafe = await producto(10);
  const borrador = componer('01', cafe);
  factura().updateDraftDetails({ payment_method: '02', payment_reference: 'A-1' });
  factura().addItem({
    description: 'Habitación',
    quantity: 2,
    price: 50,
    _hotelItem: true,
    hotel_nights: 2,
    hotel_venta_gravada: 88.5,
    hotel_iva: 11.5,
    hotel_contribucion_turismo: 4.43,
    hotel_total_pagar: 104.43,
    tributos_especificos: [{ codigo: '59' }],
  });
  const { total, items } = factura().draft!;
  await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', descripcion_msg: 'NIT', veces: 1 });
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'fallo', titulo: 'Error' });
  expect(await existencias(cafe)).toBe(10);

  const fila = await mundo.filaDe(borrador.dte_id);
  factura().clearDraft();
  factura().loadDraftFromRejectedDte(fila as never);
  const { draft, correctionOfDteId } = factura();
  expect(correctionOfDteId).toBe(borrador.dte_id);
  expect(draft).toMatchObject({
    ...CLIENTE,
    total,
    payment_method: '02',
    payment_reference: 'A-1',
    items: items.map(({ id, ...articulo }) => articulo),
  });

  expect(await tiendas.emitirBorrador()).toMatchObject({
    clase: 'lista',
    exito: { invoiceId: borrador.dte_id },
  });
  expect(factura().correctionOfDteId).toBeNull();
  expect(await mundo.filaDe(borrador.dte_id)).toMatchObject({ status: 'accepted', total });
  await expect.poll(() => existencias(cafe)).toBe(8);
  await expect.poll(() => pagosDe(borrador.dte_id)).toHaveLength(1);
});

test('refused after the client took it along, it is sent at once and settled no second time', async () => {
  const cafe = await producto(10);
  const { dte_id } = componer('01', cafe);
  await mundo.hacienda({ modo: 'sin_respuesta' });
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
  await expect.poll(() => existencias(cafe)).toBe(8);

  const { submitDraftInvoiceToMH } = await import('@/emission');
  await mundo.sql('delete from simulador.hacienda');
  await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
  expect(await submitDraftInvoiceToMH(dte_id, EMPRESA())).toMatchObject({ success: false });
  factura().loadDraftFromRejectedDte((await mundo.filaDe(dte_id)) as never);
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
  expect(await mundo.filaDe(dte_id)).toMatchObject({ status: 'accepted', is_contingency: true });
  await new Promise((listo) => setTimeout(listo, 300));
  expect(await existencias(cafe)).toBe(8);
  expect(await pagosDe(dte_id)).toHaveLength(1);
  await mundo.sql(`update contingency_events set end_time = now(), status = 'processed'`);
});

describe('a credit note takes no more than earlier ones left', () => {
  const CCF = 'C0B1C2D3-0000-4000-8000-00000000000C';
  async function acreditar(price: number, ...documentos: string[]) {
    factura().createDraft('05');
    factura().updateClient(CLIENTE);
    factura().addItem({ description: 'Devolución', quantity: 1, price });
    factura().updateDraftDetails({
      documentos_relacionados: documentos.map((numeroDocumento) => ({
        tipoDocumento: '03',
        tipoGeneracion: 1,
        numeroDocumento,
        fechaEmision: '2026-02-20',
        totalOriginal: 113,
      })),
    });
    return tiendas.emitirBorrador();
  }

  test('an invalidated one frees what it had taken', async () => {
    const primera = await acreditar(60, CCF);
    expect(primera).toMatchObject({ clase: 'lista' });
    expect(await acreditar(60, CCF)).toEqual({
      clase: 'excedeSaldo',
      titulo: 'El monto excede el saldo disponible',
      mensaje: [
        'Esta Nota de Crédito ($67.80) excede el saldo disponible del CCF original.',
        '',
        'Total CCF: $113.00',
        'Notas de crédito anteriores: -$67.80',
        'Saldo restante: $45.20',
        '',
        'El Ministerio de Hacienda rechazará esta NC. Ajusta el monto a máximo $45.20.',
      ].join('\n'),
    });
    await mundo.sql(`update dtes set status = 'cancelled' where document_type = '05'`);
    expect(await acreditar(60, CCF)).toMatchObject({ clase: 'lista' });
  });

  test('one about several documents stays within the first, which its lines name', async () => {
    const [uno = '', otro = ''] = ['D', 'E'].map((final) => CCF.replace(/C$/, final));
    expect(await acreditar(200, uno, otro)).toMatchObject({ clase: 'excedeSaldo' });
    expect(await acreditar(100, uno, otro)).toMatchObject({ clase: 'lista' });
    expect(await acreditar(1, uno)).toMatchObject({ clase: 'excedeSaldo' });
    expect(await acreditar(100, otro)).toMatchObject({ clase: 'lista' });
  });
});

test('cash taken at the counter holds its total too, though no payment is stored yet', async () => {
  factura().createDraft('01');
  factura().addItem({ id: 'pan', description: 'Pan', quantity: 2, price: 5 });
  factura().loadDraft(factura().draft!);
  factura().updateItem('pan', { quantity: 1 });
  expect(await tiendas.emitirBorrador()).toMatchObject({
    mensaje: expect.stringContaining('ya se cobró por $10.00'),
  });
});

test('a sale that is paid goes out with that total and that form of payment, or not at all', async () => {
  factura().createDraft('01');
  factura().addItem({ id: 'pan', description: 'Pan', quantity: 2, price: 5 });
  factura().updateDraftDetails({ cobro_prepaid: true, payment_method: '02' });
  const negada = async (mensaje: string) =>
    expect(await tiendas.emitirBorrador()).toMatchObject({
      mensaje: expect.stringContaining(mensaje),
    });
  factura().updateItem('pan', { quantity: 3 });
  await negada('ya se cobró por $10.00 y el documento suma $15.00');
  factura().updateItem('pan', { quantity: 1, price: 10 });
  factura().updateDraftDetails({ payment_method: '01' });
  await negada('ya se cobró con Tarjeta');
  factura().updateDraftDetails({ payment_method: '02' });
  expect(await tiendas.emitirBorrador()).toMatchObject({ clase: 'lista' });
});
