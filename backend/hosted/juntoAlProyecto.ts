import { Hono } from 'hono';
import type { Ajustes } from '@/backend/server/ajustes';
import { baseSobre } from '@/backend/server/base';
import type { Contexto } from '@/backend/server/contexto';
import { abrirPostgres } from '@/backend/server/datos/postgres';
import { rutasDeFunciones } from '@/backend/server/funciones';
import { puerta } from '@/backend/server/puerta';
import { entornoDelProyecto, FUNCIONES_LARGAS } from './entornoDelProyecto';
import { pasarA } from './pasarA';

/** The project's own services need most of its connections. */
const CONEXIONES = 5;

/**
 * The Node server beside a hosted project. Pages call their own host, as they do on one machine, and
 * what they ask for is passed on to the project. It migrates nothing and runs no job.
 */
export function juntoAlProyecto(rutas: Hono, ajustes: Ajustes): Contexto {
  const base = baseSobre(abrirPostgres(ajustes.baseUrl!, CONEXIONES));
  const entorno = entornoDelProyecto(ajustes, base, fetch);
  const funciones = new Hono()
    .use(puerta(ajustes))
    .route('/functions/v1', rutasDeFunciones({ entorno }));
  for (const nombre of FUNCIONES_LARGAS)
    rutas.all(`/functions/v1/${nombre}`, (c) => funciones.fetch(c.req.raw, c.env));
  for (const servicio of ['auth', 'rest', 'functions', 'storage']) {
    rutas.all(`/${servicio}/v1/*`, (c) => {
      const { pathname, search } = new URL(c.req.url);
      return pasarA(ajustes.proyectoUrl + pathname + search, c.req.raw, fetch);
    });
  }
  return { base, ajustes, entorno };
}
