import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { lugarDelBorrador } from '@/stores/factura/useInvoiceStore';
import { useCashierStore } from '@/stores/useCashierStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  anotarLosEncargos,
  ponerEnEspera,
  quitarDeEspera,
  ventaEnEspera,
} from '../../enEspera/ventasEnEspera';
import type { Pasarela } from '../../venta/useCobroEnCurso';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import { enDinero } from '../ticket/cuentasDelTicket';
import { tieneDinero } from '../ticket/ticket';
import { pagoElResto, proceedToReview } from './proceedToReview';
import {
  conParteCobrada,
  loCobrado,
  loQueResta,
  type Parte,
  type ParteCobrada,
  pagoDelReparto,
  SIN_REPARTIR,
} from './reparto';

export interface CobroPorPartes {
  ticketVivo: TicketVivo;
  total: Centavos;
  pasarela: Pasarela;
  navigation: NavegacionApp;
  /** A part's money is in. */
  alCobrar: () => void;
  /** Another screen opens: the sheet has nothing more to do. */
  alSalir: () => void;
}

/** The business and the place that a part's money belongs to. */
const deEstaCaja = () => ({
  company_id: useProfileStore.getState().company?.id ?? '',
  location_id: lugarDelBorrador({ location_id: null }),
});

/** Collects the parts of a split payment, one at a time; the last one hands the sale over. */
export function useCobroPorPartes({
  ticketVivo,
  total,
  pasarela,
  navigation,
  alCobrar,
  alSalir,
}: CobroPorPartes) {
  async function anotarEnCaja(parte: Parte): Promise<ParteCobrada | null> {
    // Kept as in doubt before it is asked: the app may close while the answer is on its way.
    await ticketVivo.poner({ sinConfirmar: parte.centavos });
    const { dteId, proximoPago, canal } = ticketVivo.actual();
    const { error, pago } = await useCashierStore.getState().recordPayment({
      ...deEstaCaja(),
      id: proximoPago,
      venta_id: dteId,
      amount: aDolares(parte.centavos),
      payment_method: parte.method,
      payment_status: 'completed',
      channel: canal,
      created_by: useProfileStore.getState().profile?.id ?? null,
      payment_date: diaSV(new Date()),
    });
    if (!pago) {
      showAlert(
        'No se anotó esta parte',
        `${error} Confírmala otra vez: se anota una sola vez, y no hay que cobrarla de nuevo.`,
      );
      return null;
    }
    const anotada = { centavos: aCentavos(pago.amount), method: pago.payment_method };
    if (anotada.centavos !== parte.centavos || anotada.method !== parte.method)
      showAlert(
        'Esta parte ya estaba anotada',
        `El intento anterior sí llegó a tu caja: ${enDinero(anotada.centavos)} · ${etiquetaDe(anotada.method)}. Así quedó.`,
      );
    return { id: parte.id, ...anotada, pagoId: pago.id };
  }

  /** The backend notes this money itself, under the charge's id. */
  async function chargeWompiPortion(parte: Parte): Promise<ParteCobrada | null> {
    const ticket = ticketVivo.actual();
    const { dteId } = ticket;
    // Paid with the app closed, a first part would be all that is left of the sale. A table keeps its own.
    const esLaPrimera = !ticket.mesa && !tieneDinero(ticket);
    if (esLaPrimera)
      await ponerEnEspera({ clase: 'ticket', dteId, ticket, borrador: null, total, cobrado: 0 });
    const fin = await pasarela.cobrar(
      {
        ...deEstaCaja(),
        amount: aDolares(parte.centavos),
        mode: 'porcion_dividida',
        descripcion: 'Venta POS (dividido)',
        rail: 'enlace',
        canal: ticket.canal,
        venta_id: dteId,
      },
      'pi-pos-split-',
    );
    if (fin.clase === 'pagado') {
      const { id, referencia, payer_email } = fin.cobro;
      return { ...parte, pagoId: id, referencia, correo: payer_email };
    }
    // One that is no longer watched may still be paid, and an earlier one may have been paid meanwhile.
    if (esLaPrimera && fin.clase !== 'suelto' && !ventaEnEspera(dteId)?.cobrado)
      quitarDeEspera(dteId);
    if (fin.clase === 'sinConectar') {
      alSalir();
      navigation.navigate('ConectaWompi', { reconectar: true });
    } else if (fin.clase === 'rechazado' || fin.clase === 'fallo') {
      const cobrado = loCobrado(ticketVivo.actual().reparto);
      const paso =
        cobrado > 0
          ? `Lo que ya entró (${enDinero(cobrado)}) sigue guardado en tu caja.`
          : 'El cobro con tarjeta no se completó.';
      showAlert(
        'No se pudo cobrar esta parte',
        `${paso} Intenta de nuevo o cobra esta parte de otra forma.`,
      );
    }
    return null;
  }

  async function guardarPorcion(cobrada: ParteCobrada | null) {
    if (!cobrada) return;
    const reparto = conParteCobrada(ticketVivo.actual().reparto ?? SIN_REPARTIR, total, cobrada);
    const guardada = ticketVivo.poner({ reparto, proximoPago: uuid(), sinConfirmar: 0 });
    alCobrar();
    if (loQueResta(reparto, total) > 0) return guardada.then(anotarLosEncargos);
    alSalir();
    await guardada;
    if (await pagoElResto(ticketVivo, navigation)) return;
    if (await ticketVivo.faltaLoDevuelto().catch(() => false)) return;
    await proceedToReview(ticketVivo, navigation, pagoDelReparto(reparto));
  }

  const { ocupado, hacer: cobrarParte } = useAccion(
    async (parte: Parte, conQr: boolean) => {
      if (await ticketVivo.sigueIgual())
        return conQr ? chargeWompiPortion(parte) : anotarEnCaja(parte);
      alSalir();
      return null;
    },
    { alTerminar: guardarPorcion },
  );
  return { ocupado, cobrarParte };
}
