import type { NavegacionApp } from '@/lib/navegacion';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';
import { borradorDeLaVenta } from '../venta/borradorDeLaVenta';
import { siEsReal } from './siEsReal';
import { ventaEnEspera } from './ventasEnEspera';
import './seguirElBorrador';

/** A ticket's document, with whatever was mended on its last look. */
export function borradorDelTicket(ticket: Ticket): Borrador {
  const venta = ventaEnEspera(ticket.dteId);
  const borrador = venta?.clase === 'ticket' ? venta.borrador : null;
  return borrador ?? borradorDeLaVenta(ticket, ticket.pago);
}

/** Opens the last look at a paid ticket's document, with whatever was mended there before. */
export const abrirLaRevision = (
  navigation: NavegacionApp,
  ticket: Ticket,
  deCaja: { efectivo?: EfectivoRecibido | null; recienCobrada?: boolean } = {},
): void =>
  siEsReal(ticket.dteId, () => {
    const { draft, loadDraft } = useInvoiceStore.getState();
    if (draft?.dte_id !== ticket.dteId) loadDraft(borradorDelTicket(ticket));
    navigation.navigate('ReviewInvoice', { autoEmitir: true, deCaja });
  });
