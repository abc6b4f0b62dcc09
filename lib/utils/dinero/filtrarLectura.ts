/** A number as a meter shows it, while it is typed: digits and one point, which a comma stands for too. */
export function filtrarLectura(texto: string): string {
  const [entero = '', ...resto] = texto
    .replace(/[^0-9.,]/g, '')
    .replaceAll(',', '.')
    .split('.');
  return resto.length > 0 ? `${entero}.${resto.join('')}` : entero;
}
