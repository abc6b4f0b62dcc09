import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import type { FilasDelDia } from '@/lib/caja/filasDelDia';
import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { relojSV } from '@/lib/utils/fechas/diaSV';

const TARJETAS = ['02', '03'];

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

/** What the close of one place starts from. A business without places closes all its day at once. */
export function cierrePrefills(filas: FilasDelDia, lugar: string | null) {
  const { resumen, fondo } = armarDiaDeCaja(lugar ? filasDelLugar(filas, lugar) : filas);
  const { total, porDestino, porMetodo, retiros } = resumen;
  const tarjeta = sumarMontos(porMetodo, ({ codigo, monto }) =>
    TARJETAS.includes(codigo) ? monto : 0,
  );
  return {
    prefillVentaGravada: total.toFixed(2),
    prefillEfectivo: porDestino.caja.toFixed(2),
    prefillTarjeta: tarjeta.toFixed(2),
    prefillTransferencia: Math.max(0, porDestino.banco - tarjeta).toFixed(2),
    ...(fondo && { prefillFondo: resumen.fondoInicial.toFixed(2) }),
    prefillRetiros: retiros.toFixed(2),
  };
}
