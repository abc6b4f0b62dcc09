import type { NavegacionApp } from '@/lib/navegacion';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';
import { borradorDeLaVenta } from '../venta/borradorDeLaVenta';
import { ponerEnEspera, quitarDeEspera, ventaEnEspera } from './ventasEnEspera';

// The document's last look changes it, and ends the wait for it.
useInvoiceStore.subscribe(({ draft }, { draft: antes }) => {
  if (!draft || draft === antes) return;
  const venta = ventaEnEspera(draft.dte_id);
  if (venta?.clase !== 'ticket') return;
  if (draft.status === 'submitted') quitarDeEspera(draft.dte_id);
  else if (draft.status === 'draft') void ponerEnEspera({ ...venta, borrador: draft });
});

/** Opens the last look at a paid ticket's document, with whatever was mended there before. */
export function abrirLaRevision(
  navigation: NavegacionApp,
  ticket: Ticket,
  efectivo?: EfectivoRecibido | null,
): void {
  const { draft, loadDraft } = useInvoiceStore.getState();
  if (draft?.dte_id !== ticket.dteId) {
    const venta = ventaEnEspera(ticket.dteId);
    const borrador = venta?.clase === 'ticket' ? venta.borrador : null;
    loadDraft(borrador ?? borradorDeLaVenta(ticket, ticket.pago));
  }
  navigation.navigate('ReviewInvoice', { autoEmitir: true, deCaja: { efectivo } });
}
