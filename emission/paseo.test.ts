/*
 * Plays seeded random walks over three sales and checks how each one ends. A walk draws thirty
 * steps from one table: issuing, changing, resending, several phones at once, and trouble with the
 * line, the tax side or the numbering. The steps share one business, one breakable line and the
 * sale objects, which remember what the person was told. Broken promises are gathered during the
 * walk instead of stopping it. Then everything is repaired, the sales are pushed until they are
 * out, and the stored rows are compared with the sealed documents, the money and the stock.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte, type TipoDte } from '@/lib/fiscal/tiposDte';
import { unArticulo, unaSolicitud } from './builders/pruebas/ejemplos';
import { totalesDe } from './builders/totalesDe';
import type { EmissionResult } from './EmissionResult';
import { type Azar, azarDe, dePaseo, REGLAS, RUTAS, semillas } from './pruebas/dePaseo';
import { lineaQueSeCorta } from './pruebas/negocioConectado';

/**
 * Random lives of sales: whatever is pressed, lost, refused or down on the way, each one ends as one
 * document, with one number, one payment and its goods out of the stock once.
 */

vi.mock('@/lib/device/red', () => ({ hayRed: async () => true, escucharRed: () => () => {} }));
vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: async () => null }));
/**
 * Mock factories are lifted above the imports and ordinary constants, so what they read has to be
 * hoisted too. It is an object because its field changes during a walk.
 */
const telefonos = vi.hoisted(() => ({ son: 1 }));
vi.mock('./unaVez', async () => ({ unaVez: (await import('./porTurno')).porTurno }));
vi.mock('@/lib/api/instalacion', () => ({
  // With one phone each call gives the same installation. With more, each call gives a new one, so
  // two calls at the same moment look like two devices.
  idDeInstalacion: async () => (telefonos.son > 1 ? crypto.randomUUID() : 'el mismo'),
}));

const linea = lineaQueSeCorta();
const {
  mundo,
  emision,
  selladosDe,
  pasar,
  cerrarContingencia,
  olvidarTurnos,
  esperar,
  sinReglas,
  revisarNumeros,
} = await dePaseo();
afterAll(() => mundo.respaldo.cerrar());

/**
 * The id serves three purposes: it is the document's id in the request, the key of its row, and
 * the id of the payment that revisar expects when no money was taken beforehand.
 */
interface Venta {
  id: string;
  producto: string;
  solicitud: DTERequest;
  /** What the person was told last. */
  dicho?: EmissionResult;
  /** What it came to when the person was told that it is out. Nobody changes it from then on. */
  salioPor?: unknown;
}

/**
 * Repetition is weight: three draws in twelve give '01', two give '03', and the other types get
 * one each.
 */
const TIPOS: TipoDte[] = ['01', '01', '01', '03', '03', '04', '05', '07', '08', '11', '14', '15'];
/**
 * Far more than a walk can sell. A sale has at most three lines of four pieces, and a change can
 * raise the first to five, so 13 pieces at the most.
 */
const EXISTENCIAS = 100;

/**
 * Each sale gets a product of its own, so that its stock can be checked without regard to the
 * other sales.
 */
async function ventaNueva({ entero, unoDe }: Azar): Promise<Venta> {
  const { empresa, certificateId } = mundo.negocio;
  const { base } = mundo.respaldo;
  const id = crypto.randomUUID();
  const tipo = unoDe(TIPOS);
  const { id: producto } = await insertar<{ id: string }>(base, 'products', {
    company_id: empresa.id,
    name: 'Café',
    price: 11.3,
    stock: EXISTENCIAS,
  });
  const solicitud = unaSolicitud(tipo, {
    ambiente: '00',
    dteId: id,
    companyId: empresa.id,
    certificateId,
    clientName: `Cliente ${id}`,
    items: Array.from({ length: 1 + entero(3) }, () =>
      unArticulo({
        product_id: producto,
        quantity: 1 + entero(4),
        unitPrice: (100 + entero(4000)) / 100,
        discount: unoDe([0, 0, 10, 33.3]),
      }),
    ),
    paymentCondition: unoDe([1, 1, 1, 2]),
    cierre: { cobrada: false, pagos: [] },
  });
  const { total } = totalesDe(solicitud);
  // One '01' in three is paid in two parts. The first is 40% rounded to cents and the second is
  // what remains, so a total of 11.30 gives 4.52 and 6.78.
  if (tipo === '01' && entero(3) === 0)
    solicitud.pagos = [
      { codigo: '01', monto: Math.round(total * 40) / 100 },
      { codigo: '02', monto: total - Math.round(total * 40) / 100, referencia: 'A-1' },
    ];
  // In one of four sales of a type that charges, the money is in before the document exists. Its
  // payments are written without a document, and the request names their ids, so that issuing has
  // to take them over and add none.
  if (fichaDte(tipo)!.cobra && entero(4) === 0) {
    const pagos: string[] = [];
    for (const { codigo, monto } of solicitud.pagos ?? [{ codigo: '01', monto: total }]) {
      const parte = { company_id: empresa.id, amount: monto, payment_method: codigo };
      pagos.push((await insertar<{ id: string }>(base, 'payments', parte)).id);
    }
    solicitud.paymentCondition = 1;
    solicitud.cierre = { cobrada: true, pagos };
  }
  return { id, producto, solicitud };
}

