import { useNavigation } from '@react-navigation/native';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { armarComprobanteQueFalta, type CobroHuerfano } from './armarComprobanteQueFalta';
import { leerCobroSinComprobante } from './servidor';
import { useDevolucion } from './useDevolucion';

/** From the id of a payment without document to what it needs: most often the review step, which issues one. */
export function useComprobanteQueFalta(recargar: () => unknown) {
  const navigation = useNavigation();
  const devolver = useDevolucion(recargar);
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
        const tienda = useInvoiceStore.getState();
        const revisar = () => navigation.navigate('ReviewInvoice', { autoEmitir: true });
        const armar = (cobro: CobroHuerfano) => {
          armarComprobanteQueFalta(cobro, tienda);
          revisar();
        };
        switch (leido.que) {
          case 'nada':
            showAlert('Ya tiene comprobante', 'Este cobro ya se documentó.');
            return recargar();
          case 'devolver':
            return devolver(leido.pago);
          case 'anulada':
            return devolver(leido.pago, () => armar(leido.cobro));
          case 'empezado':
            return showAlert(
              'Esta venta tiene su documento a medias',
              'Está en Mis facturas, con otro pago. Termínalo ahí; cuando salga, éste es dinero por devolver.',
              [
                { text: 'Cancelar', style: 'cancel' },
                { text: 'Ver Mis facturas', onPress: () => navigation.navigate('MisFacturas') },
              ],
            );
          case 'parte': {
            const { cuenta, cobro } = leido;
            if (cuenta)
              return showAlert(
                `Es una parte de la cuenta «${cuenta.nombre}»`,
                'Termina de cobrarla en su mesa: la factura sale por el total.',
                [
                  { text: 'Cancelar', style: 'cancel' },
                  { text: 'Ir al salón', onPress: () => navigation.navigate('Salon') },
                ],
              );
            const cobrado = formatCurrency(sumarMontos(cobro.partes, ({ amount }) => amount));
            return showAlert(
              'Es una parte de un pago dividido',
              `Si todavía están cobrando esa venta, termínala donde empezó. Si ya no, emite la factura por lo cobrado: ${cobrado}.`,
              [
                { text: 'Cancelar', style: 'cancel' },
                { text: `Emitir por ${cobrado}`, onPress: () => armar(cobro) },
              ],
            );
          }
        }
        // The backend issues gateway money from its charge's request: with the same one, both meet in one row.
        const borrador = leido.venta && borradorDeLaFila(leido.venta, uuid);
        if (!borrador) return armar(leido.cobro);
        tienda.loadDraft(borrador);
        revisar();
      },
      alFallar: () =>
        showAlert('No se pudo abrir el cobro', 'Revisa tu conexión y vuelve a intentarlo.'),
    },
  );
}
