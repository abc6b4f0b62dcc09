import type { Consultable } from '@/backend/server/base';
import type { Recordado, Remitente } from '../memoria';

/*
 * The rules of this folder are written from the authority's functional manual, whose sections the
 * Roman numerals name. They import nothing that builds or checks a document in the app: a mistake
 * made there must not be made here too.
 */

// biome-ignore lint/suspicious/noExplicitAny: a document or a part of it, which its schema has seen.
export type Json = any;

/** What is wrong with something that has the right form: "[campo] TEXTO", as the authority says it. */
export type Objecion = string;

export const objecion = (campo: string, texto: string): Objecion => `[${campo}] ${texto}`;

export type Revision = (
  tx: Consultable,
  de: Remitente,
  recibido: Json,
) => Iterable<Objecion> | AsyncIterable<Objecion>;

/** The code of a document's type, or of an event's. */
export const tipoDe = (documento: Json): string | undefined =>
  documento?.identificacion?.tipoDte ?? documento?.identificacion?.tipoEvento;

/** Sealed and not invalidated. A row that a test put there may hold no document. */
export const estaVigente = (recordado: Recordado | undefined): recordado is Recordado =>
  recordado?.estado === 'aceptado' && !!recordado.documento;

/** The number that identifies a receptor, under whichever name its type states it. */
export const numeroDe = (receptor: Json): string | null =>
  receptor?.nit ?? receptor?.numDocumento ?? null;

/** XVII: on whose account something was sold; null for a sale of one's own. */
export const mandanteDe = ({ ventaTercero }: Json): string | null => ventaTercero?.nit ?? null;

export const hayRepetidos = (valores: unknown[]): boolean => new Set(valores).size < valores.length;
