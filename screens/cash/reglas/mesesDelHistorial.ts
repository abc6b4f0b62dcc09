/*
 * Groups the cash closes by calendar month for the history and words their differences.
 * `mesesDelHistorial` decides whether today still counts as open, derives the months from the
 * dates and hands each month's rows to `resumirMes`. The last two functions turn a month's or a
 * day's result into short texts. Nothing is stored between calls.
 */
import type { Database } from '@/lib/api/Database';
import { type Cierre, cuadreDelCierre, totalVendido } from '@/lib/caja/cierre';
import type { CuadreDelDia } from '@/lib/caja/cuadre';
import { comoNumero } from '@/lib/utils/comoNumero';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { mesEnPalabras } from '@/lib/utils/fechas/mes';

type DiaEnCurso = Database['public']['Functions']['cierre_del_dia']['Returns'][number];

interface Historial {
  /** The newest first. */
  cierres: readonly Cierre[];
  /**
   * In the same text form as `fecha`: the two are compared as strings, and the first seven
   * characters are taken as the month.
   */
  hoy: string;
  enCurso: Pick<DiaEnCurso, 'cantidad' | 'venta_gravada'> | null;
}

export type MesDelHistorial = ReturnType<typeof resumirMes>;

/** `abierto`: what today has sold so far, in its month, while nobody has closed it. */
function resumirMes(key: string, rows: readonly Cierre[], abierto: number | null) {
  // Closes without a count still add to `total` and `desconocido`, but stay out of `contados`,
  // `diferencia` and `conFalta`.
  const contados = rows
    .map((cierre) => cuadreDelCierre(cierre))
    .filter(({ estado }) => estado !== 'sin_contar');
  return {
    key,
    label: mesEnPalabras(key),
    total: round2(sumarMontos(rows, totalVendido) + (abierto ?? 0)),
    contados: contados.length,
    diferencia: sumarMontos(contados, ({ diferencia }) => diferencia),
    conFalta: contados.filter(({ estado }) => estado === 'falta').length,
    desconocido: sumarMontos(rows, ({ desconocido }) => desconocido),
    abierto,
    rows,
  };
}

export function mesesDelHistorial({ cierres, hoy, enCurso }: Historial): MesDelHistorial[] {
  const vendido = comoNumero(enCurso?.venta_gravada);
  // Once a close bears today's date, `enCurso` is ignored; otherwise the sales of today would be
  // added twice.
  const sigueAbierto =
    (comoNumero(enCurso?.cantidad) > 0 || vendido > 0) &&
    !cierres.some(({ fecha }) => fecha === hoy);
  // Today goes first and a Set keeps insertion order, so the months come out in the order of
  // `cierres`. '2024-05-31' and '2024-05-02' both give '2024-05', which stays once.
  const dias = [...(sigueAbierto ? [hoy] : []), ...cierres.map(({ fecha }) => fecha)];
  return [...new Set(dias.map((dia) => dia.slice(0, 7)))].map((mes) =>
    resumirMes(
      mes,
      cierres.filter(({ fecha }) => fecha.startsWith(mes)),
      sigueAbierto && hoy.startsWith(mes) ? vendido : null,
    ),
  );
}

export function diferenciaDelMes({ contados, diferencia }: MesDelHistorial): string {
  // Must precede the zero test: a month without counts also sums to 0 and would read 'Cuadra'.
  if (contados === 0) return 'Sin contar';
  if (diferencia === 0) return 'Cuadra';
  // The sign is written by hand, so the amount goes in without its own: -3.5 becomes '−' and the
  // formatted 3.5.
  return `${diferencia > 0 ? '+' : '−'}${formatCurrency(Math.abs(diferencia))}`;
}

/**
 * The state picks the words and the tone, not the sign of `diferencia`; the amount is shown
 * without sign.
 */
export function marcaDelCuadre({ estado, diferencia }: CuadreDelDia) {
  if (estado === 'sin_contar') return { texto: 'Sin contar', tono: 'nulo' } as const;
  if (estado === 'cuadra') return { texto: 'Cuadra', tono: 'ok' } as const;
  const cuanto = formatCurrency(Math.abs(diferencia));
  return estado === 'falta'
    ? ({ texto: `Faltan ${cuanto}`, tono: 'mal' } as const)
    : ({ texto: `Sobran ${cuanto}`, tono: 'espera' } as const);
}
