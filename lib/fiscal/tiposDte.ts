import type { TipoDocumentoIdentidad } from './catalogos/documentosDeIdentidad';
import {
  type LectorDeMontos,
  montosDeCompra,
  montosDeDonacion,
  montosDeExportacion,
  montosDeFactura,
  montosDeLiquidacion,
  montosDeRetencion,
  montosDeVenta,
} from './documentos/montosDelDte';

/** The order is the authority's. */
export const CODIGOS_DTE = [
  '01',
  '03',
  '04',
  '05',
  '06',
  '07',
  '08',
  '09',
  '11',
  '14',
  '15',
] as const;

export type TipoDte = (typeof CODIGOS_DTE)[number];

/**
 * What the typed price of a line says about VAT: `conIva` holds it inside, `masIva` is net and the
 * document adds 13 %, `sinIva` carries none. `propia`: no priced lines, the records bring their VAT.
 */
export type BaseDePrecio = 'conIva' | 'masIva' | 'sinIva' | 'propia';

/** What the document lists: priced lines, or one of the three kinds of records. */
export type DetalleDte = 'articulos' | 'retenciones' | 'liquidados' | 'liquidacion';

/** Screens that call some types by a name of their own. */
export type PantallaConNombres =
  'inicio' | 'lista' | 'exito' | 'anulacion' | 'cliente' | 'referencia' | 'cierre';

interface NombresDte extends Partial<Record<PantallaConNombres, string>> {
  /** The authority's. */
  oficial: string;
  corto: string;
  sigla: string;
  /** With its article, inside a sentence. */
  frase: string;
}

export interface FichaDte {
  nombres: NombresDte;
  /** The authority's schema, by its published name, and the version a document states. */
  esquema: string;
  version: number;
  precio: BaseDePrecio;
  detalle: DetalleDte;
  /** Identity documents a receptor may have, the usual one first. */
  identidades: readonly TipoDocumentoIdentidad[];
  /** The business is paid with it, and its goods leave the stock. */
  cobra: boolean;
  /** How its total counts in sales figures. */
  signo: 1 | -1 | 0;
  admiteContingencia: boolean;
  /** Has return events and the long term of invalidation; texts call it "factura". */
  esFactura: boolean;
  /** The row's `subtotal`, `iva` and `total`, read from the document. */
  montos: LectorDeMontos;
}

const NIT = ['36'] as const;
const NIT_O_DUI = ['36', '13'] as const;
const CUALQUIERA = ['36', '13', '03', '02', '37'] as const;
const DEL_EXTERIOR = ['03', '37', '36', '13', '02'] as const;

