import type { NavegacionApp } from '@/lib/navegacion';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { borradorDeLaVenta, type PagoDeLaVenta } from '../../venta/borradorDeLaVenta';
import type { Caja } from '../ticket/crearCaja';

/** Opens the last look at a paid ticket's document, with whatever was mended there before. */
export function reabrirLaRevision(caja: Caja, navigation: NavegacionApp): void {
  const ticket = caja.ticket();
  const { draft, loadDraft } = useInvoiceStore.getState();
  if (draft?.dte_id !== ticket.dteId) loadDraft(borradorDeLaVenta(ticket, ticket.pago));
  navigation.navigate('ReviewInvoice', { autoEmitir: true });
}

/** Where every way of charging ends: the ticket is paid, once, and its document goes out by itself. */
export function proceedToReview(caja: Caja, navigation: NavegacionApp, pago: PagoDeLaVenta): void {
  if (caja.ticket().pago) return;
  caja.poner({ pago });
  useInvoiceStore.getState().loadDraft(borradorDeLaVenta(caja.ticket(), pago));
  reabrirLaRevision(caja, navigation);
}

/** Empties the ticket as soon as its document is out. Answers the function that stops listening. */
export const vaciarAlEmitir = (caja: Caja): (() => void) =>
  useInvoiceStore.subscribe(({ draft }) => {
    if (draft?.status === 'submitted' && draft.dte_id === caja.ticket().dteId) caja.vaciar();
  });
