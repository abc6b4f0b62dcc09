/*
 * Holds the colours, sizes, spacing and shadows that older components and utility styles read.
 * Backgrounds, text colours and the default border come from the app's current tokens, so they
 * change along with them; the colour scales and the status colours are fixed here. Scales and
 * spacing are computed once, when the module loads.
 */
import type { ViewStyle } from 'react-native';
import { app } from '../tokens';

/** Tokens of a few older screens. New ones draw with `@/ui/tokens`. */

const PASOS = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900] as const;

/** Ten shades, lightest first. */
function escala(tonos: string) {
  // Shades are matched to `PASOS` by position, so the string needs ten, parted by single spaces:
  // the first becomes 50 and the sixth 500. The cast hides a missing one, which would be
  // `undefined` at run time.
  const lista = tonos.split(' ').map((tono) => `#${tono}`);
  return Object.fromEntries(PASOS.map((paso, i) => [paso, lista[i]])) as Record<
    (typeof PASOS)[number],
    string
  >;
}

/**
 * Neutral has one shade more than the other scales, added by hand because `PASOS` ends at 900.
 */
const neutral = {
  ...escala('FAFAFA F5F7F6 E0E0E0 C4C4C4 A7A7A7 7A7A7A 383838 2D2D2D 1C1C1C 121212'),
  950: '#0A0A0A',
};

export const colors = {
  primary: escala('F0FDF4 DCFCE7 BBF7D0 86EFAC 4ADE80 22C55E 16A34A 15803D 166534 14532D'),
  secondary: escala('FAF5FF F3E8FF E9D5FF D8B4FE C084FC A855F7 9333EA 7E22CE 6B21A8 581C87'),
  neutral,
  red: escala('FEF2F2 FEE2E2 FECACA FCA5A5 F87171 EF4444 DC2626 B91C1C 991B1B 7F1D1D'),
  amber: escala('FFFBEB FEF3C7 FDE68A FCD34D FBBF24 F59E0B D97706 B45309 92400E 78350F'),
  blue: escala('EFF6FF DBEAFE BFDBFE 93C5FD 60A5FA 3B82F6 2563EB 1D4ED8 1E40AF 1E3A8A'),
  yellow: escala('FEFCE8 FEF9C3 FEF08A FDE047 FACC15 EAB308 CA8A04 A16207 854D0E 713F12'),
  success: '#22C55E',
  warning: '#F59E0B',
  error: '#DC2626',
  info: '#3B82F6',
  whatsapp: '#25D366',
  status: { accepted: '#22C55E', pending: '#F59E0B', rejected: '#DC2626', draft: '#7A7A7A' },
  background: { primary: app.fondo, secondary: app.s1, tertiary: app.s3 },
  text: { primary: app.texto, secondary: app.texto2, tertiary: app.texto3, inverse: app.fondo },
  border: { default: app.s3, focus: '#22C55E', error: '#DC2626' },
} as const;

/**
 * Weights are strings because that is how React Native names numeric weights. `lineHeights` are
 * factors, whereas a React Native `lineHeight` is an absolute size: multiply by the font size
 * first, as in 16 × 1.5 = 24.
 */
export const typography = {
  fonts: { display: 'System', text: 'System', mono: 'Courier' },
  sizes: {
    xs: 12,
    sm: 14,
    base: 16,
    lg: 18,
    xl: 20,
    '2xl': 24,
    '3xl': 30,
    '4xl': 36,
    '5xl': 48,
    '6xl': 60,
  },
  weights: { regular: '400', medium: '500', semibold: '600', bold: '700', extrabold: '800' },
  lineHeights: { tight: 1.25, normal: 1.5, relaxed: 1.75 },
} as const;

/**
 * The list feeds both the key type and `spacing`, so a new step is added here alone. Steps such as
 * 9 are absent and do not compile as keys.
 */
const CLAVES = [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 12, 16, 20, 24] as const;
export type ClaveDeEspacio = (typeof CLAVES)[number];

/** Four times the key. */
export const spacing = Object.fromEntries(CLAVES.map((clave) => [clave, clave * 4])) as Record<
  ClaveDeEspacio,
  number
>;

/**
 * `full` exceeds half the side of ordinary boxes, so their ends come out fully round.
 */
export const borderRadius = {
  none: 0,
  sm: 4,
  md: 8,
  lg: 12,
  xl: 16,
  '2xl': 20,
  '3xl': 24,
  full: 9999,
} as const;

/**
 * The `shadow…` properties draw the shadow on iOS and `elevation` draws it on Android, so the two
 * are set together. `sombra(2, 0.1, 4, 2)` falls 2 down, at a tenth of full black, with a blur of
 * 4.
 */
const sombra = (alto: number, shadowOpacity: number, shadowRadius: number, elevation: number) => ({
  shadowColor: '#000',
  shadowOffset: { width: 0, height: alto },
  shadowOpacity,
  shadowRadius,
  elevation,
});

export const shadows = {
  sm: sombra(1, 0.05, 2, 1),
  md: sombra(2, 0.1, 4, 2),
  lg: sombra(4, 0.15, 8, 4),
  xl: sombra(8, 0.2, 16, 8),
} as const;

export const animation = {
  duration: { fast: 150, normal: 300, slow: 500 },
  easing: { linear: 'linear', easeIn: 'ease-in', easeOut: 'ease-out', easeInOut: 'ease-in-out' },
} as const;

export const breakpoints = { sm: 375, md: 768, lg: 1024 } as const;

/** Covers the parent: a plain record, for other styles to copy. */
export const cubrirTodo = {
  position: 'absolute',
  top: 0,
  left: 0,
  right: 0,
  bottom: 0,
} as const satisfies ViewStyle;
