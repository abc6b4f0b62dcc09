import { useNavigation } from '@react-navigation/native';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { enDinero } from '@/lib/ventas/sumaDeEtiquetas';
import { queSeEncargo } from '@/screens/pos/enEspera/loQueEspera';
import type { Borrador } from '@/stores/factura/borrador';
import { dirige } from '@/stores/useRol';
import { armarComprobanteQueFalta, type CobroHuerfano } from './armarComprobanteQueFalta';
import { devolverLoCobrado, leerCobroSinComprobante } from './servidor';
import { anotarloAqui, NO_SE_ANOTO, useDevolucion } from './useDevolucion';

/** From the id of a payment without document to what it needs: most often the review step, which issues one. */
export function useComprobanteQueFalta(recargar: () => unknown) {
  const navigation = useNavigation();
  const devolver = useDevolucion(recargar);
  const devolverPartes = useAccion(devolverLoCobrado, {
    alTerminar: recargar,
    siFalla: NO_SE_ANOTO,
  });
  return useAccion(
    (pagoId: string) =>
      Promise.all([
        leerCobroSinComprobante(pagoId),
        // The builders come with these, and no cash screen needs them before.
        import('@/stores/factura/useInvoiceStore'),
        import('@/stores/factura/solicitudDelBorrador'),
        import('@/screens/pos/encargos/borradorDelAnticipo'),
      ]),
    {
      alTerminar: ([leido, { useInvoiceStore }, { borradorDeLaFila }, { borradorDelAnticipo }]) => {
        const tienda = useInvoiceStore.getState();
        const revisar = (borrador?: Borrador) => {
          if (borrador) tienda.loadDraft(borrador);
          navigation.navigate('ReviewInvoice', { autoEmitir: true });
        };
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
            const { cuenta, encargo, anticipo } = leido;
            if (cuenta)
              return showAlert(
                `Es una parte de la cuenta «${cuenta.nombre}»`,
                'Termina de cobrarla en su mesa: la factura sale por el total.',
                [
                  { text: 'Cancelar', style: 'cancel' },
                  { text: 'Ir al salón', onPress: () => navigation.navigate('Salon') },
                ],
              );
            const cobrado = formatCurrency(sumarMontos(anticipo.partes, ({ amount }) => amount));
            const suyo = encargo?.venta.documento === '03' ? 'su crédito fiscal' : 'su factura';
            const resto = encargo
              ? `Los ${enDinero(encargo.falta)} que faltan se cobran`
              : 'Lo que falte se cobra';
            return showAlert(
              'Es una parte de un pago dividido',
              [
                encargo && `${queSeEncargo(encargo)}, de ${enDinero(encargo.total)}.\n\n`,
                `Si todavía están cobrando esa venta, termínala donde empezó. Si ya no, emite ${suyo} por lo cobrado: ${cobrado}.`,
                encargo?.falta !== 0 && ` ${resto} aparte.`,
                dirige() &&
                  `\n\nSi se canceló y devolviste el dinero, ${anotarloAqui(anticipo.partes.map((parte) => parte.payment_method))}`,
              ]
                .filter(Boolean)
                .join(''),
              [
                { text: 'Cancelar', style: 'cancel' },
                ...(dirige()
                  ? [{ text: 'Lo devolví', onPress: () => devolverPartes.hacer(anticipo.ventaId) }]
                  : []),
                {
                  text: `Emitir por ${cobrado}`,
                  onPress: () => revisar(borradorDelAnticipo(anticipo, encargo)),
                },
              ],
            );
          }
        }
        // The backend issues gateway money from its charge's request: with the same one, both meet in one row.
        const borrador = leido.venta && borradorDeLaFila(leido.venta, uuid);
        if (borrador) revisar(borrador);
        else armar(leido.cobro);
      },
      alFallar: () =>
        showAlert('No se pudo abrir el cobro', 'Revisa tu conexión y vuelve a intentarlo.'),
    },
  );
}
