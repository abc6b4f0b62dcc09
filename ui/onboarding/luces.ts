/*
 * Builds SVG strings once, when the module loads, along with the loops that move them. Lists of
 * stops pass through the gradient builders and `mascara` into `documento`, which gives each
 * drawing its size and view box. For movement, `bucle` takes a curve that turns time into
 * progress, and tables of points that turn progress into an opacity, an offset, a turn or a scale.
 * Positions in those tables are therefore progress, not time, which matters wherever a curve goes
 * back, waits or rests.
 */
import { Easing } from 'react-native';
import { bucle } from '../movimiento/Bucle';
import type { Puntos } from '../movimiento/curva';
import { luz } from './tokens';

/*
 * The parts of the beam of light: fixed drawings, and the movements that carry them. Each drawing is
 * a document of its own, so its names never meet those of another instance.
 */

const BLANCO = [255, 255, 255] as const;
/**
 * Position runs from 0 to 1 and stops must be listed in rising order, since SVG pulls a lower
 * offset up to the one before it.
 */
type Parada = readonly [en: number, color: readonly [number, number, number], alfa: number];

/**
 * An array in a template joins with commas, so `[0.5, l1, 0.4]` gives offset 0.5, colour
 * rgb(166,255,200) and opacity 0.4.
 */
const paradas = (lista: readonly Parada[]) =>
  lista
    .map(([en, c, a]) => `<stop offset="${en}" stop-color="rgb(${c})" stop-opacity="${a}"/>`)
    .join('');
/**
 * Ends are fractions of the filled shape's own box, so one gradient fits shapes of different
 * widths.
 */
