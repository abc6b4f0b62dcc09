/** How long after a touch a change counts as its doing: a slow phone draws a screen for a second. */
const RECIEN_MS = 1500;
/** The second tap of a double one comes within this time. */
const REBOTE_MS = 350;

interface Punto {
  x: number;
  y: number;
}

let toque = { x: 0, y: 0, cuando: 0 };
let cubierto: Punto | null = null;
let fin: ReturnType<typeof setTimeout> | undefined;
const oyentes = new Set<() => void>();

function cubrir(punto: Punto | null) {
  cubierto = punto;
  for (const avisar of oyentes) avisar();
}

export function anotarToque({ nativeEvent }: { nativeEvent: { pageX: number; pageY: number } }) {
  toque = { x: nativeEvent.pageX, y: nativeEvent.pageY, cuando: Date.now() };
}

/**
 * To be called when one thing takes another's place under the finger: the place of the last touch
 * takes no further one for a moment, or a double tap would press what has just come there.
 */
export function cederElPaso() {
  if (Date.now() - toque.cuando > RECIEN_MS) return;
  clearTimeout(fin);
  fin = setTimeout(() => cubrir(null), REBOTE_MS);
  cubrir(toque);
}

/** A new object for each touch. */
export const ultimoToque = () => toque;

export const lugarCubierto = () => cubierto;

export function alCubrir(avisar: () => void) {
  oyentes.add(avisar);
  return () => {
    oyentes.delete(avisar);
  };
}
