import { enReposo } from '@/lib/device/enReposo';
import { navegacionRaiz } from '@/lib/navegacion';

const REINTENTO_MS = 30_000;

/**
 * Starts the sync loop once the splash has given way: until then the next screen's own files have
 * the line. Answers the function that stops it.
 */
export function sincronizarSolo(): () => void {
  let parar: (() => void) | undefined;
  let sigue = true;
  const empezar = async () => {
    const motor = await import('@/lib/db/sincronizacion').catch(() => null);
    if (!sigue) return;
    // In a browser it comes over the network, which may be away for a moment.
    if (!motor) return void setTimeout(empezar, REINTENTO_MS);
    // What issues documents is heavy, and most passes have none to send.
    parar = motor.setupAutoSync(async (...documento) =>
      (await import('@/emission')).submitDraftInvoiceToMH(...documento),
    );
  };
  const dejarDeVer = navegacionRaiz.addListener('state', () => {
    if (navegacionRaiz.getCurrentRoute()?.name === 'Splash') return;
    dejarDeVer();
    enReposo(empezar);
  });
  return () => {
    sigue = false;
    dejarDeVer();
    parar?.();
  };
}
