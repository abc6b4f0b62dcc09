/*
 * Builds the document pictures, each a 120 by 120 sheet with a round badge. `documento` makes the
 * shared parts and calls `signo` last, with the badge's ink, so that the symbol lies on top.
 * Symbols are drawn in the picture's own coordinates, not relative to the badge, so moving the
 * badge means moving each of them.
 */
import type { Lamina } from '../dibujo/Dibujo';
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
  papel,
  renglones,
} from './piezas';

interface Documento {
  acento: string;
  /**
   * Opacity at the middle of the glow behind the sheet.
   */
  brillo?: number;
  /**
   * The first colour falls on the badge's top left, the second on its bottom right.
   */
  sello: readonly [claro: string, hondo: string];
  /** Light badges carry a dark symbol and a stronger ring. */
  tinta?: string;
  /** The symbol on the badge, whose centre is at 86, 86. */
  signo: (tinta: string) => string;
}

/** One sheet with a badge at its lower right: only the colours and the symbol differ. */
function documento(
  nombre: string,
  { acento, brillo = 0.34, sello, tinta = '#FFFFFF', signo }: Documento,
): Lamina {
  const id = (parte: string) => `${nombre}-${parte}`;
  // Definitions use `id` and fills use `con`, so both spell the same name: `dte01-luz` is filled
  // in as `url(#dte01-luz)`.
  const con = (parte: string) => `url(#${id(parte)})`;
  // The order is the order of painting. Only the sheet and its print turn, about 56, 57, which is
  // the sheet's middle (26 + 60 / 2, 12 + 90 / 2); shadow and badge stay upright. The ring's
  // radius of 20.2 plus half its stroke, 0.8, ends exactly on the badge's edge at 21.
  return lamina(
    120,
    120,
    definir(
      halo(id('luz'), acento, brillo),
      caida(id('papel'), '#FFFFFF', '#D8E2DC'),
      diagonal(id('sello'), ...sello),
    ),
    disco(60, 60, 58, con('luz')),
    '<ellipse cx="58" cy="109" rx="32" ry="4.5" fill="#000000" opacity="0.4"/>',
    girar(
      -6,
      56,
      57,
      papel({ x: 26, y: 12, ancho: 60, alto: 90, radio: 7, doblez: 18, color: con('papel') }),
      barra(35, 25, 24, 6, acento),
      renglones(35, 4, '#9AA8A0', [
        [39, 40],
        [48, 33],
      ]),
      renglones(35, 3, '#C2CDC7', [
        [60, 42],
        [68, 36],
        [76, 22],
      ]),
    ),
    disco(86, 86, 21, con('sello')),
    `<circle cx="86" cy="86" r="20.2" stroke="#FFFFFF" stroke-width="1.6" opacity="${tinta === '#FFFFFF' ? 0.4 : 0.5}"/>`,
    signo(tinta),
  );
}

/**
 * Takes the path and width now and the ink later, which gives the function that `signo` asks for.
 */
const trazo =
  (d: string, grosor = 3) =>
  (tinta: string) =>
    linea(d, grosor, tinta);

/**
 * A small figure, with `x` and `y` at the centre of the head; the body ends 11.6 lower, so a `y`
 * of 82 puts its base at 93.6.
 */
const persona = (x: number, y: number, tinta: string) =>
  disco(x, y, 3.1, tinta) +
  `<path d="M${x - 5.4} ${y + 11.6}c-.6 0-1-.5-.9-1.1.5-3.6 3-5.7 6.3-5.7s5.8 2.1 6.3 5.7c.1.6-.3 1.1-.9 1.1z" fill="${tinta}"/>`;

/** The truck's wheels, with a rim in the badge's own colour. */
const RUEDAS = [80, 92.5];

/**
 * The first argument repeats the key because the gradient ids are made from it; two entries with
 * the same one would clash.
 */
