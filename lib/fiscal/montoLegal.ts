/** Dollars from which a Factura must name and identify its receptor. */
export const MONTO_LEGAL_FE = 200;

/** Every other document names its receptor whatever its total. */
export const nombreDeReceptorRequerido = (tipoDte: string, total: unknown): boolean =>
  tipoDte !== '01' || Number(total) >= MONTO_LEGAL_FE;
