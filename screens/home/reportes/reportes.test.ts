/*
 * Checks how daily sales are cut into buckets, and then what the report's reads return for a
 * seeded business. The first test is pure and runs on fixed dates. The second inserts documents,
 * payments and a shift into the backend that beforeAll opens and afterAll closes, takes the window
 * from loadAnalytics and hands it to the later reads. Its expected figures all come from that one
 * seed, so changing a single row moves several of them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { negocioConectado } from '@/emission/pruebas/negocioConectado';
import { ejesDe, serieDeIngresos } from './serieDeIngresos';

/**
 * A Saturday, so the seven-day labels start on a Sunday with 'D'.
 */
const HOY = '2026-03-21';
const dia = (dia: string, ventas: number) => ({ dia, ventas, documentos: 1 });
/**
 * The days sit on the edges: one after today, the first day inside the week and the one just
 * before it, the first day of the twelve months and the eve of that.
 */
const VENTAS = [
  dia('2026-03-22', 900),
  dia(HOY, 0.1),
  dia('2026-03-15', 0.2),
  dia('2026-03-14', 5),
  dia('2025-04-01', 7),
  dia('2025-03-31', 900),
];

// Each row gives the days, the number of buckets, the first date, the labels and the revenues that
// are not zero. Weeks count back from today, so the 15th (6 days ago) shares the newest one with
// today and the 14th (7 days ago) falls in the one before. By months, the day after today still
// lands in March: 900 + 0.1 + 0.2 + 5 = 905.3.
test.each([
  [7, 7, '2026-03-15', ['D', 'L', 'M', 'M', 'J', 'V', 'Hoy'], [0.2, 0.1]],
  [30, 30, '2026-02-20', ['20 feb', '27', '7', '14', 'Hoy'], [5, 0.2, 0.1]],
  [90, 13, '2025-12-21', ['21 dic', '11 ene', '1 feb', '22 feb', 'Hoy'], [5, 0.3]],
  [365, 12, '2025-04-01', ['abr', 'jul', 'oct', 'dic', 'mar'], [7, 905.3]],
])('the series of %d days', (dias, tramos, inicio, ejes, ingresos) => {
  const serie = serieDeIngresos(VENTAS, dias, HOY);
  expect([serie.length, serie[0]?.date]).toEqual([tramos, inicio]);
  expect(ejesDe(serie, dias === 7 ? 7 : 5)).toEqual(ejes);
  // Dropping the empty buckets leaves the order visible, oldest first. The exact 0.3 also needs a
  // sum free of float residue, since plain 0.1 + 0.2 would not equal it.
  expect(serie.map(({ revenue }) => revenue).filter(Boolean)).toEqual(ingresos);
});

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
beforeAll(async () => {
  mundo = await negocioConectado();
});
afterAll(() => mundo.respaldo.cerrar());

