import { type DetalleDte, tiposDte } from '@/lib/fiscal/tiposDte';
import type { Borrador } from '@/stores/factura/borrador';

const LISTAS = {
  articulos: 'items',
  retenciones: 'retention_items',
  liquidados: 'lc_items',
} as const satisfies Partial<Record<DetalleDte, keyof Borrador>>;

/** How many lines or records the draft's document will list. */
export function cuantosLista(borrador: Borrador): number {
  const { detalle } = tiposDte[borrador.document_type];
  return detalle === 'liquidacion' ? 0 : borrador[LISTAS[detalle]].length;
}
