import { useEffect, useState } from 'react';
import { useCarga } from '@/lib/hooks/useCarga';
import { track } from '@/lib/posthog';
import { Sentry } from '@/lib/sentry';
import { leerDocumento, leerPagos, leerUltimoDocumento } from '../servidor';
import type { PagoDelDocumento } from './relatoDelCobro';

/** The document that was just issued, or the newest one of the business when nobody names it. */
export function useDocumentoEmitido(invoiceId: string | undefined, companyId: string | undefined) {
  const { datos, recargar } = useCarga(async () => {
    if (!invoiceId) return companyId ? leerUltimoDocumento(companyId) : null;
    try {
      return await leerDocumento(invoiceId);
    } catch (error) {
      Sentry.captureException(error, { tags: { screen: 'InvoiceSuccess', action: 'loadInvoice' } });
      throw error;
    }
  }, [invoiceId, invoiceId ? null : companyId]);

  const emitido = invoiceId && datos;
  const id = emitido ? emitido.id : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a document, however often it is read.
  useEffect(() => {
    if (emitido) track.dteCreated(emitido.document_type || 'unknown', emitido.status);
  }, [id]);

  return { documento: datos, recargar };
}

/** A sale's money may be noted a moment after its document shows. */
const SEGUNDA_LECTURA_MS = 900;

export function usePagosDelDocumento(dteId: string | undefined): PagoDelDocumento[] {
  const [pagos, setPagos] = useState<PagoDelDocumento[]>([]);
  useEffect(() => {
    if (!dteId) return;
    let turno = 0;
    const leer = async () => {
      const mio = ++turno;
      const leidos = await leerPagos(dteId).catch(() => null);
      if (leidos && mio === turno) setPagos(leidos);
    };
    leer();
    const despues = setTimeout(leer, SEGUNDA_LECTURA_MS);
    return () => {
      clearTimeout(despues);
      turno = -1;
    };
  }, [dteId]);
  return pagos;
}