const filaDe = ({ id }: Venta) => mundo.filaDe(id) as Promise<Fila | undefined>;
const fallos: string[] = [];
/**
 * Notes a broken promise instead of throwing, so that the walk goes on and the final check reports
 * them together.
 */
const ley = (se_cumple: unknown, texto: string) => void (se_cumple || fallos.push(texto));

const lineas = ({ items }: DTERequest) =>
  JSON.stringify(items?.map(({ description, quantity }) => [description, quantity]));

/** A success names a document that is there and says what was asked for. */
async function comprobar(venta: Venta, resultado: EmissionResult, pedida?: DTERequest) {
  venta.dicho = resultado;
  if (!resultado.success) return;
  const fila = await filaDe(venta);
  // The first total told as issued stays. A later success cannot move it, and revisar holds the
  // final document to it.
  venta.salioPor ??= fila?.total;
  const [sellado] = await selladosDe(venta);
  if (resultado.selloRecibido)
    ley(
      sellado?.sello === resultado.selloRecibido && fila?.status === 'accepted',
      `${venta.id}: told sealed, is ${fila?.status}`,
    );
  else
    ley(
      fila?.status === 'accepted' || fila?.transitorio_desde,
      `${venta.id}: told handed over, is ${fila?.status} ${resultado.estadoTransitorio?.aviso}`,
    );
  // Being told of success is not enough: the stored request must have the total, lines and payment
  // method of the one just sent. Without a known request this part is left out.
  const dice = (fila?.solicitud ?? {}) as DTERequest;
  if (pedida)
    ley(
      fila?.total === totalesDe(pedida).total &&
        lineas(dice) === lineas(pedida) &&
        dice.paymentMethod === pedida.paymentMethod,
      `${venta.id}: told issued as asked, is another document`,
    );
}

/** The person changes the sale; money that was taken before stays what it was. */
function cambiar({ solicitud }: Venta, { entero }: Azar) {
  // Payments already noted add up to the old total, so a changed sale would no longer match them.
  if (solicitud.cierre?.cobrada) return;
  const [primero, ...otros] = solicitud.items;
  // The amounts of a split belong to the old total and would not add up to the new one.
  solicitud.pagos = null;
  // Changes the quantity, the description or neither. In the last case only the payment method may
  // differ.
  const cambio = [{ quantity: 1 + entero(5) }, { description: `Té ${entero(99)}` }, {}][entero(3)];
  solicitud.items = [{ ...primero!, ...cambio }, ...otros];
  solicitud.paymentMethod = ['01', '04'][entero(2)];
}

