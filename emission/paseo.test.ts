import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import { fichaDte, type TipoDte } from '@/lib/fiscal/tiposDte';
import { unArticulo, unaSolicitud } from './builders/pruebas/ejemplos';
import type { DTERequest } from './builders/solicitud';
import { totalesDe } from './builders/totalesDe';
import type { EmissionResult } from './EmissionResult';
import { lineaQueSeCorta, negocioConectado } from './pruebas/negocioConectado';

/**
 * Random lives of sales: whatever is pressed, lost, refused or down on the way, each one ends as one
 * document, with one number, one payment and its goods out of the stock once. A walk that fails is
 * walked again with `PASEOS=<seed>`, many with `PASEOS=1-500`.
 */

vi.mock('@/lib/device/red', () => ({ hayRed: async () => true, escucharRed: () => () => {} }));
vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: async () => null }));
const telefonos = vi.hoisted(() => ({ son: 1 }));
vi.mock('./unaVez', async () => ({ unaVez: (await import('./porTurno')).porTurno }));
vi.mock('@/lib/api/instalacion', () => ({
  idDeInstalacion: async () => (telefonos.son > 1 ? crypto.randomUUID() : 'el mismo'),
}));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let emision: typeof import('./index');
const linea = lineaQueSeCorta();

beforeAll(async () => {
  for (const nivel of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, nivel).mockImplementation(() => {});
  // Waiting for another phone, or before a request is repeated, goes by faster here.
  const { setTimeout: despues } = globalThis;
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((hacer: () => void, ms = 0, ...mas: []) =>
    despues(hacer, ms >= 1000 && ms <= 4000 ? ms / 20 : ms, ...mas)) as typeof setTimeout);
  mundo = await negocioConectado();
  emision = await import('./index');
  const { setupAutoSync } = await import('@/lib/db/sincronizacion');
  setupAutoSync(emision.submitDraftInvoiceToMH)();
});
afterAll(() => mundo.respaldo.cerrar());

/** The same numbers for the same seed (mulberry32). */
function azarDe(semilla: number) {
  let s = semilla;
  const azar = () => {
    s = (s + 0x6d2b79f5) | 0;
    let t = Math.imul(s ^ (s >>> 15), 1 | s);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
  const entero = (hasta: number) => Math.floor(azar() * hasta);
  return { entero, unoDe: <T>(cosas: readonly T[]): T => cosas[entero(cosas.length)]! };
}
type Azar = ReturnType<typeof azarDe>;

interface Venta {
  id: string;
  producto: string;
  solicitud: DTERequest;
  /** What the person was told last. */
  dicho?: EmissionResult;
  /** What it came to when the person was told that it is out. Nobody changes it from then on. */
  salioPor?: unknown;
}

const TIPOS: TipoDte[] = ['01', '01', '01', '03', '03', '04', '05', '07', '08', '11', '14', '15'];
const EXISTENCIAS = 100;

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
  if (tipo === '01' && entero(3) === 0)
    solicitud.pagos = [
      { codigo: '01', monto: Math.round(total * 40) / 100 },
      { codigo: '02', monto: total - Math.round(total * 40) / 100, referencia: 'A-1' },
    ];
  if (fichaDte(tipo)!.cobra && entero(4) === 0) {
    const pago = await insertar<{ id: string }>(base, 'payments', {
      company_id: empresa.id,
      amount: total,
      payment_method: '01',
    });
    solicitud.cierre = { cobrada: true, pagos: [pago.id] };
  }
  return { id, producto, solicitud };
}

const filaDe = ({ id }: Venta) => mundo.filaDe(id) as Promise<Fila | undefined>;
const selladosDe = ({ id }: Venta) =>
  mundo.sql<{ numero_control: string; sello: string; texto: string }>(
    `select numero_control, sello, documento::text as texto from simulador.documentos
      where estado = 'aceptado' and codigo_generacion in (
        select dte_json -> 'identificacion' ->> 'codigoGeneracion' from privado.envios where dte_id = $1)`,
    id,
  );

