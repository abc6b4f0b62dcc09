/*
 * Draws the larger scenes, the slides and the tiles as finished SVG strings, made once when the
 * module loads. Small functions return pieces of markup, and `lamina` joins them in order, so
 * later pieces cover earlier ones. The catalogue takes in all that this module exports, so helpers
 * and shared colours stay unexported. Gradient ids are written out by hand here: the definition
 * and its `url(#…)` must change together.
 */
import {
  barra,
  caida,
  definir,
  diagonal,
  disco,
  girar,
  halo,
  lamina,
  linea,
  opaco,
  papel,
  renglones,
} from './piezas';

/**
 * `as const` makes these pairs tuples, which TypeScript requires to spread them into the two
 * colour arguments of `caida` and `diagonal`.
 */
const PAPEL = ['#FFFFFF', '#D3DED8'] as const;
const VERDE = ['#6EE7A0', '#15A34A'] as const;
const GRIS = '#9AA8A0';
const GRIS_CLARO = '#C2CDC7';

/**
 * A ring with no fill of its own: it takes `none` from the root that `lamina` writes. `mas` is put
 * into the tag as it is, so it must begin with a space.
 */
const aro = (x: number, y: number, r: number, grosor: number, fuerza: number, mas = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" stroke="#FFFFFF" stroke-width="${grosor}" opacity="${fuerza}"${mas}/>`;

const forma = (d: string, color: string, mas = '') => `<path d="${d}" fill="${color}"${mas}/>`;

/** Head and shoulders, `x` in the middle and `y` at the top of the head. */
const busto = (x: number, y: number, r: number, color: string, mas = '') => {
  // Half the width of the shoulders. A radius of 18 gives 35, so with `x` at 115 they reach from
  // 80 to 150.
  const ancho = Math.round(r * 1.95);
  // With `y` at 22 and a radius of 18 the shoulders begin at 65 and end at 103. The head ends at
  // 58, so the two never overlap and a translucent bust shows no darker patch.
  const [cuello, pie] = [Math.round(y + r * 2.4), Math.round(y + r * 4.5)];
  const hombro = `${cuello + Math.round(r * 0.6)}`;
  const curva = Math.round(ancho * 0.55);
  return (
    disco(x, y + r, r, color, mas) +
    forma(
      `M${x - ancho} ${pie - 6}C${x - ancho} ${hombro} ${x - curva} ${cuello} ${x} ${cuello}S${x + ancho} ${hombro} ${x + ancho} ${pie - 6}a6 6 0 0 1 -6 6H${x - ancho + 6}a6 6 0 0 1 -6 -6z`,
      color,
      mas,
    )
  );
};

/**
 * The signature is inside the turned group and tilts with the sheet; ribbon and seal stay upright.
 * The two ribbon tails mirror each other about x = 180 and come before the seal, which hides their
 * upper ends.
 */
export const firmaCert = lamina(
  240,
  190,
  definir(
    halo('firmaCert-luz', '#22C55E', 0.3),
    caida('firmaCert-papel', '#FFFFFF', '#D8E2DC'),
    diagonal('firmaCert-titulo', '#3B82F6', '#1D4FC4'),
    diagonal('firmaCert-sello', '#7BF0A8', '#15A34A'),
  ),
  '<ellipse cx="120" cy="95" rx="118" ry="92" fill="url(#firmaCert-luz)"/>',
  '<ellipse cx="112" cy="172" rx="80" ry="7" fill="#000000" opacity="0.4"/>',
  girar(
    -5,
    110,
    90,
    papel({
      x: 32,
      y: 24,
      ancho: 154,
      alto: 134,
      radio: 11,
      doblez: 26,
      color: 'url(#firmaCert-papel)',
    }),
    barra(50, 44, 62, 10, 'url(#firmaCert-titulo)'),
    renglones(50, 5, GRIS, [
      [67, 112],
      [79, 96],
    ]),
    renglones(50, 4, GRIS_CLARO, [
      [93, 104],
      [103, 84],
      [113, 60],
    ]),
    linea(
      'M52 139c5-11 12-16 14-11s-9 16-4 16 9-14 14-14 0 12 5 12 6-9 10-9 2 8 7 8 8-4 16-5',
      3.4,
      '#3B82F6',
    ),
  ),
  forma('M163 138l17 8-7 38-8.5-10-11.5 4z', '#16A34A'),
  forma('M197 138l-17 8 7 38 8.5-10 11.5 4z', '#16A34A'),
  disco(180, 122, 32, 'url(#firmaCert-sello)'),
  aro(180, 122, 31, 2, 0.5),
  aro(180, 122, 25, 1.6, 0.4, ' stroke-dasharray="2.5 4" stroke-linecap="round"'),
  linea('M167.5 123l9 9 17-19', 6),
);

/**
 * Flat colours, so there is nothing to define. The cloud sets fill and stroke opacity apart, since
 * a single `opacity` would dim its outline as much as its inside. The solid shield comes later and
 * covers the cloud's lower right.
 */
export const slideContingencia = lamina(
  180,
  150,
  forma(
    'M46 106a27 27 0 0 1-4-53.7 36 36 0 0 1 69-6.3 30 30 0 0 1 10 60z',
    '#FFFFFF',
    ' fill-opacity="0.2" stroke="#FFFFFF" stroke-opacity="0.75" stroke-width="3" stroke-linejoin="round"',
  ),
  linea('M116 26L34 118', 7),
  forma(
    'M134 68c8 6 16 9 25 10a4 4 0 0 1 3.5 4v21c0 16-11 27-26.5 34a5 5 0 0 1-4 0c-15.5-7-26.5-18-26.5-34V82a4 4 0 0 1 3.5-4c9-1 17-4 25-10z',
    '#FFFFFF',
  ),
  linea('M122.5 103.5l8.5 8.5 15.5-17', 6, '#B4540A'),
);

/**
 * Without `doblez` the sheet is a plain rounded rectangle, and it turns about its own middle, 84,
 * 78. The ribbon tails again go under the disc.
 */
export const slideFirma = lamina(
  180,
  150,
  definir(caida('slideFirma-papel', '#FFFFFF', '#E7E0FB')),
  girar(
    -8,
    84,
    78,
    papel({ x: 38, y: 20, ancho: 92, alto: 116, radio: 10, color: 'url(#slideFirma-papel)' }),
    barra(52, 36, 40, 9, '#6234C9'),
    renglones(52, 5, '#B9A6F0', [
      [56, 64],
      [68, 52],
    ]),
    renglones(52, 4, '#D8CDF7', [
      [82, 62],
      [92, 46],
      [102, 30],
    ]),
  ),
  forma('M121 113l13 7-5.5 27-6.5-7.5-9 3z', '#22C55E'),
  forma('M147 113l-13 7 5.5 27 6.5-7.5 9 3z', '#22C55E'),
  disco(134, 101, 25, '#4BE38A'),
  aro(134, 101, 25, 2.5, 0.9),
  linea('M124 102l7 7 13-14.5', 5),
);

/**
 * `[x, height, opacity]` of each column; they grow more solid towards the last.
 */
const COLUMNAS_DE_LA_SEMANA = [
  [24, 40, 0.28],
  [50, 58, 0.38],
  [76, 49, 0.48],
  [102, 72, 0.62],
  [128, 92, 1],
] as const;

/**
 * Subtracting the height from 142 stands the columns on one line: a height of 40 starts at 102,
 * one of 92 at 50. The steps of the trend line add up to 140, 20, the point where the arrowhead's
 * two strokes meet.
 */
export const slideSemana = lamina(
  180,
  150,
  ...COLUMNAS_DE_LA_SEMANA.map(
    ([x, alto, fuerza]) =>
      `<rect x="${x}" y="${142 - alto}" width="18" height="${alto}" rx="6" fill="#FFFFFF"${opaco(fuerza)}/>`,
  ),
  linea('M26 82l27-20 26 12 29-30 32-24M124 18.6L140 20l-3.1 15.7', 5, '#FFFFFF', opaco(0.9)),
);

/**
 * A box seen from a corner: its three faces meet at 90, 68 and share their edges, so a corner must
 * be moved in each path that touches it. The white strip crosses the top and hangs 15 down the
 * right face; the label lies on the left one.
 */
export const tileCatalogo = lamina(
  160,
  130,
  definir(
    caida('tileCatalogo-tapa', '#FFC48A', '#FF9A4D'),
    caida('tileCatalogo-frente', '#FF9A4D', '#EA6A12'),
    caida('tileCatalogo-lado', '#EA6A12', '#B94A08'),
  ),
  forma(
    'M90 68L90 122.1A7 7 0 0 1 86.8 121.3L43.8 99A7 7 0 0 1 40 92.8L40 46.2A7 7 0 0 1 41 42.6z',
    'url(#tileCatalogo-frente)',
  ),
  forma(
    'M90 68L139 42.6A7 7 0 0 1 140 46.2L140 92.8A7 7 0 0 1 136.2 99L93.2 121.3A7 7 0 0 1 90 122.1z',
    'url(#tileCatalogo-lado)',
  ),
  forma(
    'M90 68L41 42.6A7 7 0 0 1 43.8 40L86.8 17.7A7 7 0 0 1 93.2 17.7L136.2 40A7 7 0 0 1 139 42.6z',
    'url(#tileCatalogo-tapa)',
  ),
  forma('M70 26.4L60 31.6L110 57.6v15L120 67.4V52.4z', '#FFFFFF', opaco(0.92)),
  forma(
    'M50 77.5A2 2 0 0 1 52.9 75.7L71.9 85.6A2 2 0 0 1 73 87.4L73 95.9A2 2 0 0 1 70.1 97.6L51.1 87.8A2 2 0 0 1 50 86z',
    '#FFFFFF',
    opaco(0.9),
  ),
  disco(30, 30, 3.5, '#FFD3A8'),
  disco(146, 22, 2.5, '#FFD3A8'),
);

/**
 * The figure behind is drawn first, and the front one partly covers it. The light arc has the same
 * centre as the front head, 69, 49, and runs 7.5 inside its edge.
 */
export const tileClientes = lamina(
  160,
  130,
  definir(
    caida('tileClientes-frente', '#B9A6FF', '#7C4DFF'),
    caida('tileClientes-fondo', '#D4C8FF', '#A48BFF'),
  ),
  busto(115, 22, 18, 'url(#tileClientes-fondo)', opaco(0.85)),
  busto(69, 26, 23, 'url(#tileClientes-frente)'),
  linea('M54 45a15.5 15.5 0 0 1 10-10.5', 3, '#FFFFFF', opaco(0.45)),
);

/** Three sheets fanned about their lower middle, the front one printed. */
function abanico(
  nombre: string,
  [x, y]: readonly [number, number],
  fondos: readonly (readonly [grados: number, color: string, fuerza: number])[],
  frente: number,
  titulo: string,
) {
  // Centred on `x` from side to side: 34 is half the width of 68. All the sheets share this size,
  // so they differ just by their turn and paint.
  const hoja = { x: x - 34, y: y - 50, ancho: 68, alto: 96, radio: 9 };
  // This point is 72 below the sheet's top and 24 above its foot, so turning moves the top edge
  // about three times as far as the bottom one.
  const eje = [x, y + 22] as const;
  // The first of `fondos` ends up at the very back. The print goes into the front sheet's own turn
  // and tilts with it. The caller must define the gradient `nombre-papel`, because this function
  // only refers to it.
  return (
    fondos
      .map(([grados, color, fuerza]) =>
        girar(grados, ...eje, papel({ ...hoja, color, mas: opaco(fuerza) })),
      )
      .join('') +
    girar(
      frente,
      ...eje,
      papel({ ...hoja, doblez: 18, color: `url(#${nombre}-papel)` }),
      barra(x - 23, y - 36, 26, 7, titulo),
      renglones(x - 23, 4.5, GRIS, [
        [y - 19, 46],
        [y - 9, 37],
      ]),
      renglones(x - 23, 3.5, GRIS_CLARO, [
        [y + 5, 46],
        [y + 14, 39],
        [y + 23, 22],
      ]),
    )
  );
}

/**
 * Negative degrees lean to the left: the back sheets stand at -18 and -8, the front one at 4.
 */
export const tileFacturas = lamina(
  160,
  130,
  definir(caida('tileFacturas-papel', ...PAPEL), diagonal('tileFacturas-sello', ...VERDE)),
  abanico(
    'tileFacturas',
    [78, 62],
    [
      [-18, '#8FB0F7', 0.5],
      [-8, '#BCD0FA', 0.8],
    ],
    4,
    '#3B82F6',
  ),
  disco(115, 96, 20, 'url(#tileFacturas-sello)'),
  aro(115, 96, 20, 2.4, 0.9),
  linea('M106.5 96.5l5.8 5.8 11.5-12.5', 4.4),
);

/**
 * The plus is centred on the badge at 136, 112: each stroke is 19 long and starts 9.5 before the
 * centre.
 */
export const vacioFacturas = lamina(
  200,
  150,
  definir(halo('vacioFacturas-luz', '#3B82F6', 0.22), caida('vacioFacturas-papel', ...PAPEL)),
  '<ellipse cx="100" cy="75" rx="98" ry="74" fill="url(#vacioFacturas-luz)"/>',
  abanico(
    'vacioFacturas',
    [95, 74],
    [
      [-14, '#7F9CE0', 0.45],
      [-6, '#B3C7F2', 0.75],
    ],
    5,
    '#22C55E',
  ),
  disco(136, 112, 22, '#22C55E'),
  aro(136, 112, 22, 2.6, 0.9),
  linea('M126.5 112h19M136 102.5v19', 4.8),
);

/**
 * The torn edge is eight steps of 8.25, which make 66, the exact width from 114 back to 48; a step
 * changed alone would slant the left side. The dashes of 1 with round ends show as dots.
 */
export const tilePos = lamina(
  160,
  130,
  definir(caida('tilePos-papel', ...PAPEL), diagonal('tilePos-moneda', ...VERDE)),
  girar(
    8,
    82,
    62,
    forma(
      'M56 8H106a8 8 0 0 1 8 8V118l-8.25-7-8.25 7-8.25-7-8.25 7-8.25-7-8.25 7-8.25-7-8.25 7V16a8 8 0 0 1 8-8z',
      'url(#tilePos-papel)',
    ),
    barra(58, 20, 28, 7, '#22C55E'),
    renglones(58, 4, GRIS, [
      [36, 46],
      [45, 38],
      [54, 42],
    ]),
    linea('M58 68.5H104', 2, '#B3C1B9', ' stroke-dasharray="1 5"'),
    '<rect x="58" y="78" width="17" height="17" rx="4" fill="#0B1410"/>',
    '<rect x="81" y="78" width="23" height="8" rx="4" fill="#0B1410"/>',
  ),
  disco(124, 94, 24, 'url(#tilePos-moneda)'),
  aro(124, 94, 24, 2.2, 0.9),
  aro(124, 94, 18.5, 1.4, 0.5, ' stroke-dasharray="2 3.5" stroke-linecap="round"'),
  linea(
    'M130 88.5c-1-2-3.2-3-6-3-3.5 0-6 1.6-6 4.2 0 5.6 12.2 2.8 12.2 8.6 0 2.6-2.6 4.2-6.2 4.2-3 0-5.4-1.1-6.5-3.2M124 82v24',
    3,
  ),
);

const COLUMNAS_DE_REPORTES = [
  [34, 36, 0.5],
  [60, 54, 0.7],
  [86, 47, 0.85],
  [112, 80, 1],
] as const;

/**
 * The columns stand on 126. The gradient is laid over each column by itself, so a short one runs
 * through both colours just as a tall one does. The line ends at 122, 25, under the white dot.
 */
export const tileReportes = lamina(
  160,
  130,
  definir(caida('tileReportes-barra', '#FF8EC4', '#D82A83')),
  ...COLUMNAS_DE_REPORTES.map(
    ([x, alto, fuerza]) =>
      `<rect x="${x}" y="${126 - alto}" width="19" height="${alto}" rx="6" fill="url(#tileReportes-barra)"${opaco(fuerza)}/>`,
  ),
  linea('M32 74l30-22 28 9 32-36', 4.5),
  disco(123, 23.5, 7, '#FFFFFF'),
);
