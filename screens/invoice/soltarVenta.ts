import { leerDineroRechazado } from '@/lib/api/leerDineroRechazado';
import { impacto } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { idReal } from '@/lib/ventas/idReal';
import type { Borrador } from '@/stores/factura/borrador';

interface Opciones {
  /** The button that gives the sale up. */
  texto: string;
  soltar: () => void;
  /** When its document was not refused, or brought no money. */
  sinDinero: () => void;
  /** When the backend can't be asked. */
  sinSaber: () => void;
  /** Before another document opens. */
  alSeguir?: () => void;
}

async function dineroDe({ dte_id, rehace }: Borrador) {
  // One that was begun as a test may have been refused as a real one too.
  const [suyo, real] = await Promise.all([dte_id, idReal(dte_id)].map(leerDineroRechazado));
  // One that never got to the backend leaves the money where it was.
  return suyo ?? real ?? (rehace ? leerDineroRechazado(rehace) : null);
}

/**
 * Gives up a sale. Whoever does so after the authority refused its document is told that its money is in, and
 * may go on with that money under another type of document.
 */
export async function soltarVenta(
  navigation: NavegacionApp,
  borrador: Borrador,
  { texto, soltar, sinDinero, sinSaber, alSeguir }: Opciones,
): Promise<void> {
  const dinero = await dineroDe(borrador).catch(() => undefined);
  if (dinero === undefined) return sinSaber();
  if (!dinero?.monto || dinero.en) return sinDinero();
  showAlert(
    `Ya cobraste ${formatCurrency(dinero.monto)} de esta venta`,
    'Hacienda rechazó su documento, y el dinero está en tu caja. Con ese mismo dinero puedes hacer otro tipo de documento: no se cobra otra vez. Si no, la encuentras en Mis facturas para corregirla.',
    [
      { text: 'Cancelar', style: 'cancel' },
      { text: texto, style: 'destructive', onPress: soltar },
      {
        text: 'Hacer otro documento',
        onPress: () => {
          impacto('medio');
          alSeguir?.();
          navigation.navigate(
            'InvoiceType',
            { conDinero: { borrador, dinero } },
            { pop: true, merge: true },
          );
        },
      },
    ],
  );
}
