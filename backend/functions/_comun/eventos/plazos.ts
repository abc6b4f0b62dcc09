import { ultimoDiaParaInvalidar } from '@/lib/fiscal/plazos';
import { diaSV, type Instante } from '@/lib/utils/fechas/diaSV';

/** The last day (El Salvador's, "YYYY-MM-DD") to invalidate what dates from a day. */
export function ultimoDiaDesde(
  tipo: string,
  dia: string,
  actividad: string | null | undefined,
): string {
  const [anio = 0, mes = 0, deMes = 0] = dia.split('-').map(Number);
  const ultimo = ultimoDiaParaInvalidar(tipo, [anio, mes - 1, deMes], actividad);
  return new Date(Date.UTC(...ultimo)).toISOString().slice(0, 10);
}

/** Whether it is too late to invalidate a document, or to register a return on it. */
export const plazoVencido = (
  tipo: string,
  sellado: Instante,
  actividad: string | null | undefined,
  ahora: Instante,
): boolean => diaSV(ahora) > ultimoDiaDesde(tipo, diaSV(sellado), actividad);
