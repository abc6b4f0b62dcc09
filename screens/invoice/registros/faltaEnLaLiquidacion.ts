/*
 * Checks a liquidation before its review and returns only the first problem, as title and message.
 * The checks run from cause to consequence: missing fields, period, subtotal, derived amounts,
 * payout, description. Moving one changes which alert the user sees when several fail together. It
 * calculates nothing itself and relies on the amounts it is given.
 */
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** An accounting liquidation as its form holds it: texts as typed, days "YYYY-MM-DD", amounts in dollars. */
export interface LiquidacionEscrita {
  fechaInicio: string;
  fechaFin: string;
  nombEntrega: string;
  docuEntrega: string;
  descripSinPercepcion: string;
  valorOperaciones: number;
  montoSinPercepcion: number;
  subTotal: number;
  iva: number;
  montoSujetoPercepcion: number;
  ivaPercibido: number;
  liquidoApagar: number;
}

/** Said at the field too. */
export const terminaAntes = (inicio: string | null, fin: string | null): string | false =>
  !!inicio && !!fin && fin < inicio && 'El período termina antes de empezar';

/** What keeps a liquidation from its review, in the words of an alert; null when nothing does. */
export function faltaEnLaLiquidacion(
  escrita: LiquidacionEscrita,
): { titulo: string; mensaje: string } | null {
  const { fechaInicio, fechaFin, nombEntrega, docuEntrega } = escrita;
  // Reduced first, so that a name of blanks or a document of mere hyphens counts as empty.
  const escritos = [fechaInicio, fechaFin, nombEntrega.trim(), soloDigitos(docuEntrega)];
  if (escritos.includes('') || escrita.valorOperaciones <= 0)
    return {
      titulo: 'Campos incompletos',
      mensaje: 'Completa el período, valor de operaciones y representante de la entrega.',
    };
  // Compared as text, which is right for "YYYY-MM-DD"; a period of a single day passes.
  const alReves = terminaAntes(fechaInicio, fechaFin);
  if (alReves) return { titulo: 'Revisa el período', mensaje: `${alReves}.` };
  if (escrita.subTotal <= 0)
    return {
      titulo: 'Revisa los montos',
      mensaje:
        'Los valores no sujetos a percepción no pueden ser iguales o mayores al valor de operaciones. El subtotal sujeto a percepción debe ser mayor a $0.',
    };
  // A positive subtotal can still round to nothing: 0.20 leaves 0.18 subject to perception, and 2%
  // of that is 0.0036, so 0.00.
  if (Math.min(escrita.iva, escrita.montoSujetoPercepcion, escrita.ivaPercibido) <= 0)
    return {
      titulo: 'Monto demasiado bajo',
      mensaje:
        'El valor sujeto a percepción es muy pequeño para calcular el IVA (13%) y la percepción (2%). Ingresa un monto de operaciones mayor.',
    };
  if (escrita.liquidoApagar <= 0)
    return {
      titulo: 'Líquido a pagar inválido',
      mensaje:
        'La comisión, su IVA y la percepción superan el valor de las operaciones. El líquido a pagar al afiliado debe ser mayor a $0.',
    };
  // The description is required only beside an amount that it explains.
  if (escrita.montoSinPercepcion > 0 && !escrita.descripSinPercepcion.trim())
    return {
      titulo: 'Falta descripción',
      mensaje: 'Indica una breve descripción de los valores no sujetos a percepción.',
    };
  return null;
}