const fallos: string[] = [];
const ley = (se_cumple: unknown, texto: string) => void (se_cumple || fallos.push(texto));

const lineas = ({ items }: DTERequest) =>
  JSON.stringify(items?.map(({ description, quantity }) => [description, quantity]));

/** A success names a document that is there and says what was asked for. */
async function comprobar(venta: Venta, resultado: EmissionResult, pedida?: DTERequest) {
  venta.dicho = resultado;
  if (!resultado.success) return;
  const fila = await filaDe(venta);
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
  if (solicitud.cierre?.cobrada) return;
  const [primero, ...otros] = solicitud.items;
  solicitud.pagos = null;
  const cambio = [{ quantity: 1 + entero(5) }, { description: `Té ${entero(99)}` }, {}][entero(3)];
  solicitud.items = [{ ...primero!, ...cambio }, ...otros];
  solicitud.paymentMethod = ['01', '04'][entero(2)];
}

async function emitir(venta: Venta) {
  const pedida = structuredClone(venta.solicitud);
  const fila = await filaDe(venta);
  const resultado =
    fila?.status === 'rejected'
      ? await emision.correctRejectedInvoice(venta.id, pedida.companyId!, pedida)
      : await emision.createAndSubmitInvoice(pedida);
  await comprobar(venta, resultado, pedida);
  return resultado;
}
const reenviar = async (venta: Venta) => {
  const antes = telefonos.son === 1 ? await filaDe(venta) : undefined;
  const resultado = await emision.submitDraftInvoiceToMH(venta.id, venta.solicitud.companyId!);
  // Whoever sends a row that is not there yet learns nothing about the sale.
  if (resultado.invoiceId)
    await comprobar(venta, resultado, antes?.solicitud as DTERequest | undefined);
  return resultado;
};
const pasar = async () => {
  const { retransmitirTransitorios } = await import('@/lib/db/sincronizacion');
  await retransmitirTransitorios();
};
const cerrarContingencia = async () => {
  const { supabase } = await import('@/lib/api/supabase');
  const [abierta] = await mundo.sql(
    'select id from contingency_events where end_time is null and company_id = $1',
    mundo.negocio.empresa.id,
  );
  if (!abierta) return;
  const { data } = await supabase.functions.invoke('submit-contingency-event', {
    body: { eventId: abierta.id },
  });
  if (data?.motivo === 'sin_documentos')
    await supabase
      .from('contingency_events')
      .update({ end_time: new Date().toISOString(), status: 'processed' })
      .eq('id', String(abierta.id));
};

const RUTAS = [
  /POST .*\/dtes/,
  /PATCH .*\/dtes/,
  /GET .*\/dtes/,
  /submit-to-mh/,
  /sign-dte/,
  /next_dte_number/,
  /reclamar_emision/,
  /soltar_emision/,
  /bajar_existencias/,
  /\/payments/,
  /contingency_events/,
  /\/companies/,
  /\/rest\//,
];
const REGLAS: Fila[] = [
  { modo: 'rechaza', codigo_msg: '020' },
  { modo: 'sin_respuesta' },
  { modo: 'acepta_y_calla' },
  { modo: 'acepta_y_corta' },
  { modo: 'acepta', demora_ms: 150 },
  { para: 'consulta', modo: 'sin_respuesta' },
  { para: 'evento', modo: 'sin_respuesta' },
  { para: 'evento', modo: 'acepta_y_calla' },
];

/** A phone that fell asleep holds its document no longer, and may wake up again. */
const olvidarTurnos = () =>
  mundo.sql(`update privado.emisiones set vence = now() - interval '1 second'`);

/** A minute and more: every claim ends. */
async function esperar() {
  await olvidarTurnos();
  await mundo.sql(
    `update dtes set enviando_desde = enviando_desde - interval '2 minutes'
      where enviando_desde is not null`,
  );
}
const sinReglas = () => mundo.sql('delete from simulador.hacienda');

