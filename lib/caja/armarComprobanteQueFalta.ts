import type { Borrador, NuevoArticulo } from '@/stores/factura/borrador';

/** Money that came in and that no document covers. */
export interface CobroHuerfano {
  id: string;
  monto: number;
  metodo: string;
  canal: string;
  lugar: string | null;
}

interface AccionesDelBorrador {
  createDraft(tipo: string): void;
  addItem(articulo: NuevoArticulo): void;
  updateDraftDetails(cambios: Partial<Borrador>): void;
}

/** Replaces the draft by a Factura of the payment's amount, which is linked to it once it is issued. */
export function armarComprobanteQueFalta(
  cobro: CobroHuerfano,
  acciones: AccionesDelBorrador,
): void {
  acciones.createDraft('01');
  acciones.addItem({
    product_id: null,
    description: 'Venta',
    quantity: 1,
    price: cobro.monto,
    discount: 0,
    iva_inclusive: true,
  });
  acciones.updateDraftDetails({
    // It bears the payment's id: two phones that document the same payment issue into one row.
    dte_id: cobro.id,
    // The sale stays in the drawer that took it.
    location_id: cobro.lugar,
    channel: cobro.canal,
    cobro_prepaid: true,
    payment_method: cobro.metodo,
    payment_id: cobro.id,
  });
}
