import { createStore } from 'zustand';
import type { Producto } from '@/lib/api/filas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import type { CobroDeMesa } from '@/lib/ventas/cobroDeMesa';
import { useProfileStore } from '@/stores/useProfileStore';
import { type Linea, lineaSuelta } from '../../venta/borradorDeLaVenta';
import { cuentasDelTicket, enDinero } from './cuentasDelTicket';
import {
  cantidadDe,
  conCantidad,
  conUnoMas,
  existenciasDe,
  loRecibido,
  type Ticket,
  ticketDeMesa,
  ticketNuevo,
  tieneDinero,
} from './ticket';

function yaCobraste(ticket: Ticket): string {
  const ambiente = ambienteDeLaEmpresa(useProfileStore.getState().company) ?? undefined;
  const centavos = loRecibido(ticket, cuentasDelTicket(ticket, ambiente).total);
  return `Ya cobraste ${enDinero(centavos)} de esta venta`;
}

/** What is asked before a ticket whose money is in is given up. */
export function antesDeDejar(ticket: Ticket) {
  const anotado = !!ticket.reparto?.cobradas.length || !!ticket.pago?.paymentIds;
  return {
    titulo: yaCobraste(ticket),
    mensaje: anotado
      ? 'Si la dejas, lo cobrado queda en tu caja sin su factura. Toca «Cobrar» para terminarla.'
      : 'Si la dejas, puede quedar sin factura y sin anotar en tu caja. Toca «Cobrar» para terminarla.',
  };
}

/**
 * The ticket of one screen and what can be done to it. It is no shared store: a table opens a second
 * point of sale above the first, and each keeps its own sale.
 */
export function crearCaja() {
  const tienda = createStore<Ticket>(() => ticketNuevo());
  const { getState: ticket, setState: poner } = tienda;
  const vaciar = () => poner(ticketNuevo(ticket().documento));

  /** What was paid for no longer changes. */
  const sePuedeCambiar = (): boolean => {
    if (!tieneDinero(ticket())) return true;
    showAlert(
      yaCobraste(ticket()),
      'El ticket ya no se puede cambiar. Toca «Cobrar» para terminar la venta y que salga su factura.',
    );
    return false;
  };
  const ponerLineas = (lineas: Linea[]) => {
    if (!sePuedeCambiar()) return;
    if (lineas.length === 0) vaciar();
    else poner({ lineas });
  };
  const agregarIgual = (producto: Producto) => ponerLineas(conUnoMas(ticket(), producto));

  return {
    tienda,
    ticket,
    poner,
    vaciar,
    sePuedeCambiar,
    /** One unit, whatever the stock says. */
    agregarIgual,
    agregar(producto: Producto) {
      if (!sePuedeCambiar()) return;
      const hay = existenciasDe(producto);
      if (cantidadDe(ticket(), producto.id) < hay) agregarIgual(producto);
      else showAlert('Stock máximo', `Solo ${hay} disponibles.`);
    },
    agregarSuelto: (name: string, price: number) =>
      ponerLineas([...ticket().lineas, lineaSuelta({ id: `suelto-${uuid()}`, name, price })]),
    ponerCantidad: (id: string, qty: number) => ponerLineas(conCantidad(ticket().lineas, id, qty)),
    ponerDocumento(documento: Ticket['documento']) {
      if (documento !== ticket().documento && sePuedeCambiar()) poner({ documento });
    },
    cargarMesa: (mesa: CobroDeMesa) => poner(ticketDeMesa(ticket().documento, mesa)),

    /** Asks before a ticket whose money is in is emptied. False when there is none, and nothing happened. */
    preguntarPorElDinero(boton: string): boolean {
      if (!tieneDinero(ticket())) return false;
      const { titulo, mensaje } = antesDeDejar(ticket());
      showAlert(titulo, mensaje, [
        { text: 'Cancelar', style: 'cancel' },
        { text: boton, style: 'destructive', onPress: vaciar },
      ]);
      return true;
    },
  };
}

export type Caja = ReturnType<typeof crearCaja>;
