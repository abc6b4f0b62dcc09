/*
 * Works out what a touch does to the documents of a note and returns a new list or a reason,
 * leaving the given list as it is. Removal comes before the checks of amount, client and type, so
 * a picked document can be taken out even from a full list. A new one goes to the end and the
 * first stays first, which matters to `conReferencias`.
 */
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { ReferenciaDelBorrador } from '@/stores/factura/borrador';
import type { DocumentoReferible } from './servidor';

/** The authority's limit. */
export const MAXIMO_DE_REFERENCIAS = 50;

const ELECTRONICO = 2;
const AL_CONTADO = 1;

/** A person's DUI is their NIT too. */
export const nitDe = ({ client_nit, client_dui }: DocumentoReferible) => client_nit ?? client_dui;

/**
 * Keeps what is needed once the row is gone. A missing total becomes 0, and a missing `ivaRete`
 * counts as nothing withheld.
 */
const referenciaDe = (documento: DocumentoReferible): ReferenciaDelBorrador => ({
  tipoDocumento: documento.document_type,
  tipoGeneracion: ELECTRONICO,
  numeroDocumento: documento.generation_code,
  fechaEmision: documento.fecEmi ?? diaSV(documento.created_at),
  totalOriginal: documento.total ?? 0,
  receptorNit: nitDe(documento),
  ventaTercero: documento.ventaTercero,
  retuvoIva: (documento.ivaRete ?? 0) > 0,
  alContado: documento.condicion === AL_CONTADO,
});

type Veredicto = { ok: true; referencias: ReferenciaDelBorrador[] } | { ok: false; motivo: string };

/** The selection after a touch on a document: without it, with it, or why it cannot be. */
export function alternarReferencia(
  referencias: readonly ReferenciaDelBorrador[],
  documento: DocumentoReferible,
  tipoDeNota: TipoDte,
): Veredicto {
  const otras = referencias.filter((una) => una.numeroDocumento !== documento.generation_code);
  if (otras.length < referencias.length) return { ok: true, referencias: otras };
  if (referencias.length >= MAXIMO_DE_REFERENCIAS)
    return {
      ok: false,
      motivo: `El MH permite referenciar hasta ${MAXIMO_DE_REFERENCIAS} documentos en una sola nota.`,
    };
  // The first reference that has a number speaks for the list; if none has, the client is not
  // compared. Only digits count: '0614-010190-101-1' equals '06140101901011'.
  const deQuien = referencias.find(({ receptorNit }) => receptorNit)?.receptorNit;
  if (deQuien && soloDigitos(deQuien) !== soloDigitos(nitDe(documento))) {
    const nota = tiposDte[tipoDeNota].nombres.corto.toLowerCase();
    return {
      ok: false,
      motivo: `Ese documento es de otro cliente (${documento.client_name || 'sin nombre'}). Una ${nota} sólo puede referenciar documentos del MISMO cliente. Emitile una nota aparte.`,
    };
  }
  if (referencias.some(({ tipoDocumento }) => tipoDocumento !== documento.document_type))
    return {
      ok: false,
      motivo:
        'Una nota no puede referenciar a la vez un Crédito fiscal y un Comprobante de Retención. Emite una nota para cada tipo.',
    };
  return { ok: true, referencias: [...referencias, referenciaDe(documento)] };
}
