import type { ActividadEconomica } from '@/lib/fiscal/catalogos/actividades';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';

const CUANTAS = 6;

/** The first activities whose name holds the text, or whose code begins with it. */
export function buscarActividad(
  catalogo: readonly ActividadEconomica[],
  consulta: string,
): ActividadEconomica[] {
  const clave = sinTildes(consulta.trim());
  if (!clave) return [];
  const halladas: ActividadEconomica[] = [];
  for (const actividad of catalogo) {
    if (!actividad.code.startsWith(clave) && !sinTildes(actividad.label).includes(clave)) continue;
    if (halladas.push(actividad) === CUANTAS) break;
  }
  return halladas;
}
