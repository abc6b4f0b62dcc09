import type { Page } from 'playwright-core';
import type { Rutas } from '@/app/routes';
import { enRuta } from './entrar';

const navegar = <R extends keyof Rutas>(
  pagina: Page,
  ruta: R,
  parametros?: Rutas[R],
  opciones?: { pop: boolean },
) =>
  pagina
    .locator('[data-testid^="ruta-"]')
    .last()
    .evaluate(
      (elemento, [ruta, parametros, opciones]) => {
        // React keeps the component behind an element under a key of its own.
        const clave = Object.keys(elemento).find((una) => una.startsWith('__reactFiber$'))!;
        // biome-ignore lint/suspicious/noExplicitAny: React's own tree.
        let fibra = (elemento as any)[clave];
        while (!fibra.memoizedProps?.navigation) fibra = fibra.return;
        fibra.memoizedProps.navigation.navigate(ruta, parametros, opciones);
      },
      [ruta, parametros, opciones] as const,
    );

/** Opens a route from the one that shows, without the screens that lead there. */
export async function irA<R extends keyof Rutas>(pagina: Page, ruta: R, parametros?: Rutas[R]) {
  await navegar(pagina, ruta, parametros);
  await enRuta(pagina, ruta);
}

/** What a tap on a notice does: back to the first screen, past all that stands above it. */
export const tocarUnAviso = (pagina: Page) => navegar(pagina, 'Home', undefined, { pop: true });
