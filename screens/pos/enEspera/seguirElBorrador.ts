import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { ponerEnEspera, quitarDeEspera, ventaEnEspera } from './ventasEnEspera';

// The document's last look changes a sale that waits, and ends the wait for it, wherever it was opened.
useInvoiceStore.subscribe(({ draft }, { draft: antes }) => {
  if (!draft || draft === antes) return;
  if (draft.status === 'submitted' && draft.rehace) quitarDeEspera(draft.rehace);
  const venta = ventaEnEspera(draft.dte_id);
  if (venta?.clase !== 'ticket') return;
  if (draft.status === 'submitted') quitarDeEspera(draft.dte_id);
  else if (draft.status === 'draft') void ponerEnEspera({ ...venta, borrador: draft });
});
