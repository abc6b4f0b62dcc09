import { Hono } from 'hono';
import { type Funcion, llamarFuncion } from '@/backend/functions/_comun/llamarFuncion';
import { json } from '@/backend/functions/_comun/respuesta';
import { archivosDeFunciones } from './archivosDeFunciones';
import type { Contexto } from './contexto';
import { direccionDe } from './direccionDe';

/** Runs the functions of `backend/functions`, each loaded at its first call. Mounted at `/functions/v1`. */
export function rutasDeFunciones({ entorno }: Pick<Contexto, 'entorno'>): Hono {
  const rutas = new Hono();
  // A name from outside is only looked up here, never made into a path.
  const archivos = archivosDeFunciones();

  rutas.all('/:nombre', async (c) => {
    const nombre = c.req.param('nombre');
    const archivo = archivos.get(nombre);
    if (!archivo) return json({ error: `No existe la función «${nombre}».` }, 404);
    const { url, method } = c.req;
    const headers = new Headers(c.req.raw.headers);
    headers.set('x-forwarded-for', direccionDe(c, entorno.ajustes));
    const { default: funcion } = (await import(archivo.href)) as { default: Funcion };
    const body = method === 'GET' || method === 'HEAD' ? null : await c.req.arrayBuffer();
    return llamarFuncion(entorno, funcion, new Request(url, { method, headers, body }));
  });
  return rutas;
}
