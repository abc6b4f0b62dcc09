/*
 * Loads the Turnstile script on demand and turns the box's callbacks into the widget's options.
 * The script leaves its interface in a global, which is looked up first on each request; failing
 * that, callers share one pending promise. A load that fails or exceeds ten seconds clears that
 * promise, so that a later call starts afresh.
 */
import { TURNSTILE_SITE_KEY } from '@/lib/config';

/** The vendor's widget as far as the box uses it. */
export interface Turnstile {
  render(lugar: HTMLElement, opciones: Record<string, unknown>): string;
  execute(lugar: HTMLElement): void;
  reset(id: string): void;
  remove(id: string): void;
}

const GUION = 'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit';
const LIMITE_MS = 10_000;
/**
 * A width of 280 gives the compact size and 300 the flexible one; 0 or no width counts as unknown
 * and gives the flexible one too.
 */
export const ANCHO_MINIMO_FLEXIBLE = 300;

let carga: Promise<Turnstile> | undefined;

const enLaPagina = () => (globalThis as { turnstile?: Turnstile }).turnstile;

/** Brings the widget's script to the page, once for everybody who waits for it. */
export function cargarTurnstile(): Promise<Turnstile> {
  if (typeof document === 'undefined') return Promise.reject(new Error('sin navegador'));
  const listo = enLaPagina();
  if (listo) return Promise.resolve(listo);
  carga ??= new Promise((cumplir, fallar) => {
    const guion = document.createElement('script');
    const rendirse = () => {
      // The next request tries again: the network may be back by then.
      carga = undefined;
      guion.remove();
      fallar(new Error('turnstile no cargó'));
    };
    const plazo = setTimeout(rendirse, LIMITE_MS);
    guion.async = true;
    guion.src = GUION;
    guion.onerror = () => {
      clearTimeout(plazo);
      rendirse();
    };
    guion.onload = () => {
      clearTimeout(plazo);
      // A script can load without leaving its global; that counts as a failed load.
      const turnstile = enLaPagina();
      if (turnstile) cumplir(turnstile);
      else rendirse();
    };
    document.head.append(guion);
  });
  return carga;
}

export interface AvisosDelWidget {
  alToken(token: string): void;
  alFallar(codigo?: string): void;
  alVencer(): void;
  siNoSePuede(): void;
  siFaltaAlgo(): void;
}

/**
 * The challenge waits for `execute`, and retries and refreshes are left to the box, which counts
 * the failures itself.
 */
export const opcionesDelWidget = (avisos: AvisosDelWidget, ancho?: number) => ({
  sitekey: TURNSTILE_SITE_KEY,
  theme: 'dark',
  language: 'es',
  size: ancho && ancho > 0 && ancho < ANCHO_MINIMO_FLEXIBLE ? 'compact' : 'flexible',
  action: 'pedir-codigo',
  execution: 'execute',
  appearance: 'interaction-only',
  retry: 'never',
  'refresh-expired': 'manual',
  'refresh-timeout': 'manual',
  'feedback-enabled': false,
  callback: avisos.alToken,
  'error-callback': (codigo: unknown) => {
    // The code ends up in a sentence for the person, so only a short run of letters and digits
    // passes; "a b" becomes undefined.
    const legible = typeof codigo === 'string' && /^[A-Za-z0-9]{1,12}$/.test(codigo);
    avisos.alFallar(legible ? codigo : undefined);
    // Tells the widget that the error has been dealt with.
    return true;
  },
  'unsupported-callback': avisos.siNoSePuede,
  'expired-callback': avisos.alVencer,
  'timeout-callback': avisos.alVencer,
  'before-interactive-callback': avisos.siFaltaAlgo,
});
