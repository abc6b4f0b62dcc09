/*
 * Plays random walks of five sales at a shop counter, where the phone, the customer, the gateway
 * and the server act on the same sale in any order. Each sale object carries what the phone knows:
 * the charge it watches, the links shown, those paid, and the request or receipt to issue once the
 * ticket is paid. Fifty steps pass between charging, paying, cancelling, watching and issuing
 * while answers get lost. Then late notices are delivered and unfinished work is completed. At
 * last payments, documents, receipts, stock and mails are counted against what the customer really
 * paid.
 */
import { afterAll, expect, test, vi } from 'vitest';
import {
  avisoDePago,
  conWompi,
  pagarCobro,
  pasarSinTelefono,
  pedirCobro,
} from '@/backend/pruebas/cobrosDePrueba';
import { insertar } from '@/backend/seed/crear';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { unArticulo, unaSolicitud } from './builders/pruebas/ejemplos';
import { totalesDe } from './builders/totalesDe';
import { type Azar, azarDe, dePaseo, REGLAS, RUTAS, semillas } from './pruebas/dePaseo';
import { lineaQueSeCorta } from './pruebas/negocioConectado';

/**
 * Random lives of sales at the counter: charged through the gateway, given up, paid late, in cash after
 * all, in parts. Answers are lost, notices come late and again, phone and backend issue at once. Each
 * sale ends as one document, every cent is noted once, and its goods leave the stock once.
 */

vi.mock('@/lib/device/red', () => ({ hayRed: async () => true, escucharRed: () => () => {} }));
vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: async () => null }));

const linea = lineaQueSeCorta();
const { mundo, emision, ...paseo } = await dePaseo();
const { respaldo, negocio, sql } = mundo;
const empresa = negocio.empresa.id;
await conWompi(respaldo, empresa);
const { supabase } = await import('@/lib/api/supabase');
const { emitirFSV } = await import('./emitirFSV');
const turnos = await import('./turnoDelCobro');
afterAll(() => respaldo.cerrar());

interface Venta {
  id: string;
  clase: 'entera' | 'partes' | 'simplificada';
  producto: string;
  solicitud: DTERequest;
  total: number;
  /** What a charge of it asks for. */
  conTarjeta: number;
  /** The id of its cash part. */
  parte: string;
  /** Charges that the customer has seen, and those of them that were paid. */
  vistos: string[];
  /**
   * A set, because paying the same link twice must still count as one payment.
   */
  pagados: Set<string>;
  /** The charge that the phone has up. */
  vigilado?: string;
  /** The ticket is gone: its document is the backend's business. */
  soltada?: boolean;
  /** The ticket is paid, and this is how the phone issues it. */
  cobrada?: DTERequest | 'recibo';
  /** The seller was told that a document is out. */
  salio?: boolean;
}

const EXISTENCIAS = 100;
/**
 * Turns a failed call into undefined, so that a lost answer is part of the walk and does not end
 * it.
 */
const nada = () => undefined;

async function ventaNueva({ entero, unoDe }: Azar): Promise<Venta> {
  const id = crypto.randomUUID();
  const clase = unoDe(['entera', 'entera', 'entera', 'partes', 'simplificada'] as const);
  // The simplified kind stays small: a unit price of at most 2.99 and three pieces make no more
  // than 8.97. It is built as an '01', so that it can still become an invoice when no receipt
  // number is left.
  const chica = clase === 'simplificada';
  const { id: producto } = await insertar<{ id: string }>(respaldo.base, 'products', {
    company_id: empresa,
    name: 'Silla',
    price: 20,
    stock: EXISTENCIAS,
  });
  const solicitud = unaSolicitud(chica ? '01' : unoDe(['01', '01', '03']), {
    ambiente: '00',
    dteId: id,
    companyId: empresa,
    certificateId: negocio.certificateId,
    clientName: `Cliente ${id}`,
    clientEmail: null,
    items: [
      unArticulo({
        product_id: producto,
        quantity: 1 + entero(3),
        unitPrice: (100 + entero(chica ? 200 : 4000)) / 100,
      }),
    ],
  });
  const { total } = totalesDe(solicitud);
  // Halved in whole cents, rounding down: of 11.31 the card gets 5.65, and the cash part takes the
  // remaining 5.66.
  const conTarjeta = clase === 'partes' ? aDolares(aCentavos(total) >> 1) : total;
  // Fixed at the start, so that each attempt to note the cash part writes the same row.
  const parte = crypto.randomUUID();
  return {
    id,
    clase,
    producto,
    solicitud,
    total,
    conTarjeta,
    parte,
    vistos: [],
    pagados: new Set(),
  };
}

