import type { Identificacion } from '@/lib/fiscal/documentos/documento';

type Texto = string | null;

/** What events read of a stored document, whatever its type. */
export interface DocumentoGuardado {
  identificacion: Identificacion;
  emisor: {
    nit?: string;
    /** A donation states its issuer by kind of document and number. */
    numDocumento?: string;
    nombre: string;
    codActividad?: Texto;
    codEstable?: Texto;
    codPuntoVenta?: Texto;
    telefono?: Texto;
    correo: string;
    recintoFiscal?: Texto;
    tipoRegimen?: Texto;
    regimen?: Texto;
    tipoItemExpor?: number | null;
  };
  receptor: {
    nit?: Texto;
    tipoDocumento?: Texto;
    numDocumento?: Texto;
    nombre?: Texto;
    telefono?: Texto;
    correo?: Texto;
    codPais?: Texto;
    nombrePais?: Texto;
  } | null;
  ventaTercero?: { nit: Texto; nombre: Texto; codDomiciliado?: number | null } | null;
  compraTercero?: { numDocumento: Texto; nombre: Texto } | null;
  cuerpoDocumento: unknown;
  resumen?: {
    totalGravada?: number;
    totalExenta?: number;
    totalNoSuj?: number;
    montoTotalOperacion?: number;
    totalPagar?: number;
    totalLetras?: string;
  };
}

/** An event names the issuer as the document did, and the place by the codes in its number. */
export function emisorDelEvento({ emisor, identificacion }: DocumentoGuardado) {
  const segmento = identificacion.numeroControl.split('-')[2] ?? '';
  return {
    nit: emisor.nit ?? emisor.numDocumento ?? '',
    nombre: emisor.nombre,
    codEstableMH: segmento.slice(0, 4),
    codEstable: emisor.codEstable ?? null,
    codPuntoVentaMH: segmento.slice(4),
    codPuntoVenta: emisor.codPuntoVenta ?? null,
  };
}

/** Some types name the receptor by NIT alone. */
export function receptorDelEvento({ receptor }: DocumentoGuardado) {
  return {
    tipoDocumento: receptor?.nit ? '36' : (receptor?.tipoDocumento ?? null),
    numDocumento: receptor?.nit ?? receptor?.numDocumento ?? null,
    nombre: receptor?.nombre ?? null,
    telefono: receptor?.telefono ?? null,
    correo: receptor?.correo ?? null,
  };
}
