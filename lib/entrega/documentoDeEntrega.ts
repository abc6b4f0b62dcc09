/*
 * Turns an issued document into what the delivery screens need: a heading, a file name and the
 * answer to which ways of sending are open. `tipo` decides between the two kinds, and the token
 * and id may still be null, so the checks answer false until they arrive. The remaining helpers
 * clean or test the phone number and mail address that a person types.
 */
import { tituloDelDocumento } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { enlaceDelRecibo } from './enlaceDelRecibo';

/** An issued document of either kind. Its token, and a simplified invoice's id, may arrive later. */
export type DocumentoDeEntrega = { token: string | null; monto: number } & (
  | {
      tipo: 'dte';
      id: string;
      codigo?: string | null;
      numeroControl?: string | null;
      cliente?: string | null;
    }
  | { tipo: 'fsv'; id: string | null; correlativo: number }
);

/**
 * A code that is not listed here is called 'documento'.
 */
const ENFASIS: Partial<Record<string, string>> = { '01': 'factura', '03': 'crédito fiscal' };

export function encabezadoDeEntrega(documento: DocumentoDeEntrega) {
  const con = (enfasis: string, nombre: string) => ({
    titulo: 'Entrégale su',
    enfasis,
    detalle: `${nombre} · ${formatCurrency(documento.monto)}`,
  });
  if (documento.tipo === 'fsv') {
    // A `correlativo` of 0 leaves the number out of the heading, while the file name still carries
    // it.
    const numero = documento.correlativo > 0 ? ` N° ${documento.correlativo}` : '';
    return con('comprobante', `Factura Simplificada${numero}`);
  }
  // `||` and not `??`, so that an empty code also counts as '01'.
  const codigo = documento.codigo || '01';
  return con(ENFASIS[codigo] ?? 'documento', tituloDelDocumento(codigo, documento.numeroControl));
}

export const hayEnlace = (documento: DocumentoDeEntrega | null): boolean =>
  !!enlaceDelRecibo(documento?.token);

export const sePuedeMandarPorCorreo = (documento: DocumentoDeEntrega | null): boolean =>
  !!documento?.id;

/** "503" and 8 digits; empty when the text is no number of El Salvador. */
export function numeroDeWhatsApp(texto: string | null | undefined): string {
  const digitos = soloDigitos(texto);
  // The prefix is cut only from more than 8 digits: '50371234567' becomes '71234567', but
  // '50312345' is a whole local number that happens to begin with 503.
  const local = digitos.startsWith('503') && digitos.length > 8 ? digitos.slice(3) : digitos;
  return local.length === 8 ? `503${local}` : '';
}

export const correoValido = (texto: string | null | undefined): boolean =>
  /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test((texto ?? '').trim());

/**
 * `compartirFSV` uses this name too, for the PDF and for the picture.
 */
export const archivoDeFSV = (correlativo: number) => `Factura-Simplificada-${correlativo}`;

/** Without its extension. */
export const nombreDelArchivo = (documento: DocumentoDeEntrega): string =>
  documento.tipo === 'fsv'
    ? archivoDeFSV(documento.correlativo)
    : documento.numeroControl || `Factura-${documento.id.slice(0, 8)}`;
