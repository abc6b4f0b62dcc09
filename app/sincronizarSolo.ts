import { enReposo } from '@/lib/enReposo';

/** Starts the sync loop once the first screen has drawn. Answers the function that stops it. */
export function sincronizarSolo(): () => void {
  let parar: (() => void) | undefined;
  let sigue = true;
  enReposo(async () => {
    const { setupAutoSync } = await import('@/lib/db/sincronizacion');
    if (!sigue) return;
    // What issues documents is heavy, and most passes have none to send.
    parar = setupAutoSync(async (...documento) =>
      (await import('@/emission')).submitDraftInvoiceToMH(...documento),
    );
  });
  return () => {
    sigue = false;
    parar?.();
  };
}
