import { textoONull } from '@/lib/utils/texto/textoONull';

interface Candidatos {
  /** Named for this very sale. */
  explicito?: unknown;
  /** Where the member works: nobody credits a sale elsewhere. */
  asignados?: readonly unknown[] | null;
  seleccionado?: unknown;
  activos?: readonly { id?: unknown }[] | null;
}

const idsDe = (valores: readonly unknown[] | null | undefined): string[] =>
  (valores ?? []).map(textoONull).filter((id) => id !== null);

/** The place that a sale, its document and its cash belong to; null when nobody can tell. */
export function localDelDinero({
  explicito,
  asignados,
  seleccionado,
  activos,
}: Candidatos): string | null {
  const nombrado = textoONull(explicito);
  const propios = idsDe(asignados);
  if (propios.length > 0)
    return nombrado && propios.includes(nombrado) ? nombrado : (propios[0] ?? null);
  const elegido = nombrado ?? textoONull(seleccionado);
  if (elegido) return elegido;
  const abiertos = idsDe(activos?.map(({ id }) => id));
  return abiertos.length === 1 ? (abiertos[0] ?? null) : null;
}
