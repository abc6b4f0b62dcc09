/*
 * Runs one in-memory phone's worth of code as if it were several, to show that repeated and
 * simultaneous calls for one sale leave one document, one number, one stock movement and one
 * payment. The tests share one connected business and one line whose answers can be made to
 * vanish. Each test creates its own product or sale, then reads the counters, stock and payments
 * back by SQL. The numbering carries over from test to test, so expected numbers are counted from
 * a value read beforehand.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { unArticulo, unaSolicitud } from './builders/pruebas/ejemplos';
import { totalesDe } from './builders/totalesDe';
import { lineaQueSeCorta, negocioConectado } from './pruebas/negocioConectado';

vi.mock('@/lib/device/red', () => ({ hayRed: async () => true, escucharRed: () => () => {} }));
// Each call is a phone of its own: they meet at the backend alone.
vi.mock('./unaVez', async () => ({ unaVez: (await import('./porTurno')).porTurno }));
// A new id per call keeps the backend from recognising two calls as coming from the same phone.
vi.mock('@/lib/api/instalacion', () => ({ idDeInstalacion: async () => crypto.randomUUID() }));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
const linea = lineaQueSeCorta();
beforeAll(async () => {
  mundo = await negocioConectado();
});
afterAll(() => mundo.respaldo.cerrar());

test.each([
  ['its number is free', 0],
  ['its number belongs to another document', 1],
])(
  'a saved draft issued by two phones takes number, stock and money once: %s',
  async (_, ocupados) => {
    const { negocio, respaldo, sql } = mundo;
    const { guardarBorrador } = await import('./guardarBorrador');
    const { createAndSubmitInvoice, submitDraftInvoiceToMH } = await import('./index');
    const companyId = negocio.empresa.id;
    const producto = await insertar<{ id: string }>(respaldo.base, 'products', {
      company_id: companyId,
      name: 'Café molido',
      price: 11.3,
      stock: 10,
    });
    // With no number given yet this yields 0, so the arithmetic below also holds on an empty
    // table.
    const numeros = async () =>
      (
        await sql<{ n: number }>(
          'select coalesce(max(ultimo), 0)::int as n from privado.numeracion',
        )
      )[0]!.n;
    const antes = await numeros();
    // The authority already holds the next number: with 7 as the last one and one taken, 8 is
    // occupied and the sale must end with 9.
    for (let i = 1; i <= ocupados; i++)
      await insertar(respaldo.base, 'simulador.documentos', {
        nit: negocio.nit,
        numero_control: `DTE-01-M001P001-${String(antes + i).padStart(15, '0')}`,
      });
    const solicitud = unaSolicitud('01', {
      ambiente: '00',
      dteId: crypto.randomUUID(),
      companyId,
      items: [unArticulo({ product_id: producto.id, quantity: 2.5 })],
      cierre: { cobrada: false, pagos: [] },
    });
    await guardarBorrador(solicitud, totalesDe(solicitud));
    // The first request for a number is carried out but its answer is lost, so the attempt fails
    // with a number already reserved.
    linea.cortar(/next_dte_number/, 'despues', 1);
    expect(await submitDraftInvoiceToMH(solicitud.dteId!, companyId)).toMatchObject({
      success: false,
    });

    const enviar = () => submitDraftInvoiceToMH(solicitud.dteId!, companyId);
    const [uno, otro] = await Promise.all([enviar(), enviar()]);
    expect([uno, otro]).toMatchObject([{ success: true }, { controlNumber: uno.controlNumber }]);
    // The lost attempt and both retries share one number; the only extra ones are those found
    // occupied.
    expect(await numeros()).toBe(antes + ocupados + 1);
    // 2.5 × 11.30 = 28.25, in a single row. It is polled because the payment may land after the
    // calls return.
    await expect
      .poll(() => sql('select amount from payments where dte_id = $1', solicitud.dteId))
      .toEqual([{ amount: 28.25 }]);
    const existencias = () => sql('select stock from products where id = $1', producto.id);
    // The 2.5 sold count as 3 units, so 10 becomes 7; a second deduction would leave 4.
    await expect.poll(existencias).toEqual([{ stock: 7 }]);
    // And if somebody presses again tomorrow.
    await createAndSubmitInvoice(solicitud);
    // A poll would pass at once on the 7 already there, so the wait gives a late second deduction
    // time to show.
    await new Promise((listo) => setTimeout(listo, 200));
    expect(await existencias()).toEqual([{ stock: 7 }]);
  },
);

test('of two phones that took cash for one account, the second is told', async () => {
  const { createAndSubmitInvoice } = await import('./index');
  const cuenta = unaSolicitud('01', {
    ambiente: '00',
    dteId: crypto.randomUUID(),
    companyId: mundo.negocio.empresa.id,
    certificateId: mundo.negocio.certificateId,
  });
  // The document id stays the same and only `cobro` varies: repeating it is a retry, while a
  // different one is a second taking of cash.
  const cobrar = (cobro: string) =>
    createAndSubmitInvoice({ ...cuenta, cierre: { cobrada: false, pagos: [], cobro } });
  expect(await cobrar('uno')).toMatchObject({ success: true });
  expect(await cobrar('uno')).toMatchObject({ success: true });
  expect(await cobrar('otro')).toMatchObject({ success: false, yaSalio: true });
});

test('while answers get lost, each sale ends as one document, with numbers in a row', async () => {
  const { negocio, respaldo, sql } = mundo;
  const { createAndSubmitInvoice } = await import('./index');
  const companyId = negocio.empresa.id;
  const producto = await insertar<{ id: string }>(respaldo.base, 'products', {
    company_id: companyId,
    name: 'Pan',
    price: 11.3,
    stock: 100,
  });
  const antes = await sql<{ n: number }>('select ultimo::int as n from privado.numeracion');
  const ventas = Array.from({ length: 20 }, () =>
    unaSolicitud('01', {
      ambiente: '00',
      dteId: crypto.randomUUID(),
      companyId,
      certificateId: negocio.certificateId,
      items: [unArticulo({ product_id: producto.id, quantity: 2 })],
      cierre: { cobrada: false, pagos: [] },
    }),
  );
  const ids = ventas.map(({ dteId }) => dteId);
  linea.perderUnaDeCada(8);
  // Every retry sends the same request with the same id, so an attempt whose answer was lost is
  // resumed rather than duplicated.
  await Promise.all(
    ventas.map((venta) =>
      expect
        .poll(() => createAndSubmitInvoice(venta), { timeout: 45_000 })
        .toMatchObject({ success: true }),
    ),
  );
  linea.reparar();

  const numeros = await sql<{ n: number }>(
    `select right(control_number, 15)::int as n from dtes
      where id = any ($1) and status = 'accepted' order by 1`,
    ids,
  );
  // Sales finish in any order, so the numbers are compared sorted: a gap or a repeat breaks the
  // row.
  expect(numeros.map(({ n }) => n)).toEqual(ventas.map((_, i) => (antes[0]?.n ?? 0) + i + 1));
  // 20 sales of 2 units take 40 from 100, and 20 × 22.60 makes 452.
  await expect
    .poll(() =>
      sql(
        `select stock, (select sum(amount) from payments where dte_id = any ($2)) as cobrado
           from products where id = $1`,
        producto.id,
        ids,
      ),
    )
    .toEqual([{ stock: 60, cobrado: 452 }]);
}, 60_000);
