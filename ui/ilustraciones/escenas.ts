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

const PAPEL = ['#FFFFFF', '#D3DED8'] as const;
const VERDE = ['#6EE7A0', '#15A34A'] as const;
const GRIS = '#9AA8A0';
const GRIS_CLARO = '#C2CDC7';

const aro = (x: number, y: number, r: number, grosor: number, fuerza: number, mas = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" stroke="#FFFFFF" stroke-width="${grosor}" opacity="${fuerza}"${mas}/>`;

const forma = (d: string, color: string, mas = '') => `<path d="${d}" fill="${color}"${mas}/>`;

/** Head and shoulders, `x` in the middle and `y` at the top of the head. */
const busto = (x: number, y: number, r: number, color: string, mas = '') => {
  const ancho = r * 1.95;
  const alto = r * 2.1;
  return (
    disco(x, y + r, r, color, mas) +
    forma(
      `M${x - ancho} ${y + r * 2.4 + alto - 6}C${x - ancho} ${y + r * 3} ${x - ancho * 0.55} ${y + r * 2.4} ${x} ${y + r * 2.4}S${x + ancho} ${y + r * 3} ${x + ancho} ${y + r * 2.4 + alto - 6}a6 6 0 0 1 -6 6H${x - ancho + 6}a6 6 0 0 1 -6 -6z`,
      color,
      mas,
    )
  );
};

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

const COLUMNAS_DE_LA_SEMANA = [
  [24, 40, 0.28],
  [50, 58, 0.38],
  [76, 49, 0.48],
  [102, 72, 0.62],
  [128, 92, 1],
] as const;

export const slideSemana = lamina(
  180,
  150,
  ...COLUMNAS_DE_LA_SEMANA.map(
    ([x, alto, fuerza]) =>
      `<rect x="${x}" y="${142 - alto}" width="18" height="${alto}" rx="6" fill="#FFFFFF"${opaco(fuerza)}/>`,
  ),
  linea('M26 82l27-20 26 12 29-30 32-24M124 18.6L140 20l-3.1 15.7', 5, '#FFFFFF', opaco(0.9)),
);

export const tileCatalogo = lamina(
  160,
  130,
  definir(
    caida('tileCatalogo-tapa', '#FFC48A', '#FF9A4D'),
    caida('tileCatalogo-frente', '#FF9A4D', '#EA6A12'),
    caida('tileCatalogo-lado', '#EA6A12', '#B94A08'),
  ),
  forma(
    'M80 70V121.1A7 7 0 0 1 76.8 120.3L35.8 99A7 7 0 0 1 32 92.8V49.3A7 7 0 0 1 33 45.6z',
    'url(#tileCatalogo-frente)',
  ),
  forma(
    'M80 70L127 45.6A7 7 0 0 1 128 49.3V92.8A7 7 0 0 1 124.2 99L83.2 120.3A7 7 0 0 1 80 121.1z',
    'url(#tileCatalogo-lado)',
  ),
  forma(
    'M80 70L33 45.6A7 7 0 0 1 35.8 43L76.8 21.7A7 7 0 0 1 83.2 21.7L124.2 43A7 7 0 0 1 127 45.6z',
    'url(#tileCatalogo-tapa)',
  ),
  forma('M60.8 30L51.2 35L99.2 60V74.5L108.8 69.5V55z', '#FFFFFF', opaco(0.92)),
  forma(
    'M42 76.5a1.5 1.5 0 0 1 2.2-1.3L61 84a3 3 0 0 1 1.6 2.6V96a1.5 1.5 0 0 1-2.2 1.3L43.6 88.5A3 3 0 0 1 42 85.9z',
    '#FFFFFF',
    opaco(0.9),
  ),
  disco(24, 32, 3.5, '#FFD3A8'),
  disco(138, 26, 2.5, '#FFD3A8'),
);

export const tileClientes = lamina(
  160,
  130,
  definir(
    caida('tileClientes-frente', '#B9A6FF', '#7C4DFF'),
    caida('tileClientes-fondo', '#D4C8FF', '#A48BFF'),
  ),
  busto(108, 18, 17, 'url(#tileClientes-fondo)', opaco(0.85)),
  busto(64, 24, 21, 'url(#tileClientes-frente)'),
  linea('M50.5 41a14 14 0 0 1 9-9.5', 3, '#FFFFFF', opaco(0.45)),
);

/** Three sheets fanned about their lower middle, the front one printed. */
function abanico(
  nombre: string,
  [x, y]: readonly [number, number],
  fondos: readonly (readonly [grados: number, color: string, fuerza: number])[],
  frente: number,
  titulo: string,
) {
  const hoja = { x: x - 30, y: y - 44, ancho: 60, alto: 84, radio: 8 };
  const eje = [x, y + 20] as const;
  return (
    fondos
      .map(([grados, color, fuerza]) =>
        girar(grados, ...eje, papel({ ...hoja, color, mas: opaco(fuerza) })),
      )
      .join('') +
    girar(
      frente,
      ...eje,
      papel({ ...hoja, doblez: 16, color: `url(#${nombre}-papel)` }),
      barra(x - 20, y - 31, 22, 6, titulo),
      renglones(x - 20, 4, GRIS, [
        [y - 17, 40],
        [y - 8, 32],
      ]),
      renglones(x - 20, 3, GRIS_CLARO, [
        [y + 4, 40],
        [y + 12, 34],
        [y + 20, 20],
      ]),
    )
  );
}

export const tileFacturas = lamina(
  160,
  130,
  definir(caida('tileFacturas-papel', ...PAPEL), diagonal('tileFacturas-sello', ...VERDE)),
  abanico(
    'tileFacturas',
    [78, 66],
    [
      [-18, '#8FB0F7', 0.5],
      [-8, '#BCD0FA', 0.8],
    ],
    4,
    '#3B82F6',
  ),
  disco(112, 98, 19, 'url(#tileFacturas-sello)'),
  aro(112, 98, 19, 2.2, 0.9),
  linea('M104 98.5l5.5 5.5 10.5-11.5', 4.2),
);

export const vacioFacturas = lamina(
  200,
  150,
  definir(halo('vacioFacturas-luz', '#3B82F6', 0.22), caida('vacioFacturas-papel', ...PAPEL)),
  '<ellipse cx="100" cy="75" rx="98" ry="74" fill="url(#vacioFacturas-luz)"/>',
  abanico(
    'vacioFacturas',
    [96, 76],
    [
      [-14, '#7F9CE0', 0.45],
      [-6, '#B3C7F2', 0.75],
    ],
    5,
    '#22C55E',
  ),
  disco(134, 112, 20, '#22C55E'),
  aro(134, 112, 20, 2.4, 0.9),
  linea('M125.5 112h17M134 103.5v17', 4.4),
);

export const tilePos = lamina(
  160,
  130,
  definir(caida('tilePos-papel', ...PAPEL), diagonal('tilePos-moneda', ...VERDE)),
  girar(
    8,
    74,
    62,
    forma(
      'M48 8H98a8 8 0 0 1 8 8V118l-8.25-7-8.25 7-8.25-7-8.25 7-8.25-7-8.25 7-8.25-7-8.25 7V16a8 8 0 0 1 8-8z',
      'url(#tilePos-papel)',
    ),
    barra(50, 20, 28, 7, '#22C55E'),
    renglones(50, 4, GRIS, [
      [36, 46],
      [45, 38],
      [54, 42],
    ]),
    linea('M50 68.5H96', 2, '#B3C1B9', ' stroke-dasharray="1 5"'),
    '<rect x="50" y="78" width="17" height="17" rx="4" fill="#0B1410"/>',
    '<rect x="73" y="78" width="23" height="8" rx="4" fill="#0B1410"/>',
  ),
  disco(118, 94, 24, 'url(#tilePos-moneda)'),
  aro(118, 94, 24, 2.2, 0.9),
  aro(118, 94, 18.5, 1.4, 0.5, ' stroke-dasharray="2 3.5" stroke-linecap="round"'),
  linea(
    'M124 88.5c-1-2-3.2-3-6-3-3.5 0-6 1.6-6 4.2 0 5.6 12.2 2.8 12.2 8.6 0 2.6-2.6 4.2-6.2 4.2-3 0-5.4-1.1-6.5-3.2M118 82v24',
    3,
  ),
);

const COLUMNAS_DE_REPORTES = [
  [30, 34, 0.5],
  [56, 50, 0.7],
  [82, 44, 0.85],
  [108, 74, 1],
] as const;

export const tileReportes = lamina(
  160,
  130,
  definir(caida('tileReportes-barra', '#FF8EC4', '#D82A83')),
  ...COLUMNAS_DE_REPORTES.map(
    ([x, alto, fuerza]) =>
      `<rect x="${x}" y="${120 - alto}" width="19" height="${alto}" rx="6" fill="url(#tileReportes-barra)"${opaco(fuerza)}/>`,
  ),
  linea('M28 70l30-20 27 9 33-34', 4.5),
  disco(121, 22, 7, '#FFFFFF'),
);