/**
 * A sale is open until its ticket is paid or handed to the backend. The phone's steps check this
 * before they charge, cancel or settle.
 */
const abierta = ({ soltada, cobrada }: Venta) => !soltada && !cobrada;

// The phone ---------------------------------------------------------------------------------------

async function emitir(venta: Venta) {
  const { cobrada, total, id, salio } = venta;
  // There is nothing to issue before the ticket is paid, and nothing more to do once the seller
  // knows that a document is out.
  if (!cobrada || salio) return;
  if (cobrada === 'recibo') {
    try {
      await emitirFSV({ companyId: empresa, total, metodoPago: '01', solicitud: id, canal: 'pos' });
      venta.salio = true;
    } catch (error) {
      // When the receipt numbers have run out, the sale becomes an ordinary request in cash. It is
      // not sent here: the next call of emitir does that.
      if (/acabaron/.test((error as Error).message)) venta.cobrada = enEfectivo(venta);
      // An answer that it was already paid counts as out. With another error the sale stays
      // unissued, and a later call tries again under the same id.
      venta.salio = /ya se pagó/.test((error as Error).message);
    }
    return;
  }
  const resultado = await emision.createAndSubmitInvoice(structuredClone(cobrada));
  // An error saying that it had already gone out is also an end for the seller, just like a
  // success.
  venta.salio ||= resultado.success || resultado.error?.includes('ya había salido');
  const { vigilado } = venta;
  // Success closes the charge's turn with the document's id. After a failure the turn is given
  // back for an '01' and kept for other types.
  if (resultado.success) await turnos.cerrarEmisionDelCobro(vigilado, resultado.invoiceId);
  else if (cobrada.documentType === '01') await turnos.soltarEmisionDelCobro(vigilado);
}

/**
 * Marks nothing as collected, so the payment has to be noted by the issuing itself.
 */
const enEfectivo = ({ solicitud }: Venta): DTERequest => ({
  ...solicitud,
  paymentMethod: '01',
  cierre: { cobrada: false, pagos: [] },
});

/** The last part, in cash; the sale stays open until it is known to be noted. */
async function cobrarElResto(venta: Venta, cobro: string) {
  // Subtracted in cents, so that both parts add up to the total exactly: 1131 less 565 leaves 566,
  // which is 5.66.
  const monto = aDolares(aCentavos(venta.total) - aCentavos(venta.conTarjeta));
  const parte = { id: venta.parte, company_id: empresa, amount: monto, payment_method: '01' };
  // If the answer was lost after the row had been written, the next attempt finds the same id and
  // leaves that row alone.
  const { error } = await supabase
    .from('payments')
    .upsert(parte as never, { ignoreDuplicates: true });
  // The sale is still open and its charge still watched, so the next tick comes back here.
  if (error) return;
  venta.cobrada = {
    ...venta.solicitud,
    pagos: [
      { codigo: '02', monto: venta.conTarjeta },
      { codigo: '01', monto },
    ],
    cierre: { cobrada: true, pagos: [cobro, venta.parte] },
  };
}

/** A tick of the watcher. */
async function mirar(venta: Venta) {
  const { vigilado: id, clase } = venta;
  if (!id || !abierta(venta)) return;
  // One tick is one request. If it is lost there is no status, and the sale stays as it was until
  // the next tick.
  const { data } = await supabase
    .from('payment_intents')
    .select('status')
    .eq('id', id)
    .retry(false)
    .single();
  // A declined charge is no longer watched, which lets the seller ask for a new one.
  if (data?.status === 'declined') venta.vigilado = undefined;
  if (data?.status !== 'paid') return;
  // A split sale still needs its cash. A whole one is issued by the phone only if it wins the
  // turn, since the backend may be issuing it too. If the turn is not won, or the sale is of the
  // simplified kind, the phone lets it go.
  if (clase === 'partes') await cobrarElResto(venta, id);
  else if (clase === 'entera' && (await turnos.reclamarEmisionDelCobro(id)) === 'mio')
    venta.cobrada = {
      ...venta.solicitud,
      paymentMethod: '02',
      cierre: { cobrada: true, pagos: [id] },
    };
  else venta.soltada = true;
  // Returns at once if the sale was let go or its cash part could not be noted, because then there
  // is no request to issue.
  await emitir(venta);
}

