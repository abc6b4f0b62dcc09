import type { NavegacionApp } from '@/lib/navegacion';
import { sonDeUnaVenta } from '@/lib/ventas/idReal';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { abrirLaRevision } from '../../enEspera/abrirLaRevision';
import { encargoDelQueEsParte, useVentasEnEspera } from '../../enEspera/ventasEnEspera';
import { borradorDeLaVenta, type PagoDeLaVenta } from '../../venta/borradorDeLaVenta';
import type { TicketVivo } from '../ticket/crearTicketVivo';

/** Where every way of charging ends: the ticket is paid, once, and its document goes out by itself. */
export async function proceedToReview(
  ticketVivo: TicketVivo,
  navigation: NavegacionApp,
  pago: PagoDeLaVenta,
): Promise<void> {
  if (ticketVivo.actual().pago) return;
  await ticketVivo.poner({ pago });
  useInvoiceStore.getState().loadDraft(borradorDeLaVenta(ticketVivo.actual(), pago));
  abrirLaRevision(navigation, ticketVivo.actual(), {
    efectivo: pago.efectivo,
    recienCobrada: true,
  });
}

/**
 * Money was taken while another part of its order got a document: it is what is left that was paid. Answers whether that
 * is so; then what it paid in full has its own last look.
 */
export async function pagoElResto(
  ticketVivo: TicketVivo,
  navigation: NavegacionApp,
): Promise<boolean> {
  if (!(await ticketVivo.pasarAlResto().catch(() => false))) return false;
  const resto = ticketVivo.actual();
  if (resto.pago) abrirLaRevision(navigation, resto, { recienCobrada: true });
  return true;
}

/**
 * Empties the ticket as soon as its document is known to be out, or somebody gives up the money that was in
 * it. Answers the function that stops listening.
 */
export function vaciarAlEmitir(ticketVivo: TicketVivo): () => void {
  const dejarDeOir = [
    useInvoiceStore.subscribe(({ draft }) => {
      const { dteId } = ticketVivo.actual();
      if (
        draft?.status === 'submitted' &&
        [draft.dte_id, draft.rehace].some((suyo) => suyo && sonDeUnaVenta(suyo, dteId))
      )
        ticketVivo.vaciar();
    }),
    useVentasEnEspera.subscribe(({ de, ventas, encargos, salieron }, antes) => {
      const { dteId } = ticketVivo.actual();
      // Only a part of it has its document: the till asks for the rest.
      if (encargoDelQueEsParte({ encargos }, dteId)) return;
      const laSuya = (unas: typeof ventas) => unas.find((una) => una.dteId === dteId);
      // Without money it only waited for a charge, which came to nothing: its customer is still at the till.
      const seSolto = de === antes.de && !!laSuya(antes.ventas)?.cobrado && !laSuya(ventas);
      if (seSolto || salieron.includes(dteId)) ticketVivo.empezarOtra();
    }),
  ];
  return () => dejarDeOir.forEach((dejar) => void dejar());
}