async function emitir(venta: Venta) {
  // A copy keeps what was asked for apart from the sale object, so that the answer is compared
  // with this very request.
  const pedida = structuredClone(venta.solicitud);
  // The stored state picks the way: a rejected row is corrected, and anything else, even a row
  // that is already out, goes through creation again under the same id.
  const fila = await filaDe(venta);
  const resultado =
    fila?.status === 'rejected'
      ? await emision.correctRejectedInvoice(venta.id, pedida.companyId!, pedida)
      : await emision.createAndSubmitInvoice(pedida);
  await comprobar(venta, resultado, pedida);
  return resultado;
}
const reenviar = async (venta: Venta) => {
  // Resending issues what the row holds, so the row is read first to know what to expect. With
  // several phones another may rewrite it in between, and then there is nothing certain to compare
  // with.
  const antes = telefonos.son === 1 ? await filaDe(venta) : undefined;
  const resultado = await emision.submitDraftInvoiceToMH(venta.id, venta.solicitud.companyId!);
  // Whoever sends a row that is not there yet learns nothing about the sale.
  if (resultado.invoiceId)
    await comprobar(venta, resultado, antes?.solicitud as DTERequest | undefined);
  return resultado;
};
async function guardar({ solicitud, salioPor }: Venta) {
  // Once the person knows that it is out, the sale is not saved as a draft again. A draft that
  // fails to save is simply lost, as it may be on a phone.
  if (salioPor !== undefined) return;
  const { guardarBorrador } = await import('./guardarBorrador');
  await guardarBorrador(solicitud, totalesDe(solicitud)).catch(() => undefined);
}

/** What several phones, and their background passes, may do at one moment. */
const A_LA_VEZ = [
  emitir,
  emitir,
  reenviar,
  reenviar,
  guardar,
  pasar,
  cerrarContingencia,
  olvidarTurnos,
];

/** What can happen to a sale, as often as it stands here. */
const PASOS: Record<string, (venta: Venta, azar: Azar, ventas: Venta[]) => unknown> = {
  emitir,
  emitirOtraVez: emitir,
  cambiarYEmitir: (venta, azar) => {
    if (venta.salioPor === undefined) cambiar(venta, azar);
    return emitir(venta);
  },
  guardar,
  reenviar,
  variosALaVez: async (venta, { unoDe, entero }) => {
    // Stays at two until the four actions are over. Setting it back earlier would give the late
    // ones the shared installation.
    telefonos.son = 2;
    await Promise.all(
      [1, 2, 3, 4].map(async () => {
        // Each callback draws its action and its delay before its first wait, so the eight draws
        // happen in a fixed order whatever the timing of the actions.
        const hacer = unoDe(A_LA_VEZ);
        await new Promise((listo) => setTimeout(listo, entero(150)));
        await hacer(venta);
      }),
    );
    telefonos.son = 1;
  },
  todasALaVez: (_venta, _azar, ventas) => Promise.all(ventas.map(emitir)),
  regla: (_, { unoDe }) => mundo.hacienda({ ...unoDe(REGLAS), veces: unoDe([1, 1, 2, null]) }),
  otraRegla: (_, { unoDe }) => mundo.hacienda({ ...unoDe(REGLAS), veces: 1 }),
  sinReglas,
  cortar: (_, { unoDe }) => linea.cortar(unoDe(RUTAS), unoDe(['antes', 'despues']), 1),
  cortarMas: (_, { unoDe }) =>
    linea.cortar(unoDe(RUTAS), unoDe(['antes', 'despues']), unoDe([2, 4])),
  caer: (_, { unoDe }) => linea.caerTras(unoDe(RUTAS)),
  reparar: () => linea.reparar(),
  // Takes a number on the simulator's side that the series has yet to reach. If the last one is 7,
  // then 8 or 9 is taken for each of the two types, padded to fifteen digits.
  ocupar: async (_, { entero }) => {
    const [serie] = await mundo.sql<{ n: number }>(
      'select coalesce(max(ultimo), 0)::int as n from privado.numeracion',
    );
    for (const tipo of ['01', '03'])
      await mundo.sql(
        'insert into simulador.documentos (nit, numero_control) values ($1, $2)',
        mundo.negocio.nit,
        `DTE-${tipo}-M001P001-${String(serie!.n + 1 + entero(2)).padStart(15, '0')}`,
      );
  },
  abrirContingencia: (_, { unoDe }) =>
    mundo.sql(
      `insert into contingency_events (company_id, tipo_contingencia, motivo_contingencia)
       values ($1, $2, 'Motivo') on conflict do nothing`,
      mundo.negocio.empresa.id,
      unoDe([1, 3, 5]),
    ),
  cerrarContingencia,
  pasar,
  esperar,
};