const MODOS = {
  entera: 'cobro_only',
  partes: 'porcion_dividida',
  simplificada: undefined,
} as const;

async function cobrar(venta: Venta) {
  // One charge at a time: while one is watched, no other is asked for.
  if (!abierta(venta) || venta.vigilado) return;
  const pedido = { mode: MODOS[venta.clase], amount: venta.conTarjeta };
  // If the answer is lost, the phone watches nothing and the link does not count as shown, so the
  // customer cannot pay it here.
  const creado = await pedirCobro(supabase as never, empresa, venta.solicitud, pedido).catch(nada);
  venta.vigilado = creado?.intentId;
  if (creado?.success) venta.vistos.push(creado.intentId);
}

/** A charge whose cancel gets no answer is given up all the same. */
async function cancelar(venta: Venta) {
  if (!venta.vigilado || !abierta(venta)) return;
  const { data } = await supabase.functions.invoke('wompi-merchant-charge', {
    body: { action: 'cancel', company_id: empresa, intent_id: venta.vigilado },
  });
  // If the money came first, the cancel turns into a look at the paid charge. Otherwise the phone
  // stops watching, but the link stays among those shown and may still be paid later.
  if (data?.code === 'paid') await mirar(venta);
  else venta.vigilado = undefined;
}

async function dejarPorCobrar(venta: Venta) {
  if (!venta.vigilado || !abierta(venta)) return;
  const { data } = await supabase
    .from('payment_intents')
    .update({ mode: 'cuenta_por_cobrar' })
    .eq('id', venta.vigilado)
    .select('mode');
  // The ticket is let go only when the changed row comes back. Without that answer the phone goes
  // on watching the charge.
  if (data?.length) venta.soltada = true;
}

async function cobrarEnEfectivo(venta: Venta) {
  // The open charge has to be given up first. Should it turn out paid, the check below stops the
  // same sale from being collected again in cash.
  await cancelar(venta);
  if (!abierta(venta) || venta.vigilado || venta.clase === 'partes') return;
  venta.cobrada = venta.clase === 'simplificada' ? 'recibo' : enEfectivo(venta);
  await emitir(venta);
}

// The customer and the gateway --------------------------------------------------------------------

const avisar = ({ conTarjeta }: Venta, cobro: string) =>
  fetch(respaldo.ajustes.wompiAvisoUrl, avisoDePago(empresa, cobro, conTarjeta)).then(
    (r) => r.text(),
    nada,
  );

/**
 * Each paid charge is announced twice at the same moment, so that noting it must withstand a
 * repeated notice.
 */
const repetirAvisos = (venta: Venta) =>
  Promise.all([...venta.pagados, ...venta.pagados].map((cobro) => avisar(venta, cobro)));

/** Any link that was ever shown; its notice may be held up. */
async function pagar(venta: Venta, { unoDe, entero }: Azar) {
  // With no link shown yet, one is asked for. That can fail too, and then there is nothing to pay.
  if (venta.vistos.length === 0) await cobrar(venta);
  const cobro = unoDe(venta.vistos);
  if (!cobro) return;
  // Counted as paid before any notice goes out: the money has come, even if the backend hears of
  // it only when asentar repeats the notices.
  venta.pagados.add(cobro);
  // Two payments in three are announced right away.
  if (entero(3) > 0) await avisar(venta, cobro);
}

const pasaElServidor = () => pasarSinTelefono(respaldo).catch(nada);

const DEL_MOSTRADOR = [
  /wompi-merchant-charge/,
  /payment_intents/,
  /_del_cobro/,
  /emitir_fsv/,
  /wompi-aviso/,
];
/**
 * Draws the list first and the route second, so the few counter routes are hit as often as all the
 * general ones together.
 */
const unaRuta = ({ unoDe }: Azar) => unoDe(unoDe([RUTAS, DEL_MOSTRADOR]));

