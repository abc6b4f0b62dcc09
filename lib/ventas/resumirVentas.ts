import { signoDeVenta } from '@/lib/fiscal/tiposDte';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { esVenta } from './estadosDeVenta';

const ESTADOS_DE_BORRADOR: ReadonlySet<string> = new Set(['draft', 'pending', 'borrador']);

export interface VentasDeHoy {
  /** Dollars: `dtes`, `simplificadas` and money that has no document yet. */
  total: number;
  count: number;
  yesterday: number;
  /** From tax documents. */
  dtes: number;
  simplificadas: number;
  borradores: number;
}

export interface DocumentoVendido {
  status?: string | null;
  /** Rows without one come from the phone's own sales. */
  document_type?: string | null;
  created_at: string | number;
  total: number | string | null;
}

const estadoDe = (status: unknown) => String(status ?? '').toLowerCase();

/**
 * Adds up the documents that a phone holds, since the start of today and of yesterday. A credit note
 * lowers the amount and is no sale of its own. Those of the business come from `ventas_del_dia`.
 */
export function resumirVentas(
  documentos: readonly DocumentoVendido[],
  inicioDeHoy: number,
  inicioDeAyer: number,
): VentasDeHoy {
  let [hoy, ayer, count, borradores] = [0, 0, 0, 0];
  for (const { status, document_type, created_at, total } of documentos) {
    const instante = new Date(created_at).getTime();
    if (esVenta(status)) {
      const signo = signoDeVenta(document_type);
      const monto = signo * aCentavos(Number(total) || 0);
      if (instante >= inicioDeHoy) {
        hoy += monto;
        if (signo > 0) count += 1;
      } else if (instante >= inicioDeAyer) ayer += monto;
    } else if (ESTADOS_DE_BORRADOR.has(estadoDe(status)) && instante >= inicioDeHoy) {
      borradores += 1;
    }
  }
  const total = aDolares(hoy);
  return {
    total,
    count,
    yesterday: aDolares(ayer),
    dtes: total,
    simplificadas: 0,
    borradores,
  };
}
