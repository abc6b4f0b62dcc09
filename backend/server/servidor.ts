import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { cors } from 'hono/cors';
import { type Ajustes, ajustesLocales } from './ajustes';
import { crearAlmacen } from './almacen/almacen';
import { rutasDeAlmacen } from './almacen/rutas';
import { rutasDeAuth } from './auth/rutas';
import { abrirBase, type Base } from './base';
import type { Contexto } from './contexto';
import { rutasDeFunciones } from './funciones';
import { rutasDePaginas } from './paginas/rutas';
import { conectarRealtime } from './realtime/conectar';
import { rutasDeTablas } from './rest/rutas';
import { servirApp } from './servirApp';
import { rutasDeSimuladores } from './simuladores';

export interface Servidor extends Contexto {
  url: string;
  cerrar(): Promise<void>;
}

export interface OpcionesDelServidor {
  /** 0 takes a free port. */
  puerto?: number;
  /** Where the data lives; without it, in memory. */
  carpeta?: string;
  ajustes?: Partial<Ajustes>;
  /** Folder of the app's browser build. */
  app?: string;
}

const noExiste = (c: Context) =>
  c.json({ message: 'Esta dirección no existe.', error: 'Esta dirección no existe.' }, 404);

export async function arrancarServidor(opciones: OpcionesDelServidor = {}): Promise<Servidor> {
  const { puerto = 0, carpeta } = opciones;
  const rutas = new Hono();
  const http = createAdaptorServer({
    fetch: rutas.fetch,
    // With its own Response in place of the global one, `x instanceof Response` misses refusals that
    // `Response.json` made, and a closed session would pass.
    overrideGlobalObjects: false,
    // Lists ask for hundreds of ids in one address.
    serverOptions: { maxHeaderSize: 256 * 1024 },
  }) as Server;
  await new Promise<void>((listo, fallo) => {
    http.once('error', fallo);
    http.listen(puerto, () => listo());
  });
  const url = `http://localhost:${(http.address() as AddressInfo).port}`;
  const base: Base = await abrirBase({ carpeta: carpeta && `${carpeta}/base` });
  const ajustes = ajustesLocales(url, opciones.ajustes);
  const almacen = crearAlmacen({ base, ajustes, carpeta });
  const entorno = {
    consulta: base.consulta,
    transaccion: base.transaccion,
    ajustes,
    pedir: fetch,
    almacen,
  };
  const contexto: Contexto = { base, ajustes, entorno };

  rutas.use(
    cors({
      origin: '*',
      allowMethods: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE', 'OPTIONS'],
      allowHeaders:
        'authorization apikey content-type prefer range user-agent x-client-info accept-profile content-profile x-upsert x-supabase-api-version'.split(
          ' ',
        ),
      exposeHeaders: ['content-range'],
      maxAge: 86_400,
    }),
  );
  rutas.route('/auth/v1', rutasDeAuth(contexto));
  rutas.route('/rest/v1', rutasDeTablas(contexto));
  rutas.route('/functions/v1', rutasDeFunciones(contexto));
  rutas.route('/storage/v1', rutasDeAlmacen(contexto));
  rutas.route('/', rutasDePaginas(contexto));
  rutas.route('/simulador', rutasDeSimuladores(contexto));
  // Whatever these addresses do not know is an error in JSON, never a page.
  for (const raiz of ['auth', 'rest', 'functions', 'storage', 'realtime', 'simulador']) {
    rutas.all(`/${raiz}/*`, noExiste);
  }
  if (opciones.app) rutas.get('*', servirApp(opciones.app));
  rutas.notFound(noExiste);
  rutas.onError((error, c) => {
    console.error(error);
    const message = 'Algo falló de nuestro lado. Inténtalo de nuevo.';
    return c.json({ message, error: message }, 500);
  });
  const realtime = conectarRealtime(http, contexto);

  return {
    ...contexto,
    url,
    cerrar: async () => {
      await realtime.cerrar();
      http.closeAllConnections();
      await new Promise((listo) => http.close(listo));
      await base.cerrar();
    },
  };
}
