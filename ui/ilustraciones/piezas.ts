import type { Lamina } from '../dibujo/Dibujo';

/*
 * What the pictures are put together from. Gradients lie over the shape that they fill, and their
 * ids begin with the picture's name, so that no two pictures define the same one.
 */

export const lamina = (ancho: number, alto: number, ...partes: string[]): Lamina => ({
  ancho,
  alto,
  xml: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${ancho} ${alto}" fill="none">${partes.join('')}</svg>`,
});

/** From top to bottom. */
export const caida = (id: string, arriba: string, abajo: string) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${arriba}"/><stop offset="1" stop-color="${abajo}"/></linearGradient>`;

/** From the top left corner to the bottom right one. */
export const diagonal = (id: string, claro: string, hondo: string) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="1" y2="1"><stop stop-color="${claro}"/><stop offset="1" stop-color="${hondo}"/></linearGradient>`;

/** A glow that fades towards its rim. */
export const halo = (id: string, color: string, fuerza: number) =>
  `<radialGradient id="${id}" cx=".5" cy=".5" r=".5"><stop stop-color="${color}" stop-opacity="${fuerza}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>`;

export const definir = (...degradados: string[]) => `<defs>${degradados.join('')}</defs>`;

export const girar = (grados: number, x: number, y: number, ...partes: string[]) =>
  `<g transform="rotate(${grados} ${x} ${y})">${partes.join('')}</g>`;

/** A bar with fully rounded ends: headings, text lines, columns. */
export const barra = (x: number, y: number, ancho: number, alto: number, color: string, mas = '') =>
  `<rect x="${x}" y="${y}" width="${ancho}" height="${alto}" rx="${Math.min(ancho, alto) / 2}" fill="${color}"${mas}/>`;

export const disco = (x: number, y: number, r: number, color: string, mas = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${color}"${mas}/>`;

/** A line with round ends and joins. */
export const linea = (d: string, grosor: number, color = '#FFFFFF', mas = '') =>
  `<path d="${d}" stroke="${color}" stroke-width="${grosor}" stroke-linecap="round" stroke-linejoin="round"${mas}/>`;

export const opaco = (n: number) => ` opacity="${n}"`;

interface Papel {
  x: number;
  y: number;
  ancho: number;
  alto: number;
  radio: number;
  /** Depth of the folded corner at the top right. */
  doblez?: number;
  color: string;
  mas?: string;
}

/** A sheet of paper, with its corner folded over where `doblez` is given. */
export function papel({ x, y, ancho, alto, radio: r, doblez: d = 0, color, mas = '' }: Papel) {
  if (!d)
    return `<rect x="${x}" y="${y}" width="${ancho}" height="${alto}" rx="${r}" fill="${color}"${mas}/>`;
  const [h, v] = [ancho - d, alto - d];
  return (
    `<path d="M${x + r} ${y}h${h - r}l${d} ${d}v${v - r}a${r} ${r} 0 0 1 ${-r} ${r}H${x + r}a${r} ${r} 0 0 1 ${-r} ${-r}V${y + r}a${r} ${r} 0 0 1 ${r} ${-r}z" fill="${color}"${mas}/>` +
    `<path d="M${x + h} ${y}v${d - 4}a4 4 0 0 0 4 4h${d - 4}z" fill="#B3C1B9"/>`
  );
}

/** Lines of print: `[y, width]` each, all from the same left edge. */
export const renglones = (
  x: number,
  grosor: number,
  color: string,
  lista: readonly (readonly [y: number, ancho: number])[],
) => lista.map(([y, ancho]) => barra(x, y, ancho, grosor, color)).join('');
