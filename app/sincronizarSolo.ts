import { enReposo } from '@/lib/enReposo';

/** Starts the sync loop once the first screen has drawn. Answers the function that stops it. */
export function sincronizarSolo(): () => void {
  let parar: (() => void) | undefined;
  let sigue = true;
  enReposo(async () => {
    const { setupAutoSync } = await import('@/lib/db/sincronizacion');
    const transmitir: Parameters<typeof setupAutoSync>[0] = async (...documento) =>
      (await import('@/emission')).submitDraftInvoiceToMH(...documento);
    if (sigue) parar = setupAutoSync(transmitir);
  });
  return () => {
    sigue = false;
    parar?.();
  };
}
