import { round2 } from '@/lib/utils/dinero/round2';
import { diaDeOperacion, relojSV } from '@/lib/utils/fechas/diaSV';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { Ambiente } from '../fiscal/ambientes';
import { fichaDte, signoDeVenta, type TipoDte } from '../fiscal/tiposDte';

export interface DocumentoDeCliente {
  id: string;
  document_type: string;
  status: string;
  environment: string | null;
  client_nit: string | null;
  client_nrc: string | null;
  client_dui: string | null;
  total: number | null;
  control_number: string | null;
  /** El Salvador's day and time. */
  emission_date: string | null;
  emission_time: string | null;
  created_at: string | null;
}

export type ConIdentidad = { nit?: string | null; nrc?: string | null };

/** What a client's history lists. */
const TIPOS_DEL_HISTORIAL: readonly TipoDte[] = ['01', '03', '04', '05', '06', '11'];

/** Identity numbers are compared by their digits, whatever marks they were written with. */
export const idFiscal = soloDigitos;

/** Documents name their receptor by numbers, not by a key; a NIT may be a DUI, in either column. */
function esDeEsteCliente(cliente: ConIdentidad, documento: DocumentoDeCliente): boolean {
  const nit = idFiscal(cliente.nit);
  const nrc = idFiscal(cliente.nrc);
  return (
    (!!nit && (nit === idFiscal(documento.client_nit) || nit === idFiscal(documento.client_dui))) ||
    (!!nrc && nrc === idFiscal(documento.client_nrc))
  );
}

/** An accepted document, or one that was accepted and then invalidated. */
const seMuestra = (documento: DocumentoDeCliente, ambiente: Ambiente | null): boolean =>
  (documento.status === 'accepted' || documento.status === 'cancelled') &&
  (ambiente === null || documento.environment === ambiente) &&
  TIPOS_DEL_HISTORIAL.some((tipo) => tipo === documento.document_type);

export const diaDelDocumento = (documento: DocumentoDeCliente): string =>
  diaDeOperacion(documento.emission_date, documento.created_at);

/** "2026-03-05T14:30:00-06:00": texts of this form sort as time does. "" without any date. */
export function instanteDelDocumento(documento: DocumentoDeCliente): string {
  const { emission_date, emission_time, created_at } = documento;
  const dia = diaDelDocumento(documento);
  if (!dia) return '';
  if (!emission_date) return `${relojSV(created_at)?.toISOString().slice(0, 19)}-06:00`;
  const hora = /^\d\d:\d\d(:\d\d)?/.exec(emission_time ?? '')?.[0] ?? '00:00';
  return `${dia}T${hora.length === 5 ? `${hora}:00` : hora}-06:00`;
}

/** What a client bought; the backend keeps the same figures for the whole list. */
export interface ResumenDeCliente {
  facturado: number;
  documentos: number;
  compras: number;
  /** The newest document's instant. */
  ultima: string | null;
}

/** By the client's id; one that never bought has none. */
export type Resumenes = Partial<Record<string, ResumenDeCliente>>;

export interface HistorialDeCliente extends ResumenDeCliente {
  /** Newest first. */
  lista: DocumentoDeCliente[];
  porCompra: number | null;
  /** The earliest day, "YYYY-MM-DD". */
  primera: string | null;
}

export function historialDelCliente(
  cliente: ConIdentidad,
  documentos: readonly DocumentoDeCliente[],
  ambiente: Ambiente | null,
): HistorialDeCliente {
  const propios = documentos
    .filter((documento) => seMuestra(documento, ambiente) && esDeEsteCliente(cliente, documento))
    .map((documento) => ({ documento, instante: instanteDelDocumento(documento) }))
    .sort((a, b) => (a.instante < b.instante ? 1 : a.instante > b.instante ? -1 : 0));
  const lista = propios.map(({ documento }) => documento);
  const aceptados = lista.filter(({ status }) => status === 'accepted');
  const facturado = round2(
    aceptados.reduce((suma, uno) => suma + signoDeVenta(uno.document_type) * (uno.total ?? 0), 0),
  );
  const compras = aceptados.filter(({ document_type }) => fichaDte(document_type)?.cobra).length;
  return {
    lista,
    facturado,
    documentos: aceptados.length,
    compras,
    porCompra: compras > 0 ? facturado / compras : null,
    primera: propios.findLast(({ instante }) => instante)?.instante.slice(0, 10) ?? null,
    ultima: propios[0]?.instante || null,
  };
}
