import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';
import { getMimeType } from 'hono/utils/mime';

interface Archivo {
  bytes: Uint8Array<ArrayBuffer>;
  comprimido: Uint8Array<ArrayBuffer> | null;
  tipo: string;
  etiqueta: string;
}

const comprimir = promisify(gzip);
const SE_COMPRIME = /javascript|json|text|svg|wasm|font\/(ttf|otf)/;
/** The bundler puts a digest into these names: what they hold never changes. */
const CON_HUELLA = /[-.][0-9a-f]{32}\./;

/** The browser build of the app: its files, and its one page for every other address. */
export function servirApp(carpeta: string): MiddlewareHandler {
  const leidos = new Map<string, Promise<Archivo | null>>();

  async function leer(ruta: string): Promise<Archivo | null> {
    const bytes = await readFile(join(carpeta, ruta)).catch(() => null);
    if (!bytes) return null;
    const tipo = getMimeType(ruta) ?? 'application/octet-stream';
    return {
      bytes: new Uint8Array(bytes),
      comprimido: SE_COMPRIME.test(tipo) ? new Uint8Array(await comprimir(bytes)) : null,
      tipo,
      etiqueta: `"${createHash('sha256').update(bytes).digest('base64url').slice(0, 22)}"`,
    };
  }

  async function archivoDe(ruta: string): Promise<Archivo | null> {
    if (!CON_HUELLA.test(ruta)) return leer(ruta);
    if (!leidos.has(ruta)) leidos.set(ruta, leer(ruta));
    const archivo = await leidos.get(ruta)!;
    if (!archivo) leidos.delete(ruta);
    return archivo;
  }

  return async (c, seguir) => {
    if (c.req.method !== 'GET' && c.req.method !== 'HEAD') return seguir();
    // The address is already resolved, so ".." can only come back encoded.
    const ruta = decodeURIComponent(c.req.path);
    if (/\.\.|[\\\0]/.test(ruta)) return c.notFound();
    const esArchivo = /\.\w+$/.test(ruta);
    const archivo = await archivoDe(esArchivo ? ruta : 'index.html');
    if (!archivo) return seguir();

    const comprimido = /\bgzip\b/.test(c.req.header('accept-encoding') ?? '') && archivo.comprimido;
    const cabeceras = {
      'content-type': archivo.tipo,
      'cache-control': CON_HUELLA.test(ruta) ? 'public, max-age=31536000, immutable' : 'no-cache',
      etag: archivo.etiqueta,
      vary: 'accept-encoding',
      // The local store's database runs on shared memory, which browsers give only to such pages.
      'cross-origin-opener-policy': 'same-origin',
      'cross-origin-embedder-policy': 'credentialless',
      ...(comprimido && { 'content-encoding': 'gzip' }),
    };
    if (c.req.header('if-none-match') === archivo.etiqueta) return c.body(null, 304, cabeceras);
    return c.body(comprimido || archivo.bytes, 200, cabeceras);
  };
}