const PASOS: Record<string, (venta: Venta, azar: Azar) => unknown> = {
  cobrar,
  cobrarOtraVez: (venta) => cancelar(venta).then(() => cobrar(venta)),
  pagar,
  pagarYMirar: (venta, azar) => pagar(venta, azar).then(() => mirar(venta)),
  declinar: ({ vigilado }) =>
    vigilado && pagarCobro(respaldo, vigilado, { resultado: 'declined' }).catch(nada),
  // Expires only a charge that is still pending, so a paid one is not undone. With no charge the
  // id is null, which matches no row.
  vencer: ({ vigilado }) =>
    sql(
      `update payment_intents set status = 'expired' where id = $1 and status = 'pending'`,
      vigilado ?? null,
    ),
  repetirAvisos,
  mirar,
  emitir,
  dejarPorCobrar,
  cobrarEnEfectivo,
  pasaElServidor,
  telefonoContraServidor: async (venta, azar) => {
    // The payment comes before the race, so that the phone, the repeated notices and two server
    // passes all have money to fight over.
    await pagar(venta, azar);
    const delTelefono = azar.unoDe([mirar, mirar, emitir, cobrarEnEfectivo, dejarPorCobrar]);
    const todos = [delTelefono, repetirAvisos, pasaElServidor, pasaElServidor];
    await Promise.all(
      todos.map(async (hacer) => {
        // Starts are spread over 0 to 79 ms. The delays are drawn before any of the four begins,
        // so their order of drawing does not depend on the race.
        await new Promise((listo) => setTimeout(listo, azar.entero(80)));
        await hacer(venta);
      }),
    );
  },
  regla: (_, { unoDe }) => mundo.hacienda({ ...unoDe(REGLAS), veces: unoDe([1, 1, 2]) }),
  cortar: (_, azar) =>
    linea.cortar(unaRuta(azar), azar.unoDe(['antes', 'despues']), azar.unoDe([1, 2])),
  caer: (_, azar) => linea.caerTras(unaRuta(azar)),
  reparar: () => linea.reparar(),
  repararYEsperar: () => {
    linea.reparar();
    return paseo.esperar();
  },
  cerrarContingencia: paseo.cerrarContingencia,
  pasar: paseo.pasar,
};

// The end -----------------------------------------------------------------------------------------

/** Everything works again: every notice arrives, and a person sends what the backend left to one. */
async function asentar(ventas: Venta[]) {
  linea.reparar();
  await paseo.sinReglas();
  await paseo.esperar();
  for (const venta of ventas) {
    // The notices go first, because the phone can settle a charge only once it is noted as paid.
    await repetirAvisos(venta);
    await mirar(venta);
    await emitir(venta);
    // Not a slip: the first call may find the receipt numbers used up and merely turn the sale
    // into an invoice, which this second one then sends.
    await emitir(venta);
  }
  await pasarSinTelefono(respaldo, { minutos: 16 });
  // Paid charges that have neither a document nor a mark of having been attended to. None may be
  // left before the sales are checked.
  const olvidados = () =>
    sql(
      `select id from payment_intents where status = 'paid' and dte_id is null and atendido_en is null`,
    );
  // The server's own pass may have the business's turn just now.
  await expect.poll(olvidados).toEqual([]);
  await paseo.cerrarContingencia();
  // Sends each sale by its id whether or not it has a document. The answers are ignored, as
  // revisar judges by what is stored.
  for (const { id } of ventas)
    for (let vez = 0; vez < 2; vez += 1) await emision.submitDraftInvoiceToMH(id, empresa);
}

interface Pago {
  id: string;
  amount: number;
  dte_id: string | null;
  fsv_documento_id: string | null;
  avisado: boolean;
  delCobro: string | null;
}

