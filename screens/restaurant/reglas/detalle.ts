/** A table as its screen draws it. */
import type { Centavos } from '@/lib/utils/dinero/centavos';
import {
  type Cuenta,
  cuentaDe,
  type FilaDeCuenta,
  type FilaDeLinea,
  type Linea,
  lineaDe,
  numeroDe,
} from './filas';
import { repartirCompartido, totalesPorCuenta } from './totales';

export interface CuentaDelDetalle extends Cuenta {
  consumoCentavos: Centavos;
  /** Consumption and tip. */
  aPagarCentavos: Centavos;
  /**
   * Means that the account has a document, not that it is closed.
   */
  cobrada: boolean;
}

/** Its `cuentaId` and `compartidaCon` name open accounts only. */
export interface LineaDelDetalle extends Linea {
  descripcion: string;
  cantidad: number;
  /**
   * `huerfana` covers a closed owner as well as a shared line with no open sharer left.
   */
  destino: 'cuenta' | 'compartida' | 'huerfana';
  trozos: { cuentaId: string; centavos: Centavos }[];
}

/**
 * Just the keys of `abiertas` matter; the caller passes the totals' map, so lines and totals agree
 * on which accounts are open.
 */
function lineaDelDetalle(fila: FilaDeLinea, abiertas: ReadonlyMap<string, unknown>) {
  const linea = lineaDe(fila);
  const cuentaId = linea.cuentaId && abiertas.has(linea.cuentaId) ? linea.cuentaId : null;
  const compartidaCon = linea.compartidaCon.filter((id) => abiertas.has(id));
  // A line that names an owner is that owner's or nobody's, as the totals count it.
  const partes = linea.cuentaId ? [] : [...repartirCompartido(linea.centavos, compartidaCon)];
  // The narrowed ids must follow the spread, or the stored ones would win. For a line owned by
  // closed "Ido" that also lists Ana, `cuentaId` becomes null and `trozos` stays empty, so it is
  // an orphan and not Ana's.
  return {
    ...linea,
    cuentaId,
    compartidaCon,
    descripcion: fila.descripcion ?? '',
    cantidad: numeroDe(fila.cantidad, 1),
    destino: cuentaId ? 'cuenta' : partes.length > 0 ? 'compartida' : 'huerfana',
    trozos: partes.map(([cuentaId, centavos]) => ({ cuentaId, centavos })),
  } satisfies LineaDelDetalle;
}

export interface Detalle {
  cuentas: CuentaDelDetalle[];
  lineas: LineaDelDetalle[];
  consumoTotal: Centavos;
  propinaTotal: Centavos;
  aPagarTotal: Centavos;
  huerfanosCentavos: Centavos;
  cuadra: boolean;
}

export function detalleDeLaMesa(
  filasDeCuentas: readonly FilaDeCuenta[],
  filasDeLineas: readonly FilaDeLinea[],
): Detalle {
  const cuentas = filasDeCuentas.map(cuentaDe);
  // Closed lines go before the totals are taken. Accounts are not filtered by `cerrada_en`, so the
  // caller must pass the open ones.
  const abiertas = filasDeLineas.filter(({ cerrada_en }) => !cerrada_en);
  const totales = totalesPorCuenta(abiertas.map(lineaDe), cuentas);
  // The `!` relies on the totals having an entry for every account, even one that consumed
  // nothing.
  return {
    cuentas: cuentas.map((cuenta) => ({
      ...cuenta,
      consumoCentavos: totales.porCuenta.get(cuenta.id)!,
      aPagarCentavos: totales.aPagarPorCuenta.get(cuenta.id)!,
      cobrada: !!cuenta.dteId,
    })),
    lineas: abiertas.map((fila) => lineaDelDetalle(fila, totales.porCuenta)),
    consumoTotal: totales.totalMesa,
    propinaTotal: totales.propinaTotal,
    aPagarTotal: totales.totalMesa + totales.propinaTotal,
    huerfanosCentavos: totales.centavosHuerfanos,
    cuadra: totales.cuadra,
  };
}

export const cuentasPorCobrar = ({ cuentas }: Detalle) =>
  cuentas.filter(({ cobrada, consumoCentavos }) => !cobrada && consumoCentavos > 0);

const MAX_SUGERENCIAS_PROPINA = 4;

/** The smallest of the business's tip percentages. */
export function sugerenciasDePropina(
  habilitada: unknown,
  porcentajes: readonly unknown[] | null | undefined,
): number[] {
  // Strictly `true`: the text "true" offers nothing.
  if (habilitada !== true) return [];
  const validos: number[] = [];
  // `Number` lets "10" count as 10, and NaN fails the range check. The tolerance treats fractions
  // that differ by rounding as one.
  for (const valor of (porcentajes ?? []).map(Number))
    if (valor > 0 && valor <= 100 && !validos.some((otro) => Math.abs(otro - valor) < 1e-9))
      validos.push(valor);
  // Without the comparator, sort would compare as text and put 10 before 5.
  return validos.sort((a, b) => a - b).slice(0, MAX_SUGERENCIAS_PROPINA);
}