export const DOCUMENTOS = {
  dte01: documento('dte01', {
    acento: '#22C55E',
    brillo: 0.32,
    sello: ['#6EE7A0', '#15A34A'],
    signo: trazo('M77.5 86.5l6 6 11.5-12.5', 4.2),
  }),
  dte03: documento('dte03', {
    acento: '#3B82F6',
    sello: ['#7FB0FF', '#1F5FE0'],
    signo: trazo(
      'M79 95.5V78.5a2 2 0 0 1 2-2h6a2 2 0 0 1 2 2v17M89 84h2.5a2 2 0 0 1 2 2v9.5M75.5 95.5h21M84 81.5v.01M84 86v.01M84 90.5v.01',
      2.6,
    ),
  }),
  dte04: documento('dte04', {
    acento: '#EAB308',
    sello: ['#FDE047', '#D4A106'],
    tinta: '#2B2200',
    // The wheels come after the body. Under each dark disc of 2.6 lies a yellow one of 4.3, which
    // looks like a gap cut out of the truck.
    signo: (tinta) =>
      `<rect x="74.5" y="77.5" width="13.5" height="13.5" rx="2.2" fill="${tinta}"/>` +
      `<path d="M89.5 81.5h3.7a2 2 0 0 1 1.6.8l2.3 3.1a2 2 0 0 1 .4 1.2V89a2 2 0 0 1-2 2h-6z" fill="${tinta}"/>` +
      RUEDAS.map((x) => disco(x, 91, 4.3, '#E6BE1C') + disco(x, 91, 2.6, tinta)).join(''),
  }),
  dte05: documento('dte05', {
    acento: '#14B8A6',
    sello: ['#5EEAD4', '#0E8F82'],
    signo: trazo('M77.5 86h17', 4.2),
  }),
  dte06: documento('dte06', {
    acento: '#8B5CF6',
    brillo: 0.36,
    sello: ['#B79CFF', '#6D3FE0'],
    signo: trazo('M77.5 86h17M86 77.5v17', 4.2),
  }),
  dte07: documento('dte07', {
    acento: '#EC4899',
    sello: ['#FF8CC3', '#CC2A7C'],
    // A slash with a dot on either side: a percent sign.
    signo: (tinta) =>
      linea('M93 79L79 93', 3.4, tinta) + disco(80, 80.5, 3.2, tinta) + disco(92, 91.5, 3.2, tinta),
  }),
  dte08: documento('dte08', {
    acento: '#6366F1',
    brillo: 0.36,
    sello: ['#A5A8FF', '#4547D1'],
    signo: trazo('M86 76l8.7 5v10L86 96l-8.7-5V81zM77.3 81L86 86l8.7-5M86 86v10', 2.6),
  }),
  dte09: documento('dte09', {
    acento: '#84CC16',
    sello: ['#BEF264', '#65A30D'],
    tinta: '#1A2E05',
    // Two figures, each 9 away from the badge's centre, and an arrow from the left one to the
    // right.
    signo: (tinta) =>
      persona(77, 82, tinta) +
      persona(95, 82, tinta) +
      linea('M83 79h6M87 76.5l2.5 2.5-2.5 2.5', 2, tinta),
  }),
  dte11: documento('dte11', {
    acento: '#06B6D4',
    sello: ['#67E8F9', '#0891B2'],
    signo: trazo(
      'M96.5 86a10.5 10.5 0 1 1-21 0 10.5 10.5 0 0 1 21 0zM75.5 86h21M86 75.5c6 6 6 15 0 21-6-6-6-15 0-21z',
      2.4,
    ),
  }),
  dte14: documento('dte14', {
    acento: '#F97316',
    sello: ['#FFB36B', '#D95A06'],
    // A single figure, larger than `persona` draws: its head has a radius of 4.8 instead of 3.1.
    signo: (tinta) =>
      disco(86, 80.5, 4.8, tinta) +
      `<path d="M78.3 96c-.9 0-1.6-.8-1.5-1.7.7-4.7 4.5-7.3 9.2-7.3s8.5 2.6 9.2 7.3c.1.9-.6 1.7-1.5 1.7z" fill="${tinta}"/>`,
  }),
  dte15: documento('dte15', {
    acento: '#F43F5E',
    sello: ['#FF8DA0', '#D0213F'],
    // A heart that reaches 10.5 to each side of the badge's centre.
    signo: (tinta) =>
      `<path d="M86 96.5c-7-4.5-10.5-8.5-10.5-13.2a5.8 5.8 0 0 1 10.5-3.4 5.8 5.8 0 0 1 10.5 3.4c0 4.7-3.5 8.7-10.5 13.2z" fill="${tinta}"/>`,
  }),
};
