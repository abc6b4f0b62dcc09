/*
 * Closes, recounts, edits and reads back the daily cash close, from the browser down to the stored
 * rows. The journeys put payments and closes straight into the database, sign in, work the screens
 * and compare the result with figures worked out from those rows. The first closes yesterday,
 * while the others share one fixed past day that a helper opens from the history. One sum runs
 * through them: the drawer should hold the opening fund plus the cash sales, and the difference is
 * what was counted minus that.
 */
import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { insertar } from '@/backend/seed/crear';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import type { Fila } from '@/backend/server/base';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Respaldo, Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const ANA = 'caja@ejemplo.test';
/**
 * Cuts the data requests alone, so the app's own files still load while the backend seems to be
 * gone.
 */
const BACKEND = /\/rest\/v1\//;

/** A day long past, which no midnight of a running test can touch. */
const DIA = '2025-03-03';
const EN_CASA = { company_id: DEMO.panaderia, location_id: DEMO.casaMatriz };

/**
 * The extra columns are spread last, so a caller can replace the place or the time as well as add
 * to them. 18:00 UTC is noon in El Salvador, far from either edge of the day.
 */
const pago = ({ base }: Respaldo, amount: number, payment_method: string, mas: Fila = {}) =>
  insertar(base, 'payments', {
    ...EN_CASA,
    amount,
    payment_method,
    created_at: `${DIA}T18:00:00Z`,
    ...mas,
  });

/**
 * Here too the caller's columns win, which is how a close gets another place or nobody as its
 * author.
 */
const cierre = ({ base }: Respaldo, cifras: Fila) =>
  insertar(base, 'cierres_caja', { ...EN_CASA, fecha: DIA, cerrado_por: DEMO.caja, ...cifras });

async function llenar(pagina: Page, valores: Record<string, string>) {
  for (const [nombre, valor] of Object.entries(valores))
    await manos(pagina).campo(nombre).fill(valor);
}

async function alDetalle({ pagina, respaldo }: Viaje, correo: string) {
  await entrarComo(pagina, respaldo, correo);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'CierresHistorial');
  const { boton, texto } = manos(pagina);
  await texto('Cerrados').waitFor();
  // count() does not wait for anything, so the list has to be on screen before it is asked; that
  // is what waiting for «Cerrados» secures. The month is pressed just when it is offered as a
  // button.
  if (await boton('Marzo 2025').count()) await boton('Marzo 2025').click();
  await boton(/^Lunes 3 mar/).click();
  await enRuta(pagina, 'CierreDetalle');
}

/**
 * Each place closes its day once, with its own figures: only the count is typed. 25 cents short there
 * are 25 cents short in history and detail.
 */
