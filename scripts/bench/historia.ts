/** Every screen of a busy shop beside one with a tenth of its sales: the aim is twice at most. */
import type { Page, Request } from 'playwright-core';
import type { Rutas } from '@/app/routes';
import { DEMO } from '@/backend/seed/ids';
import { sesionDe } from '@/e2e/entrar';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { conVentasAlDia, cronometrar, enInicio, recoger } from './banco';

/**
 * Compares two shops that sell 30 and 300 times a day, first by opening screens and then by asking
 * the backend directly. Both parts go through comparar, which times each shop three times in turns
 * and reports the medians and their ratio. A screen's time ends with its last answer, a read's
 * when its promise settles. One page and one signed-in client per shop serve the whole run, found
 * by the shop's own object. DIAS falls back to 100 when it is unset, zero or not a number.
 */
const DIAS = Number(process.env.DIAS) || 100;
const AL_DIA = [30, 300] as const;
const negocios = [
  await conVentasAlDia(AL_DIA[0], DIAS),
  await conVentasAlDia(AL_DIA[1], DIAS),
] as const;

/** Until the last answer that something sets off has come. */
async function hastaLaUltimaRespuesta(pagina: Page, hacer: () => Promise<unknown>) {
  // Holding the request objects, not their addresses, keeps two calls to the same address apart. A
  // request already under way before the listeners were added is not in the set, so its end leaves
  // fin alone.
  const enCamino = new Set<Request>();
  const inicio = performance.now();
  let fin = inicio;
  const llego = (pedido: Request) => {
    if (enCamino.delete(pedido)) fin = performance.now();
  };
  pagina.on('request', (pedido) => enCamino.add(pedido));
  pagina.on('requestfinished', llego).on('requestfailed', llego);
  await hacer();
  // An action that asks for nothing, or that outlasts its answers, still counts up to its own end.
  fin = Math.max(fin, performance.now());
  // Quiet means nothing in flight and 250 ms since the last end. The waiting is not counted: with
  // the last answer at 400 ms the loop leaves after 650, yet the result is 400.
  while (enCamino.size || performance.now() - fin < 250) await pagina.waitForTimeout(50);
  // The page is reused for the next opening, which would otherwise add a second set of listeners.
  // With no event named, this drops every listener on the page.
  await pagina.removeAllListeners();
  return Math.round(fin - inicio);
}

type Apertura = (pagina: Page) => Promise<unknown>;
const ruta =
  (nombre: keyof Rutas, parametros?: object): Apertura =>
  (pagina) =>
    irA(pagina, nombre, parametros as never);
const SIN_PARAMETROS = [
  'MisFacturas',
  'Contingencia',
  'Clientes',
  'Catalogo',
  'PuntoDeVenta',
  'VentaRapida',
  'LinksDePago',
  'MetodoCobros',
  'QuintavelaTesmo',
  'CierreDeCaja',
  'CierresHistorial',
  'DeclaracionEOE',
  'LibroZ',
  'Comisiones',
  'Reportes',
] as const;
const APERTURAS: Record<string, Apertura> = {
  // The page already stands on Home, so only a reload opens it anew. The loop below knows this
  // entry by its key and does not go back after it.
  Home: async (pagina) => {
    await pagina.reload();
    await manos(pagina).boton('Crear factura').waitFor();
  },
  ...Object.fromEntries(SIN_PARAMETROS.map((nombre) => [nombre, ruta(nombre)])),
  'QuintavelaTesmo, caja': ruta('QuintavelaTesmo', { vista: 'caja' }),
  Cliente: ruta('Cliente', { clientId: DEMO.cliente(1) }),
  'el último documento': ruta('InvoiceSuccess', {}),
};

async function comparar(medir: (respaldo: Respaldo) => Promise<number>) {
  // In turns, so that a busy moment of the machine falls on both.
  const tiempos = negocios.map(() => [] as number[]);
  for (let vez = 0; vez < 3; vez++)
    for (const [i, negocio] of negocios.entries()) tiempos[i]!.push(await medir(negocio));
  // The middle of three sorted numbers is the median: 420, 380 and 900 give 420, so one slow round
  // does not count. With medians of 120 and 300, veces is 2.5.
  const [chico, grande] = tiempos.map((suyos) => suyos.sort((a, b) => a - b)[1]!) as [
    number,
    number,
  ];
  return {
    [`${AL_DIA[0]} al día, ms`]: chico,
    [`${AL_DIA[1]} al día, ms`]: grande,
    veces: Number((grande / chico).toFixed(1)),
  };
}

const paginas = new Map<Respaldo, Page>();
for (const negocio of negocios) paginas.set(negocio, await enInicio(negocio));
const pantallas: Record<string, unknown> = {};
for (const [nombre, abrir] of Object.entries(APERTURAS))
  pantallas[nombre] = await comparar(async (respaldo) => {
    const pagina = paginas.get(respaldo)!;
    const ms = await hastaLaUltimaRespuesta(pagina, () => abrir(pagina));
    // The return to Home is waited for but its time is dropped; its late answers would otherwise
    // fall into the next screen's time.
    if (nombre !== 'Home') await hastaLaUltimaRespuesta(pagina, () => pagina.goBack());
    return ms;
  });
console.table(pantallas);

// Reads that lie deep inside a screen, asked for as it does.
const clientes = new Map(
  await Promise.all(
    negocios.map(async (uno) => [uno, await sesionDe(uno, 'duena@ejemplo.test')] as const),
  ),
);
type Cliente = Awaited<ReturnType<typeof sesionDe>>;
const suya = { p_company_id: DEMO.panaderia };
const HACE_UN_MES = Date.now() - 30 * 86_400_000;
const LECTURAS: Record<string, (cliente: Cliente) => PromiseLike<{ error: unknown }>> = {
  'cifras de Inicio': (c) =>
    c.functions.invoke('numeros-del-negocio', { body: { companyId: DEMO.panaderia } }),
  'compras de los clientes': (c) => c.rpc('resumen_de_clientes', suya),
  'IVA del mes': (c) =>
    c.from('fiscal_period_summary').select('*').eq('company_id', DEMO.panaderia),
  'días con ventas del mes': (c) =>
    c.rpc('dias_con_ventas', { ...suya, p_desde: diaSV(HACE_UN_MES), p_hasta: diaSV(Date.now()) }),
  'saldo de una nota': (c) =>
    c.rpc('ya_acreditado', { ...suya, p_ambiente: '00', p_codigo: 'X', p_salvo: null }),
  'buscar un documento en vano': (c) =>
    c.rpc('buscar_documentos', { ...suya, p_texto: 'nadie así', p_cuantos: 500 }).select('id'),
  'referencias de una nota': (c) =>
    c
      .rpc('buscar_documentos', {
        ...suya,
        p_texto: '',
        p_cuantos: 100,
        p_referibles: ['03', '07'],
      })
      .select('id'),
};
const lecturas: Record<string, unknown> = {};
for (const [nombre, leer] of Object.entries(LECTURAS))
  lecturas[nombre] = await comparar((respaldo) =>
    cronometrar(async () => {
      // A failed read resolves with an error instead of throwing, and would pass for a quick one.
      const { error } = await leer(clientes.get(respaldo)!);
      if (error) throw error;
    }),
  );
console.table(lecturas);
await recoger();
