/*
 * Takes a whole ticket from the request for its charge to whatever follows. handleWompiCobro waits
 * for the gateway and branches on how the charge ended; a paid one passes through alPagar, which
 * settles who issues the document. If it falls to this device the ticket goes on to its review,
 * else the ticket is emptied and the seller is told where the document will be. alPagar is handed
 * out too, so a payment learnt of in another way follows the same path.
 */
import { useState } from 'react';
import { esperarDocumentoDelCobro, reclamarEmisionDelCobro } from '@/emission/turnoDelCobro';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { useProfileStore } from '@/stores/useProfileStore';
import { solicitudDeLaVenta } from '../../venta/borradorDeLaVenta';
import { receptorDelCobroDe } from '../../venta/loQueFaltaParaCobrar';
import type { Cobro } from '../../venta/servidor';
import { useCobroEnCurso } from '../../venta/useCobroEnCurso';
import { pagoElResto, proceedToReview } from '../cobro/proceedToReview';
import type { TicketVivo } from '../ticket/crearTicketVivo';

/** Charges a whole ticket through the gateway, and sees to its document. */
export function useCobroEntero(ticketVivo: TicketVivo, navigation: NavegacionApp) {
  const pasarela = useCobroEnCurso();
  const [comoLink, setComoLink] = useState(false);
  /** The money is in, and who issues is being settled. */
  const [pagado, setPagado] = useState(false);
  /** Dollars of the charge that was just left for later. */
  const [porCobrar, setPorCobrar] = useState<number | null>(null);

  async function onWompiPaid({ id, referencia, payer_email }: Cobro) {
    // Claimed before anything is issued: if another already has the turn, issuing here as well
    // would give one payment two documents.
    if ((await reclamarEmisionDelCobro(id)) !== 'de_otro') {
      // Only a ticket with an encargo can turn out to have paid just the rest of an order. When
      // pagoElResto answers true it has already seen to the ticket, so it must not go to review
      // again.
      if (ticketVivo.actual().encargo && (await pagoElResto(ticketVivo, navigation))) return;
      return proceedToReview(ticketVivo, navigation, {
        paymentMethod: '02',
        paymentReference: referencia,
        paymentIds: [id],
        correo: payer_email,
      });
    }
    const documento = await esperarDocumentoDelCobro(id, { intentos: 8 });
    // The ticket is emptied whether or not the document turned up in time, because its money is
    // in. The answer only chooses the message.
    ticketVivo.vaciar();
    showAlert(
      'El pago entró',
      documento
        ? 'Quintavela ya emitió la factura de esta venta. La encuentras en Mis facturas.'
        : 'Quintavela está emitiendo la factura de esta venta. En unos segundos la ves en Mis facturas.',
      [
        { text: 'Ver Mis facturas', onPress: () => navigation.navigate('MisFacturas') },
        { text: 'Seguir vendiendo', style: 'cancel' },
      ],
    );
  }

  async function alPagar(cobro: Cobro) {
    setPagado(true);
    await onWompiPaid(cobro);
    setPagado(false);
  }

  async function handleWompiCobro(total: Centavos, rail: Rail, esLink: boolean) {
    if (!(await ticketVivo.sigueIgual())) return;
    // Read after the wait above, so the charge is built from the ticket as it stands now.
    const ticket = ticketVivo.actual();
    const empresa = useProfileStore.getState().company;
    if (!empresa) return;
    setComoLink(esLink);
    // The charge takes its location_id from this request, so both name the same place.
    const solicitud = solicitudDeLaVenta(ticket, { paymentMethod: '02' }, empresa);
    const fin = await pasarela.cobrar(
      {
        company_id: empresa.id,
        amount: aDolares(total),
        mode: 'cobro_only',
        descripcion: 'Venta POS',
        rail,
        receptor: (ticket.documento === '01' && receptorDelCobroDe(ticket.comprador)) || undefined,
        canal: ticket.canal,
        location_id: solicitud.locationId,
        solicitud,
      },
      'pi-pos-',
    );
    // An ending without a case, such as 'suelto', leaves the ticket as it is and shows nothing.
    switch (fin.clase) {
      case 'pagado':
        return alPagar(fin.cobro);
      case 'porCobrar':
        // The amount shown next comes from total, which was passed in, so emptying the ticket
        // first does not lose it: 1000 cents becomes 10.
        ticketVivo.vaciar();
        return setPorCobrar(aDolares(total));
      case 'rechazado':
        return showAlert('Pago rechazado', 'El cobro no se completó.');
      case 'sinConectar':
        return navigation.navigate('ConectaWompi', { reconectar: true });
      case 'fallo':
        return showAlert('Error', fin.error);
    }
  }

  return {
    pasarela,
    handleWompiCobro,
    alPagar,
    comoLink,
    pagado,
    porCobrar,
    cerrarPorCobrar: () => setPorCobrar(null),
  };
}
