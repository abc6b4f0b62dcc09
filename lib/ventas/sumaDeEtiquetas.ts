import { aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';

export const enDinero = (centavos: Centavos): string => formatCurrency(aDolares(centavos));

/** What a sale comes to, in cents. Subtotal, VAT and the extras add up to the total. */
export interface CuentasDeLaVenta {
  /** Net of VAT. */
  subtotal: Centavos;
  iva: Centavos;
  /** What else the document adds or, when negative, takes off. */
  extras: { concepto: string; enFrase: string; centavos: Centavos }[];
  /** The document's, and so the amount charged. */
  total: Centavos;
  /** The part of a table's tip that is in the total: all or none. */
  propina: Centavos;
  /** What the price tags add up to. */
  etiquetas: Centavos;
}

export function conExtras(
  cuentas: Omit<CuentasDeLaVenta, 'extras'>,
  retenido: Centavos,
): CuentasDeLaVenta {
  const { total, subtotal, iva, propina } = cuentas;
  // Some specific taxes lie inside the price, and add nothing.
  const tributos = total - subtotal - iva + retenido - propina;
  return {
    ...cuentas,
    extras: [
      { concepto: 'Otros tributos', enFrase: 'otros tributos', centavos: tributos },
      { concepto: 'IVA retenido 1%', enFrase: 'IVA retenido', centavos: -retenido },
      { concepto: 'Propina', enFrase: 'propina', centavos: propina },
    ].filter(({ centavos }) => centavos !== 0),
  };
}

/** Why a Crédito fiscal is not charged at the sum of its price tags; null when it is, or is none. */
export function porQueNoSonLasEtiquetas(tipo: string, cuentas: CuentasDeLaVenta): string | null {
  const { etiquetas, subtotal, iva, extras, total, propina } = cuentas;
  if (tipo !== '03' || etiquetas === total - propina) return null;
  const otros = extras.map(
    ({ enFrase, centavos }) =>
      ` ${centavos < 0 ? '−' : '+'} ${enDinero(Math.abs(centavos))} de ${enFrase}`,
  );
  return `Suma de etiquetas ${enDinero(etiquetas)}. Crédito fiscal: ${enDinero(subtotal)} + ${enDinero(iva)} de IVA${otros.join('')} = ${enDinero(total)}.`;
}