const aLoAncho = (id: string, ...lista: Parada[]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="1" y2="0">${paradas(lista)}</linearGradient>`;
const aLoAlto = (id: string, ...lista: Parada[]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${paradas(lista)}</linearGradient>`;
/**
 * The radius is half the box in both directions, so in a wide ellipse the gradient stretches with
 * it and the last stop falls on the rim.
 */
const redondo = (id: string, ...lista: Parada[]) =>
  `<radialGradient id="${id}" cx="0.5" cy="0.5" r="0.5">${paradas(lista)}</radialGradient>`;

/** Shows a shape column by column as strongly as the profile says. */
const mascara = (
  id: string,
  x: number,
  ancho: number,
  alto: number,
  perfil: readonly (readonly [number, number])[],
) =>
  `${aLoAncho(`${id}Perfil`, ...perfil.map(([en, a]) => [en, BLANCO, a] as const))}
  <mask id="${id}" maskUnits="userSpaceOnUse" x="${x}" y="0" width="${ancho}" height="${alto}">
  <rect x="${x}" y="0" width="${ancho}" height="${alto}" fill="url(#${id}Perfil)"/></mask>`;

/**
 * Position and strength, shared by the core's mask and `CARGA`, so both swell alike. The peak at
 * 0.26 of a width of 620 is 161 from the left; the core starts at x 90, which puts it at 251.
 */
const NUCLEO = [
  [0, 0],
  [0.12, 0.75],
  [0.26, 1],
  [0.42, 0.95],
  [0.66, 0.6],
  [1, 0],
] as const;

const documento = (ancho: number, alto: number, defs: string, dibujo: string) => ({
  ancho,
  alto,
  xml: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${ancho} ${alto}"><defs>${defs}</defs>${dibujo}</svg>`,
});
const { l0, l1, l2, f1, f2 } = luz;

/**
 * Wide and soft, and gone at both ends, which a wide window shows. Drawn at a quarter of its size it
 * costs a phone a sixteenth of the memory.
 */
const difusa = (alto: number, perfil: readonly (readonly [number, number])[], ...lista: Parada[]) =>
  documento(
    350,
    alto,
    aLoAlto('d', ...lista) + mascara('m', 0, 350, alto, perfil),
    `<rect width="350" height="${alto}" fill="url(#d)" mask="url(#m)"/>`,
  );
/**
 * Strongest at its lower edge, where it stops at 0.2 instead of fading out.
 */
export const VELO = difusa(
  75,
  [
    [0, 0],
    [0.25, 1],
    [0.7, 1],
    [1, 0],
  ],
  [0, l2, 0],
  [0.15, l2, 0],
  [0.65, l2, 0.06],
  [1, l2, 0.2],
);
export const HALO = difusa(
  60,
  [
    [0, 0],
    [0.3, 1],
    [0.7, 1],
    [1, 0],
  ],
  [0, l2, 0],
  [0.28, l2, 0.08],
  [0.44, l2, 0.26],
  [0.5, l1, 0.4],
  [0.56, l2, 0.26],
  [0.72, l2, 0.08],
  [1, l2, 0],
);

/** Sheen, glows and the white-hot line; the full form has two coloured fringes beside it. */
const nucleo = (flecos: boolean) =>
  documento(
    710,
    56,
    aLoAlto('s', [0, l1, 0], [0.32, l1, 0.22], [0.5, l1, 0.62], [0.68, l1, 0.22], [1, l1, 0]) +
      aLoAlto('g', [0, l2, 0], [0.5, l2, 0.38], [1, l2, 0]) +
      aLoAlto('c', [0, l1, 0], [0.5, l1, 0.55], [1, l1, 0]) +
      aLoAncho(
        'n',
        [0, l1, 0],
        [0.12, l1, 0.7],
        [0.26, l0, 1],
        [0.42, l0, 0.95],
        [0.66, l1, 0.6],
        [1, l1, 0],
      ) +
      aLoAncho('a', [0, f1, 0], [0.5, f1, 0.34], [1, f1, 0]) +
      aLoAncho('b', [0, f2, 0], [0.5, f2, 0.22], [1, f2, 0]) +
      mascara('mb', 0, 700, 56, [
        [0, 0],
        [0.25, 1],
        [0.6, 1],
        [1, 0],
      ]) +
      mascara('mn', 90, 620, 56, NUCLEO),
    `<rect y="8" width="700" height="40" fill="url(#s)" mask="url(#mb)"/>
    <rect x="90" width="620" height="56" fill="url(#g)" mask="url(#mn)"/>
    <rect x="90" y="18" width="620" height="20" fill="url(#c)" mask="url(#mn)"/>
    <rect x="90" y="27" width="620" height="2" rx="1" fill="url(#n)"/>${
      flecos
        ? `<rect x="140" y="33" width="520" height="1" fill="url(#a)"/>
    <rect x="170" y="22" width="460" height="1" fill="url(#b)"/>`
        : ''
    }`,
  );
/**
 * Both forms measure 710 × 56 with the line at the same height, so one can replace the other
 * without a shift.
 */
export const NUCLEO_PLENO = nucleo(true);
export const NUCLEO_DE_PASO = nucleo(false);

/**
 * The ellipse touches all four edges, so the last stop needs opacity 0 or the rim shows as a hard
 * line.
 */
const elipse = (ancho: number, alto: number, ...lista: Parada[]) =>
  documento(
    ancho,
    alto,
    redondo('e', ...lista),
    `<ellipse cx="${ancho / 2}" cy="${alto / 2}" rx="${ancho / 2}" ry="${alto / 2}" fill="url(#e)"/>`,
  );
export const BLOOM = elipse(
  200,
  100,
  [0, l0, 0.9],
  [0.25, l0, 0.55],
  [0.5, l1, 0.25],
  [0.75, l1, 0.06],
  [1, l1, 0],
);
export const SALIDA = elipse(200, 100, [0, l0, 1], [0.3, l0, 0.6], [0.6, l1, 0.2], [1, l1, 0]);
export const REFLEJO = elipse(360, 280, [0, l2, 0.2], [0.5, l2, 0.08], [1, l2, 0]);
export const DESTELLO = documento(
  180,
  16,
  redondo('e', [0, l0, 1], [0.5, l1, 0.6], [1, l1, 0]),
  '<ellipse cx="90" cy="8" rx="90" ry="6" fill="url(#e)"/>',
);
export const CARGA = documento(
  620,
  14,
  aLoAlto('c', [0, l1, 0], [0.5, l1, 0.5], [1, l1, 0]) + mascara('m', 0, 620, 14, NUCLEO),
  '<rect width="620" height="14" fill="url(#c)" mask="url(#m)"/>',
);
export const ECO = documento(
  160,
  20,
  aLoAncho('c', [0, l1, 0], [1, l1, 0.6]) + redondo('h', [0, l0, 0.8], [0.4, l1, 0.4], [1, l2, 0]),
  `<rect y="9" width="130" height="2" rx="1" fill="url(#c)"/>
  <ellipse cx="130" cy="10" rx="30" ry="7" fill="url(#h)"/>
  <ellipse cx="130" cy="10" rx="10" ry="1.6" fill="#ffffff"/>`,
);
/**
 * Tail and head meet at x 300: the tail is brightest where it ends, and the glow reaches 80
 * further, exactly to the edge at 380.
 */
export const PULSO = documento(
  380,
  60,
  aLoAncho('c', [0, l2, 0], [0.55, l1, 0.35], [1, l0, 0.95]) +
    redondo('h', [0, l0, 0.9], [0.3, l1, 0.55], [0.65, f1, 0.18], [1, l2, 0]) +
    redondo('n', [0, BLANCO, 1], [0.6, l0, 0.9], [1, l0, 0]),
  `<rect y="27" width="300" height="6" rx="3" fill="url(#c)" opacity="0.45"/>
  <rect x="60" y="29" width="240" height="2" rx="1" fill="url(#c)"/>
  <ellipse cx="300" cy="30" rx="80" ry="28" fill="url(#h)"/>
  <ellipse cx="300" cy="30" rx="34" ry="4" fill="url(#n)"/>`,
);

/**
 * The curve does the easing, so two points are enough. With `idaYVuelta`, a quarter of the time
 * gives progress 0.5 and half of it gives `cima`.
 */
const deA = (reposo: number, cima: number): Puntos => [
  [0, reposo],
  [1, cima],
];
/** There and back, soft at both ends. */
const idaYVuelta = (t: number) => (1 - Math.cos(2 * Math.PI * t)) / 2;

/**
 * Turn and lift share one curve: after 9 of the 36 seconds they are at 45.7 and -4, and both peak
 * at 18.
 */
export const VAIVEN = bucle({
  ms: 36_000,
  curva: idaYVuelta,
  muestras: 60,
  rotate: deA(45, 46.4),
  translateY: deA(0, -8),
});
export const ALIENTO = bucle({ ms: 7_000, curva: idaYVuelta, opacity: deA(0.55, 0.95) });
export const ALIENTO_DEL_REFLEJO = bucle({
  ms: 7_000,
  curva: idaYVuelta,
  opacity: deA(0.6, 0.95),
});
/**
 * Six seconds against the seven of `ALIENTO`: started together, they meet again at the same point
 * only after 42.
 */
export const FLORECER = bucle({
  ms: 6_000,
  curva: idaYVuelta,
  opacity: deA(0.65, 1),
  scale: deA(1, 1.12),
});
/**
 * Ends at full strength, not where it began, so repeating it would snap the light back to nothing.
 */
export const ENCENDER = bucle({
  ms: 1_200,
  curva: Easing.bezier(0.16, 1, 0.3, 1),
  unaVez: true,
  opacity: deA(0, 1),
  scaleX: deA(0, 1),
});

/**
 * Eases the glint's position inside its table, which leaves the opacity points on even time.
 */
const SUAVE = Easing.bezier(0.45, 0.05, 0.2, 1);
/** The glint waits, runs along the core and stays hidden until its next turn. */
export const CORRER = bucle({
  ms: 10_200,
  // Holds progress at 0 for the first 1.2 s, where the bare formula would be negative; at 3 s it
  // gives 0.2. Travel and fade both finish at 0.54, about 6.06 s in, so the jump back from 490 to
  // 0 happens unseen.
  curva: (t) => Math.max(0, (t * 10_200 - 1_200) / 9_000),
  muestras: 102,
  opacity: [
    [0, 0],
    [0.08, 1],
    [0.46, 1],
    [0.54, 0],
    [1, 0],
  ],
  translateX: [
    ...Array.from({ length: 19 }, (_, i) => [i * 0.03, 490 * SUAVE(i / 18)] as const),
    [1, 490],
  ],
});

/**
 * `disparo` doubles the time and caps it: 0.75 s of the 3 gives `TIRON(0.5)`, and from 1.5 s
 * progress stays at 1. Each table must therefore end at opacity 0, or its light would stay on
 * through the rest.
 */
const TIRON = Easing.bezier(0.4, 0, 0.7, 1);
/** A shot of light and as long a rest. */
const disparo = (movimiento: Omit<Parameters<typeof bucle>[0], 'ms'>) =>
  bucle({ ms: 3_000, muestras: 60, curva: (t) => TIRON(Math.min(1, t * 2)), ...movimiento });
export const CARGAR = disparo({
  opacity: [
    [0, 0],
    [0.15, 0.75],
    [0.7, 0.5],
    [1, 0],
  ],
});
export const SALIR = disparo({
  opacity: [
    [0, 0],
    [0.05, 1],
    [0.35, 0],
    [1, 0],
  ],
});
/**
 * Stays hidden and still until progress 0.22, when `DISPARAR` is already about 117 of its 530
 * along, and so trails behind it.
 */
export const SEGUIR = disparo({
  opacity: [
    [0, 0],
    [0.22, 0],
    [0.3, 0.75],
    [0.75, 0.6],
    [1, 0],
  ],
  translateX: [
    [0, 0],
    [0.22, 0],
    [1, 450],
  ],
});
export const DISPARAR = disparo({
  opacity: [
    [0, 0],
    [0.06, 1],
    [0.8, 1],
    [1, 0],
  ],
  translateX: deA(0, 530),
});
