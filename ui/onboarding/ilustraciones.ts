/*
 * Builds four pictures as SVG text when the module loads. Small helpers return fragments for
 * sheets, bars and check marks; lamina wraps them in an svg with shared gradients, and ancha adds
 * the glow and the beam for the three wide pictures. SVG paints in order, so the sequence of the
 * fragments decides what covers what.
 */
import type { Lamina } from '../dibujo/Dibujo';

/*
 * The sign-up pictures: light paper and dark things, each sheet with the seal's cut corner, lit by
 * the backdrop's beam. Names of gradients begin with the picture's, so two pictures never share one.
 */

const TINTA = '#0B1410';
const BORDE = '#27362E';
const BLANCO = '#F4FFF8';
const MENTA = '#A6FFC8';
const VERDE = '#35C872';

/**
 * Runs from top to bottom in units of the filled shape's own box, so each shape gets the full
 * change of colour whatever its size.
 */
const degradado = (id: string, de: string, a: string) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${de}"/><stop offset="1" stop-color="${a}"/></linearGradient>`;

/** A sheet with its top right corner cut off, and the light along the cut. */
function hoja(
  [x, y, ancho, alto]: readonly number[],
  relleno: string,
  { corte = 16, r = 7, borde = '', luz = MENTA } = {},
) {
  // Right and bottom edges: [52, 18, 108, 136] ends at 160 and 154.
  const [derecha, abajo] = [x! + ancho!, y! + alto!];
  // That same sheet, with the default corte and r, starts at 59 18, runs to 144, slants to 160 34
  // and rounds the other three corners with arcs. Minus signs serve as separators before r, so r
  // can't be negative. The slant is drawn again as a separate line to carry the light.
  return `<path d="M${x! + r} ${y}H${derecha - corte}L${derecha} ${y! + corte}V${abajo - r}a${r} ${r} 0 0 1-${r} ${r}H${x! + r}a${r} ${r} 0 0 1-${r}-${r}V${y! + r}a${r} ${r} 0 0 1 ${r}-${r}Z" fill="${relleno}"${borde && ` stroke="${borde}"`}/>
  <path d="M${derecha - corte} ${y}L${derecha} ${y! + corte}" stroke="${luz}" stroke-width="1.6" stroke-linecap="round"/>`;
}

/** Text drawn as rounded bars: x, y, width and, if not 5, height. */
const barras = (color: string, ...lista: readonly (readonly number[])[]) =>
  lista
    .map(
      ([x, y, ancho, alto = 5]) =>
        `<rect x="${x}" y="${y}" width="${ancho}" height="${alto}" rx="${alto / 2}" fill="${color}"/>`,
    )
    .join('');

/**
 * The mark is centred on x and y and is twice lado wide. With x 200, y 253 and lado 10 it goes
 * from 190 253 down to 197 260 and up to 210 246.
 */
const check = (x: number, y: number, lado: number, color: string, grosor: number) =>
  `<path d="M${x - lado} ${y}l${lado * 0.7} ${lado * 0.7} ${lado * 1.3}-${lado * 1.4}" stroke="${color}" stroke-width="${grosor}" stroke-linecap="round" stroke-linejoin="round"/>`;

/**
 * Each gradient id starts with nombre, and the drawings write those ids out in full, as in
 * url(#caja-papel). Changing a name in one place only leaves its fills without a gradient.
 */
