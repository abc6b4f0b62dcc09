/**
 * A filter for `.or(…)`: one of the columns contains the text, in any case. Whatever the text holds
 * is looked for as it stands; no sign in it becomes part of the filter.
 */
export function contieneTexto(columnas: readonly string[], texto: string): string {
  const literal = texto
    .replace(/[\\%_]/g, '\\$&')
    // The backend reads a star as any text and has no way to write a plain one: any one sign.
    .replaceAll('*', '_');
  const citado = `"%${literal.replace(/[\\"]/g, '\\$&')}%"`;
  return columnas.map((columna) => `${columna}.ilike.${citado}`).join(',');
}
