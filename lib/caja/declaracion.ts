import { TIPO_OE_FSV, type TipoOperacionEspecial } from '../fiscal/catalogos/operacionesEspeciales';
import { round2 } from '../utils/dinero/round2';
import { limitesDelMes, type Mes, mesEnPalabras } from '../utils/fechas/mes';
import type { ResumenEOE } from './resumirEOE';

/** Receipts as the app hands them over to be declared: by their range, in dollars without VAT. */
export interface ItemEOE {
  tipoDocumento: TipoOperacionEspecial;
  /** Of a correction: the generation code of the declaration that it corrects. */
  codigoGeneracionRef?: string;
  numDocumento: null;
  fechaEmision: string;
  cantidad: number;
  descripcion: string;
  docDel: string | null;
  docAl: string | null;
  precioUni: number;
  ventaNoSuj: number;
  ventaExenta: number;
  ventaGravada: number;
}

/** What one event tells: receipts of one kind, either those of one month or corrections. */
export interface Declaracion {
  tipo: ItemEOE['tipoDocumento'];
  /** "YYYY-MM"; a correction declares no month. */
  periodo: string | null;
  items: ItemEOE[];
}

/** A ticket's number, which may stand behind its series: "A-0012". */
export const numeroDelTiquete = (texto: string | null): number =>
  Number(/(?:^|-)(\d{1,18})$/.exec(texto ?? '')?.[1]);

/** The schema's limits: items in one event, characters in a description. */
export const MAX_ITEMS_EOE = 2000;
export const LARGO_DE_DESCRIPCION = 1500;

/** Three months, at their longest. */
export const DIAS_PARA_CORREGIR = 92;

export const MES_SIN_TERMINAR = 'El mes todavía no termina: declara cuando cierre.';

/** Replies that are no verdict on the declaration. */
export const SIN_AUTORIZACION = 'MH_NOT_AUTHORIZED_EVENT';
export const SIN_RESPUESTA = 'MH_UNAVAILABLE';
/** Somebody sold, voided or captured since the screen read the month: nothing was sent. */
export const LIBRO_CAMBIO = 'BOOK_CHANGED';

/** A month's book of simplified invoices, whole. Where all were voided there is nothing to tell. */
export const itemsDelLibro = (mes: Mes, { tramos }: Pick<ResumenEOE, 'tramos'>): ItemEOE[] =>
  tramos
    .filter(({ cantidad }) => cantidad > 0)
    .map(({ desde, hasta, cantidad, baseGravada }) => ({
      tipoDocumento: TIPO_OE_FSV,
      numDocumento: null,
      fechaEmision: limitesDelMes(mes).ultimo,
      cantidad,
      descripcion: `Ventas simplificadas ${mesEnPalabras(mes)}`,
      docDel: desde?.toString() ?? null,
      docAl: hasta?.toString() ?? null,
      precioUni: round2(baseGravada / cantidad),
      ventaNoSuj: 0,
      ventaExenta: 0,
      ventaGravada: baseGravada,
    }));

export interface Correccion {
  tipo: TipoOperacionEspecial;
  referencia: string;
  del: string;
  al: string;
  monto: number;
  motivo: string;
}

export const itemDeCorreccion = (
  { tipo, referencia, del, al, monto, motivo }: Correccion,
  hoy: string,
): ItemEOE => ({
  tipoDocumento: tipo,
  codigoGeneracionRef: referencia,
  numDocumento: null,
  fechaEmision: hoy,
  cantidad: 1,
  descripcion: motivo.trim() || 'Corrección de operaciones reportadas',
  docDel: del.trim() || null,
  docAl: al.trim() || null,
  precioUni: monto,
  ventaNoSuj: 0,
  ventaExenta: 0,
  ventaGravada: monto,
});
