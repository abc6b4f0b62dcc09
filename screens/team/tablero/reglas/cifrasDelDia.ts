import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { relojSV } from '@/lib/utils/fechas/diaSV';

/** El Salvador's hour with most sales; of several, the earliest. */
export function peakHour({ ventas }: Pick<ResumenDelDia, 'ventas'>): number {
  const porHora = new Array<number>(24).fill(0);
  for (const { hora } of ventas) {
    const reloj = relojSV(hora);
    if (reloj) porHora[reloj.getUTCHours()]! += 1;
  }
  return porHora.indexOf(Math.max(...porHora));
}

export function contraAyer(total: number, totalAyer: number) {
  if (totalAyer <= 0) return null;
  const cambio = ((total - totalAyer) / totalAyer) * 100;
  const sube = cambio >= 0;
  const texto = `${sube ? '+' : '−'}${Math.abs(cambio).toFixed(1)}% contra ayer (${formatCurrency(totalAyer)})`;
  return { sube, texto };
}
