import type { Browser, BrowserContext, Page } from 'playwright-core';
import type { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';

export type Respaldo = Awaited<ReturnType<typeof respaldoDePrueba>>;

/** What a journey gets: a fresh backend with the app, and a phone-sized page that stands at its first screen. */
export interface Viaje {
  pagina: Page;
  respaldo: Respaldo;
  navegador: Browser;
  /** Another person's browser, with nothing of the first one's in it. */
  otroNavegador(): Promise<{ contexto: BrowserContext; pagina: Page }>;
  /** Console errors that this journey provokes on purpose; every other one fails it. */
  errorEsperado(forma: RegExp): void;
  /** Saves what the page shows when CAPTURAS names a folder. */
  foto(nombre: string, pagina?: Page): Promise<void>;
}
