import { admiteOtroDocumento, seDevolvio } from '@/lib/api/leerVentas';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { Borrador } from '@/stores/factura/borrador';
import { leerLaVentaDe } from '@/stores/factura/leerLaVentaDe';
import { hacerOtroDocumento } from './hacerOtroDocumento';

interface Opciones {
  /** The button that gives the sale up. */
  texto: string;
  soltar: () => void;
  /** When no document of it was refused, and none is out. */
  sinRechazo: () => void;
  /** When the backend can't be asked. */
  sinSaber: () => void;
  /** Before another document opens. */
  alSeguir?: () => void;
}

/**
 * Gives up a sale. Whoever does so after the authority refused its document is told so, and may go on under
 * another type of document, with the money that is in.
 */
export async function soltarVenta(
  navigation: NavegacionApp,
  borrador: Borrador,
  { texto, soltar, sinRechazo, sinSaber, alSeguir }: Opciones,
): Promise<void> {
  const venta = await leerLaVentaDe(borrador).catch(() => null);
  if (!venta) return sinSaber();
  const cancelar = { text: 'Cancelar', style: 'cancel' } as const;
  const { documento, monto, devuelto, anulada } = venta;
  const dejarla = {
    text: anulada ? 'Dejarla anulada' : texto,
    style: 'destructive',
    onPress: soltar,
  } as const;
  if (documento?.salio || seDevolvio(venta))
    return showAlert(
      'Esta venta ya no espera su factura',
      documento
        ? 'Ya tiene su documento: lo encuentras en Mis facturas.'
        : `Anotaron que devolviste los ${formatCurrency(devuelto)}, o que ya tiene otra.`,
      [cancelar, dejarla],
    );
  if (!admiteOtroDocumento(borrador.document_type, venta)) return sinRechazo();
  showAlert(
    monto > 0
      ? `Ya cobraste ${formatCurrency(monto)} de esta venta`
      : 'Hacienda rechazó el documento de esta venta',
    `${
      monto > 0
        ? `${anulada ? 'Anulaste su documento, y nadie ha dicho que devolviste su dinero' : 'Hacienda rechazó su documento, y su dinero ya cuenta en tu día'}. Con ese mismo dinero puedes hacer otro ${anulada ? '' : 'tipo de '}documento: no se cobra otra vez.`
        : 'Puedes hacer otro tipo de documento en su lugar.'
    } Si no, la encuentras en Mis facturas para hacerlo después.`,
    [
      cancelar,
      dejarla,
      {
        text: 'Hacer otro documento',
        onPress: () => {
          alSeguir?.();
          hacerOtroDocumento(navigation, borrador, venta);
        },
      },
    ],
  );
}
