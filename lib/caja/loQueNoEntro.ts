import { fichaDte } from '../fiscal/tiposDte';
import { formatCurrency } from '../utils/dinero/formatCurrency';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { esVenta } from '../ventas/estadosDeVenta';
import type { DiaDeCaja } from './armarDiaDeCaja';

/** Sentences for below a day's total: it is the money that came in, and what was sold may differ. */
export function loQueNoEntro({ dtes, resumen }: Pick<DiaDeCaja, 'dtes' | 'resumen'>): string[] {
  const { credito } = resumen.porDestino;
  const notas = (signo: 1 | -1) =>
    sumarMontos(dtes, ({ document_type, status, total }) => {
      const ficha = fichaDte(document_type);
      return ficha?.signo === signo && !ficha.cobra && esVenta(status) && total;
    });
  const [menos, mas] = [notas(-1), notas(1)];
  return [
    credito > 0 &&
      `No incluye ${formatCurrency(credito)} vendidos al crédito: esa plata todavía no entró.`,
    menos > 0 &&
      `Las notas de crédito (${formatCurrency(menos)}) bajan lo vendido o lo que te deben, no el dinero que entró.`,
    mas > 0 &&
      `No incluye ${formatCurrency(mas)} de notas de débito: suben lo vendido, no el dinero que entró.`,
  ].filter((frase) => frase !== false);
}
