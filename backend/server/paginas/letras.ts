import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { Hono } from 'hono';
import { bytesDeCara, NOMBRES_DE_CARAS } from '@/backend/functions/_comun/pdf/caras';

const comprimir = promisify(gzip);

/** The letters that the pages are set in. Every browser that knows web fonts takes them compressed. */
export function rutasDeLetras(): Hono {
  const rutas = new Hono();
  for (const cara of NOMBRES_DE_CARAS) {
    let comprimida: Promise<Uint8Array<ArrayBuffer>> | undefined;
    rutas.get(`/${cara}.ttf`, async (c) => {
      comprimida ??= comprimir(bytesDeCara(cara)).then((bytes) => new Uint8Array(bytes));
      return c.body(await comprimida, 200, {
        'content-type': 'font/ttf',
        'content-encoding': 'gzip',
        'cache-control': 'public, max-age=31536000, immutable',
      });
    });
  }
  return rutas;
}