export async function cierraConFaltante({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  // The cut answer is logged as an ERR_ message, and the second attempt at the same close can meet
  // a 409 conflict.
  errorEsperado(/status of 409|ERR_/);
  const { boton, campo, texto } = manos(pagina);
  await conNegocios(respaldo);
  // Twelve hours before today's midnight in El Salvador, which is noon yesterday there and 18:00
  // UTC. At that hour both calendars agree on the date, so the month name further down can be
  // taken in UTC.
  const ayer = new Date(inicioDelDiaSV(diaSV(Date.now())).getTime() - 43_200_000);
  const fecha_sv = diaSV(ayer);
  // The missing 103 is deliberate, for the warning about the gap. The three add up to 120.25, all
  // paid in cash.
  for (const [correlativo, total] of [
    [101, 100],
    [102, 20],
    [104, 0.25],
  ] as const) {
    const recibo = { ...EN_CASA, correlativo, total, fecha_sv, documento: {}, entregado_at: ayer };
    const { id } = await insertar(respaldo.base, 'fsv_documentos', recibo);
    await pago(respaldo, total, '01', { fsv_documento_id: id, created_at: ayer });
  }
  // The opening fund is a payment row too: it adds to the cash expected in the drawer but is not a
  // sale.
  await pago(respaldo, 50, 'fondo_inicial', { created_at: ayer });
  // The one payment of the other branch. It must turn up there as a transfer and stay out of the
  // figures of the main one.
  await pago(respaldo, 3.5, '08', { location_id: DEMO.sucursal, created_at: ayer });
  // What midnight closed by itself gives way to whoever counts.
  await respaldo.base.consulta('select privado.cerrar_dias()');
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');

  const elegirAyer = async () => {
    // Number drops the leading zero, so a day written '07' is looked up in the calendar as '7'.
    const [anio, , dia] = fecha_sv.split('-').map(Number);
    const mes = ayer.toLocaleDateString('es', { month: 'long', timeZone: 'UTC' });
    await boton(/Fecha del cierre/).click();
    // Year, then month, then day, in the order the picker is worked. The month is anchored at both
    // ends and ignores case, so the whole name has to match.
    for (const parte of [String(anio), new RegExp(`^${mes}$`, 'i'), String(dia)])
      await boton(parte).click();
    await foto('fecha');
    await boton('Listo').click();
    await texto('N° 101 — 104').waitFor();
  };
  await boton('Cierre').click();
  await campo('Del #').waitFor();
  await elegirAyer();
  await texto(/^Falta el documento N° 103/).waitFor();
  await foto('recibos');
  await boton('Siguiente').click();
  await texto('Calculado con tus ventas del día').waitFor();
  await foto('ventas');
  await boton('Siguiente').click();
  await texto('Cuenta el cajón para cerrar.').waitFor();
  await foto('caja');
  // 100 + 3 × 20 + 9 × 1 + 10 × 0.10 makes 170.00. The drawer should hold 50.00 + 120.25 = 170.25,
  // so 25 cents are missing.
  await llenar(pagina, {
    '$100, billetes': '1',
    '$20, billetes': '3',
    '$1, billetes': '9',
    '10¢, monedas': '10',
  });
  await texto('Faltan $0.25 en el cajón').waitFor();
  // A shortage cannot be closed without a word about it: the button stays disabled until the
  // explanation is filled in.
  assert.ok(await boton('Cerrar la caja').isDisabled());
  await campo('¿Qué pasó?').fill('Di mal un vuelto');
  await foto('falta');

  // The close arrives, its answer does not: pressing again finds it.
  await pagina.route(/cierres_caja/, (pedido) => pedido.fetch().then(() => pedido.abort()), {
    times: 1,
  });
  await boton('Cerrar la caja').click();
  await texto(/^No se pudo guardar el cierre: No hay conexión/).waitFor();
  await boton('OK').click();
  // The interception was good for one request, so this one gets its answer. The row is already
  // stored from the first press, and the journey must still end in a closed till with no second
  // row, which the query below confirms.
  await boton('Cerrar la caja').click();
  await texto('Caja cerrada').waitFor();
  await boton('OK').click();

  await boton('Cierre').click();
  await elegirAyer();
  await texto(/^Casa matriz ya tiene un cierre del/i).waitFor();
  assert.ok(await boton('Siguiente').isDisabled());
  await foto('ya-cerro');
  // The day is taken for the main branch alone; changing the place makes it possible to go on.
  await boton(/^Sucursal/).click();
  for (const _ of [1, 2]) await boton('Siguiente').click();
  assert.equal(await campo('Transferencia').inputValue(), '3.50');
  await boton('Escribir el total').click();
  // The branch had neither cash sales nor an opening fund, so zero is the exact count and no
  // explanation is asked for. Its notes are therefore null in the table.
  await campo('Contaste').fill('0');
  await foto('sucursal');
  await boton('Cerrar la caja').click();
  await texto('Caja cerrada').waitFor();
  await boton('OK').click();
  // Joining the amounts as text compares them with their two decimals. concat_ws skips nulls, so
  // finding five amounts also proves that none of them is missing.
  assert.deepEqual(
    await respaldo.base.consulta(
      `select doc_del, doc_al, notas, concat_ws(' ', venta_gravada, efectivo, transferencia,
         fondo_inicial, efectivo_contado) as montos from cierres_caja order by created_at`,
    ),
    [
      {
        doc_del: '101',
        doc_al: '104',
        notas: 'Diferencia de caja ($-0.25): Di mal un vuelto',
        montos: '120.25 120.25 0.00 50.00 170.00',
      },
      { doc_del: '101', doc_al: '104', notas: null, montos: '3.50 0.00 3.50 0.00 0.00' },
    ],
  );

  await irA(pagina, 'CierresHistorial');
  await texto('Faltó plata un día.').waitFor();
  await foto('historial');
  await boton(/Faltan \$0\.25/).click();
  await texto('Faltan $0.25 en el cajón').waitFor();
  // Four payments were made in this place, but the opening fund is not counted as a sale.
  await texto('Total del día · 3 ventas').waitFor();
  await foto('detalle');
}

/** The owner recounts a day that sold on after its close, and edits it, twice; an employee does neither, and nobody once it is declared. */
export async function corrigeQuienPuede(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, otroNavegador, foto } = viaje;
  // The changes refused to the employee, and the one refused after the declaration, are logged
  // with these statuses.
  errorEsperado(/status of 40[03]/);
  const { boton, campo, texto } = manos(pagina);
  await conNegocios(respaldo);
  await pago(respaldo, 30, '01');
  // The close says 10.00 while the day's payment is 30.00, as if 20.00 had been sold afterwards.
  // No counted cash is given, so the screen offers a first count instead of a recount.
  const { id } = await cierre(respaldo, { venta_gravada: 10, efectivo: 10, fondo_inicial: 20 });
  // Takes the page as an argument and builds its own locators, which hide the outer ones, so that
  // the same steps serve the owner and the employee. Two steps forward lead to the count, where
  // the fields to change are filled in by name.
  const editar = async (donde: Page, cambios: Record<string, string>) => {
    const { boton } = manos(donde);
    await boton('Editar el cierre').click();
    for (const _ of [1, 2]) await boton('Siguiente').click();
    await boton('Escribir el total').click();
    await llenar(donde, cambios);
    await boton('Guardar cambios').click();
  };

  await alDetalle(viaje, DUENA);
  await texto(/^Al cerrar eran \$10\.00.* Para dejarlo en \$30\.00, cuenta la caja\.$/).waitFor();
  await boton('Contar la caja').click();
  // The fund of 20.00 plus the 30.00 really sold, not the 10.00 noted at closing.
  await texto('Debería haber $50.00').waitFor();
  // Once the sheet stands still: while it opens, the field may lose the focus between two keys.
  await campo('Contaste').click();
  // The comma is taken as a decimal point: 52.50 against 50.00 leaves 2.50 over.
  await campo('Contaste').pressSequentially('52,5');
  await texto('Sobran $2.50 en el cajón').waitFor();
  await foto('conteo');
  await boton('Guardar el conteo').click();
  await texto('Revisa el efectivo y vuelve a contar.').waitFor();
  // Saving the count also brought the sales up to 30.00, so the notice about the old figure has no
  // reason to stay.
  assert.equal(await texto(/^Al cerrar eran/).count(), 0);
  // With 22.50 as the fund, 22.50 + 30.00 equals the 52.50 counted and the difference disappears.
  await editar(pagina, { 'Fondo inicial': '22.50' });
  await boton('OK').click();
  await texto('La caja cuadra exacto').waitFor();
  // A second edit that touches the notes alone must keep the fund and the count of the first, or
  // the till would no longer balance.
  await editar(pagina, { Observaciones: 'Revisado' });
  await boton('OK').click();
  await texto('«Revisado»').waitFor();
  await texto('La caja cuadra exacto').waitFor();

  // A second browser keeps the owner's session open in the first one, where the journey goes on
  // afterwards.
  const ana = (await otroNavegador()).pagina;
  const suyas = manos(ana);
  await alDetalle({ ...viaje, pagina: ana }, ANA);
  await suyas.boton('Volver a contar').click();
  await suyas.campo('Contaste').fill('10');
  await suyas.boton('Guardar el conteo').click();
  await suyas.texto(/^Tu usuario no puede cambiar este cierre/).waitFor();
  // The refused count leaves its sheet open, and it has to go before the close can be edited.
  await ana.keyboard.press('Escape');
  await editar(ana, { Observaciones: 'Mío' });
  await suyas.boton('OK').waitFor();
  await suyas.texto(/^Tu usuario no puede cambiar este cierre/).waitFor();

  // The sheet is opened before the declaration is attached to the close, so the page still
  // believes that it can be edited. The refusal has to come when it saves.
  await boton('Volver a contar').click();
  const declaracion = {
    company_id: DEMO.panaderia,
    event_type: '17',
    status: 'accepted',
    event_code: 'X',
  };
  const evento = await insertar(respaldo.base, 'dte_events', declaracion);
  // The returned row also shows that the employee changed nothing: the notes are not «Mío» and the
  // count is not 10.00.
  const [guardado] = await respaldo.base.consulta(
    `update cierres_caja set dte_event_id = $2 where id = $1
      returning notas, venta_gravada::text, efectivo_contado::text`,
    [id, evento.id],
  );
  assert.deepEqual(guardado, {
    notas: 'Revisado',
    venta_gravada: '30.00',
    efectivo_contado: '52.50',
  });
  await boton('Guardar el conteo').click();
  await texto('Ese cierre ya llegó a Hacienda: no se puede editar.').waitFor();
  await pagina.keyboard.press('Escape');
  await texto('Cierre bloqueado').waitFor();
  await foto('bloqueado');
}

