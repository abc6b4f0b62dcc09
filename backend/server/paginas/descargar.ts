/*
 * Offers the Android package for download, with a page for people and a JSON manifest that tells
 * the current version. All three routes first look for the file on disk, and its presence decides
 * between the real answer and a "nothing yet" one. The version comes from `app.json`, while size
 * and date come from the package itself.
 */
import { readFile, stat } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { Hono } from 'hono';
import { html } from 'hono/html';
import type { Contexto } from '../contexto';
import { pagina } from './pagina';

/**
 * Three levels up from `backend/server/paginas/`, which is the root of the project.
 */
const RAIZ = new URL('../../../', import.meta.url);
/** Put here by whoever builds the package; without it there is no version to announce. */
const PAQUETE = fileURLToPath(new URL('dist/quintavela.apk', RAIZ));
const MEGA = 1024 * 1024;

/** The Android package, its page, and the manifest by which installed apps hear of it. */
export function rutasDeDescarga({ ajustes }: Contexto): Hono {
  const rutas = new Hono();
  // Asked again at each request, so a package that is put there later is announced without a
  // restart. Any failure to read it counts as no package.
  const paquete = () => stat(PAQUETE).catch(() => null);

  rutas.get('/android.json', async (c) => {
    const archivo = await paquete();
    if (!archivo) return c.json({ error: 'Todavía no hay una versión publicada.' }, 404);
    const { expo } = JSON.parse(await readFile(new URL('app.json', RAIZ), 'utf8'));
    // The size is rounded up, so 20.1 megas are told as 21, and the day of publication is that of
    // the file's last change, in UTC.
    return c.json({
      ultima: {
        version: expo.version,
        versionCode: expo.android.versionCode,
        apk: `${ajustes.webHost}/descargar/quintavela.apk`,
        megas: Math.ceil(archivo.size / MEGA),
        publicada: archivo.mtime.toISOString().slice(0, 10),
        novedades: [],
      },
      minima: '1.0.0',
      minimaParaEntrar: '1.0.0',
    });
  });

  rutas.get('/quintavela.apk', async (c) =>
    (await paquete())
      ? c.body(new Uint8Array(await readFile(PAQUETE)), 200, {
          'content-type': 'application/vnd.android.package-archive',
          'content-disposition': 'attachment; filename="quintavela.apk"',
        })
      : c.notFound(),
  );

  rutas.get('/android', async (c) =>
    c.html(
      pagina(
        'Quintavela para Android',
        (await paquete())
          ? html`<p>Descarga el paquete y ábrelo. Si ya tienes la app, instálalo encima: no pierdes nada.</p>
              <p><a href="/descargar/quintavela.apk">Descargar</a></p>`
          : html`<p>Todavía no hay un paquete publicado aquí.</p>`,
      ),
    ),
  );
  return rutas;
}
