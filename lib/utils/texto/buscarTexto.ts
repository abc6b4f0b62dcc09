/** Letters without accents, in lower case: what a search compares. */
export const sinTildes = (texto: string) =>
  texto
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** The items whose text contains the query, in their order; all of them for a blank query. */
export function buscarTexto<T>(
  lista: readonly T[],
  consulta: string,
  textoDe: (item: T) => string,
): readonly T[] {
  const clave = sinTildes(consulta.trim());
  return clave ? lista.filter((item) => sinTildes(textoDe(item)).includes(clave)) : lista;
}
