import { esFaltaDeConexion } from '@/lib/api/respuestas';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { seDecideSeguir } from '@/screens/restaurant/mesa/enOtraCaja';
import { abrirLaRevision } from '../../enEspera/abrirLaRevision';
import { siNoEsLaMisma } from '../../enEspera/retomar';
import type { FaltaParaCobrar } from '../../venta/loQueFaltaParaCobrar';
import { useAntesDeCobrar } from '../../venta/useAntesDeCobrar';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import { enDinero } from '../ticket/cuentasDelTicket';
import { type Ticket, tieneDinero } from '../ticket/ticket';

interface Opciones {
  ticketVivo: TicketVivo;
  ticket: Ticket;
  total: Centavos;
  falta: FaltaParaCobrar | null;
  navigation: NavegacionApp;
  /** Opens the ticket's sheet; with null closes whatever is open. */
  mostrar: (hoja: 'ticket' | null) => void;
  /** Opens the next step of charging. */
  abrirCobro: () => void;
}

/**
 * What "Cobrar" does: the document of a paid ticket, else the charge. An account of a table, the rest of an order, or a
 * sale that is paid in part, is read again first.
 */
export function useCobrar(opciones: Opciones) {
  const { ticketVivo, ticket, total, falta, navigation, mostrar, abrirCobro } = opciones;
  const releer = useAccion(ticketVivo.releer, {
    alTerminar: (queda) => {
      if (!queda) return mostrar(ticketVivo.actual().lineas.length > 0 ? 'ticket' : null);
      if (!ticketVivo.actual().pago) return abrirCobro();
      mostrar(null);
      abrirLaRevision(navigation, ticketVivo.actual());
    },
    alFallar: (mensaje, error) => {
      if (seDecideSeguir(error, () => void releer.hacer())) return;
      if (!esFaltaDeConexion(error) || tieneDinero(ticketVivo.actual()))
        showAlert('No se pudo', mensaje);
      // Without a connection an account is charged as it was handed over.
      else if (!ticketVivo.actual().encargo) abrirCobro();
      else
        showAlert(
          '¿Ya pagaron algo más de este pedido?',
          `No pudimos revisarlo. Faltaban ${enDinero(total)}: pregúntale a tu cliente.`,
          [
            { text: 'Cancelar', style: 'cancel' },
            { text: `Cobrar ${enDinero(total)}`, onPress: abrirCobro },
          ],
        );
    },
  });
  const cobrar = useAntesDeCobrar(() => {
    if (ticket.lineas.length === 0) return;
    if (tieneDinero(ticket) || ticket.encargo) return void releer.hacer();
    siNoEsLaMisma(
      navigation,
      { dteId: ticket.dteId, total },
      {
        seguir: () => (ticket.mesa ? void releer.hacer() : abrirCobro()),
        alSerLaMisma: () => {
          mostrar(null);
          ticketVivo.empezarOtra();
        },
      },
    );
  });
  const hacer = () => {
    if (ticket.pago) {
      mostrar(null);
      abrirLaRevision(navigation, ticket, { efectivo: ticket.pago.efectivo });
    } else if (falta?.que === 'firma' || falta?.que === 'negocio') mostrar(null);
    else void cobrar.hacer();
  };
  return { hacer, ocupado: releer.ocupado };
}
