/*
 * Holds the fixed colours, text styles and measures that the screens draw with. `noche` has ready
 * CSS strings, while `luz` keeps bare RGB triples so that each use can add its own opacity, in a
 * style or in an SVG stop.
 */
import { StyleSheet } from 'react-native';
import { FAMILIA } from '../familia';

/** The sign-in and sign-up screens: near-black green ground, mint and green light. */
export const noche = {
  fondo: '#050807',
  fondo2: '#0B110E',
  fondo3: '#111A15',
  linea: 'rgba(214,255,228,0.09)',
  linea2: 'rgba(214,255,228,0.16)',
  linea3: 'rgba(214,255,228,0.26)',
  texto: '#F2F6F3',
  texto2: '#A7B5AD',
  texto3: '#7F8F86',
  verde: '#4BE38A',
  verde2: '#22C55E',
  tinta: '#04110A',
  error: '#FF8A80',
  aviso: '#E9C46A',
} as const;

/** Colours of the beam of light, from its white core to its halo, and the two fringes. */
export const luz = {
  l0: [244, 255, 248],
  l1: [166, 255, 200],
  l2: [53, 200, 114],
  l3: [14, 122, 61],
  f1: [94, 234, 212],
  f2: [200, 245, 110],
} as const;

/**
 * Takes a triple from `luz`, not a hex string from `noche`: `rgba(luz.l1, 0.9)` gives
 * rgba(166,255,200,0.9). Styles elsewhere write 75,227,138 by hand, which is `noche.verde`, so a
 * change to that green must reach them too.
 */
export const rgba = ([r, g, b]: readonly [number, number, number], alfa: number) =>
  `rgba(${r},${g},${b},${alfa})`;

/**
 * Letter spacing is in absolute units, so it must change with the size: -0.45 is one hundredth of
 * 45, and `titulo` uses two hundredths, -0.56 for 28.
 */
export const tipo = StyleSheet.create({
  titular: {
    fontFamily: FAMILIA.serif,
    fontSize: 45,
    lineHeight: 47,
    letterSpacing: -0.45,
    color: noche.texto,
  },
  titularCierre: {
    fontFamily: FAMILIA.serif,
    fontSize: 36,
    lineHeight: 39,
    letterSpacing: -0.36,
    color: noche.texto,
  },
  titularCapitulo: {
    fontFamily: FAMILIA.serif,
    fontSize: 44,
    lineHeight: 45,
    letterSpacing: -0.44,
    color: noche.texto,
  },
  titulo: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 28,
    lineHeight: 34,
    letterSpacing: -0.56,
    color: noche.texto,
  },
  bajada: { fontFamily: FAMILIA.sans, fontSize: 16, lineHeight: 24, color: noche.texto2 },
  cuerpo: { fontFamily: FAMILIA.sans, fontSize: 15, lineHeight: 21, color: noche.texto },
  fuerte: { fontFamily: FAMILIA.sansFuerte, fontSize: 16, lineHeight: 22, color: noche.texto },
  seccion: { fontFamily: FAMILIA.sansMedia, fontSize: 15, lineHeight: 20, color: noche.texto2 },
  etiqueta: { fontFamily: FAMILIA.sansMedia, fontSize: 13, lineHeight: 18, color: noche.texto2 },
  ayuda: { fontFamily: FAMILIA.sans, fontSize: 13, lineHeight: 19, color: noche.texto3 },
  legal: { fontFamily: FAMILIA.sans, fontSize: 13, lineHeight: 20, color: noche.texto3 },
  /** Without colour or line height: the button gives them. */
  boton: { fontFamily: FAMILIA.sansFuerte, fontSize: 17, letterSpacing: -0.17 },
});

/**
 * Plain numbers in React Native's density-independent units, ready for a style without a suffix.
 */
export const medida = {
  margen: 24,
  campo: 58,
  boton: 56,
  radioCampo: 14,
  radioTarjeta: 18,
} as const;
