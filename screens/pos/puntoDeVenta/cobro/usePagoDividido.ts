import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { enDinero } from '../ticket/cuentasDelTicket';
import type { Ticket } from '../ticket/ticket';
import { type Abierta, parteDe, sePuedeCobrar } from './ParteAbierta';
import { dividir, loCobrado, loQueResta, SIN_REPARTIR } from './reparto';
import { type CobroPorPartes, useCobroPorPartes } from './useCobroPorPartes';

interface Opciones extends Omit<CobroPorPartes, 'alCobrar'> {
  ticket: Ticket;
  /** Goes on once the business can charge through the gateway. */
  conTarjeta: (cobrar: () => void) => void;
}

/** The split payment on the charging sheet: which part is open, and what the money that is in still allows. */
export function usePagoDividido({ ticket, conTarjeta, ...cobro }: Opciones) {
  const { ticketVivo, total, alSalir } = cobro;
  const { reparto, sinConfirmar } = ticket;
  const cobrado = loCobrado(reparto);
  const resta = loQueResta(reparto, total);
  const [abierta, setAbierta] = useState<Abierta | null>(null);
  // The button that notes a part's money stands where "Cobrar parte" stood.
  useCederElPaso(abierta?.id);
  const { ocupado, cobrarParte } = useCobroPorPartes({
    ...cobro,
    alCobrar: () => setAbierta(null),
  });

  /** Charged in any other way, a part that did reach the register would stand in it twice. */
  function faltaConfirmar(): boolean {
    if (sinConfirmar === 0) return false;
    showAlert(
      'Falta confirmar una parte',
      `Cobraste ${enDinero(sinConfirmar)} y no sabemos si se anotaron. Confirma esa parte otra vez: se anota una sola vez.`,
    );
    return true;
  }

  return {
    cobrado,
    resta,
    abierta,
    setAbierta,
    ocupado,
    cobrar: (una: Abierta) => cobrarParte(parteDe(una), false),
    cobrarConQr(una: Abierta) {
      if (sePuedeCobrar(una, resta) && !faltaConfirmar())
        conTarjeta(() => cobrarParte(parteDe(una), true));
    },
    /** Between parts and a single payment. */
    elegirModo(dividido: boolean) {
      if (dividido === !!reparto || faltaConfirmar()) return;
      if (cobrado === 0)
        return ticketVivo.poner({ reparto: dividido ? dividir(SIN_REPARTIR, total, 2) : null });
      showAlert(
        'Ya cobraste una parte',
        `Hay ${enDinero(cobrado)} en tu caja de esta venta. Termina de cobrar lo que falta por partes.`,
      );
    },
    /** Out of the open part, else out of the sheet. */
    volver() {
      if (abierta) return setAbierta(null);
      if (cobrado === 0) return alSalir();
      showAlert(
        `Ya cobraste ${enDinero(cobrado)} de esta venta`,
        `Faltan ${enDinero(resta)}. Si sales, lo cobrado queda en tu caja; vuelve a «Cobrar» para terminarla y que salga la factura.`,
        [
          { text: 'Seguir cobrando', style: 'cancel' },
          { text: 'Salir', onPress: alSalir },
        ],
      );
    },
  };
}
