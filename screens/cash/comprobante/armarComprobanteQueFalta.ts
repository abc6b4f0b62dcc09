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

/** Replaces the draft by a Factura of the money taken, which is linked to it once it is issued. */
export function armarComprobanteQueFalta(
  { id, monto, metodo, canal, lugar }: CobroHuerfano,
  acciones: AccionesDelBorrador,
): void {
  acciones.createDraft('01');
  acciones.addItem({
    product_id: null,
    description: 'Venta',
    quantity: 1,
    price: monto,
    discount: 0,
    iva_inclusive: true,
  });
  acciones.updateDraftDetails({
    // It bears the payment's id: two phones that document it issue into one row.
    dte_id: id,
    // The sale stays in the drawer that took it.
    location_id: lugar,
    channel: canal,
    cobro_prepaid: true,
    payment_method: metodo,
    payment_id: id,
  });
}
