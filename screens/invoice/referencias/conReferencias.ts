import type { Borrador, ReferenciaDelBorrador } from '@/stores/factura/borrador';

/**
 * What a note that names these documents becomes. It corrects the first, and begins with the 1 % that was
 * withheld there: whoever paid less gets less back.
 */
export function conReferencias(
  { documentos_relacionados: [antes] }: Borrador,
  documentos_relacionados: ReferenciaDelBorrador[],
): Partial<Borrador> {
  const [primero] = documentos_relacionados;
  if (primero?.numeroDocumento === antes?.numeroDocumento) return { documentos_relacionados };
  return { documentos_relacionados, enable_iva_retenido: primero?.retuvoIva ?? false };
}
