/*
 * Gives the rest of the program the bundled JSON Schema for each document type code or event key,
 * with a short name and a version number. A read-only map built once at load is the single source,
 * and the small functions after it only look things up there. The lookups by key answer null for
 * an unknown one, so the caller decides what that means. The same schema object comes back for a
 * key on each call, which lets the interpreter keep the rules it has already read from it.
 */
import type { Esquema } from './interpreteDeEsquemas';
import gestion from './schemas/v1/fe-eges-v1.json';
import operacionesEspeciales from './schemas/v1/fe-eop-v1.json';
import retorno from './schemas/v1/fe-eret-v1.json';
import donacion from './schemas/v2/fe-cd-v2.json';
import liquidacion from './schemas/v2/fe-cl-v2.json';
import retencion from './schemas/v2/fe-cr-v2.json';
import contableDeLiquidacion from './schemas/v2/fe-dcl-v2.json';
import factura from './schemas/v2/fe-f-v2.json';
import sujetoExcluido from './schemas/v2/fe-fse-v2.json';
import exportacion from './schemas/v3/fe-fex-v3.json';
import invalidacion from './schemas/v3/invalidacion-schema-v3.json';
import contingencia from './schemas/v4/contingencia-schema-v4.json';
import creditoFiscal from './schemas/v4/fe-ccf-v4.json';
import notaDeCredito from './schemas/v4/fe-nc-v4.json';
import notaDeDebito from './schemas/v4/fe-nd-v4.json';
import notaDeRemision from './schemas/v4/fe-nr-v4.json';

export interface EsquemaOficial {
  esquema: Esquema;
  nombre: string;
  /**
   * A fallback for `versionDeEsquema`, used when the schema holds no numeric constant for its
   * version.
   */
  version: number;
}

/**
 * The authority's schemas by document type or event. They weigh some 350 KB: import this only
 * from what issues or checks documents, which loads after the first screen.
 */
export const ESQUEMAS_OFICIALES: ReadonlyMap<string, EsquemaOficial> = new Map([
  ['01', { esquema: factura, nombre: 'fe-f-v2', version: 2 }],
  ['03', { esquema: creditoFiscal, nombre: 'fe-ccf-v4', version: 4 }],
  ['04', { esquema: notaDeRemision, nombre: 'fe-nr-v4', version: 4 }],
  ['05', { esquema: notaDeCredito, nombre: 'fe-nc-v4', version: 4 }],
  ['06', { esquema: notaDeDebito, nombre: 'fe-nd-v4', version: 4 }],
  ['07', { esquema: retencion, nombre: 'fe-cr-v2', version: 2 }],
  ['08', { esquema: liquidacion, nombre: 'fe-cl-v2', version: 2 }],
  ['09', { esquema: contableDeLiquidacion, nombre: 'fe-dcl-v2', version: 2 }],
  ['11', { esquema: exportacion, nombre: 'fe-fex-v3', version: 3 }],
  ['14', { esquema: sujetoExcluido, nombre: 'fe-fse-v2', version: 2 }],
  ['15', { esquema: donacion, nombre: 'fe-cd-v2', version: 2 }],
  ['contingencia', { esquema: contingencia, nombre: 'contingencia-schema-v4', version: 4 }],
  ['invalidacion', { esquema: invalidacion, nombre: 'invalidacion-schema-v3', version: 3 }],
  ['retorno', { esquema: retorno, nombre: 'fe-eret-v1', version: 1 }],
  ['operaciones-especiales', { esquema: operacionesEspeciales, nombre: 'fe-eop-v1', version: 1 }],
  ['gestion', { esquema: gestion, nombre: 'fe-eges-v1', version: 1 }],
] as [string, EsquemaOficial][]);

/**
 * A fresh array in the order of the map, so a caller may sort or change it without touching the
 * table.
 */
export const clavesConocidas = (): string[] => [...ESQUEMAS_OFICIALES.keys()];

export const esquemaDe = (clave: string): Esquema | null =>
  ESQUEMAS_OFICIALES.get(clave)?.esquema ?? null;

export const nombreDeEsquema = (clave: string): string | null =>
  ESQUEMAS_OFICIALES.get(clave)?.nombre ?? null;

/**
 * Only the path that `versionDeEsquema` walks. Every step is optional because `Esquema` promises
 * nothing about its members.
 */
interface ConVersion {
  properties?: { identificacion?: { properties?: { version?: { const?: unknown } } } };
}

/** The schema itself says which version it demands. */
export function versionDeEsquema(clave: string): number | null {
  const entrada = ESQUEMAS_OFICIALES.get(clave);
  if (!entrada) return null;
  const { properties } = entrada.esquema as ConVersion;
  // A schema whose identificacion.version says { const: 4 } gives 4 here; a missing step gives
  // undefined instead of throwing.
  const exigida = properties?.identificacion?.properties?.version?.const;
  // The schema's own constant wins over the table, so the answer follows the schema if the two
  // ever differ.
  return typeof exigida === 'number' ? exigida : entrada.version;
}
