import type { Leida } from '@/lib/api/filas';

export const COLUMNAS_DEL_RANGO =
  'id, resolucion, rango_desde, rango_hasta, siguiente, vigencia_hasta';
type Rango = Leida<'correlative_authorizations', typeof COLUMNAS_DEL_RANGO>;

/** Of the active ranges, newest first, the one that `emitir_fsv` chooses. */
export function rangoEnUso<R extends Pick<Rango, 'rango_hasta' | 'siguiente' | 'vigencia_hasta'>>(
  rangos: readonly R[],
  hoy: string,
): R | undefined {
  const conNumeros = rangos.filter(({ siguiente, rango_hasta }) => siguiente <= rango_hasta);
  return (
    conNumeros.find(({ vigencia_hasta }) => (vigencia_hasta ?? hoy) >= hoy) ??
    conNumeros[0] ??
    rangos[0]
  );
}
