import { cifra, type Registro, registro } from './lectura';

/** The money columns of an issued document's row, in dollars. */
export interface MontosDeFila {
  subtotal: number;
  iva: number;
  total: number;
}

export interface DocumentoConMontos {
  resumen?: unknown;
  cuerpoDocumento?: unknown;
}

export type LectorDeMontos = (documento: DocumentoConMontos) => MontosDeFila;

/** VAT is tribute "20". It comes first when there is any; a specific tax alone is no VAT. */
function ivaDeLosTributos(tributos: unknown): number {
  if (!Array.isArray(tributos)) return 0;
  return cifra(tributos.find((tributo) => tributo?.codigo === '20')?.valor);
}

const delResumen =
  (leer: (resumen: Registro) => Record<keyof MontosDeFila, unknown>): LectorDeMontos =>
  ({ resumen }) => {
    const { subtotal, iva, total } = leer(registro(resumen));
    return { subtotal: cifra(subtotal), iva: cifra(iva), total: cifra(total) };
  };

export const montosDeFactura = delResumen((r) => ({
  subtotal: r.subTotalVentas,
  iva: r.totalIva,
  total: r.totalPagar ?? r.montoTotalOperacion,
}));

export const montosDeVenta = delResumen((r) => ({
  subtotal: r.subTotalVentas,
  iva: ivaDeLosTributos(r.tributos),
  total: r.totalPagar ?? r.montoTotalOperacion,
}));

/** A retention's total is what was withheld. Older documents spell the key in capitals. */
export const montosDeRetencion = delResumen((r) => {
  const retenido = r.totalIvaRetenido ?? r.totalIVAretenido;
  return { subtotal: r.totalSujetoRetencion, iva: retenido, total: retenido };
});

export const montosDeExportacion = delResumen((r) => ({
  subtotal: r.totalGravada,
  iva: 0,
  total: r.totalPagar,
}));

export const montosDeCompra = delResumen((r) => ({
  subtotal: r.totalCompra,
  iva: 0,
  total: r.totalPagar,
}));

export const montosDeDonacion = delResumen((r) => ({
  subtotal: r.valorTotal,
  iva: 0,
  total: r.valorTotal,
}));

/** The accounting liquidation has no summary: its body is one record. */
export const montosDeLiquidacion: LectorDeMontos = ({ cuerpoDocumento }) => {
  const cuerpo = registro(cuerpoDocumento);
  return {
    subtotal: cifra(cuerpo.valorOperaciones),
    iva: cifra(cuerpo.iva),
    total: cifra(cuerpo.liquidoApagar),
  };
};