async function guardar({ solicitud, salioPor }: Venta) {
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
    telefonos.son = 2;
    await Promise.all(
      [1, 2, 3, 4].map(async () => {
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
  linea.reparar();
  await sinReglas();
  await esperar();
  await cerrarContingencia();
  await pasar();
  for (const venta of ventas)
    for (let vez = 0; vez < 6; vez += 1) {
      const { status } = (await filaDe(venta)) ?? {};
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
  if (fila?.status !== 'accepted' || sellados.length !== 1)
    return [`${quien}: ends ${fila?.status} with ${sellados.length} sealed; ${venta.dicho?.error}`];
  const malas: string[] = [];
  const igual = (que: string, es: unknown, debe: unknown) => {
    if (JSON.stringify(es) !== JSON.stringify(debe))
      malas.push(`${quien}: ${que} is ${JSON.stringify(es)}, not ${JSON.stringify(debe)}`);
  };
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
  const pagos = await mundo.sql('select id, amount from payments where dte_id = $1', venta.id);
  const { cobrada, pagos: previos } = pedida.cierre!;
  const debe = cobrada
    ? [{ id: previos[0], amount: total }]
    : ficha.cobra && pedida.paymentCondition === 1
      ? [{ id: venta.id, amount: total }]
      : [];
  igual('payments', pagos, debe);
  const [{ stock } = {}] = await mundo.sql(
    'select stock from products where id = $1',
    venta.producto,
  );
  const vendido = pedida.items.reduce((suma, { quantity }) => suma + quantity, 0);
  igual('stock', stock, EXISTENCIAS - (ficha.mueveExistencias ? vendido : 0));
  return malas;
}

/** Every number of the series stands on a document, here or at the authority. */
async function revisarNumeros() {
  const usados = await mundo.sql<{ n: number; veces: number; mio: boolean }>(
    `select n, count(*) filter (where mio)::int as veces, bool_or(mio) as mio from (
       select right(control_number, 15)::int as n, true as mio from dtes where control_number is not null
       union all select right(numero_control, 15)::int, false from simulador.documentos
         where documento is null) x group by n order by n`,
  );
  const [serie] = await mundo.sql<{ n: number }>(
    'select coalesce(max(ultimo), 0)::int as n from privado.numeracion',
  );
  const hay = new Set(usados.map(({ n }) => n));
  const faltan = Array.from({ length: serie!.n }, (_, i) => i + 1).filter((n) => !hay.has(n));
  const huerfanos = await mundo.sql(
    `select codigo_generacion as codigo from simulador.documentos
      where estado = 'aceptado' and documento -> 'identificacion' ->> 'tipoDte' is not null
        and codigo_generacion not in (select generation_code from dtes where status = 'accepted')`,
  );
  return [
    ...huerfanos.map(({ codigo }) => `nobody knows the sealed ${codigo}`),
    ...usados.filter(({ veces }) => veces > 1).map(({ n }) => `number ${n} stands twice`),
    ...faltan.map((n) => `number ${n} is missing`),
  ];
}

const [desde = 1, hasta = desde] = (process.env.PASEOS ?? '1-3').split('-').map(Number);
const semillas = Array.from({ length: hasta - desde + 1 }, (_, i) => desde + i);

test.each(semillas)(
  'walk %i',
  async (semilla) => {
    const azar = azarDe(semilla);
    fallos.length = 0;
    const antes = await revisarNumeros();
    const ventas = [await ventaNueva(azar), await ventaNueva(azar), await ventaNueva(azar)];
    for (let paso = 0; paso < 30; paso += 1) {
      const que = azar.unoDe(Object.keys(PASOS));
      const venta = azar.unoDe(ventas);
      await PASOS[que]!(venta, azar, ventas);
    }
    await asentar(ventas);
    let malas: string[] = [];
    // Nobody waits for stock and money to be noted.
    for (let vez = 0; vez < 20; vez += 1) {
      malas = (await Promise.all(ventas.map(revisar))).flat();
      if (!malas.length) break;
      await new Promise((listo) => setTimeout(listo, 100));
    }
    const numeros = (await revisarNumeros()).filter((mala) => !antes.includes(mala));
    expect([...fallos, ...malas, ...numeros]).toEqual([]);
  },
  120_000,
);
