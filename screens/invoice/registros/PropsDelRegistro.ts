import type { Borrador } from '@/stores/factura/borrador';

/**
 * What the third step draws for a type without priced lines. A record keeps its form's texts, writes
 * the draft through `useInvoiceStore` and stands in a `MarcoDeItems`, which it tells when the step may
 * go on and what to check before.
 */
export interface PropsDelRegistro {
  borrador: Borrador;
}
