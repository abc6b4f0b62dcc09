import { existsSync, readdirSync } from 'node:fs';
import { getConnInfo } from '@hono/node-server/conninfo';
import { Hono } from 'hono';
import { type Funcion, llamarFuncion } from '@/backend/functions/_comun/llamarFuncion';
import { json } from '@/backend/functions/_comun/respuesta';
import type { Contexto } from './contexto';

const CARPETA = new URL('../functions/', import.meta.url);

/** Runs the functions of `backend/functions`, each loaded at its first call. Mounted at `/functions/v1`. */
export function rutasDeFunciones({ entorno }: Contexto): Hono {
  const rutas = new Hono();
  // A name from outside is only looked up here, never made into a path.
  const archivos = new Map(
    readdirSync(CARPETA)
      .map((nombre): [string, URL] => [nombre, new URL(`${nombre}/index.ts`, CARPETA)])
      .filter(([, archivo]) => existsSync(archivo)),
  );

  rutas.all('/:nombre', async (c) => {
    const nombre = c.req.param('nombre');
    const archivo = archivos.get(nombre);
    if (!archivo) return json({ error: `No existe la función «${nombre}».` }, 404);
    const { url, method } = c.req;
    const headers = new Headers(c.req.raw.headers);
    // Limits per address go by this; what the caller claims about itself does not count.
    headers.set('x-forwarded-for', getConnInfo(c).remote.address ?? '');
    const { default: funcion } = (await import(archivo.href)) as { default: Funcion };
    const body = method === 'GET' || method === 'HEAD' ? null : await c.req.arrayBuffer();
    return llamarFuncion(entorno, funcion, new Request(url, { method, headers, body }));
  });
  return rutas;
}
