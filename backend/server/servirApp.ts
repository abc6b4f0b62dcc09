import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';
import { getMimeType } from 'hono/utils/mime';

type Bytes = Uint8Array<ArrayBuffer>;

interface Archivo {
  bytes: Bytes;
  comprimido: Partial<Record<Forma, Promise<Bytes>>>;
  tipo: string;
  etiqueta: string;
}

const brotli = promisify(brotliCompress);
/** The first that the browser takes is used; at this quality it is as fast as the other. */
const COMPRESORES = {
  br: (bytes: Bytes) => brotli(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } }),
  gzip: promisify<Bytes, Buffer>(gzip),
};
type Forma = keyof typeof COMPRESORES;
const FORMAS = Object.keys(COMPRESORES) as Forma[];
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
      comprimido: {},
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

    const acepta = c.req.header('accept-encoding')?.split(/[\s,;]+/) ?? [];
    const forma = SE_COMPRIME.test(archivo.tipo)
      ? FORMAS.find((una) => acepta.includes(una))
      : undefined;
    const cabeceras = {
      'content-type': archivo.tipo,
      'cache-control': CON_HUELLA.test(ruta) ? 'public, max-age=31536000, immutable' : 'no-cache',
      etag: archivo.etiqueta,
      vary: 'accept-encoding',
      // The local store's database runs on shared memory, which browsers give only to such pages.
      'cross-origin-opener-policy': 'same-origin',
      'cross-origin-embedder-policy': 'credentialless',
      ...(forma && { 'content-encoding': forma }),
    };
    if (c.req.header('if-none-match') === archivo.etiqueta) return c.body(null, 304, cabeceras);
    if (!forma) return c.body(archivo.bytes, 200, cabeceras);
    archivo.comprimido[forma] ??= COMPRESORES[forma](archivo.bytes).then((b) => new Uint8Array(b));
    return c.body(await archivo.comprimido[forma], 200, cabeceras);
  };
}
