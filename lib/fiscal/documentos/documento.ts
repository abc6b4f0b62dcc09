import type { EmpresaConCapacidades } from '../emisor/capacidades';

/** The pieces that the authority's documents share, under its own names and in its own order. */

export interface Identificacion {
  version: number;
  ambiente: string;
  tipoDte: string;
  numeroControl: string;
  codigoGeneracion: string;
  tipoModelo: number;
  tipoOperacion: number;
  tipoContingencia?: number | null;
  motivoContin?: string | null;
  fecEmi: string;
  horEmi: string;
  tipoMoneda: 'USD';
  fusion?: string | null;
}

export interface Direccion {
  departamento: string;
  municipio: string;
  distrito: string;
  complemento: string;
}

export interface PagoDelResumen {
  codigo: string;
  montoPago: number;
  referencia: string | null;
  plazo: string | null;
  periodo: number | null;
}

export interface TributoDelResumen {
  codigo: string;
  descripcion: string;
  valor: number;
}

/** A whole document, whatever its type. Its sections are checked by the schema gate. */
export interface DocumentoDte {
  identificacion: Identificacion;
  emisor: object;
  receptor: object | null;
  ventaTercero?: { nit: string | null; nombre: string } | null;
  otrosDocumentos?: object[] | null;
  cuerpoDocumento: object;
  resumen?: object;
  apendice: null;
}

/** The company as a document states it: its row, laid over with the selling place. */
export interface IdentidadDeEmpresa extends Pick<EmpresaConCapacidades, 'fiscal_capabilities'> {
  nit: string | null;
  nrc?: string | null;
  legal_name: string | null;
  commercial_name?: string | null;
  giro_code?: string | null;
  giro?: string | null;
  phone?: string | null;
  email?: string | null;
  address?: string | null;
  department?: string | null;
  municipality?: string | null;
  distrito_name?: string | null;
  department_code?: string | null;
  municipality_code?: string | null;
  distrito_code?: string | null;
  cod_establecimiento?: string | null;
  cod_punto_venta?: string | null;
}
