/*
 * Seeds the bakery's simplified invoices, its online charges, last month's fee on them and a
 * finished contingency. Each sale runs through `vender`, which numbers the receipt in the database
 * and records its payment; a paid charge makes its sale first and then stores itself with the
 * receipt's number. Sales run one after another because the numbers follow the order of the calls.
 * The authorised range must exist before the first of them. Times are set from `ahora`, so past
 * sales stay in the past.
 */
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import { construirDocumentoFSV, type ItemFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { round2 } from '@/lib/utils/dinero/round2';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { insertar } from './crear';
import { DEMO } from './ids';
import { type CobroDeLaDemo, sembrarCobro } from './wompi';

const HORA = 3_600_000;
const DIA = 24 * HORA;

interface Venta {
  /**
   * Dates the receipt and the payment alike, in place of the moment of seeding.
   */
  cuando: Date;
  /**
   * Prices here are final: `vender` adds them up as they are, with no tax put on top.
   */
  items: [descripcion: string, cantidad: number, precioUnitario: number][];
  metodoPago?: string;
  /** The charge's id and the gateway's, for money that came through it. */
  pasarela?: Record<
    'id' | 'wompi_transaction_id' | 'wompi_authorization_code' | 'reference',
    string
  >;
}

/** One simplified invoice with its payment, as if sold at that moment. */
async function vender(tx: Consultable, company: unknown, venta: Venta) {
  // Builds the document, has it numbered, dates it and adds the payment that points to it. Returns
  // what a charge needs to refer to the receipt.
  const { cuando, metodoPago = '01', pasarela } = venta;
  const items: ItemFSV[] = venta.items.map(([descripcion, cantidad, precioUnitario]) => ({
    descripcion,
    cantidad,
    precioUnitario,
  }));
  // Rounded once, after the sum, which clears the residue of binary fractions: 40 at 0.15 and 4 at
  // 1 make 10.
  const total = round2(items.reduce((suma, i) => suma + i.cantidad * i.precioUnitario, 0));
  const documento = construirDocumentoFSV({
    company: company as Record<string, unknown>,
    total,
    items,
    metodoPago,
  });
  // The database assigns id and number together. It is told the day but not the hour.
  const [numerada] = await tx.consulta<{ recibo: { id: string; correlativo: number } }>(
    'select privado.numerar_fsv($1, $2, $3, $4, $5, null) as recibo',
    [DEMO.panaderia, total, documento, diaSV(cuando), DEMO.casaMatriz],
  );
  const { id, correlativo } = numerada!.recibo;
  // Sets the exact moment of the sale, which the numbering call had no way to know.
  await tx.consulta('update public.fsv_documentos set created_at = $1 where id = $2', [cuando, id]);
  // With a gateway, the spread at the end also sets the payment's own id to the charge's, so both
  // rows share one id. Without it, the spread adds nothing.
  await insertar(tx, 'public.payments', {
    company_id: DEMO.panaderia,
    location_id: DEMO.casaMatriz,
    amount: total,
    payment_method: metodoPago,
    channel: 'pos',
    fsv_documento_id: id,
    correlativo,
    correlative_authorization_id: DEMO.rangoFSV,
    created_by: DEMO.caja,
    payment_date: diaSV(cuando),
    created_at: cuando,
    ...(pasarela && { ...pasarela, notes: 'Wompi' }),
  });
  return { id, correlativo, total };
}

/** Receipts of last month and today, charges in every state, and a contingency that is over. */
export async function sembrarVentas(tx: Consultable, ajustes: Ajustes, ahora = Date.now()) {
  const hoy = diaSV(ahora);
  const inicioDeHoy = inicioDelDiaSV(hoy).getTime();
  /** A moment of today that has passed, also just after midnight. */
  const deHoy = (parte: number) => new Date(inicioDeHoy + (ahora - inicioDeHoy) * parte);
  const primeroDelMes = inicioDelDiaSV(`${hoy.slice(0, 8)}01`).getTime();
  // Counts back from midnight on the first of this month: (24, 8) in a month of 30 days is the 7th
  // at 08:00. From 1 to 28 days back always falls within last month.
  const delMesPasado = (diasAntesDelFin: number, hora: number) =>
    new Date(primeroDelMes - diasAntesDelFin * DIA + hora * HORA);

  const [empresa] = await tx.consulta('select * from public.companies where id = $1', [
    DEMO.panaderia,
  ]);
  // Goes in before any sale, with `siguiente` at the start of the range; the payments refer to it
  // by this id.
  await insertar(tx, 'public.correlative_authorizations', {
    id: DEMO.rangoFSV,
    company_id: DEMO.panaderia,
    tipo_documento: '02',
    resolucion: '15012-RES-CR-48213-2026',
    rango_desde: 1,
    rango_hasta: 500,
    siguiente: 1,
  });

  const cobro = (id: string, valores: CobroDeLaDemo) => sembrarCobro(tx, ajustes, id, valores);
  const cobroPagado = async (id: string, cuando: Date, items: Venta['items']) => {
    // The last four characters of the id make the gateway's references recognisable and distinct:
    // charge 52 gives demo-0052, A0052 and QV-0052.
    const clave = id.slice(-4);
    const pasarela = {
      id,
      wompi_transaction_id: `demo-${clave}`,
      wompi_authorization_code: `A${clave}`,
      reference: `QV-${clave}`,
    };
    // The sale comes first because the charge below stores its total, number and id.
    const recibo = await vender(tx, empresa, { cuando, items, metodoPago: '02', pasarela });
    // Created two minutes before the payment and due a day after it, so the charge was paid within
    // its term.
    await cobro(id, {
      amount: recibo.total,
      status: 'paid',
      simplificada: true,
      es_productivo: true,
      atendido_en: cuando,
      descripcion: 'Venta',
      correlativo: recibo.correlativo,
      fsv_documento_id: recibo.id,
      wompi_tx_id: pasarela.wompi_transaction_id,
      wompi_authorization_code: pasarela.wompi_authorization_code,
      referencia: pasarela.reference,
      payer_email: 'carmen@ejemplo.test',
      vence_en: new Date(cuando.getTime() + DIA),
      created_at: new Date(cuando.getTime() - 120_000),
      updated_at: cuando,
    });
    // The caller needs the total to work out last month's fee.
    return recibo;
  };

  // In the order of their numbers.
  const antes: Venta[] = [
    { cuando: delMesPasado(24, 8), items: [['Pan francés', 20, 0.15]] },
    { cuando: delMesPasado(21, 16), items: [['Semita alta', 3, 1.25]], metodoPago: '03' },
    {
      cuando: delMesPasado(18, 9),
      items: [
        ['Café de olla', 2, 1.1],
        ['Quesadilla', 2, 1.75],
      ],
    },
    { cuando: delMesPasado(13, 11), items: [['Porción de tres leches', 5, 2.25]] },
    { cuando: delMesPasado(9, 15), items: [['Pan de caja', 2, 2.35]], metodoPago: '05' },
    {
      cuando: delMesPasado(4, 7),
      items: [
        ['Pan francés', 40, 0.15],
        ['Horchata', 4, 1],
      ],
    },
  ];
  // Awaited one at a time; run together, the sales could take their numbers in another order.
  for (const venta of antes) await vender(tx, empresa, venta);
  const conTarjeta = await cobroPagado(DEMO.cobroPagadoAntes, delMesPasado(2, 17), [
    ['Porción de tres leches', 4, 2.25],
  ]);
  await vender(tx, empresa, { cuando: deHoy(0.3), items: [['Pan francés', 12, 0.15]] });
  // Kept in a constant because this is the receipt voided further down.
  const repetida = await vender(tx, empresa, {
    cuando: deHoy(0.5),
    items: [['Quesadilla', 2, 1.75]],
  });
  await vender(tx, empresa, { cuando: deHoy(0.6), items: [['Porción de tres leches', 3, 2.25]] });
  await cobroPagado(DEMO.cobroPagado, deHoy(0.8), [['Galletas surtidas, libra', 2, 4.05]]);
  // Voided at 0.55 of the elapsed day, after its own sale at 0.5 and before the next at 0.6. The
  // receipt keeps its number; only the voiding fields change.
  await tx.consulta(
    'update public.fsv_documentos set anulado_at = $1, anulado_motivo = $2 where id = $3',
    [deHoy(0.55), 'Se cobró dos veces la misma venta.', repetida.id],
  );

  // No receipt is made for it, as nothing has been paid. It falls due a day after its creation, so
  // it is still open at `ahora`.
  await cobro(DEMO.cobroPendiente, {
    amount: 25,
    mode: 'cuenta_por_cobrar',
    descripcion: 'Anticipo de pastel de bodas',
    vence_en: new Date(deHoy(0.9).getTime() + DIA),
    created_at: deHoy(0.9),
    updated_at: deHoy(0.9),
  });
  // Created three days ago with one day to pay, so it lapsed two days ago.
  const haceTresDias = ahora - 3 * DIA;
  await cobro(DEMO.cobroVencido, {
    amount: 12,
    status: 'expired',
    mode: 'cuenta_por_cobrar',
    descripcion: 'Decorado a domicilio',
    vence_en: new Date(haceTresDias + DIA),
    created_at: new Date(haceTresDias),
    updated_at: new Date(haceTresDias + DIA),
  });
  // Covers the one gateway charge of last month, 4 at 2.25, so the volume is 9 and the count 1. At
  // 3 percent the fee would be 0.27. The period is cut from last month's final day to year and
  // month.
  await insertar(tx, 'public.merchant_fee_charges', {
    company_id: DEMO.panaderia,
    period: diaSV(primeroDelMes - DIA).slice(0, 7),
    volume: conTarjeta.total,
    tx_count: 1,
    fee_percent: ajustes.porcentajeDeCobros,
    fee_amount: round2((conTarjeta.total * ajustes.porcentajeDeCobros) / 100),
    status: 'paid',
  });

  // Nine days ago at 08:30; with the three hours added below it ends at 11:30. The two contingency
  // orders in PEDIDOS have to fall between both.
  const corte = inicioDeHoy - 9 * DIA + 8.5 * HORA;
  await insertar(tx, 'public.contingency_events', {
    id: DEMO.contingencia,
    company_id: DEMO.panaderia,
    tipo_contingencia: 3,
    start_time: new Date(corte),
    end_time: new Date(corte + 3 * HORA),
    status: 'processed',
    created_at: new Date(corte),
  });
}
