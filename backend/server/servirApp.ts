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

/** Path of an address, which cannot lead out of the folder; null when it tries or makes no sense. */
function rutaDe(direccion: string): string | null {
  try {
    const ruta = decodeURIComponent(new URL(direccion).pathname);
    // The URL has resolved plain dots; encoded ones come back only here.
    return /\.\.|[\\\0]/.test(ruta) ? null : ruta;
  } catch {
    return null;
  }
}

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
    const ruta = rutaDe(c.req.url);
    if (!ruta) return c.notFound();
    const esArchivo = /\.\w+$/.test(ruta);
    const archivo = await archivoDe(esArchivo ? ruta : 'index.html');
    if (!archivo) {
      // Browsers ask for it unbidden and call its absence an error.
      return ruta === '/favicon.ico' ? c.body(null, 204) : seguir();
    }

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
