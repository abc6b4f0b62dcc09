import { useNavigation } from '@react-navigation/native';
import { armarComprobanteQueFalta } from '@/lib/caja/armarComprobanteQueFalta';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { leerCobroSinComprobante } from './servidor';

/** From the id of a payment without document to the review step, which issues it. */
export function useComprobanteQueFalta(recargar: () => unknown) {
  const navigation = useNavigation();
  return useAccion(
    (pagoId: string) =>
      Promise.all([
        leerCobroSinComprobante(pagoId),
        // The builders come with these, and no cash screen needs them before.
        import('@/stores/factura/useInvoiceStore'),
        import('@/stores/factura/solicitudDelBorrador'),
      ]),
    {
      alTerminar: ([leido, { useInvoiceStore }, { borradorDeLaFila }]) => {
        if (!leido) {
          showAlert('Ya tiene comprobante', 'Este cobro ya se documentó.');
          recargar();
          return;
        }
        const tienda = useInvoiceStore.getState();
        // The backend issues gateway money from its charge's request: with the same one, both meet in one row.
        const borrador = leido.venta && borradorDeLaFila(leido.venta, uuid);
        if (borrador) tienda.loadDraft(borrador);
        else armarComprobanteQueFalta(leido.cobro, tienda);
        navigation.navigate('ReviewInvoice', { autoEmitir: true });
      },
      alFallar: () =>
        showAlert('No se pudo abrir el cobro', 'Revisa tu conexión y vuelve a intentarlo.'),
    },
  );
}