test('every amount counts sales alone, with their sign, in the business’s environment', async () => {
  const { empresa, duena } = mundo.negocio;
  const { base } = mundo.respaldo;
  const company_id = empresa.id;
  const ana = await mundo.respaldo.persona();
  await insertar(base, 'company_users', {
    company_id,
    user_id: ana.id,
    full_name: 'Ana',
    commission_mode: 'flat_per_invoice',
    commission_rate: 2,
  });
  // Yesterday at 21:30 in El Salvador.
  const ayer = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10);
  // El Salvador is at UTC-6, so 03:30Z is 21:30 on the local clock. The hour 21 and the clock-in
  // minute 21 * 60 + 30 expected below follow from it, and 05:00Z gives 23:00 and a shift of 1.5
  // hours.
  const created_at = `${ayer}T03:30:00Z`;
  // Each default body carries 'Pan' for the whole total, split into taxed and exempt, a tip under
  // noGravado, and a line with a codTributo worth 1.13 less 0.13 of IVA. Only the first may show
  // up as a product; the last one belongs to the taxes.
  const documento = (document_type: string, status: string, total: number, mas = {}) =>
    insertar(base, 'dtes', {
      company_id,
      document_type,
      status,
      total,
      created_at,
      client_name: 'Luis',
      created_by_user_id: ana.id,
      dte_json: JSON.stringify({
        cuerpoDocumento: [
          { descripcion: 'Pan', cantidad: 2, ventaGravada: total - 1, ventaExenta: 1 },
          { descripcion: 'Propina', cantidad: 1, noGravado: 3 },
          {
            descripcion: 'Armas',
            codTributo: 'A6',
            cantidad: 1,
            ventaGravada: 1.13,
            ivaItem: 0.13,
          },
        ],
        resumen: {
          tributos: [
            { codigo: '20', valor: 9 },
            { codigo: 'D1', descripcion: 'FOVIAL', valor: 0.2 },
          ],
        },
      }),
      ...mas,
    });
  await documento('01', 'accepted', 100);
  await documento('03', 'accepted', 50, { created_by_user_id: duena.id });
  // This type subtracts: 100 + 50 - 10, plus the draft's 5, makes the 145 of revenue.
  await documento('05', 'accepted', 10);
  // The body is malformed on purpose: the draft's total still counts in the revenue, while the
  // read of products and taxes has to get past it.
  await documento('01', 'draft', 5, {
    dte_json: JSON.stringify({ cuerpoDocumento: 'x', resumen: 1 }),
  });
  // None of these four may reach the revenue. The first three still count as documents of their
  // hour; the last belongs to the other environment and counts nowhere.
  await documento('14', 'accepted', 1000);
  await documento('01', 'rejected', 2000);
  await documento('01', 'cancelled', 3000);
  await documento('01', 'accepted', 4000, { environment: '01' });
  // Only 75 and 25 are payments of this environment, hence the 75% and 25% below.
  for (const [payment_method, amount, environment] of [
    ['01', 75],
    ['02', 25],
    ['retiro', 50],
    ['fondo_inicial', 20],
    ['01', 999, '01'],
  ])
    await insertar(base, 'payments', {
      company_id,
      payment_method,
      amount,
      environment,
      created_at,
    });
  await insertar(base, 'time_entries', {
    company_id,
    user_id: ana.id,
    clock_in: created_at,
    clock_out: `${ayer}T05:00:00Z`,
  });

  const servidor = await import('./servidor');
  const { ventana, resumen, serie } = await servidor.loadAnalytics(empresa as never, 7);
  // The subtracting document is not counted as an invoice: 145 / 3 = 48.33.
  expect(resumen).toMatchObject({ total_revenue: 145, invoice_count: 3, average_ticket: 48.33 });
  expect(serie.filter(({ revenue }) => revenue)).toMatchObject([
    { revenue: 145, invoice_count: 3 },
  ]);
  // Quantities and taxes carry the sign too: 2 + 2 - 2 units of 'Pan', and 1 + 1 - 1 for 'A6'.
  expect(await servidor.leerProductosYTributos(ventana)).toEqual({
    productos: [{ product_name: 'Pan', quantity_sold: 2, total_revenue: 140 }],
    tributos: [
      { codigo: 'A6', descripcion: 'Armas', total: 1 },
      { codigo: 'D1', descripcion: 'FOVIAL', total: 0.2 },
    ],
  });
  const bloques = await servidor.loadBreakdowns(ventana, { id: duena.id, nombre: 'Dueña' });
  // Sellers count accepted sales only, so Ana has 100 - 10 = 90 of 140, or 64%, and one invoice at
  // a flat 2. The owner has no team row and earns no commission. The object around a null ultima
  // means that the payroll read worked and found nothing.
  expect(bloques).toMatchObject({
    vendedores: [
      { nombre: 'Ana', ventas: 90, documentos: 1, commission: 2, pct_of_total: 64 },
      { nombre: 'Dueña', ventas: 50, commission: 0 },
    ],
    pagos: [{ label: 'Efectivo', pct: 75 }, { pct: 25 }],
    clientes: [{ client_name: 'Luis', total_revenue: 145 }],
    jornadas: [{ name: 'Ana', hours: 1.5, avgInMin: 21 * 60 + 30, avgOutMin: 23 * 60 }],
    planilla: { ultima: null },
  });
  expect(bloques.horas?.[21]).toEqual({ hora: 21, cuenta: 7 });
  expect(bloques.estados).toContainEqual({ status: 'accepted', cuenta: 4, ventas: 140 });

  // Someone outside the business asks for the same window and must get Postgres's
  // insufficient_privilege code.
  const extrana = await mundo.respaldo.persona();
  expect((await extrana.cliente.rpc('productos_y_tributos', ventana)).error?.code).toBe('42501');
});