/** Documented long after, each sale stays in its day and drawer, once; gateway money as it was sold. */
export async function emiteLoQueFalta(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const { boton, texto } = manos(pagina);
  const { base } = respaldo;
  await sembrarDemo(respaldo);
  const enSucursal = { location_id: DEMO.sucursal };
  // The payment request inserted below takes this payment's id as its own, and its items add up to
  // the same amount: 4 × 1.75 = 7.00.
  const cobro = await pago(respaldo, 7, '02', { ...enSucursal, wompi_transaction_id: 'T1' });
  await pago(respaldo, 4.5, '01', enSucursal);
  // Fixed beforehand and written into the request, so that the finished document can be looked up
  // by this id at the end.
  const dteId = DEMO.documento(99);
  await insertar(base, 'payment_intents', {
    ...EN_CASA,
    ...enSucursal,
    id: cobro.id,
    amount: 7,
    status: 'paid',
    mode: 'cobro_only',
    rail: 'enlace',
    descripcion: 'Venta',
    vence_en: DIA,
    created_by: DEMO.caja,
    atendido_en: DIA,
    solicitud: {
      dteId,
      documentType: '01',
      locationId: DEMO.sucursal,
      items: [{ description: 'Quesadilla', quantity: 4, unitPrice: 1.75, iva_inclusive: true }],
      paymentCondition: 1,
      paymentMethod: '02',
      cierre: { cobrada: true, pagos: [cobro.id] },
    },
  });
  // Nobody signs this close, just like one made automatically, and it holds no figures of its own.
  await cierre(respaldo, { ...enSucursal, cerrado_por: null, notas: 'Cierre automático' });
  // Waits until exactly this many payments point to a document. A select without columns still
  // returns one row per payment, so the length is the count.
  const enlazados = (cuantos: number) =>
    hastaQue(
      async () =>
        (await base.consulta('select from payments where dte_id is not null')).length === cuantos,
    );

  await alDetalle(viaje, DUENA);
  await texto(/Emítelos abajo/).waitFor();
  await foto('dos');
  // The s flag lets the dot cross line breaks, in case the button's name spans more than one line.
  await boton(/Cobro sin comprobante.*\$7\.00/s).scrollIntoViewIfNeeded();
  await foto('filas');
  await boton(/Cobro sin comprobante.*\$7\.00/s).click();
  await enRuta(pagina, 'InvoiceSuccess');
  await enlazados(1);
  await alDetalle(viaje, DUENA);
  // The 7.00 has its document by now, so the 4.50 in cash is what remains to be issued.
  await boton(/Toca para emitir su comprobante/).click();
  await enRuta(pagina, 'InvoiceSuccess');
  await enlazados(2);

  await alDetalle(viaje, DUENA);
  // 7.00 + 4.50 = 11.50, on the day of the payments although both documents were issued just now.
  await texto('Total del día · 2 ventas').waitFor();
  await pagina.getByLabel('11.50 dólares').waitFor();
  await texto('Tarjeta · 1 cobro verificado con Wompi').waitFor();
  assert.equal(await pagina.getByText('Hay que resolver').count(), 0);
  // The line sold comes from the items kept in the payment request, not from a generic
  // description.
  const [vendido] = await base.consulta(
    `select items -> 0 ->> 'description' as que from dtes where id = $1`,
    [dteId],
  );
  assert.deepEqual(vendido, { que: 'Quesadilla' });
}

