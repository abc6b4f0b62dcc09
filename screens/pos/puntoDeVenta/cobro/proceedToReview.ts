import type { NavegacionApp } from '@/lib/navegacion';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { abrirLaRevision } from '../../enEspera/abrirLaRevision';
import { useVentasEnEspera } from '../../enEspera/ventasEnEspera';
import { borradorDeLaVenta, type PagoDeLaVenta } from '../../venta/borradorDeLaVenta';
import type { Caja } from '../ticket/crearCaja';

/** Where every way of charging ends: the ticket is paid, once, and its document goes out by itself. */
export async function proceedToReview(
  caja: Caja,
  navigation: NavegacionApp,
  pago: PagoDeLaVenta,
): Promise<void> {
  if (caja.ticket().pago) return;
  await caja.poner({ pago });
  useInvoiceStore.getState().loadDraft(borradorDeLaVenta(caja.ticket(), pago));
  abrirLaRevision(navigation, caja.ticket(), pago.efectivo);
}

/** Empties the ticket as soon as its document is known to be out. Answers the function that stops listening. */
export function vaciarAlEmitir(caja: Caja): () => void {
  const dejarDeOir = [
    useInvoiceStore.subscribe(({ draft }) => {
      if (draft?.status === 'submitted' && draft.dte_id === caja.ticket().dteId) caja.vaciar();
    }),
    useVentasEnEspera.subscribe(({ salieron }) => {
      if (salieron.includes(caja.ticket().dteId)) caja.empezarOtra();
    }),
  ];
  return () => dejarDeOir.forEach((dejar) => void dejar());
}
