import type { Empresa } from '../api/filas';

/** What a business still has to do before it can charge cards through its own gateway account. */
export type PasoDeCobros = 'conectar' | 'tarifa' | 'listo';

export function pasoDeCobros(
  empresa: Pick<Empresa, 'payments_enabled' | 'cobros_enabled'> | null | undefined,
): PasoDeCobros {
  if (!empresa?.payments_enabled) return 'conectar';
  return empresa.cobros_enabled ? 'listo' : 'tarifa';
}
