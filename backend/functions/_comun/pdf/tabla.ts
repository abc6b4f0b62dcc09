/*
 * Sets a table in two stages: medir chooses one letter size and the column widths for all the
 * rows, then dibujarTabla places the cells with them. Measuring has to come first, since wrapping,
 * row heights and column edges all depend on those widths. Rows are not split: one that would pass
 * the limit goes to a new page, where the head is drawn again. The caller opens pages through
 * pasarPagina and gets back the y where the table ends.
 */
import type { Columna, Tabla } from '../representacion/Representacion';
import type { Estilo, Imprenta } from './Imprenta';
import { GRIS, RAYA } from './tintas';

const AIRE = 7;
const SOBRE = 3.4;
const CABEZA: Estilo = { cara: 'fuerte', cuerpo: 6.8, color: GRIS };
/** A table that does not fit is set smaller, down to what still reads on paper. */
const CUERPOS = [8.2, 7.6, 7, 6.4];
const DESCRIPCION_MINIMA = 118;
const TEXTO_MAXIMO = 92;

interface Medidas {
  estilo: Estilo;
  interlinea: number;
  anchos: number[];
}

const masAncha = (imprenta: Imprenta, textos: string[], estilo: Estilo): number =>
  textos.reduce((ancho, texto) => Math.max(ancho, imprenta.medir(texto, estilo)), 0);

/** Every column as narrow as its content allows; the description takes the rest. */
function medir(imprenta: Imprenta, { columnas, filas, pie }: Tabla, ancho: number): Medidas {
  const libres = columnas.filter(({ clase }) => clase === 'descripcion').length;
  for (const cuerpo of CUERPOS) {
    const estilo: Estilo = { cuerpo };
    const anchos = columnas.map(({ titulo, clase }, i) => {
      // Zero marks a description until the rest is known; other columns are never zero, as AIRE is
      // added to them.
      if (clase === 'descripcion') return 0;
      const suyos = Math.max(
        masAncha(
          imprenta,
          filas.map((fila) => fila[i]!),
          estilo,
        ),
        imprenta.medir(pie?.[i] ?? '', { ...estilo, cara: 'fuerte' }),
      );
      // Long text is held to 92 points and wraps in its cell, whereas figures keep their full
      // width.
      const contenido = clase === 'texto' ? Math.min(suyos, TEXTO_MAXIMO) : suyos;
      // A heading may break at its spaces, so only its widest word sets a minimum.
      return Math.max(contenido, masAncha(imprenta, titulo.split(' '), CABEZA)) + AIRE;
    });
    const resto = ancho - anchos.reduce((suma, a) => suma + a, 0);
    // In a width of 540, other columns that add up to 430 leave 110, under 118, and the next size
    // is tried. The smallest size is accepted whatever is left, so the loop always answers.
    if (resto >= DESCRIPCION_MINIMA || cuerpo === CUERPOS.at(-1))
      return {
        estilo,
        interlinea: cuerpo * 1.28,
        anchos: anchos.map((a) => a || Math.max(resto, 60) / libres),
      };
  }
  throw new Error('unreachable');
}

interface LugarDeLaTabla {
  x: number;
  ancho: number;
  y: number;
  /** Rows end above it. */
  hasta: number;
  /** Opens the next page and answers where its content begins. */
  pasarPagina: () => number;
}

/** Draws a table over as many pages as it needs, its head on each. Answers where it ends. */
export async function dibujarTabla(
  imprenta: Imprenta,
  tabla: Tabla,
  lugar: LugarDeLaTabla,
): Promise<number> {
  const { x, ancho, hasta, pasarPagina } = lugar;
  const { estilo, interlinea, anchos } = medir(imprenta, tabla, ancho);
  const bordes = anchos.map((_, i) => x + anchos.slice(0, i).reduce((suma, a) => suma + a, 0));

  const celda = (texto: string, columna: Columna, i: number, y: number, como: Estilo) =>
    columna.clase === 'cifra'
      ? imprenta.escribir(texto, bordes[i]! + anchos[i]! - AIRE / 2, y, { ...como, desde: 'fin' })
      : imprenta.escribir(texto, bordes[i]! + AIRE / 2, y, como);

  const cabezas = tabla.columnas.map(({ titulo }, i) =>
    imprenta.partir(titulo, CABEZA, anchos[i]! - AIRE + 0.5),
  );
  // The tallest heading decides for all: two lines give 2 × 8 + 5 = 21.
  const alturaDeCabeza = Math.max(...cabezas.map((lineas) => lineas.length)) * 8 + 5;
  // Headings rest on the bottom line: in a head of 21, a single line is drawn at y + 16, level
  // with the second of two.
  const cabeza = (y: number): number => {
    for (const [i, lineas] of cabezas.entries())
      for (const [j, linea] of lineas.entries())
        celda(
          linea,
          tabla.columnas[i]!,
          i,
          y + alturaDeCabeza - 5 - (lineas.length - 1 - j) * 8,
          CABEZA,
        );
    imprenta.raya(x, y + alturaDeCabeza, ancho, GRIS, 0.8);
    return y + alturaDeCabeza;
  };

  let y = cabeza(lugar.y);
  for (const fila of tabla.filas) {
    await imprenta.darPaso();
    const lineas = fila.map((texto, i) =>
      tabla.columnas[i]!.clase === 'cifra'
        ? [texto]
        : imprenta.partir(texto, estilo, anchos[i]! - AIRE),
    );
    // The cell with most lines sets the height: two lines at size 8.2 take 2 × 10.496 + 6.8, about
    // 27.8.
    const alto = Math.max(...lineas.map((l) => l.length)) * interlinea + 2 * SOBRE;
    if (y + alto > hasta) y = cabeza(pasarPagina());
    for (const [i, suyas] of lineas.entries())
      for (const [j, linea] of suyas.entries())
        celda(linea, tabla.columnas[i]!, i, y + SOBRE + (j + 0.78) * interlinea, estilo);
    y += alto;
    imprenta.raya(x, y, ancho, RAYA, 0.4);
  }

  if (tabla.pie) {
    const alto = interlinea + 2 * SOBRE;
    if (y + alto > hasta) y = cabeza(pasarPagina());
    const linea = y + SOBRE + 0.78 * interlinea;
    const fuerte: Estilo = { ...estilo, cara: 'fuerte' };
    // The label ends 7 points left of the first total, over the empty cells before it, so the
    // footer needs some cell with text.
    const primera = tabla.pie.findIndex(Boolean);
    imprenta.escribir('Sumas', bordes[primera]! - AIRE, linea, { ...fuerte, desde: 'fin' });
    for (const [i, texto] of tabla.pie.entries())
      if (texto) celda(texto, tabla.columnas[i]!, i, linea, fuerte);
    y += alto;
  }
  return y;
}
