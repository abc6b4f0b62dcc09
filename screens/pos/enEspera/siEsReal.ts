import { showAlert } from '@/lib/device/showAlert';
import { AMBIENTE_PRODUCCION } from '@/lib/fiscal/ambientes';
import { porOtroAmbiente } from '@/stores/factura/emitirBorrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { eraDePrueba, ponerEnEspera, ventaEnEspera } from './ventasEnEspera';

/** A table's tip stands in test documents alone, so what was paid is totalled anew. */
function pasarAReal(dteId: string) {
  const { draft, clearDraft } = useInvoiceStore.getState();
  if (draft?.dte_id === dteId) clearDraft();
  const venta = ventaEnEspera(dteId);
  if (venta?.clase === 'ticket') {
    const borrador = venta.borrador && { ...venta.borrador, pagado: null };
    void ponerEnEspera({ ...venta, borrador, dePrueba: false });
  } else if (venta) void ponerEnEspera({ ...venta, dePrueba: false });
}

/** Before a paid sale goes on: one that was begun as a test asks, once, whether it is a real one. */
export function siEsReal(dteId: string, seguir: () => unknown): void {
  if (!eraDePrueba(dteId)) return void seguir();
  const { titulo, mensaje } = porOtroAmbiente(AMBIENTE_PRODUCCION);
  showAlert(titulo, mensaje, [
    { text: 'Ahora no', style: 'cancel' },
    {
      text: 'Emitir',
      onPress: () => {
        pasarAReal(dteId);
        seguir();
      },
    },
  ]);
}
