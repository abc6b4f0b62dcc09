import { useEffect, useRef } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useCarga } from '@/lib/hooks/useCarga';
import { type Detalle, leerDetalle } from './servidor';

/** Reads the document again and answers what the screen now shows. */
export type Releer = () => Promise<Detalle | null>;

/** One document. When it can't be read even once there is nothing to show, and `salir` is called. */
export function useDetalle(invoiceId: string | undefined, salir: () => void) {
  const leido = useRef<Detalle>(null);
  const { datos, error, recargar } = useCarga(async () => {
    leido.current = await leerDetalle(invoiceId ?? '');
    return leido.current;
  }, [invoiceId]);

  const perdido = !datos && !!error;
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once.
  useEffect(() => {
    if (!perdido) return;
    showAlert('Error', 'No se pudo cargar la factura');
    salir();
  }, [perdido]);

  const loadInvoiceDetails: Releer = () => recargar().then(() => leido.current);
  return { detalle: datos, error, loadInvoiceDetails };
}
