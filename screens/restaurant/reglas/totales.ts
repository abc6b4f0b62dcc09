/** Who pays which cent of a table. */
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { repartirEnPartes } from '@/lib/utils/dinero/repartirEnPartes';
import type { Cuenta, Linea } from './filas';

export const sumar = (cifras: Iterable<number>): number =>
  [...cifras].reduce((suma, cifra) => suma + cifra, 0);

/** Equal parts; the odd cents go to the first ones, and an account named twice takes two parts. */
export function repartirCompartido(centavos: Centavos, ids: readonly string[]) {
  const partes = new Map<string, Centavos>();
  for (const [i, parte] of repartirEnPartes(centavos, ids.length).entries())
    partes.set(ids[i]!, (partes.get(ids[i]!) ?? 0) + parte);
  return partes;
}

export type Totales = ReturnType<typeof totalesPorCuenta>;

/** `cuentas` are the table's open accounts; a line that none of them pays is an orphan. */
export function totalesPorCuenta(lineas: readonly Linea[], cuentas: readonly Cuenta[]) {
  const porCuenta = new Map(cuentas.map(({ id }) => [id, 0]));
  const lineasHuerfanas: string[] = [];
  let totalMesa = 0;
  let centavosHuerfanos = 0;
  for (const linea of lineas) {
    const centavos = Math.round(linea.centavos);
    if (!Number.isFinite(centavos) || centavos < 0) continue;
    totalMesa += centavos;
    const nombradas = linea.cuentaId ? [linea.cuentaId] : linea.compartidaCon;
    const pagan = nombradas.filter((id) => porCuenta.has(id));
    for (const [id, parte] of repartirCompartido(centavos, pagan))
      porCuenta.set(id, porCuenta.get(id)! + parte);
    if (pagan.length > 0) continue;
    centavosHuerfanos += centavos;
    lineasHuerfanas.push(linea.id);
  }
  const propinaPorCuenta = new Map(
    cuentas.map(({ id, propinaCentavos: propina }) => [
      id,
      Number.isFinite(propina) ? Math.max(0, Math.round(propina)) : 0,
    ]),
  );
  return {
    porCuenta,
    propinaPorCuenta,
    aPagarPorCuenta: new Map(
      [...porCuenta].map(([id, consumo]) => [id, consumo + propinaPorCuenta.get(id)!]),
    ),
    propinaTotal: sumar(propinaPorCuenta.values()),
    totalMesa,
    centavosHuerfanos,
    lineasHuerfanas,
    cuadra: sumar(porCuenta.values()) + centavosHuerfanos === totalMesa,
  };
}

export type EstadoDeMesa = 'libre' | 'ocupada' | 'cobrando' | 'reservada' | 'limpieza';

export function estadoDeMesa(
  cuentas: readonly Cuenta[],
  hayLineas: boolean,
  manual: string | null,
): EstadoDeMesa {
  if (manual === 'reserved') return 'reservada';
  if (manual === 'cleaning') return 'limpieza';
  if (cuentas.length === 0) return hayLineas ? 'ocupada' : 'libre';
  const cobradas = cuentas.filter(({ dteId }) => dteId).length;
  if (cobradas === 0) return 'ocupada';
  // With every account paid the table only waits for its release.
  return cobradas < cuentas.length ? 'cobrando' : 'libre';
}