/** Everything works again, and nobody stops before each sale is out. */
async function asentar(ventas: Venta[]) {
  // The order matters: the line and the rules are put right first, so that closing the
  // contingency, the background pass and the last attempts are not spoiled by leftover trouble.
  linea.reparar();
  await sinReglas();
  await esperar();
  await cerrarContingencia();
  await pasar();
  for (const venta of ventas)
    for (let vez = 0; vez < 6; vez += 1) {
      const { status } = (await filaDe(venta)) ?? {};
      // Accepted is not enough. The person must also have been told, so a sale accepted unnoticed
      // is issued once more to get its answer.
      if (status === 'accepted' && venta.salioPor !== undefined) break;
      const resultado = status === 'transitorio' ? await reenviar(venta) : await emitir(venta);
      // Told that another version of it is out: that is the end of it.
      if (resultado.error?.includes('ya había salido')) break;
    }
}

async function revisar(venta: Venta) {
  const fila = (await filaDe(venta))!;
  const sellados = await selladosDe(venta);
  const quien = `${venta.id} (${venta.solicitud.documentType})`;
  // The later comparisons read one row and one sealed document, so without exactly that pair they
  // would say nothing useful.
  if (fila?.status !== 'accepted' || sellados.length !== 1)
    return [`${quien}: ends ${fila?.status} with ${sellados.length} sealed; ${venta.dicho?.error}`];
  const malas: string[] = [];
  const igual = (que: string, es: unknown, debe: unknown) => {
    if (JSON.stringify(es) !== JSON.stringify(debe))
      malas.push(`${quien}: ${que} is ${JSON.stringify(es)}, not ${JSON.stringify(debe)}`);
  };
  // Read as text, so that the stored document is compared with the sealed one character by
  // character and not merely by its values.
  const [guardado] = await mundo.sql(
    'select dte_json::text as t from dtes where id = $1',
    venta.id,
  );
  igual('document', guardado!.t, sellados[0]!.texto);
  igual('seal', fila.seal, sellados[0]!.sello);
  const ficha = fichaDte(String(fila.document_type))!;
  const { subtotal, iva, total } = ficha.montos(fila.dte_json as never);
  igual('amounts', [fila.subtotal, fila.iva, fila.total], [subtotal, iva, total]);
  const pedida = fila.solicitud as DTERequest;
  igual('request', totalesDe(pedida).total, total);
  igual('total', total, venta.salioPor ?? total);
  const [pagado] = await mundo.sql(
    'select array_agg(id order by id) as pagos, sum(amount) as suma from payments where dte_id = $1',
    venta.id,
  );
  const { cobrada, pagos: previos } = pedida.cierre!;
  // Money is expected if it was taken beforehand, or if the type charges and the stored request
  // has payment condition 1. Otherwise both aggregates over no rows are null.
  const hayDinero = cobrada || (ficha.cobra && pedida.paymentCondition === 1);
  igual(
    'money',
    pagado,
    hayDinero
      ? { pagos: cobrada ? [...previos].sort() : [venta.id], suma: total }
      : { pagos: null, suma: null },
  );
  const [{ stock } = {}] = await mundo.sql(
    'select stock from products where id = $1',
    venta.producto,
  );
  const vendido = pedida.items.reduce((suma, { quantity }) => suma + quantity, 0);
  // With lines of 3 and 2 pieces, 95 must remain. A type that does not charge leaves the 100
  // untouched.
  igual('stock', stock, EXISTENCIAS - (ficha.cobra ? vendido : 0));
  return malas;
}

test.each(semillas)(
  'walk %i',
  async (semilla) => {
    const azar = azarDe(semilla);
    fallos.length = 0;
    // The walks share one database, so complaints that were there before this one are set aside at
    // the end.
    const antes = await revisarNumeros();
    const ventas = [await ventaNueva(azar), await ventaNueva(azar), await ventaNueva(azar)];
    for (let paso = 0; paso < 30; paso += 1) {
      const que = azar.unoDe(Object.keys(PASOS));
      const venta = azar.unoDe(ventas);
      await PASOS[que]!(venta, azar, ventas);
    }
    await asentar(ventas);
    // Nobody waits for stock and money to be noted.
    await expect
      .poll(async () => [...fallos, ...(await Promise.all(ventas.map(revisar))).flat()])
      .toEqual([]);
    expect((await revisarNumeros()).filter((mala) => !antes.includes(mala))).toEqual([]);
  },
  120_000,
);
