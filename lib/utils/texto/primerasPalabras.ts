/** How somebody is called for short: the first word of a name, or the first few. */
export const primerasPalabras = (nombre: string, cuantas = 1): string =>
  nombre.trim().split(/\s+/).slice(0, cuantas).join(' ');
