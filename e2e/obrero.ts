/*
 * Carries out journeys sent by a parent process and answers each with a result. A message leads to
 * `correr`, which starts a backend, opens a page, calls the journey's function and turns what went
 * wrong into one text; no text means it passed. The browser is kept from the first journey on,
 * while backend and contexts are new for each. The parent must await an answer before it sends
 * more, since nothing here queues messages.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { type Browser, chromium, type Page } from 'playwright-core';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { CON_CAMARA } from './camara';
import type { Resultado } from './correr';
import type { Viaje } from './viaje';

/** APP names another build than the usual one. */
const APP = process.env.APP || fileURLToPath(new URL('../dist/web', import.meta.url));
const TELEFONO = { width: 412, height: 915 };
let navegador: Browser | undefined;

async function correr(archivo: string, viaje: string): Promise<string | undefined> {
  navegador ??= await chromium.launch({
    executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
    args: CON_CAMARA,
  });
  const respaldo = await respaldoDePrueba({ app: APP });
  const errores: string[] = [];
  const esperados: RegExp[] = [];
  const paginas: Page[] = [];
  // A context has cookies and storage of its own, so a second one is like another person's phone.
  const abrir = async () => {
    const contexto = await navegador!.newContext({
      viewport: TELEFONO,
      locale: 'es-SV',
      timezoneId: 'America/El_Salvador',
      reducedMotion: 'reduce',
      hasTouch: true,
      baseURL: respaldo.url,
    });
    contexto.setDefaultTimeout(30_000);
    const pagina = await contexto.newPage();
    paginas.push(pagina);
    pagina.on('pageerror', (error) => errores.push(String(error.stack ?? error)));
    pagina.on('console', (mensaje) => {
      if (mensaje.type() === 'error') errores.push(mensaje.text());
    });
    return { contexto, pagina };
  };
  const foto = async (nombre: string, pagina = paginas[0]!) => {
    const carpeta = process.env.CAPTURAS;
    if (!carpeta) return;
    await mkdir(carpeta, { recursive: true });
    // Sheets and dialogs are still fading in.
    await new Promise((listo) => setTimeout(listo, 350));
    await pagina.screenshot({ path: join(carpeta, `${viaje}-${nombre}.png`) });
  };
  try {
    const { pagina } = await abrir();
    // Node keeps a loaded module, so journeys of one file in the same worker share its top-level
    // state.
    const hacer = (await import(pathToFileURL(archivo).href))[viaje] as (v: Viaje) => Promise<void>;
    await hacer({
      pagina,
      respaldo,
      navegador,
      otroNavegador: abrir,
      errorEsperado: (forma) => esperados.push(forma),
      foto,
    });
    // Judged only at the end, so a journey may announce an error after it has come.
    const inesperados = errores.filter((e) => !esperados.some((forma) => forma.test(e)));
    return inesperados.length ? `Errors in the console:\n${inesperados.join('\n')}` : undefined;
  } catch (error) {
    // Taken before `finally` closes the pages; a photo that fails must not replace the journey's
    // own error.
    await foto('fallo').catch(() => {});
    const texto = await paginas[0]
      ?.locator('body')
      .innerText()
      .catch(() => '');
    return `${(error as Error).stack}\nOn the page: ${texto?.slice(0, 600)}\n${errores.join('\n')}`;
  } finally {
    // Pages go before the backend they talk to, and one that fails to close does not keep it open.
    await Promise.all(
      paginas.map((p) =>
        p
          .context()
          .close()
          .catch(() => {}),
      ),
    );
    await respaldo.cerrar();
  }
}

process.on('message', async ({ archivo, viaje }: { archivo: string; viaje: string }) => {
  const inicio = Date.now();
  // Catches what `correr` throws outside its `try`, such as a browser that does not start, so the
  // parent still gets an answer.
  const error = await correr(archivo, viaje).catch((e: Error) => String(e.stack));
  const resultado: Resultado = { archivo, viaje, error, ms: Date.now() - inicio };
  process.send?.(resultado);
});
process.on('disconnect', async () => {
  await navegador?.close();
  process.exit(0);
});
