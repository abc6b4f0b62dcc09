import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import { createAdaptorServer, type HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { compress } from 'hono/compress';
import { consultaPublica } from '@/backend/authority/consultaPublica';
import { respuestasPerdidas } from '@/backend/authority/control';
import { faltaConocida } from '@/backend/functions/_comun/faltaConocida';
import { rutasDePago } from '@/backend/gateway/pagar';
import { type Ajustes, type AjustesDados, ajustesLocales } from './ajustes';
import { crearAlmacen } from './almacen/almacen';
import { rutasDeAlmacen } from './almacen/rutas';
import { rutasDeAuth } from './auth/rutas';
import { abrirBase } from './base';
import type { Contexto } from './contexto';
import { fichaDe, leerFicha } from './fichas';
import { rutasDeFunciones } from './funciones';
import { limitarCuerpo } from './limitarCuerpo';
import { exigirSuLlave } from './llaves';
import { rutasDelBuzon } from './paginas/buzon';
import { rutasDePaginas } from './paginas/rutas';
import { permisoDeOrigen } from './permisoDeOrigen';
import { puerta } from './puerta';
import { conectarRealtime } from './realtime/conectar';
import { rutasDeTablas } from './rest/rutas';
import { servirApp } from './servirApp';
import { rutasDeSimuladores } from './simuladores';
import { soloEstaMaquina, vieneDeAqui } from './soloEstaMaquina';
import { iniciarTareas } from './tareas';

export interface Servidor extends Contexto {
  url: string;
  cerrar(): Promise<void>;
}

export interface OpcionesDelServidor {
  /** 0 takes a free port. */
  puerto?: number;
  /** Answers other devices of the network too; else only this machine. */
  red?: boolean;
  /** Where the data lives; without it, in memory. */
  carpeta?: string;
  ajustes?: AjustesDados;
  /** Folder of the app's browser build. */
  app?: string;
}

const MEGA = 1024 * 1024;
/** A row holds the longest document three times over; a function gets its request at most. */
const CUERPOS_MAXIMOS = { '/auth/*': MEGA / 16, '/functions/*': 4 * MEGA, '*': 12 * MEGA };
/** They show sign-in codes, or make a signature that is worth nothing. */
const SOLO_DE_PRUEBA = ['/buzon/*', '/simulador/buzon', '/simulador/certificado'];
const DEMASIADO = 'Eso es más de lo que se puede mandar de una vez.';

/** How other devices of the network reach this machine. */
const direccionEnLaRed = () =>
  Object.values(networkInterfaces())
    .flat()
    .find((una) => una?.family === 'IPv4' && !una.internal)?.address ?? 'localhost';

const noExiste = (c: Context) =>
  c.json({ message: 'Esta dirección no existe.', error: 'Esta dirección no existe.' }, 404);

export async function arrancarServidor(opciones: OpcionesDelServidor = {}): Promise<Servidor> {
  const rutas = new Hono();
  // The port is taken first, since the settings name it; early requests wait for the routes.
  let abrir = () => {};
  const abierto = new Promise<void>((listo) => {
    abrir = listo;
  });
  const http = createAdaptorServer({
    fetch: async (request: Request, entorno: object) => {
      await abierto;
      return rutas.fetch(request, entorno);
    },
    // With its own Response in place of the global one, `x instanceof Response` misses refusals that
    // `Response.json` made, and a closed session would pass.
    overrideGlobalObjects: false,
    serverOptions: {
      // Lists ask for hundreds of ids in one address.
      maxHeaderSize: 256 * 1024,
      // Longer than clients and proxies keep a connection: one closed from here may have a request on it.
      keepAliveTimeout: 120_000,
    },
  }) as Server;
  await new Promise<void>((listo, fallo) => {
    http.once('error', fallo);
    http.listen(opciones.puerto ?? 0, opciones.red ? '0.0.0.0' : '127.0.0.1', () => listo());
  });
  try {
    const servidor = await montar(rutas, http, opciones);
    abrir();
    return servidor;
  } catch (error) {
    http.close();
    http.closeAllConnections();
    throw error;
  }
}

/** What stands behind the routes, and how it ends. */
interface Montado {
  contexto: Contexto;
  /** Before the server stops listening: open sockets would hold it. */
  despedir?(): Promise<void>;
  cerrar(): Promise<void>;
}

/** Sign-in, tables, functions, files, row changes and jobs, all in this process. */
async function montarRespaldo(
  rutas: Hono,
  http: Server,
  ajustes: Ajustes,
  carpeta?: string,
): Promise<Montado> {
  const base = await abrirBase({ url: ajustes.baseUrl, carpeta: carpeta && join(carpeta, 'base') });
  if (carpeta) {
    await exigirSuLlave(base, ajustes).catch(async (error) => {
      await base.cerrar();
      throw error;
    });
  }
  const almacen = crearAlmacen({ base, ajustes, carpeta });
  const entorno = {
    consulta: base.consulta,
    transaccion: base.transaccion,
    ajustes,
    pedir: (...pedido: Parameters<typeof fetch>) => {
      base.exigirFuera();
      return fetch(...pedido);
    },
    almacen,
  };
  const contexto: Contexto = { base, ajustes, entorno };

  // Whoever holds a document may look it up; all else that is simulated is this machine's business.
  rutas.get('/simulador/mh/consultaPublica', consultaPublica(contexto));
  rutas.use('/simulador/*', soloEstaMaquina);
  rutas.use('/buzon/*', soloEstaMaquina);
  if (ajustes.real) for (const ruta of SOLO_DE_PRUEBA) rutas.all(ruta, noExiste);
  rutas.use('/rest/*', compress());
  rutas.use(puerta(ajustes));
  rutas.route('/auth/v1', rutasDeAuth(contexto));
  rutas.route('/rest/v1', rutasDeTablas(contexto));
  rutas.use('/functions/v1/submit-to-mh', respuestasPerdidas(contexto));
  rutas.route('/functions/v1', rutasDeFunciones(contexto));
  rutas.route('/storage/v1', rutasDeAlmacen(contexto, almacen));
  rutas.route('/', rutasDelBuzon(contexto));
  rutas.route('/pagar', rutasDePago(contexto));
  rutas.route('/simulador', rutasDeSimuladores(contexto));
  const realtime = conectarRealtime(http, contexto);
  const tareas = iniciarTareas(contexto);
  return {
    contexto,
    despedir: realtime.cerrar,
    cerrar: () => tareas.parar().then(base.cerrar),
  };
}

/** Beside a hosted project this server has only the pages, and the work that is too long for there. */
async function montarJuntoAlProyecto(rutas: Hono, ajustes: Ajustes): Promise<Montado> {
  const { juntoAlProyecto } = await import('@/backend/hosted/juntoAlProyecto');
  const contexto = juntoAlProyecto(rutas, ajustes);
  for (const ruta of SOLO_DE_PRUEBA) rutas.all(ruta, noExiste);
  return { contexto, cerrar: contexto.base.cerrar };
}

async function montar(rutas: Hono, http: Server, opciones: OpcionesDelServidor): Promise<Servidor> {
  const { port } = http.address() as AddressInfo;
  const url = `http://localhost:${port}`;
  // Links are opened on other devices; this backend calls itself without leaving the machine.
  const webHost =
    opciones.ajustes?.webHost ?? (opciones.red ? `http://${direccionEnLaRed()}:${port}` : url);
  const ajustes = ajustesLocales(webHost, opciones.ajustes, url);

  rutas.use(permisoDeOrigen);
  const esDemasiado = (c: Context) => c.json({ message: DEMASIADO, error: DEMASIADO }, 413);
  const exigirFicha = async (c: Context<{ Bindings: HttpBindings }>) => {
    // This backend's own simulators know its callers by other tokens.
    if (c.req.path.startsWith('/simulador/') && vieneDeAqui(c)) return 'simulador';
    const quien = await leerFicha(ajustes, fichaDe(c.req.raw));
    if (quien instanceof Response) return quien;
    return quien.rol === 'anon' ? esDemasiado(c) : String(quien.claims.sub ?? quien.rol);
  };
  for (const [ruta, maximo] of Object.entries(CUERPOS_MAXIMOS))
    rutas.use(ruta, limitarCuerpo(maximo, esDemasiado, exigirFicha));
  const { contexto, despedir, cerrar } = await (ajustes.proyectoUrl
    ? montarJuntoAlProyecto(rutas, ajustes)
    : montarRespaldo(rutas, http, ajustes, opciones.carpeta));
  rutas.route('/', rutasDePaginas(contexto));
  // Whatever these addresses do not know is an error in JSON, never a page.
  for (const raiz of ['auth', 'rest', 'functions', 'storage', 'realtime', 'simulador']) {
    rutas.all(`/${raiz}/*`, noExiste);
  }
  if (opciones.app) rutas.get('*', servirApp(opciones.app));
  rutas.notFound(noExiste);
  rutas.onError((error, c) => {
    const [estado, message] = faltaConocida(error) ?? [
      500,
      'Algo falló de nuestro lado. Inténtalo de nuevo.',
    ];
    if (estado === 500) console.error(error);
    return c.json({ message, error: message }, estado);
  });

  return {
    ...contexto,
    url,
    cerrar: async () => {
      await despedir?.();
      const cerrado = new Promise((listo) => http.close(listo));
      // Requests under way get their answer, within reason.
      http.closeIdleConnections();
      const plazo = setTimeout(() => http.closeAllConnections(), 2000);
      await cerrado;
      clearTimeout(plazo);
      await cerrar();
    },
  };
}