async function revisar(venta: Venta): Promise<string[]> {
  const { id, clase, total, pagados, cobrada } = venta;
  const malas: string[] = [];
  const ley = (seCumple: unknown, texto: string) =>
    void (seCumple || malas.push(`${id} (${clase}): ${texto}`));
  const fila = await mundo.filaDe(id);
  // A charge and its payment share one id. The left joins keep cash payments, which have no
  // charge. Rows are found by the links shown and the cash part, and also by the document or
  // receipt, so that a payment nobody expected shows up as well.
  const pagos = await sql<Pago>(
    `select p.id, p.amount, p.dte_id, p.fsv_documento_id, i.dte_id as "delCobro", exists (
              select from privado.buzon where datos ->> 'recordatorio' like 'cobro ' || p.id || '%') as avisado
       from payments p left join payment_intents i using (id) left join fsv_documentos f on f.id = p.fsv_documento_id
      where p.id = any ($1) or $2 in (p.dte_id, f.solicitud_id)`,
    [...venta.vistos, venta.parte],
    id,
  );
  const deWompi = pagos.filter((pago) => venta.vistos.includes(pago.id));
  // A customer may pay two links of one sale. Both must be noted, though only one can pay for the
  // document.
  ley(deWompi.length === pagados.size, `${pagados.size} paid, ${deWompi.length} noted`);
  for (const pago of deWompi) {
    ley(
      pagados.has(pago.id) && pago.amount === venta.conTarjeta,
      `${pago.id} is money that did not come`,
    );
    ley(pago.delCobro === pago.dte_id, `${pago.id}: charge and payment name different documents`);
    // Money that stands on no document or receipt, such as a second payment, must at least have
    // left a reminder.
    ley(pago.dte_id || pago.fsv_documento_id || pago.avisado, `nobody hears of ${pago.id}`);
  }

  const recibos = pagos.filter(({ fsv_documento_id }) => fsv_documento_id);
  const deFactura = pagos.filter(({ dte_id }) => dte_id);
  // A paid charge is enough to sell a whole or simplified sale, even if the phone never settled
  // it. A split sale also needs its cash part, and without it no document may exist.
  const vendida = !!cobrada || (clase !== 'partes' && pagados.size > 0);
  // Receipts and sealed invoices are counted together, so a sale that got one of each fails.
  const documentos = recibos.length + (await paseo.selladosDe(venta)).length;
  ley(documentos === (vendida ? 1 : 0), `${documentos} documents`);
  ley(!fila || fila.status === 'accepted', `its document ends ${fila?.status}`);
  ley(
    recibos.every(({ amount }) => amount === total),
    'a receipt of another amount',
  );
  // Added in cents to avoid rounding errors: 565 and 566 must make the 1131 of a sale of 11.31.
  // Without an invoice row the sum must be zero.
  const enlazado = deFactura.reduce((suma, { amount }) => suma + aCentavos(amount), 0);
  ley(
    enlazado === (fila ? aCentavos(total) : 0),
    `${enlazado} cents stand on a document of ${total}`,
  );
  ley(!fila || fila.total === total, `issued for ${fila?.total}`);

  const [{ stock, correos } = {}] = await sql(
    `select stock, (select count(*) from privado.buzon where datos ->> 'dte' = $2) as correos
       from products where id = $1`,
    venta.producto,
    id,
  );
  // Stock follows the invoice row: two pieces leave 98. A sale that ended in a receipt, or in
  // nothing, leaves 100.
  ley(stock === EXISTENCIAS - (fila ? venta.solicitud.items[0]!.quantity : 0), `stock is ${stock}`);
  // A count is a bigint in Postgres, which may arrive as text, hence the conversion.
  ley(Number(correos) <= 1, `${correos} mails`);
  return malas;
}

test.each(semillas)(
  'walk %i at the counter',
  async (semilla) => {
    const azar = azarDe(semilla);
    // One number: a second simplified sale gets a Factura.
    await sql('update correlative_authorizations set is_active = false');
    // The range starts and ends at the seed, so seed 7 allows number 7 and no other. Earlier
    // ranges are switched off first, or their numbers could serve this walk too.
    await insertar(respaldo.base, 'correlative_authorizations', {
      company_id: empresa,
      tipo_documento: '02',
      rango_desde: semilla,
      rango_hasta: semilla,
      siguiente: semilla,
    });
    const antes = await paseo.revisarNumeros();
    const ventas: Venta[] = [];
    while (ventas.length < 5) ventas.push(await ventaNueva(azar));
    for (let paso = 0; paso < 50; paso += 1)
      await PASOS[azar.unoDe(Object.keys(PASOS))]!(azar.unoDe(ventas), azar);
    // Must come before the check: until the late notices are in, paid charges may rightly lack a
    // payment or a document.
    await asentar(ventas);
    // Nobody waits for stock and money to be noted.
    await expect.poll(async () => (await Promise.all(ventas.map(revisar))).flat()).toEqual([]);
    expect((await paseo.revisarNumeros()).filter((mala) => !antes.includes(mala))).toEqual([]);
  },
  120_000,
);
