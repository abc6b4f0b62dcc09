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

type Registro = Record<string, unknown>;

const registro = (valor: unknown): Registro => (valor ?? {}) as Registro;
const numero = (valor: unknown): number => Number(valor ?? 0) || 0;

/** VAT is tribute "20". It comes first when there is any; a specific tax alone is no VAT. */
function ivaDeLosTributos(tributos: unknown): number {
  if (!Array.isArray(tributos)) return 0;
  return numero(tributos.find((tributo) => tributo?.codigo === '20')?.valor);
}

const delResumen =
  (leer: (resumen: Registro) => Record<keyof MontosDeFila, unknown>): LectorDeMontos =>
  ({ resumen }) => {
    const { subtotal, iva, total } = leer(registro(resumen));
    return { subtotal: numero(subtotal), iva: numero(iva), total: numero(total) };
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
    subtotal: numero(cuerpo.valorOperaciones),
    iva: numero(cuerpo.iva),
    total: numero(cuerpo.liquidoApagar),
  };
};
