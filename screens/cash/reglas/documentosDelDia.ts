/*
 * Builds the list of what happened on a day, one row for a document, a sale or a payment to hand
 * back. Electronic documents go through deDocumento; payments without one are split into those to
 * return, which stay single, and the rest, which porVenta groups before dePagos makes the row.
 * Both kinds share the shape of RenglonDelDia, so they can be sorted together by time.
 */
import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import type { DocumentoDelDia, PagoDelDia, ReciboDelDia } from '@/lib/caja/filasDelDia';
import { porVenta } from '@/lib/caja/porVenta';
import { claseDeEstado } from '@/lib/caja/resumirDia';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';

/**
 * The keys mix the classes that claseDeEstado gives with states that are worked out here. Null
 * means that the row carries no mark.
 */
const MARCAS = {
  sinDocumento: { texto: 'Sin documento', tono: 'mal' },
  porDevolver: { texto: 'Por devolver', tono: 'espera' },
  rechazados: { texto: 'Rechazado', tono: 'mal' },
  anulados: { texto: 'Anulado', tono: 'nulo' },
  anulada: { texto: 'Anulada', tono: 'nulo' },
  pendientes: { texto: 'Sin respuesta', tono: 'espera' },
  sinEntregar: { texto: 'Sin entregar', tono: 'espera' },
  aceptados: null,
  transitorios: null,
} as const;

const SIN_NOMBRE = 'Consumidor Final';

export interface RenglonDelDia {
  id: string;
  /**
   * Holds the full creation timestamp, not a formatted hour: the final sort parses it.
   */
  hora: string;
  titulo: string;
  bajada: string;
  total: number;
  marca: (typeof MARCAS)[keyof typeof MARCAS];
  /** What a payment still needs, when it does: its receipt, or to go back to the customer. */
  falta: 'emitir' | 'devolver' | null;
}

function deDocumento(dte: DocumentoDelDia): RenglonDelDia {
  const numero = dte.control_number ? `…${dte.control_number.slice(-6)}` : '—';
  // The rest of its money came in on another day, or at another place.
  const entero =
    dte.total < dte.total_del_documento ? ` · de ${formatCurrency(dte.total_del_documento)}` : '';
  // A status that has no class falls back to aceptados and so shows no mark, instead of breaking
  // the lookup.
  return {
    id: dte.id,
    hora: dte.created_at,
    titulo: dte.client_name || SIN_NOMBRE,
    bajada: `${nombreDte(dte.document_type, 'cierre')} · ${numero}${entero}`,
    total: dte.total,
    marca: MARCAS[claseDeEstado(dte.status) ?? 'aceptados'],
    falta: null,
  };
}

function dePagos(
  pagos: readonly PagoDelDia[],
  recibos: ReadonlyMap<string | null, ReciboDelDia>,
): RenglonDelDia {
  // The list must not be empty. The first payment speaks for the group in id, time and receipt,
  // while the total adds up the whole group.
  const { id, created_at, fsv_documento_id, por_devolver } = pagos[0]!;
  const recibo = recibos.get(fsv_documento_id);
  const total = sumarMontos(pagos, ({ amount }) => amount);
  const pago = { id, hora: created_at, titulo: SIN_NOMBRE, total };
  // Tried before the receipt, so money to hand back is shown as such even when the payment also
  // has one.
  if (por_devolver)
    return {
      ...pago,
      bajada: 'Su venta ya tiene documento',
      marca: MARCAS.porDevolver,
      falta: 'devolver',
    };
  // A group that adds up to 0 or less is still listed and marked, but it does not ask for a
  // receipt: a payment of 10 and one of -10 leave nothing to document.
  if (!recibo)
    return {
      ...pago,
      bajada: 'Cobro sin comprobante',
      marca: MARCAS.sinDocumento,
      falta: total > 0 ? 'emitir' : null,
    };
  const sinEntregar = recibo.entregado_at ? null : MARCAS.sinEntregar;
  // Being voided outranks not being handed over: a voided receipt that nobody delivered reads
  // Anulada.
  return {
    ...pago,
    bajada: `Simplificada · N° ${recibo.correlativo}`,
    marca: recibo.anulado_at ? MARCAS.anulada : sinEntregar,
    falta: null,
  };
}

/** Every document of a day, every sale that was paid without one and what is to be handed back, the oldest first. */
export function documentosDelDia({ dtes, pagos, fsv }: DiaDeCaja): RenglonDelDia[] {
  // The key type admits null so that a payment without a receipt can be looked up directly; no
  // receipt is stored under null, and the lookup gives undefined.
  const recibos = new Map<string | null, ReciboDelDia>(fsv.map((recibo) => [recibo.id, recibo]));
  const sinDte = pagos.filter(({ dte_id }) => !dte_id);
  // Payments to return are kept out of the grouping. Merged with others of their sale, their
  // amount would blend into a total, and dePagos, which reads por_devolver from the first payment,
  // could mislabel the group.
  const sueltos = [
    ...sinDte.filter(({ por_devolver }) => por_devolver).map((pago) => [pago]),
    ...porVenta(sinDte.filter(({ por_devolver }) => !por_devolver)),
  ].map((suyos) => dePagos(suyos, recibos));
  // Compares instants rather than texts, so timestamps written with different offsets still fall
  // in order. The spread makes a new array, which leaves the lists of the day as they were.
  return [...dtes.map(deDocumento), ...sueltos].sort(
    (uno, otro) => Date.parse(uno.hora) - Date.parse(otro.hora),
  );
}
