import type { TipoDte } from '@/lib/fiscal/tiposDte';

/** The totals card and the last step, type by type. */
export interface PasoDelResumen {
  titulo: string;
  /** What is counted, one and several. */
  cuenta: readonly [string, string];
  subtotal: string;
  /** None: the document carries no VAT of its own. */
  iva: string | null;
  /** The VAT comes on top of the subtotal. */
  ivaAparte: boolean;
  total: string;
  nota: string;
  /** The business pays with it, and the register notes no such money. */
  esCompra?: boolean;
  /** What the last step calls the other party. */
  receptor: string;
  /** The button that issues the document. */
  emitir: string;
}

const DE_VENTA = {
  titulo: 'Resumen de factura',
  cuenta: ['producto/servicio', 'productos/servicios'],
  subtotal: 'Ventas gravadas:',
  iva: 'IVA (13%):',
  ivaAparte: true,
  total: 'TOTAL A PAGAR',
  nota: '* Conforme legislación tributaria de El Salvador (IVA 13%)',
  receptor: 'Cliente',
} as const;

export const RESUMEN: Readonly<Record<TipoDte, PasoDelResumen>> = {
  '01': { ...DE_VENTA, iva: 'IVA (13%) incluido:', ivaAparte: false, emitir: 'Enviar a Hacienda' },
  '03': { ...DE_VENTA, emitir: 'Enviar a Hacienda' },
  '04': { ...DE_VENTA, emitir: 'Emitir nota de remisión' },
  '05': { ...DE_VENTA, emitir: 'Emitir nota de crédito' },
  '06': { ...DE_VENTA, emitir: 'Emitir nota de débito' },
  '07': {
    titulo: 'Resumen de retención',
    cuenta: ['retención registrada', 'retenciones registradas'],
    subtotal: 'Total Sujeto Retención:',
    iva: null,
    ivaAparte: false,
    total: 'TOTAL RETENIDO',
    nota: '* Conforme legislación tributaria de El Salvador',
    receptor: 'Cliente',
    emitir: 'Registrar retención',
  },
  '08': {
    titulo: 'Liquidación contable',
    cuenta: ['documento liquidado', 'documentos liquidados'],
    subtotal: 'Monto neto operaciones:',
    iva: 'IVA retenido (13%):',
    ivaAparte: true,
    total: 'MONTO LIQUIDADO',
    nota: '* Liquidación contable sujeta a retención de IVA según operaciones de sus contribuyentes',
    receptor: 'Cliente',
    emitir: 'Crear liquidación',
  },
  '09': { ...DE_VENTA, emitir: 'Crear documento contable' },
  '11': {
    ...DE_VENTA,
    titulo: 'Resumen de exportación',
    iva: 'IVA: Exonerado',
    nota: '* Exportación exonerada de IVA conforme Art. 74 Ley de IVA',
    emitir: 'Emitir factura de exportación',
  },
  '14': {
    ...DE_VENTA,
    subtotal: 'Total Compra:',
    iva: null,
    nota: '* Retención Renta conforme Art. 156 Ley del Impuesto sobre la Renta',
    esCompra: true,
    receptor: 'Sujeto Excluido',
    emitir: 'Crear comprobante de compra',
  },
  '15': { ...DE_VENTA, iva: null, emitir: 'Registrar donación' },
};
