import type { PartePagada } from '@/lib/api/leerPartesCobradas';
import type { Centavos } from '@/lib/utils/dinero/centavos';

/** A dish, or a share of one, as the point of sale charges it. */
export interface PlatoPorCobrar {
  id: string;
  name: string;
  /** Dollars a unit, VAT inside. */
  price: number;
  qty: number;
  tax_type: 'GRAVADO' | 'EXENTO' | 'NO_SUJETO';
}

/** A restaurant account that the point of sale is to charge. Its id becomes its document's. */
export interface CobroDeMesa {
  cuentaId: string;
  tableId: string;
  etiqueta: string;
  items: PlatoPorCobrar[];
  propinaCentavos: Centavos;
  clienteNombre?: string | null;
  /** What some of its guests have paid already. */
  partes: PartePagada[];
}