/** What could not be read is said so, and never shown as a day without sales or receipts. */
export async function sinConexionNoHayCeros(viaje: Viaje) {
  const { pagina, respaldo, errorEsperado, foto } = viaje;
  errorEsperado(/Failed to load resource|ERR_/);
  const { boton, texto } = manos(pagina);
  await conNegocios(respaldo);
  await pago(respaldo, 30, '01');
  await cierre(respaldo, { venta_gravada: 30, efectivo: 30 });
  await alDetalle(viaje, DUENA);
  // Going into the editor leaves the detail and the history behind it, so that two steps back meet
  // both of them with the backend already cut.
  await boton('Editar el cierre').click();
  await enRuta(pagina, 'CierreDeCaja');

  await pagina.route(BACKEND, (pedido) => pedido.abort('internetdisconnected'));
  for (const aviso of ['No pudimos leer el día', 'No pudimos cargar tus cierres']) {
    await boton('Volver').click();
    await texto(aviso).waitFor();
    // Not even a $0.00 may appear. Counting visible text alone leaves out a screen that is still
    // mounted behind this one.
    assert.equal(await pagina.getByText(/\$/).filter({ visible: true }).count(), 0);
    await foto(aviso);
  }
  await irA(pagina, 'CierreDeCaja');
  await texto('No pudimos leer tus recibos').waitFor();
  await foto('recibos');
  await pagina.unroute(BACKEND);
  await boton('Volver').click();
  // Once the backend answers again, going back is enough for the day to reappear in the history.
  await boton(/^Lunes 3 mar/).waitFor();
}
