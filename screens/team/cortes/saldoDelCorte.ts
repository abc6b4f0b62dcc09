import type { Fila } from '@/lib/api/filas';
import { cuadreDelDia, efectivoEsperado } from '@/lib/caja/cuadre';

type Corte = Pick<
  Fila<'cortes_caja'>,
  'fondo_inicial' | 'efectivo' | 'retiros' | 'efectivo_contado'
>;

/** The badge of a cut: what was handed over against what was taken. None when nothing was counted. */
export function saldoDelCorte({ fondo_inicial, efectivo, retiros, efectivo_contado }: Corte) {
  const esperado = efectivoEsperado({ fondoInicial: fondo_inicial ?? 0, efectivo, retiros });
  const { diferencia } = cuadreDelDia({ esperado, contado: efectivo_contado });
  if (diferencia === null) return null;
  if (diferencia > 0) return { tono: 'espera', texto: `+${diferencia.toFixed(2)}` } as const;
  if (diferencia < 0) return { tono: 'mal', texto: `−${(-diferencia).toFixed(2)}` } as const;
  return { tono: 'ok', texto: 'Cuadra' } as const;
}