/** All that differs between the document types. Whoever needs a difference adds a column here. */
export const tiposDte: Readonly<Record<TipoDte, FichaDte>> = {
  '01': {
    nombres: { oficial: 'Factura', corto: 'Factura', sigla: 'FC', frase: 'la Factura' },
    esquema: 'fe-f-v2',
    version: 2,
    precio: 'conIva',
    detalle: 'articulos',
    identidades: NIT_O_DUI,
    cobra: true,
    signo: 1,
    admiteContingencia: true,
    esFactura: true,
    montos: montosDeFactura,
  },
  '03': {
    nombres: {
      oficial: 'Comprobante de Crédito Fiscal',
      corto: 'Crédito fiscal',
      sigla: 'CCF',
      frase: 'el Crédito Fiscal',
      lista: 'CCF',
      anulacion: 'Comprobante de Crédito Fiscal (CCF)',
      referencia: 'CCF',
      cierre: 'CCF',
    },
    esquema: 'fe-ccf-v4',
    version: 4,
    precio: 'conIva',
    detalle: 'articulos',
    identidades: NIT,
    cobra: true,
    signo: 1,
    admiteContingencia: true,
    esFactura: false,
    montos: montosDeVenta,
  },
  '04': {
    nombres: {
      oficial: 'Nota de Remisión',
      corto: 'Nota de remisión',
      sigla: 'NR',
      frase: 'la Nota de Remisión',
      referencia: 'DTE',
      cierre: 'Nota de Remisión',
    },
    esquema: 'fe-nr-v4',
    version: 4,
    precio: 'masIva',
    detalle: 'articulos',
    identidades: CUALQUIERA,
    cobra: false,
    signo: 0,
    admiteContingencia: true,
    esFactura: false,
    montos: montosDeVenta,
  },
  '05': {
    nombres: {
      oficial: 'Nota de Crédito',
      corto: 'Nota de crédito',
      sigla: 'NC',
      frase: 'la Nota de Crédito',
      referencia: 'NC',
      cierre: 'Nota de Crédito',
    },
    esquema: 'fe-nc-v4',
    version: 4,
    precio: 'masIva',
    detalle: 'articulos',
    identidades: NIT,
    cobra: false,
    signo: -1,
    admiteContingencia: true,
    esFactura: false,
    montos: montosDeVenta,
  },
  '06': {
    nombres: {
      oficial: 'Nota de Débito',
      corto: 'Nota de débito',
      sigla: 'ND',
      frase: 'la Nota de Débito',
      referencia: 'ND',
      cierre: 'Nota de Débito',
    },
    esquema: 'fe-nd-v4',
    version: 4,
    precio: 'masIva',
    detalle: 'articulos',
    identidades: NIT,
    cobra: false,
    signo: 1,
    admiteContingencia: true,
    esFactura: false,
    montos: montosDeVenta,
  },
  '07': {
    nombres: {
      oficial: 'Comprobante de Retención',
      corto: 'Retención',
      sigla: 'CR',
      frase: 'el Comprobante de Retención',
      referencia: 'Comprobante de Retención',
    },
    esquema: 'fe-cr-v2',
    version: 2,
    precio: 'propia',
    detalle: 'retenciones',
    identidades: CUALQUIERA,
    cobra: false,
    signo: 0,
    admiteContingencia: true,
    esFactura: false,
    montos: montosDeRetencion,
  },
  '08': {
    nombres: {
      oficial: 'Comprobante de Liquidación',
      corto: 'Liquidación',
      sigla: 'CL',
      frase: 'el Comprobante de Liquidación',
      anulacion: 'Liquidación Contable de Ventas',
      referencia: 'DTE',
    },
    esquema: 'fe-cl-v2',
    version: 2,
    precio: 'propia',
    detalle: 'liquidados',
    identidades: NIT,
    cobra: false,
    signo: 0,
    admiteContingencia: false,
    esFactura: false,
    montos: montosDeVenta,
  },
  '09': {
    nombres: {
      oficial: 'Documento Contable de Liquidación',
      corto: 'Documento contable',
      sigla: 'DCL',
      frase: 'el Documento Contable de Liquidación',
      inicio: 'Liquidación contable',
      lista: 'Documento Contable',
      anulacion: 'Liquidación de Cuenta de Terceros',
      referencia: 'DTE',
      cierre: 'Doc. Contable',
    },
    esquema: 'fe-dcl-v2',
    version: 2,
    precio: 'propia',
    detalle: 'liquidacion',
    identidades: NIT,
    cobra: false,
    signo: 0,
    admiteContingencia: false,
    esFactura: false,
    montos: montosDeLiquidacion,
  },
  '11': {
    nombres: {
      oficial: 'Factura de Exportación',
      corto: 'Exportación',
      sigla: 'FEX',
      frase: 'la Factura de Exportación',
      exito: 'Factura de exportación',
    },
    esquema: 'fe-fex-v3',
    version: 3,
    precio: 'sinIva',
    detalle: 'articulos',
    identidades: DEL_EXTERIOR,
    cobra: true,
    signo: 1,
    admiteContingencia: true,
    esFactura: true,
    montos: montosDeExportacion,
  },
  '14': {
    nombres: {
      oficial: 'Factura de Sujeto Excluido',
      corto: 'Sujeto excluido',
      sigla: 'FSE',
      frase: 'la Factura de Sujeto Excluido',
      referencia: 'Sujeto Excluido',
      cierre: 'Suj. Excluido',
    },
    esquema: 'fe-fse-v2',
    version: 2,
    precio: 'sinIva',
    detalle: 'articulos',
    identidades: NIT_O_DUI,
    cobra: false,
    signo: 0,
    admiteContingencia: true,
    esFactura: true,
    montos: montosDeCompra,
  },
  '15': {
    nombres: {
      oficial: 'Comprobante de Donación',
      corto: 'Donación',
      sigla: 'CD',
      frase: 'el Comprobante de Donación',
      referencia: 'DTE',
      cierre: '15',
    },
    esquema: 'fe-cd-v2',
    version: 2,
    precio: 'sinIva',
    detalle: 'articulos',
    identidades: DEL_EXTERIOR,
    cobra: false,
    signo: 0,
    admiteContingencia: false,
    esFactura: false,
    montos: montosDeDonacion,
  },
};

export const esTipoDte = (codigo: unknown): codigo is TipoDte =>
  (CODIGOS_DTE as readonly unknown[]).includes(codigo);

/** The row of a code that comes from outside (a stored row, a route), if it names a type. */
export const fichaDte = (codigo: unknown): FichaDte | undefined =>
  esTipoDte(codigo) ? tiposDte[codigo] : undefined;

const NOMBRE_USUAL: Record<PantallaConNombres, 'oficial' | 'corto'> = {
  inicio: 'corto',
  lista: 'oficial',
  exito: 'corto',
  anulacion: 'oficial',
  cliente: 'corto',
  referencia: 'corto',
  cierre: 'corto',
};

/** The name a screen gives a type. */
export function nombreDte(codigo: unknown, pantalla: PantallaConNombres): string {
  const nombres = fichaDte(codigo)?.nombres;
  if (!nombres) return pantalla === 'referencia' ? 'DTE' : 'Documento';
  return nombres[pantalla] ?? nombres[NOMBRE_USUAL[pantalla]];
}

/** How a stored row counts in sales figures. Rows without a type come from the phone's own sales. */
export const signoDeVenta = (codigo: string | null | undefined): 1 | -1 | 0 =>
  codigo ? (fichaDte(codigo)?.signo ?? 0) : 1;

/** The types that a credit or debit note can name. */
export const CORREGIBLES: readonly TipoDte[] = ['03', '07'];
