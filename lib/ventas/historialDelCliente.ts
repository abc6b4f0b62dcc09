import { deCorrido } from '@/lib/utils/deCorrido';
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

type ConIdentidad = { nit?: string | null; nrc?: string | null };

/** What a client's history lists. */
export const TIPOS_DEL_HISTORIAL: readonly TipoDte[] = ['01', '03', '04', '05', '06', '11'];

/** Identity numbers are compared by their digits, whatever marks they were written with. */
export const idFiscal = soloDigitos;

/** Documents name their receptor by numbers, not by a key; a NIT may be a DUI, in either column. */
export function esDeEsteCliente(cliente: ConIdentidad, documento: DocumentoDeCliente): boolean {
  const nit = idFiscal(cliente.nit);
  const nrc = idFiscal(cliente.nrc);
  return (
    (!!nit && (nit === idFiscal(documento.client_nit) || nit === idFiscal(documento.client_dui))) ||
    (!!nrc && nrc === idFiscal(documento.client_nrc))
  );
}

/** An accepted document, or one that was accepted and then invalidated. */
export const seMuestra = (documento: DocumentoDeCliente, ambiente: Ambiente | null): boolean =>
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

/** Figures of a client, added up document by document; the sum comes to the cent once, at the end. */
export class Cuentas {
  private suma = 0;
  documentos = 0;
  compras = 0;
  /** The newest document's instant. */
  ultima: string | null = null;

  agregar(documento: DocumentoDeCliente, instante = instanteDelDocumento(documento)): void {
    if (instante && (!this.ultima || instante > this.ultima)) this.ultima = instante;
    if (documento.status !== 'accepted') return;
    this.documentos++;
    this.suma += signoDeVenta(documento.document_type) * (Number(documento.total) || 0);
    if (fichaDte(documento.document_type)?.cobra) this.compras++;
  }

  get facturado(): number {
    return round2(this.suma);
  }
}

export interface HistorialDeCliente {
  /** Newest first. */
  lista: DocumentoDeCliente[];
  facturado: number;
  documentos: number;
  compras: number;
  porCompra: number | null;
  /** The earliest day, "YYYY-MM-DD". */
  primera: string | null;
  ultima: string | null;
}

/** Documents between two pauses. */
export const POR_PARTE = 200;

/** One client's history. It pauses after each part, since a company may have many documents. */
export function* historialPorPartes(
  cliente: ConIdentidad,
  documentos: readonly DocumentoDeCliente[],
  ambiente: Ambiente | null,
): Generator<undefined, HistorialDeCliente> {
  const numeros = { nit: idFiscal(cliente.nit), nrc: idFiscal(cliente.nrc) };
  const propios: { documento: DocumentoDeCliente; instante: string }[] = [];
  for (let i = 0; i < documentos.length; i++) {
    if (i % POR_PARTE === 0) yield;
    const documento = documentos[i]!;
    if (seMuestra(documento, ambiente) && esDeEsteCliente(numeros, documento))
      propios.push({ documento, instante: instanteDelDocumento(documento) });
  }
  propios.sort((a, b) => (a.instante < b.instante ? 1 : a.instante > b.instante ? -1 : 0));
  const cuentas = new Cuentas();
  for (const { documento, instante } of propios) cuentas.agregar(documento, instante);

  const { facturado, compras, ultima } = cuentas;
  const primera = propios.findLast(({ instante }) => instante)?.instante.slice(0, 10) ?? null;
  return {
    lista: propios.map(({ documento }) => documento),
    facturado,
    documentos: cuentas.documentos,
    compras,
    porCompra: compras > 0 ? facturado / compras : null,
    primera,
    ultima,
  };
}

export const historialDelCliente = (
  ...datos: Parameters<typeof historialPorPartes>
): HistorialDeCliente => deCorrido(historialPorPartes(...datos));
