import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { useAvisoAlCerrar } from '@/lib/hooks/useAvisoAlCerrar';
import { preguntarSiDescarta } from '@/screens/comunes/preguntarSiDescarta';
import { useVentasEnEspera } from '@/screens/pos/enEspera/ventasEnEspera';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { esPaso } from './irAlPaso';

const FACTURA_A_MEDIAS = {
  titulo: 'Tu documento está a medias',
  mensaje: '¿Salir sin emitirlo? Se perderá lo que escribiste.',
  quedarse: 'Seguir aquí',
  salir: 'Salir',
};

/** Whoever has answered at one step is not asked again by those below it. */
let saliendo = false;

/**
 * Asks before something from outside, such as a tap on a notice, takes all steps away with the document
 * that they hold. Steps back and forth are free, and so is the way out after it was sent.
 */
export function usePreguntarPorLaFactura(aMedias: boolean): void {
  const navegacion = useNavigation();
  const id = useInvoiceStore((s) => s.draft?.dte_id);
  // A paid sale waits on this phone, with whatever was mended here.
  const espera = useVentasEnEspera((s) => s.ventas.some(({ dteId }) => dteId === id));
  const pendiente = aMedias && !espera;
  usePreventRemove(pendiente, ({ data: { action } }) => {
    const salir = () => {
      saliendo = true;
      navegacion.dispatch(action);
      saliendo = false;
    };
    const { name } = (action.payload ?? {}) as { name?: string };
    const seVaLejos = ['NAVIGATE', 'POP_TO'].includes(action.type) && !esPaso(name);
    if (saliendo || !seVaLejos) salir();
    else preguntarSiDescarta(salir, FACTURA_A_MEDIAS);
  });
  useAvisoAlCerrar(pendiente);
}
