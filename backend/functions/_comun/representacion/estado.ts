/*
 * Turns the stored state of a document into the notice that stands at the head of its printed
 * form. `avisoDe` chooses by status: drafts and refusals get fixed texts, while annulments and
 * contingency get texts built from the row. Null means that the document is in force, and
 * `representar` relies on that when it decides about the look-up link.
 */
import { causaDeContingencia } from '@/lib/fiscal/catalogos/contingencia';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import type { Aviso } from './Representacion';

export interface EstadoDeLaFila {
  status: string;
  seal: string | null;
  tipoContingencia: unknown;
  invalidation_date: string | null;
  invalidation_reason: string | null;
  mh_responded_at: string | null;
}

const BORRADOR: Aviso = {
  clase: 'borrador',
  marca: 'BORRADOR',
  titulo: 'Borrador',
  texto: 'Todavía no se ha emitido: no es un documento tributario.',
};

const RECHAZADO: Aviso = {
  clase: 'rechazado',
  marca: 'SIN VALIDEZ',
  titulo: 'Sin validez',
  texto: 'Hacienda rechazó este documento: hay que corregirlo y enviarlo de nuevo.',
};

/** Nobody has to send it any more: its sale has another document, or its money went back. */
const APARTADO: Aviso = {
  clase: 'rechazado',
  marca: 'SIN VALIDEZ',
  titulo: 'Sin efecto',
  texto: 'No se emitió, y no tiene valor.',
};

/** What has to be said about a document before anything else; null for one in force. */
export function avisoDe(fila: EstadoDeLaFila): Aviso | null {
  // A status without a case of its own ends as a draft, so a new status for issued documents needs
  // one here, or they would print BORRADOR.
  switch (fila.status) {
    case 'accepted':
      return null;
    case 'cancelled':
    case 'anulado': {
      const dia = diaEnPalabras(diaSV(fila.invalidation_date));
      return {
        clase: 'anulado',
        marca: 'ANULADO',
        titulo: dia ? `Anulado el ${dia}` : 'Anulado',
        texto: fila.invalidation_reason ?? 'Este documento ya no tiene validez.',
      };
    }
    case 'rejected':
      // The time of Hacienda's answer tells the two apart: with it the document was turned down,
      // without it nobody refused anything.
      return fila.mh_responded_at ? RECHAZADO : APARTADO;
    case 'transitorio':
    case 'contingencia': {
      const causa = causaDeContingencia(fila.tipoContingencia)?.titulo;
      return {
        clase: 'sinSello',
        marca: null,
        titulo: 'Pendiente del sello de recepción',
        texto: `Documento firmado y entregado en contingencia${causa ? ` (${causa.charAt(0).toLowerCase()}${causa.slice(1)})` : ''}. Hacienda le pondrá su sello al recibirlo.`,
      };
    }
    default:
      return BORRADOR;
  }
}
