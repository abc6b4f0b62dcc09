/*
 * Takes an account from the table to the screen where it gets paid. `leer` marks it as at this
 * register and brings the table's current rows; `entregar` then passes them to `llevar`, which
 * opens the point of sale with a cart, or the review screen when a document was already begun.
 * Whenever a read account does not end up at the till, the register is let go, so that the account
 * is not held there for nothing.
 */
import { showAlert } from '@/lib/device/showAlert';
import { laPropinaViajaEnElDocumento } from '@/lib/fiscal/precios/propina';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { dejarLaCaja } from '@/screens/pos/puntoDeVenta/ticket/useCuentaEnCaja';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { borradorDeCuenta, carritoDeCuenta } from '../reglas/borradorDeCuenta';
import { detalleDeLaMesa } from '../reglas/detalle';
import type { Cuenta } from '../reglas/filas';
import { monto } from '../reglas/textos';
import type { Comanda } from './comanda';
import { seDecideSeguir } from './enOtraCaja';

/** Hands one account to the point of sale, as the backend has it at that moment. */
export function useCobro(
  comanda: Comanda,
  titulo: string,
  navigation: NavegacionApp,
  alSalir: () => void,
) {
  async function leer(cuenta: Cuenta) {
    try {
      return { cuenta, ...(await comanda.antesDeCobrar(cuenta.id)) };
    } catch (error) {
      // Null means the person has been asked instead: `entregar` does nothing with it, and
      // answering "Seguir" starts the whole charge again.
      if (seDecideSeguir(error, () => void accion.hacer(cuenta))) return null;
      // The account may have been marked before the failure came, so the mark is dropped before
      // the error goes on.
      dejarLaCaja(cuenta.id);
      throw error;
    }
  }

  function entregar(leido: Awaited<ReturnType<typeof leer>>) {
    if (leido && !llevar(leido)) dejarLaCaja(leido.cuenta.id);
  }

  /** Whether the account is at the till now. */
  function llevar({
    cuenta,
    cuentas,
    lineas,
    partes,
    empezado,
  }: NonNullable<Awaited<ReturnType<typeof leer>>>): boolean {
    // Worked out from the rows just read; `cuenta`, from the screen, gives only its id and name.
    const borrador = borradorDeCuenta(cuenta.id, detalleDeLaMesa(cuentas, lineas), lineas);
    if (!borrador.puedeEmitir) {
      showAlert('Todavía no', borrador.motivo ?? 'Esa cuenta no se puede cobrar.');
      return false;
    }
    if (empezado) {
      // Its money may be in already: all that is left is to send it.
      const { loadDraftFromRejectedDte, clearCorrection } = useInvoiceStore.getState();
      loadDraftFromRejectedDte(empezado);
      // The loader serves any begun document, but only a rejected one keeps its correction.
      if (empezado.status !== 'rejected') clearCorrection();
      alSalir();
      navigation.navigate('ReviewInvoice');
      return false;
    }
    const { items, cuadra } = carritoDeCuenta(borrador);
    if (!cuadra) {
      showAlert(
        'No se puede cobrar',
        'El carrito de esta cuenta no cuadra con su consumo. Avisa y vuelve a abrir la mesa.',
      );
      return false;
    }
    // Called only once nothing can refuse the charge, so a refusal leaves the dialog open to pick
    // another account.
    alSalir();
    const { propinaCentavos } = borrador;
    const ambiente = useProfileStore.getState().company?.mh_environment;
    // This only informs: the charge goes on, and the tip still travels in `mesaCobro`.
    if (propinaCentavos > 0 && !laPropinaViajaEnElDocumento(ambiente))
      showAlert(
        'La propina no va en este documento',
        `Se cobra ${monto(propinaCentavos)} de propina y queda en la cuenta de la mesa, pero el documento declara sólo el consumo. Todavía no le hemos preguntado al Ministerio si acepta la propina adentro, y averiguarlo en producción costaría un correlativo de tu rango.`,
      );
    navigation.navigate('PuntoDeVenta', {
      mesaCobro: {
        cuentaId: cuenta.id,
        tableId: comanda.tableId,
        etiqueta: `${titulo} · ${cuenta.nombre}`,
        items,
        propinaCentavos,
        clienteNombre: cuenta.nombre,
        partes,
      },
    });
    return true;
  }

  const accion = useAccion(leer, {
    alTerminar: entregar,
    alFallar: (mensaje) => showAlert('No se puede cobrar', mensaje),
  });
  return accion;
}
