import { esFormaDePagoDelCatalogo, etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { Borrador, LoPagado } from './borrador';

/**
 * Notes what was paid, the first time that a totalled draft is known to be. Cash taken at the counter
 * is in before any payment is stored, so the draft alone doesn't tell.
 */
export function conLoPagado(borrador: Borrador, cobrado = borrador.cobro_prepaid): Borrador {
  const { pagado, total, payment_condition, payment_method, pagos_divididos } = borrador;
  return cobrado && !pagado && total > 0
    ? { ...borrador, pagado: { total, payment_condition, payment_method, pagos_divididos } }
    : borrador;
}

/** A form that the authority doesn't know has to be chosen anew, paid or not. */
export const formaDePagoFija = ({ pagado }: Borrador): boolean =>
  !!pagado && esFormaDePagoDelCatalogo(pagado.payment_method);

export const comoSePago = ({ payment_method, pagos_divididos }: LoPagado): string =>
  [...new Set(pagos_divididos?.map(({ codigo }) => codigo) ?? [payment_method])]
    .map((codigo) => etiquetaDe(codigo))
    .join(' y ');

const formaDe = ({ payment_condition, payment_method, pagos_divididos }: LoPagado) =>
  JSON.stringify([payment_condition, payment_method, pagos_divididos]);

/** Why the document would not tell the sale as it was paid; null when it does, or nothing was. */
export function difiereDeLoPagado(borrador: Borrador): string | null {
  const { pagado, total, rehace } = borrador;
  if (!pagado) return null;
  const deMas = aCentavos(total) - aCentavos(pagado.total);
  const puedeSumarMas = rehace !== null && !pagado.pagos_divididos;
  if (puedeSumarMas ? deMas < 0 : deMas !== 0)
    return `Esta venta ya se cobró por ${formatCurrency(pagado.total)} y el documento suma ${formatCurrency(total)}. ${puedeSumarMas ? 'No puede sumar menos: ajusta los ítems.' : 'Ajusta los ítems para que coincidan.'}`;
  return formaDePagoFija(borrador) && formaDe(borrador) !== formaDe(pagado)
    ? `Esta venta ya se cobró con ${comoSePago(pagado)}: el documento tiene que decir lo mismo.`
    : null;
}
