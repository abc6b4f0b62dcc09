/** A recogniser finds a label and its amount apart, and in any order: here they meet again. */

interface Marco {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Fragmento {
  text?: string;
  frame?: Partial<Marco> | null;
}

interface Reconocido {
  text?: string;
  frame?: { left: number; top: number; width: number; height: number };
}

/** The recogniser's lines, or a block that has none. */
export const fragmentosDe = (resultado: {
  blocks?: (Reconocido & { lines?: Reconocido[] })[];
}): Fragmento[] =>
  (resultado.blocks ?? [])
    .flatMap((bloque) => (bloque.lines?.length ? bloque.lines : [bloque]))
    .map(({ text = '', frame }) => ({
      text,
      frame: frame
        ? { x: frame.left, y: frame.top, width: frame.width, height: frame.height }
        : null,
    }));

const estaEntero = (marco: Fragmento['frame']): marco is Marco =>
  !!marco && [marco.x, marco.y, marco.width, marco.height].every(Number.isFinite);

/** The text of a picture, one printed line a line; what has no frame comes last. */
export function lineasDelOcr(fragmentos: readonly Fragmento[] = [], factor = 0.6): string {
  const puestos: { texto: string; x: number; centro: number; alto: number }[] = [];
  const sueltos: string[] = [];
  for (const { text, frame } of fragmentos) {
    const texto = typeof text === 'string' ? text.trim() : '';
    if (!texto) continue;
    if (estaEntero(frame))
      puestos.push({ texto, x: frame.x, centro: frame.y + frame.height / 2, alto: frame.height });
    else sueltos.push(texto);
  }
  const filas: (typeof puestos)[] = [];
  for (const puesto of puestos.sort((a, b) => a.centro - b.centro)) {
    // Against the last one added, so that a slanted line stays together.
    const ultimo = filas.at(-1)?.at(-1);
    if (ultimo && puesto.centro - ultimo.centro <= factor * Math.min(puesto.alto, ultimo.alto))
      filas.at(-1)!.push(puesto);
    else filas.push([puesto]);
  }
  const lineas = filas.map((fila) =>
    fila
      .sort((a, b) => a.x - b.x)
      .map(({ texto }) => texto)
      .join('  '),
  );
  return [...lineas, ...sueltos].join('\n');
}
