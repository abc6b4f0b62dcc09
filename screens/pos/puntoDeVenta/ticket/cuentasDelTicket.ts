import { totalesDe } from '@/emission/builders/totalesDe';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { laPropinaViajaEnElDocumento } from '@/lib/fiscal/precios/propina';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { borradorDeLaVenta, type Linea, type Venta } from '../../venta/borradorDeLaVenta';

export const enDinero = (centavos: Centavos): string => formatCurrency(aDolares(centavos));

export const montoDeLaLinea = (linea: Linea): Centavos =>
  aCentavos(precioConDescuento(linea)) * linea.qty;

/** What a ticket comes to, in cents. Subtotal, VAT and the extras add up to the total. */
export interface Cuentas {
  articulos: number;
  /** Net of VAT, for both documents. */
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

export function cuentasDelTicket(venta: Venta, ambiente: string | undefined): Cuentas {
  const totales = totalesDe(solicitudDelBorrador(borradorDeLaVenta(venta), { ambiente }));
  const total = aCentavos(totales.total);
  const iva = aCentavos(totales.iva);
  const subtotal = aCentavos(totales.subtotal) - (venta.documento === '01' ? iva : 0);
  const retenido = aCentavos(totales.iva_retenido);
  const conPropina = laPropinaViajaEnElDocumento(ambiente ?? '00');
  const propina = conPropina ? (venta.mesa?.propinaCentavos ?? 0) : 0;
  // Some specific taxes lie inside the price, and add nothing.
  const tributos = total - subtotal - iva + retenido - propina;
  return {
    articulos: venta.lineas.reduce((suma, { qty }) => suma + qty, 0),
    subtotal,
    iva,
    extras: [
      { concepto: 'Otros tributos', enFrase: 'otros tributos', centavos: tributos },
      { concepto: 'IVA retenido 1%', enFrase: 'IVA retenido', centavos: -retenido },
      { concepto: 'Propina', enFrase: 'propina', centavos: propina },
    ].filter(({ centavos }) => centavos !== 0),
    total,
    propina,
    etiquetas: venta.lineas.reduce((suma, linea) => suma + montoDeLaLinea(linea), 0),
  };
}

/** Why a Crédito fiscal is not charged at the sum of its price tags; null when it is. */
export function porQueNoSonLasEtiquetas({ documento }: Venta, cuentas: Cuentas): string | null {
  const { etiquetas, subtotal, iva, extras, total, propina } = cuentas;
  if (documento !== '03' || etiquetas === total - propina) return null;
  const otros = extras.map(
    ({ enFrase, centavos }) =>
      ` ${centavos < 0 ? '−' : '+'} ${enDinero(Math.abs(centavos))} de ${enFrase}`,
  );
  return `Suma de etiquetas ${enDinero(etiquetas)}. Crédito fiscal: ${enDinero(subtotal)} + ${enDinero(iva)} de IVA${otros.join('')} = ${enDinero(total)}.`;
}
