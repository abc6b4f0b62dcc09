/** Deeper than any document, and far from where a reader of JSON runs out of stack. */
export const HONDURA_DE_JSON = 100;

/** How deep a JSON text nests. Brackets inside its strings are only letters. */
export function honduraDe(json: string): number {
  let [hondura, maxima, enTexto] = [0, 0, false];
  for (let i = 0; i < json.length; i++) {
    const signo = json[i];
    if (enTexto) {
      if (signo === '\\') i++;
      else if (signo === '"') enTexto = false;
    } else if (signo === '"') enTexto = true;
    else if (signo === '[' || signo === '{') maxima = Math.max(maxima, ++hondura);
    else if (signo === ']' || signo === '}') hondura--;
  }
  return maxima;
}
