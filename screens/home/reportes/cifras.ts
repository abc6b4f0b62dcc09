/** From the backend's sums to what the reports show. */
import type { Leida } from '@/lib/api/filas';
import type { Forma } from '@/lib/api/formasDeLaBase';
import { esMovimientoDeCaja } from '@/lib/caja/movimientos';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { comisionDe } from '@/lib/planilla/comisiones';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';

type Desglose = Forma<'desglose_de_documentos'>;

/**
 * The string is both the column list for the query in loadBreakdowns and, through typeof, part of
 * the row type that vendedoresDe accepts, so a column added here reaches both.
 */
export const COLUMNAS_VENDEDOR = 'user_id, full_name, commission_mode, commission_rate';

/**
 * With as const, Periodo below becomes a union of exactly these entries instead of a loose object
 * with any number of days.
 */
export const PERIODOS = [
  { dias: 7, etiqueta: '7 días', frase: 'últimos 7 días' },
  { dias: 30, etiqueta: '30 días', frase: 'último mes' },
  { dias: 90, etiqueta: '90 días', frase: 'últimos 3 meses' },
  { dias: 365, etiqueta: '1 año', frase: 'último año' },
] as const;

export type Periodo = (typeof PERIODOS)[number];

/** "$1.2k", "$2.5M" */
export function montoCompacto(monto: number): string {
  // The thresholds test only positive amounts, so a negative one is formatted by its size and gets
  // the sign in front of the dollar: -1500 gives "−$1.5k".
  if (monto < 0) return `−${montoCompacto(-monto)}`;
  if (monto >= 1_000_000) return `$${(monto / 1_000_000).toFixed(1)}M`;
  return monto >= 1_000 ? `$${(monto / 1_000).toFixed(1)}k` : `$${monto.toFixed(2)}`;
}

/** Minutes since midnight, "07:05". */
export const enReloj = (minutos: number): string =>
  [Math.floor(minutos / 60), minutos % 60].map((parte) => `${parte}`.padStart(2, '0')).join(':');

/** The earliest of the largest. */
export const elMayor = <T>(lista: readonly T[], medida: (uno: T) => number): T | undefined =>
  lista.reduce<T | undefined>(
    (mayor, uno) => (mayor && medida(mayor) >= medida(uno) ? mayor : uno),
    undefined,
  );

/**
 * Without a positive total the share is 0, which avoids a division by zero. Shares are rounded one
 * by one and need not add up to 100: three equal parts give 33 each.
 */
const porciento = (parte: number, total: number) =>
  total > 0 ? Math.round((parte / total) * 100) : 0;

const masVentasPrimero = (a: { ventas: number }, b: { ventas: number }) => b.ventas - a.ventas;

/**
 * A chart needs all 24 hours, and an hour the backend leaves out counts as 0.
 */
export const horasDelDia = (horas: Desglose['horas']) =>
  Array.from({ length: 24 }, (_, hora) => ({
    hora,
    cuenta: horas.find((una) => una.hora === hora)?.cuenta ?? 0,
  }));

export function formasDePago(cobros: Forma<'cobros_por_metodo'>) {
  // Cash movements go before the total is taken. With 75 and 25 in payments and a withdrawal of
  // 50, the shares are 75% and 25% of 100.
  const pagos = cobros.filter(({ method }) => !esMovimientoDeCaja(method));
  const total = sumarMontos(pagos, ({ amount }) => amount);
  return pagos.map((pago) => ({
    ...pago,
    label: etiquetaDe(pago.method),
    pct: porciento(pago.amount, total),
  }));
}

/** Sellers with their estimated commission. The owner sells too, and has no row in the team. */
export function vendedoresDe(
  vendido: Desglose['vendedores'],
  equipo: readonly Leida<'company_users', typeof COLUMNAS_VENDEDOR>[],
  dueno: { id: string; nombre: string },
) {
  const total = sumarMontos(vendido, ({ ventas }) => ventas);
  // Sorting works in place, so a copy keeps the caller's breakdown in its order.
  return [...vendido].sort(masVentasPrimero).map((suyo) => {
    // Sales without a seller have no id and must not match a team row that lacks a user_id either.
    // The first match wins, and loadBreakdowns asks for active members first.
    const miembro = equipo.find(({ user_id }) => suyo.id && user_id === suyo.id);
    const mode = miembro?.commission_mode;
    const rate = miembro?.commission_rate ?? 0;
    // A team row decides the name even when its full_name is blank; only without one is the id
    // compared with the owner's.
    return {
      ...suyo,
      nombre: miembro
        ? miembro.full_name || 'Sin nombre'
        : suyo.id === dueno.id
          ? dueno.nombre
          : 'Sin asignar',
      pct_of_total: porciento(suyo.ventas, total),
      rate,
      esFija: mode === 'flat_per_invoice',
      commission: round2(comisionDe(mode && { mode, rate }, suyo)),
    };
  });
}

/** Accepted sales by place where at least two places have some; otherwise all that count, by the place's name. */
export function lugaresDe(lugares: Desglose['lugares']) {
  const aceptadas = lugares.filter((lugar) => lugar.aceptadas);
  // Only rows with an id count towards the two, yet the row without one is still returned, as 'Sin
  // sucursal'. One branch plus sales without a branch therefore falls through to the grouping by
  // name.
  if (aceptadas.filter(({ id }) => id).length >= 2)
    return aceptadas
      .map((lugar) => ({ ...lugar, nombre: lugar.nombre ?? 'Sin sucursal' }))
      .sort(masVentasPrimero);
  const conLugar = lugares.filter(({ id }) => id);
  // Places that share a name are merged into one row, so the result carries no id.
  return [...new Set(conLugar.map(({ nombre }) => nombre))]
    .map((nombre) => {
      const suyas = conLugar.filter((lugar) => lugar.nombre === nombre);
      return {
        nombre: nombre || 'Sin nombre',
        ventas: sumarMontos(suyas, ({ ventas }) => ventas),
        documentos: suyas.reduce((suma, { documentos }) => suma + documentos, 0),
      };
    })
    .sort(masVentasPrimero);
}
