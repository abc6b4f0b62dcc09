import type { Fila } from '@/lib/api/filas';
import { signoDeVenta } from '@/lib/fiscal/tiposDte';
import { round2 } from '@/lib/utils/dinero/round2';

export type ModoDeComision = NonNullable<Fila<'company_users'>['commission_mode']>;

export interface Comision {
  mode: ModoDeComision;
  /** Percent, or dollars a document. */
  rate: number;
}

export interface Vendido {
  ventas: number;
  documentos: number;
}

interface DocumentoEmitido {
  created_by_user_id: string | null;
  document_type: string | null;
  total: number | null;
}

/**
 * Sales by who issued them; "" holds those of nobody. A credit note subtracts and is no document of
 * its own, and what is no sale counts for nothing.
 */
export function ventasPorVendedor(documentos: readonly DocumentoEmitido[]): Map<string, Vendido> {
  const vendedores = new Map<string, Vendido>();
  for (const { created_by_user_id, document_type, total } of documentos) {
    const signo = signoDeVenta(document_type);
    if (signo === 0) continue;
    const antes = vendedores.get(created_by_user_id ?? '') ?? { ventas: 0, documentos: 0 };
    vendedores.set(created_by_user_id ?? '', {
      ventas: round2(antes.ventas + signo * (total ?? 0)),
      documentos: antes.documentos + (signo > 0 ? 1 : 0),
    });
  }
  return vendedores;
}

/** Dollars, never below 0. Not brought to cents: whoever shows it rounds. */
export function comisionDe(
  comision: Comision | null | undefined,
  vendido: Vendido | undefined,
): number {
  if (!comision || !vendido) return 0;
  const { mode, rate } = comision;
  return Math.max(
    0,
    mode === 'flat_per_invoice' ? rate * vendido.documentos : (rate * vendido.ventas) / 100,
  );
}
