import { leerCodigoGeneracion, leerNumeroControl } from '@/lib/fiscal/documentos/codigosDelDte';
import {
  leerDocumentoAnterior,
  type Objecion,
  revisarDocumento,
} from '@/lib/fiscal/numeracion/documentoAnterior';

export const MAXIMO_DE_DOCUMENTOS = 9;
export const MAXIMO_DE_BYTES = 2_000_000;

/** The last document of one kind that the business issued with its previous system. */
export interface Declarado {
  numeroControl: string;
  codigoGeneracion: string;
  origen: 'archivo' | 'escrito';
  nombreArchivo?: string;
  fecEmi?: string | null;
  /** Why it is never sent. */
  reparos: Objecion[];
  clave: string;
}

export interface Serie {
  /** The segment it counts for; "*" where the business has one counter. */
  serie: string;
  siguiente_hoy: number;
  siguiente_nuevo: number;
  declarado: number;
  /** False: the business sells nothing from there today. */
  en_uso?: boolean;
}

export interface RespuestaDeNumeracion {
  error?: string;
  causa?: string;
  documentos?: { numeroControl: string; tipoDte: string; estado: string; mensaje: string }[];
  vista?: { series: Serie[]; modelo?: string; aplicado?: boolean };
}

type Lectura = { ok: true; declarado: Declarado } | { ok: false; motivo: string };

/** `bytes` may hold one more than is allowed: that tells a file too large without reading it whole. */
export function leerArchivoDeclarado(
  nombreArchivo: string,
  bytes: Uint8Array,
  empresa: Parameters<typeof revisarDocumento>[1],
  ejercicio: number,
): Lectura {
  if (bytes.length > MAXIMO_DE_BYTES)
    return {
      ok: false,
      motivo: 'Ese archivo es demasiado grande para ser el JSON de una factura.',
    };
  const lectura = leerDocumentoAnterior(new TextDecoder().decode(bytes));
  if (!lectura.ok) return lectura;
  const { numeroControl, codigoGeneracion, fecEmi } = lectura.documento;
  const reparos = revisarDocumento(lectura.documento, empresa, ejercicio);
  const numeros = { numeroControl, codigoGeneracion, clave: codigoGeneracion };
  return { ok: true, declarado: { ...numeros, origen: 'archivo', nombreArchivo, fecEmi, reparos } };
}

export function leerEscrito(nc: string, cg: string): Lectura {
  const numeroControl = leerNumeroControl(nc)?.texto;
  if (!numeroControl)
    return {
      ok: false,
      motivo: 'El número de control tiene esta forma: DTE-01-M001P001-000000000000341',
    };
  const clave = leerCodigoGeneracion(cg);
  if (!clave)
    return {
      ok: false,
      motivo: 'El código de generación tiene 36 caracteres, con guiones: 8-4-4-4-12.',
    };
  return {
    ok: true,
    declarado: { numeroControl, codigoGeneracion: clave, clave, origen: 'escrito', reparos: [] },
  };
}

/** One entry for each generation code; a tenth is dropped. */
export const conDeclarado = (docs: Declarado[], nuevo: Declarado): Declarado[] =>
  docs.some(({ clave }) => clave === nuevo.clave)
    ? docs
    : [...docs, nuevo].slice(0, MAXIMO_DE_DOCUMENTOS);
