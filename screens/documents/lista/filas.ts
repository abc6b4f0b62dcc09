/** One row for both kinds of document, and which rows the list shows. */
import type { Leida } from '@/lib/api/filas';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { correlativoEscrito } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { diaDeOperacion, diaSV } from '@/lib/utils/fechas/diaSV';
import { diaAbreviado } from '@/lib/utils/fechas/fechaEnPalabras';
import { conPuntos } from '@/lib/utils/texto/conPuntos';

/**
 * Both column lists are also read as types through `typeof`, so they must stay literal strings: a
 * column added here appears in the row's type as well.
 */
export const COLUMNAS_DTE =
  'id, control_number, document_type, client_name, total, created_at, emission_date, status, mh_responded_at, generation_code, invalidation_date, invalidation_reason';
export const COLUMNAS_FSV =
  'id, correlativo, serie, total, created_at, fecha_sv, entregado_at, anulado_at, anulado_motivo, token, documento';

export type Simplificada = Leida<'fsv_documentos', typeof COLUMNAS_FSV>;

/**
 * Type and status are widened to plain strings because simplified invoices bring values of their
 * own, such as `FSV` and `emitida`. `mh_responded_at` is dropped, as `filaDeSimplificada` has
 * nothing to put there.
 */
export interface FilaDeLista
  extends Omit<Leida<'dtes', typeof COLUMNAS_DTE>, 'document_type' | 'status' | 'mh_responded_at'> {
  document_type: string;
  status: string;
  /**
   * Accepted return events; 0 also when they could not be read.
   */
  retornoCount: number;
  /**
   * Set only for simplified invoices, and the mark by which the filters and texts below tell the
   * two kinds apart.
   */
  fsv?: Simplificada;
}

/**
 * Series `A` and number 12 give `A-12`; without a series it is just `12`.
 */
export const numeroDe = ({ serie, correlativo }: Simplificada): string =>
  serie ? `${serie}-${correlativo}` : `${correlativo}`;

/**
 * The table has no status column among those read, so the status is derived from `anulado_at`. The
 * whole record goes along in `fsv` for the sheets that need its token or contents.
 */
export const filaDeSimplificada = (fsv: Simplificada): FilaDeLista => ({
  id: fsv.id,
  control_number: numeroDe(fsv),
  document_type: 'FSV',
  client_name: fsv.documento?.cliente?.nombre || 'Consumidor final',
  total: fsv.total,
  created_at: fsv.created_at,
  emission_date: fsv.fecha_sv,
  status: fsv.anulado_at ? 'anulado' : 'emitida',
  generation_code: null,
  invalidation_date: fsv.anulado_at,
  invalidation_reason: fsv.anulado_motivo,
  retornoCount: 0,
  fsv,
});

/** Newest first, each once. */
export function juntar(...listas: (readonly FilaDeLista[])[]): FilaDeLista[] {
  // Keyed by id, so a document present in several lists stays once, in the version of the last
  // list. The date is parsed once per row here, not at each comparison of the sort.
  const porId = new Map(
    listas.flat().map((fila) => [fila.id, [Date.parse(fila.created_at), fila] as const]),
  );
  return [...porId.values()].sort(([a], [b]) => b - a).map(([, fila]) => fila);
}

export interface Filtro {
  nombre: string;
  deja: (fila: FilaDeLista) => boolean;
  /**
   * Replaces the general message when this filter leaves the list empty.
   */
  vacio?: { titulo: string; texto: string };
}

const conEstado = (nombre: string, status: string): Filtro => ({
  nombre,
  deja: (fila) => fila.status === status,
});

/**
 * One shared instance: `SinDocumentos` recognises it by identity.
 */
export const TODAS: Filtro = { nombre: 'Todas', deja: () => true };

export const FILTROS: readonly Filtro[] = [
  TODAS,
  conEstado('Aceptadas', 'accepted'),
  { nombre: 'Simplificadas', deja: ({ fsv }) => !!fsv },
  conEstado('Borradores', 'draft'),
  conEstado('Pendientes', 'pending'),
  conEstado('Rechazadas', 'rejected'),
  {
    nombre: 'Anuladas',
    // Uses the same test as the row's look, so a row drawn as annulled is found here.
    deja: ({ status }) => estaAnulado(status),
    vacio: { titulo: 'Sin facturas anuladas', texto: 'Los documentos anulados aparecerán aquí.' },
  },
  {
    nombre: 'Retornos',
    // Depends on the count having been read; after a failure all are 0 and this filter is empty,
    // which `sinRetornos` lets the screen explain.
    deja: ({ retornoCount }) => retornoCount > 0,
    vacio: {
      titulo: 'Sin retornos registrados',
      texto: 'Las facturas con un evento de retorno aceptado aparecerán aquí.',
    },
  },
];

export function filtrar(
  filas: readonly FilaDeLista[],
  filtro: Filtro,
  busqueda: string,
): FilaDeLista[] {
  // A search of spaces alone counts as none, and then the filter decides by itself.
  const buscado = busqueda.trim() && busqueda.toLowerCase();
  // Null fields are skipped: a simplified invoice, which has no generation code, can still match
  // by client or number.
  const loTiene = ({ client_name, control_number, generation_code }: FilaDeLista) =>
    [client_name, control_number, generation_code].some((texto) =>
      texto?.toLowerCase().includes(buscado),
    );
  return filas.filter((fila) => filtro.deja(fila) && (!buscado || loTiene(fila)));
}

/** A line breaks between the parts, not inside a number or a date. */
const entero = (texto: string) => texto.replaceAll(' ', '\u00A0');

/**
 * The kind of document keeps its ordinary spaces and may wrap; number and day are held together.
 */
export const detalleDe = (fila: FilaDeLista, hoy: string): string =>
  conPuntos(
    fila.fsv ? 'Factura Simplificada' : nombreDte(fila.document_type, 'lista'),
    entero(correlativoEscrito(fila.control_number)),
    entero(diaAbreviado(diaDeOperacion(fila.emission_date, fila.created_at), hoy)),
  );

/**
 * One note at most, by precedence: annulled, then returns, then delivery, which is tracked for
 * simplified invoices only.
 */
export function notaDe({
  status,
  invalidation_date,
  invalidation_reason,
  retornoCount,
  fsv,
}: FilaDeLista): string {
  if (estaAnulado(status)) {
    // Without a readable date the note is just `Anulada`, followed by the reason if there is one.
    const dia = diaAbreviado(diaSV(invalidation_date));
    return conPuntos(dia ? `Anulada el ${dia}` : 'Anulada', invalidation_reason);
  }
  // One return gives `Con retorno`, three give `Con retorno ×3`.
  if (retornoCount > 0) return retornoCount > 1 ? `Con retorno ×${retornoCount}` : 'Con retorno';
  if (!fsv) return '';
  return fsv.entregado_at ? 'Entregada' : 'Sin entregar';
}
