const sinComas = (texto: string) => texto.replaceAll(',', '');

/**
 * Where the cursor of an amount field belongs after a change: before the same digits as where the
 * person typed, although thousands marks have come or gone. `escrito` is the text as it was typed
 * over `anterior`, `nuevo` the one that the field keeps.
 */
export function cursorDelMonto(anterior: string, escrito: string, nuevo: string): number {
  const comun = Math.min(anterior.length, escrito.length);
  let inicio = 0;
  while (inicio < comun && anterior[inicio] === escrito[inicio]) inicio++;
  let fin = 0;
  while (fin < comun - inicio && anterior.at(-1 - fin) === escrito.at(-1 - fin)) fin++;
  const despues = sinComas(escrito.slice(escrito.length - fin)).length;
  let cursor = nuevo.length;
  while (cursor > 0 && sinComas(nuevo.slice(cursor)).length < despues) cursor--;
  // Behind the field's own comma a backspace would only take the comma, which comes back.
  const esSuya = !escrito.slice(inicio, escrito.length - fin).endsWith(',');
  return nuevo[cursor - 1] === ',' && esSuya && cursor < nuevo.length ? cursor - 1 : cursor;
}
