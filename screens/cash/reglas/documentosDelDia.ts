import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import type { DocumentoDelDia, PagoDelDia, ReciboDelDia } from '@/lib/caja/filasDelDia';
import { claseDeEstado } from '@/lib/caja/resumirDia';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';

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

function dePago(
  { id, created_at, amount, por_devolver }: PagoDelDia,
  recibo: ReciboDelDia | undefined,
): RenglonDelDia {
  const pago = { id, hora: created_at, titulo: SIN_NOMBRE, total: amount };
  if (por_devolver)
    return {
      ...pago,
      bajada: 'Su venta ya tiene documento',
      marca: MARCAS.porDevolver,
      falta: 'devolver',
    };
  if (!recibo)
    return {
      ...pago,
      bajada: 'Cobro sin comprobante',
      marca: MARCAS.sinDocumento,
      falta: amount > 0 ? 'emitir' : null,
    };
  const sinEntregar = recibo.entregado_at ? null : MARCAS.sinEntregar;
  return {
    ...pago,
    bajada: `Simplificada · N° ${recibo.correlativo}`,
    marca: recibo.anulado_at ? MARCAS.anulada : sinEntregar,
    falta: null,
  };
}

/** Every document of a day and every payment that has none, the oldest first. */
export function documentosDelDia({ dtes, pagos, fsv }: DiaDeCaja): RenglonDelDia[] {
  const recibos = new Map(fsv.map((recibo) => [recibo.id, recibo]));
  const sueltos = pagos
    .filter(({ dte_id }) => !dte_id)
    .map((pago) => dePago(pago, recibos.get(pago.fsv_documento_id ?? '')));
  return [...dtes.map(deDocumento), ...sueltos].sort(
    (uno, otro) => Date.parse(uno.hora) - Date.parse(otro.hora),
  );
}