function lamina(nombre: string, ancho: number, alto: number, defs: string, dibujo: string): Lamina {
  return {
    ancho,
    alto,
    xml: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${ancho} ${alto}" fill="none"><defs>
    ${degradado(`${nombre}-papel`, '#F5F9F6', '#CFDBD4')}${degradado(`${nombre}-oscuro`, '#121D17', '#0A110D')}
    ${degradado(`${nombre}-verde`, '#4BE38A', '#16A34A')}
    <radialGradient id="${nombre}-resplandor"><stop offset="0" stop-color="${VERDE}" stop-opacity="0.3"/><stop offset="1" stop-color="${VERDE}" stop-opacity="0"/></radialGradient>
    ${defs}</defs>${dibujo}</svg>`,
  };
}

/** The wide pictures lie over a green glow, crossed by the beam. */
function ancha(nombre: string, dibujo: string, defs = ''): Lamina {
  // The gradient uses the picture's coordinates and the same end points as the line in linea, so
  // the two must change together. It peaks at 0.35 of the way and has fallen to 0.6 of alfa at
  // 0.7.
  const rayo = (id: string, color: string, alfa: number) =>
    `<linearGradient id="${nombre}-${id}" gradientUnits="userSpaceOnUse" x1="150" y1="-6" x2="348" y2="192"><stop offset="0" stop-color="${color}" stop-opacity="0"/><stop offset="0.35" stop-color="${color}" stop-opacity="${alfa}"/><stop offset="0.7" stop-color="${color}" stop-opacity="${alfa * 0.6}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></linearGradient>`;
  // Halo strokes of 10, 6 and 3 lie on top of each other, so the glow grows denser towards the
  // middle without a blur filter. The thin core goes over them.
  const linea = (id: string, grosor: number) =>
    `<path d="M150-6L348 192" stroke="url(#${nombre}-${id})" stroke-width="${grosor}"/>`;
  return lamina(
    nombre,
    342,
    176,
    rayo('halo', VERDE, 0.16) + rayo('nucleo', BLANCO, 1) + defs,
    `<ellipse cx="171" cy="92" rx="170" ry="84" fill="url(#${nombre}-resplandor)"/>
    ${linea('halo', 10)}${linea('halo', 6)}${linea('halo', 3)}${linea('nucleo', 1.4)}${dibujo}`,
  );
}

/**
 * Only the points, joined by L: whoever draws them adds the M and the Z and moves the centre away
 * from 0 0.
 */
const ROSETA = Array.from({ length: 24 }, (_, i) => {
  // Outer and inner points alternate every 15°, which makes 12 tips. The first is 19.50 0.00, the
  // second 15.94 4.27.
  const r = i % 2 ? 16.5 : 19.5;
  const giro = (i * Math.PI) / 12;
  return `${(r * Math.cos(giro)).toFixed(2)} ${(r * Math.sin(giro)).toFixed(2)}`;
}).join('L');

/**
 * The ribbons come before the rosette, which hides their upper ends. The card turns by 7° about
 * its own centre, 232 66. The key needs the evenodd rule to leave the hole in its ring open.
 */
const CREDENCIALES = ancha(
  'credenciales',
  `${hoja([52, 18, 108, 136], 'url(#credenciales-oscuro)', { borde: BORDE })}
  ${barras('#3E5348', [68, 38, 46, 6])}
  ${barras('#27362E', [68, 56, 76], [68, 68, 76], [68, 80, 60], [68, 92, 70], [68, 104, 40])}
  <path d="M121 128l-7 30 10-5 6 9 5-32M139 128l8 30-10-5-6 9-4-32" fill="#0F7A3E"/>
  <g transform="translate(130 124)"><path d="M${ROSETA}Z" fill="url(#credenciales-verde)" stroke="#0F7A3E" stroke-linejoin="round"/><circle r="12.5" stroke="${MENTA}" stroke-opacity="0.6"/>${check(0, 0.6, 5.4, TINTA, 2.8)}</g>
  <g transform="rotate(7 232 66)">
  <rect x="166" y="24" width="132" height="84" rx="10" fill="url(#credenciales-oscuro)" stroke="${BORDE}"/>
  <path d="M176 24.500H288" stroke="${MENTA}" stroke-opacity="0.35" stroke-linecap="round"/>
  <rect x="178" y="40" width="36" height="44" rx="6" fill="#1B2B23"/>
  <circle cx="196" cy="56" r="7" fill="#5C7567"/><path d="M182.500 84c1-11 6-16.500 13.500-16.500s12.500 5.500 13.500 16.500Z" fill="#5C7567"/>
  ${barras('#5C7567', [226, 42, 54, 6])}${barras('#2C3E35', [226, 56, 42], [226, 67, 50], [226, 78, 30])}
  ${barras(VERDE, [178, 93, 24, 4])}</g>
  <g transform="translate(236 138) rotate(-26)">
  <path d="M-13-6.500H44l5 6.500-6.500 7-5.500-4.500-6 4.500-5.500-4.500-5.500 4.500H-13a18 18 0 1 1 0-13.500ZM-30-6.500a6.500 6.500 0 1 0 0 13 6.500 6.500 0 0 0 0-13Z" fill="url(#credenciales-llave)" stroke="#5C7567" stroke-width="1.400" stroke-linejoin="round" fill-rule="evenodd"/>
  <path d="M-46-5a17 17 0 0 1 14-12" stroke="${MENTA}" stroke-width="1.600" stroke-linecap="round"/><path d="M-6-2.500H40" stroke="${MENTA}" stroke-opacity="0.3" stroke-width="1.200" stroke-linecap="round"/></g>`,
  degradado('credenciales-llave', '#22352B', '#101A15'),
);

/** "0003" in the app's semibold face: a picture can't load a font. */
const CERO =
  'M10.23 .48Q7.53 .48 5.54-.87 3.54-2.22 2.46-4.71 1.38-7.2 1.38-10.62T2.46-16.54Q3.54-19.05 5.54-20.41 7.53-21.78 10.23-21.78 12.99-21.78 14.97-20.41 16.95-19.05 18.03-16.56 19.11-14.07 19.11-10.62 19.11-7.2 18.03-4.71 16.95-2.22 14.97-.87 12.99 .48 10.23 .48ZM10.23-2.91Q12.57-2.91 13.83-4.87 15.09-6.84 15.09-10.62 15.09-13.14 14.52-14.88 13.95-16.62 12.89-17.5 11.82-18.39 10.23-18.39 8.7-18.39 7.62-17.5 6.54-16.62 5.97-14.88 5.4-13.14 5.4-10.62 5.4-6.84 6.66-4.87 7.92-2.91 10.23-2.91Z';
const TRES =
  'M9.48 .48Q5.67 .48 3.6-1.27 1.53-3.03 1.38-6L5.37-6.18Q5.55-4.47 6.65-3.69 7.74-2.91 9.48-2.91 10.65-2.91 11.61-3.25 12.57-3.6 13.14-4.32 13.71-5.04 13.71-6.18 13.71-7.92 12.54-8.76 11.37-9.6 9.42-9.6H7.56V-12.69H9.42Q10.95-12.69 11.99-13.33 13.02-13.98 13.02-15.51 13.02-16.89 12.17-17.64 11.31-18.39 9.51-18.39 7.74-18.39 6.84-17.67 5.94-16.95 5.76-15.78L1.77-15.99Q2.1-18.63 4.1-20.2 6.09-21.78 9.51-21.78 11.91-21.78 13.59-21.06 15.27-20.34 16.16-19.02 17.04-17.7 17.04-15.87 17.04-13.95 15.78-12.72 14.52-11.49 12.18-11.07V-11.58Q14.79-11.22 16.26-9.73 17.73-8.25 17.73-5.97 17.73-3.93 16.71-2.49 15.69-1.05 13.83-.28 11.97 .48 9.48 .48Z';
/**
 * The digits stand 21.49 apart, at 0, 21.49, 42.98 and 64.47, on a baseline at y 0; the group
 * around them sets the place.
 */
const NUMERO = [CERO, CERO, CERO, TRES]
  .map((d, i) => `<path d="${d}" transform="translate(${i * 21.49} 0)" fill="${TINTA}"/>`)
  .join('');

/**
 * All receipts turn about the same point, 90 170, below their lower left corner, so different
 * angles spread them like a fan. dibujo is inside the group and turns with its sheet.
 */
const recibo = (grados: number, relleno: string, luz: string, dibujo = '') =>
  `<g transform="rotate(${grados} 90 170)">${hoja([74, 44, 196, 96], relleno, { luz, r: 8 })}
  <path d="M98 52V132" stroke="${TINTA}" stroke-opacity="0.28" stroke-width="1.600" stroke-dasharray="3 4"/>${dibujo}</g>`;

/**
 * Painted from back to front: -12°, -5° and then 3°, the only one with content, since the others
 * are mostly covered.
 */
const CAJA = ancha(
  'caja',
  `${recibo(-12, '#4A5A51', '#7FA892')}${recibo(-5, '#8C9C93', '#C4E8D3')}
  ${recibo(
    3,
    'url(#caja-papel)',
    VERDE,
    `${barras('#A9B8B0', [114, 60, 52])}<g transform="translate(113 102)">${NUMERO}</g>
    ${barras('#C2CEC7', [114, 116, 84])}
    <circle cx="236" cy="96" r="17" fill="url(#caja-verde)"/>${check(236, 96.5, 7, TINTA, 3.2)}`,
  )}`,
);

/**
 * The order puts the sheet inside the envelope: first the back with its open flap, then the sheet,
 * then the front that covers its lower part.
 */
const SOLICITUD = ancha(
  'solicitud',
  `<path d="M84 84L160 34a18 18 0 0 1 20 0L256 84V96H84Z" fill="#0A110D" stroke="${BORDE}" stroke-linejoin="round"/>
  <g transform="rotate(-6 170 80)">${hoja([106, 16, 128, 120], 'url(#solicitud-papel)', { corte: 20 })}
  ${barras('#7E9087', [122, 34, 48, 6])}${barras('#B9C6BF', [122, 50, 92], [122, 62, 96], [122, 74, 70])}</g>
  <path d="M84 84L158 128a24 24 0 0 0 24 0L256 84V156a10 10 0 0 1-10 10H94a10 10 0 0 1-10-10Z" fill="url(#solicitud-oscuro)" stroke="${BORDE}" stroke-linejoin="round"/>
  <path d="M87 163L146 121M253 163L194 121" stroke="${BORDE}" stroke-linecap="round"/>
  <circle cx="268" cy="62" r="3" fill="${VERDE}" fill-opacity="0.9"/><circle cx="282" cy="48" r="2.400" fill="${VERDE}" fill-opacity="0.6"/><circle cx="294" cy="36" r="1.800" fill="${VERDE}" fill-opacity="0.35"/>`,
);

// Teeth of 11 × 8 along the torn foot.
const DIENTES = Array.from({ length: 18 }, () => 'l-5.5 8-5.5-8').join('');
/**
 * Each 1 becomes a square of 5, so seven rows of seven fill 35 × 35. It is only decoration: a real
 * QR code has at least 21 modules a side.
 */
const QR = ['1110111', '1010101', '1110011', '0001100', '1110101', '1010011', '1110110']
  .flatMap((fila, y) =>
    [...fila].map((punto, x) => (punto === '1' ? `M${x * 5} ${y * 5}h5v5h-5z` : '')),
  )
  .join('');
/**
 * The amount is aligned to the right at 232: with monto 34 its bar starts at 198.
 */
const renglon = (y: number, ancho: number, monto: number) =>
  barras('#A9B8B0', [70, y, ancho, 6]) + barras('#7E9087', [232 - monto, y, monto, 6]);

/**
 * The torn foot has to close the outline: 18 teeth of 11 take 198 from the right edge at 249 and
 * end at 51, where the left edge rises. A change in the sheet's width needs a matching number of
 * teeth.
 */
const DTE = lamina(
  'dte',
  300,
  330,
  `<linearGradient id="dte-glint" gradientUnits="userSpaceOnUse" x1="188" y1="-6" x2="292" y2="98"><stop offset="0" stop-color="${BLANCO}" stop-opacity="0"/><stop offset="0.5" stop-color="${BLANCO}"/><stop offset="1" stop-color="${BLANCO}" stop-opacity="0"/></linearGradient>
  <radialGradient id="dte-sombra"><stop offset="0" stop-color="#000" stop-opacity="0.6"/><stop offset="1" stop-color="#000" stop-opacity="0"/></radialGradient>`,
  `<ellipse cx="150" cy="160" rx="150" ry="160" fill="url(#dte-resplandor)"/>
  <ellipse cx="150" cy="306" rx="106" ry="14" fill="url(#dte-sombra)"/>
  <path d="M60 22H221L249 50V288${DIENTES}V31a9 9 0 0 1 9-9Z" fill="url(#dte-papel)"/>
  <path d="M221 22L249 50" stroke="${MENTA}" stroke-width="2" stroke-linecap="round"/>
  <rect x="70" y="42" width="104" height="20" rx="6" fill="${TINTA}"/>${barras('#F5F9F6', [80, 50, 62, 4])}
  ${barras('#7E9087', [70, 76, 88, 6])}${barras('#B9C6BF', [70, 89, 120], [70, 100, 76])}
  <path d="M70 118H232M70 196H232" stroke="#9FB0A7" stroke-width="1.400" stroke-dasharray="4 4"/>
  ${renglon(132, 84, 34)}${renglon(150, 66, 28)}${renglon(168, 96, 38)}
  ${barras(TINTA, [70, 210, 44, 9], [176, 210, 56, 9])}
  <path transform="translate(70 236)" d="${QR}" fill="${TINTA}"/>
  <g transform="rotate(-12 200 252)"><circle cx="200" cy="252" r="29" fill="${VERDE}" fill-opacity="0.14" stroke="#1FA85A" stroke-width="3"/><circle cx="200" cy="252" r="22.500" stroke="#1FA85A" stroke-width="1.200" stroke-dasharray="2.500 3"/>${check(200, 253, 10, '#12894A', 4.4)}</g>
  <path d="M188-6L292 98" stroke="${VERDE}" stroke-opacity="0.14" stroke-width="9" stroke-linecap="round"/><path d="M194 0L286 92" stroke="${VERDE}" stroke-opacity="0.2" stroke-width="5" stroke-linecap="round"/><path d="M188-6L292 98" stroke="url(#dte-glint)" stroke-width="1.600"/>`,
);

/**
 * satisfies checks that each entry is a Lamina and still keeps the exact keys, which Ilustracion
 * uses as the type of its nombre.
 */
export const ILUSTRACIONES = {
  credenciales: CREDENCIALES,
  dte: DTE,
  caja: CAJA,
  solicitud: SOLICITUD,
} satisfies Record<string, Lamina>;
