import type { Fila } from '@/lib/api/filas';
import { cuadreDelDia, efectivoEsperado } from '@/lib/caja/cuadre';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';

type Corte = Pick<
  Fila<'cortes_caja'>,
  'fondo_inicial' | 'efectivo' | 'retiros' | 'efectivo_contado'
>;

/** The badge of a cut: what was handed over against what was taken. None when nothing was counted. */
export function saldoDelCorte({ fondo_inicial, efectivo, retiros, efectivo_contado }: Corte) {
  const esperado = efectivoEsperado({ fondoInicial: fondo_inicial ?? 0, efectivo, retiros });
  const { diferencia } = cuadreDelDia({ esperado, contado: efectivo_contado });
  if (diferencia === null) return null;
  if (diferencia > 0) return { tono: 'espera', texto: `+${formatNumber(diferencia)}` } as const;
  if (diferencia < 0) return { tono: 'mal', texto: `−${formatNumber(-diferencia)}` } as const;
  return { tono: 'ok', texto: 'Cuadra' } as const;
}
