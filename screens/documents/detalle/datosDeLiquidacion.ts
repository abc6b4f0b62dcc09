/*
 * Turns one raw JSON record of a settlement into pairs of label and text. Each key is looked up in
 * DATOS, which holds both its label and its formatter; an unlisted key gets a label made from its
 * own name, so new fields still show.
 */
import { cifra } from '@/lib/fiscal/documentos/lectura';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { conMayuscula, diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';

const texto = (valor: unknown) => String(valor);
const monto = (valor: unknown) => formatCurrency(cifra(valor));
const fecha = (valor: unknown) => diaEnPalabras(String(valor));
/**
 * The value is taken as a percentage already: 5 reads "5%", with no multiplying.
 */
const porciento = (valor: unknown) => `${valor}%`;

const DATOS: Partial<Record<string, [etiqueta: string, escribir: (valor: unknown) => string]>> = {
  periodoLiquidacionFechaInicio: ['Período, desde', fecha],
  periodoLiquidacionFechaFin: ['Período, hasta', fecha],
  codLiquidacion: ['Código de liquidación', texto],
  cantidadDoc: ['Cantidad de documentos', texto],
  valorOperaciones: ['Valor de las operaciones', monto],
  montoSinPercepcion: ['No sujeto a percepción', monto],
  descripSinPercepcion: ['Lo no sujeto a percepción', texto],
  subTotal: ['Subtotal', monto],
  iva: ['IVA de las operaciones', monto],
  montoSujetoPercepcion: ['Sujeto a percepción, sin IVA', monto],
  ivaPercibido: ['IVA percibido (2%)', monto],
  comision: ['Comisión', monto],
  porcentComision: ['Porcentaje de comisión', porciento],
  ivaComision: ['IVA de la comisión', monto],
  liquidoApagar: ['Líquido a pagar', monto],
  totalLetras: ['Total en letras', texto],
  observaciones: ['Observaciones', texto],
  nombEntrega: ['Quien entrega', texto],
  docuEntrega: ['Documento de quien entrega', texto],
  codEmpleado: ['Código de empleado', texto],
};

/** "montoNoSujeto" reads "Monto no sujeto". */
const etiquetaDeLaClave = (clave: string): string =>
  conMayuscula(
    clave
      .replace(/([a-z\d])([A-Z])/g, '$1 $2')
      .toLowerCase()
      .replace(/\biva\b/g, 'IVA'),
  );

/** The plain values of one record of an accounting liquidation, in the document's order. */
export function datosDeLiquidacion(seccion: unknown): [etiqueta: string, valor: string][] {
  // Arrays also have typeof 'object', so they need a test of their own; null is caught by the
  // first one.
  if (!seccion || typeof seccion !== 'object' || Array.isArray(seccion)) return [];
  // Only null, undefined and nested values are dropped. A 0 passes the filter, so an amount of
  // zero is still listed.
  return Object.entries(seccion)
    .filter(([, valor]) => valor != null && typeof valor !== 'object')
    .map(([clave, valor]) => {
      // A comision of 5 gives "Comisión" and "$5.00", while an unlisted totalIva of 3 gives "Total
      // IVA" and a plain "3".
      const [etiqueta, escribir] = DATOS[clave] ?? [etiquetaDeLaClave(clave), texto];
      return [etiqueta, escribir(valor)];
    });
}
