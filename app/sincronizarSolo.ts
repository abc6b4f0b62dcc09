import { enReposo } from '@/lib/enReposo';
import { navegacionRaiz } from '@/lib/navegacion';

/**
 * Starts the sync loop once the splash has given way: until then the next screen's own files have
 * the line. Answers the function that stops it.
 */
export function sincronizarSolo(): () => void {
  let parar: (() => void) | undefined;
  let sigue = true;
  const empezar = async () => {
    const { setupAutoSync } = await import('@/lib/db/sincronizacion');
    if (!sigue) return;
    // What issues documents is heavy, and most passes have none to send.
    parar = setupAutoSync(async (...documento) =>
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
