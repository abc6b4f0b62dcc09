/*
 * Builds sheets of small styles that screens combine in arrays. Two helpers turn tables into named
 * styles: `cadaUno` takes names and values as written, and `espacios` makes the names from a
 * prefix and a spacing key. Their results are spread into one sheet per subject, and `tw` drops
 * the entries that a condition switched off. The values come mostly from the tokens, so a change
 * there reaches the styles here.
 */
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import {
  borderRadius,
  type ClaveDeEspacio,
  colors,
  cubrirTodo,
  shadows,
  spacing,
  typography,
} from './tokens';

/** Utility styles of the older screens: `[layout.flexRow, pad.px4, gap.gap2]`. */

type Estilo = ViewStyle & TextStyle;

/** One style a value, named by the table's keys. */
const cadaUno = <K extends string, V>(valores: Record<K, V>, propiedad: keyof Estilo) =>
  Object.fromEntries(
    Object.entries(valores).map(([nombre, valor]) => [nombre, { [propiedad]: valor } as Estilo]),
  ) as Record<K, Estilo>;

/**
 * Joins prefix and key into a name and looks the key up in `spacing`: `px`, `paddingHorizontal`
 * and 4 give `px4: { paddingHorizontal: 16 }`. `Object.fromEntries` forgets the exact names, so
 * the cast restores them, and a name outside the list, such as `pad.px7`, does not compile.
 */
const espacios = <P extends string, K extends ClaveDeEspacio>(
  prefijo: P,
  propiedad: keyof Estilo,
  claves: readonly K[],
) =>
  Object.fromEntries(
    claves.map((clave) => [`${prefijo}${clave}`, { [propiedad]: spacing[clave] } as Estilo]),
  ) as Record<`${P}${K}`, Estilo>;

/**
 * The groups are spread into one record, so a name used twice would silently keep the later style.
 * The test beside this file counts the keys of each sheet and must change along with them.
 */
export const layout = StyleSheet.create({
  ...cadaUno({ flex1: 1, flex0: 0 }, 'flex'),
  ...cadaUno({ flexRow: 'row', flexCol: 'column' }, 'flexDirection'),
  ...cadaUno(
    {
      itemsCenter: 'center',
      itemsStart: 'flex-start',
      itemsEnd: 'flex-end',
      itemsStretch: 'stretch',
    },
    'alignItems',
  ),
  ...cadaUno(
    {
      justifyCenter: 'center',
      justifyStart: 'flex-start',
      justifyEnd: 'flex-end',
      justifyBetween: 'space-between',
      justifyAround: 'space-around',
      justifyEvenly: 'space-evenly',
    },
    'justifyContent',
  ),
  ...cadaUno({ absolute: 'absolute', relative: 'relative' }, 'position'),
  ...cadaUno({ overflowHidden: 'hidden', overflowVisible: 'visible' }, 'overflow'),
  ...cadaUno({ wFull: '100%', w50: '50%' }, 'width'),
  ...cadaUno({ hFull: '100%', h50: '50%' }, 'height'),
});

/**
 * The shorthand `p` has more steps than `px` and `py`, which begin at 2 and end at 10. React
 * Native lets the more specific property win, so `pad.p4` with `pad.px6` gives 16 above and below
 * and 24 at the sides.
 */
export const pad = StyleSheet.create({
  ...espacios('p', 'padding', [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 16, 20, 24]),
  ...espacios('px', 'paddingHorizontal', [2, 3, 4, 5, 6, 8, 10]),
  ...espacios('py', 'paddingVertical', [2, 3, 4, 5, 6, 8, 10]),
});

/**
 * The lists differ by direction: `mt` and `mb` reach 16, which is 64 units, while `mx` and `my`
 * stop at 8, which is 32.
 */
export const margin = StyleSheet.create({
  ...espacios('m', 'margin', [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 16]),
  ...espacios('mx', 'marginHorizontal', [2, 4, 6, 8]),
  ...espacios('my', 'marginVertical', [2, 4, 6, 8]),
  ...espacios('mt', 'marginTop', [2, 4, 6, 8, 12, 16]),
  ...espacios('mb', 'marginBottom', [2, 4, 6, 8, 12, 16]),
});

/**
 * Prefix and property are the same word here: `gap.gap2` is `{ gap: 8 }`.
 */
export const gap = StyleSheet.create(espacios('gap', 'gap', [1, 2, 3, 4, 6, 8]));

/**
 * Names ending in a number follow the neutral shades, while the others follow a role or the
 * primary scale. `bgDark` is the screen's own background.
 */
export const bg = StyleSheet.create(
  cadaUno(
    {
      bgPrimary: colors.primary[500],
      bgPrimaryDark: colors.primary[600],
      bgPrimaryLight: colors.primary[400],
      bgDark: colors.background.primary,
      bgSecondary: colors.background.secondary,
      bgTertiary: colors.background.tertiary,
      bgSuccess: colors.success,
      bgWarning: colors.warning,
      bgError: colors.error,
      bgInfo: colors.info,
      bgTransparent: 'transparent',
      bgGray800: colors.neutral[800],
      bgGray700: colors.neutral[700],
      bgGray600: colors.neutral[600],
    },
    'backgroundColor',
  ),
);

const { sizes, weights } = typography;
/**
 * Colour, alignment, size and weight are separate styles, so a text usually takes several:
 * `[text.textLg, text.fontBold, text.textWhite]`. Two from the same group clash, and the later one
 * in the array wins.
 */
export const text = StyleSheet.create({
  ...cadaUno(
    {
      textWhite: colors.text.primary,
      textGray: colors.text.secondary,
      textGrayDark: colors.text.tertiary,
      textPrimary: colors.primary[500],
      textSuccess: colors.success,
      textWarning: colors.warning,
      textError: colors.error,
      textInfo: colors.info,
    },
    'color',
  ),
  ...cadaUno({ textCenter: 'center', textLeft: 'left', textRight: 'right' }, 'textAlign'),
  ...cadaUno(
    {
      textXs: sizes.xs,
      textSm: sizes.sm,
      textBase: sizes.base,
      textLg: sizes.lg,
      textXl: sizes.xl,
      text2Xl: sizes['2xl'],
      text3Xl: sizes['3xl'],
      text4Xl: sizes['4xl'],
      text5Xl: sizes['5xl'],
    },
    'fontSize',
  ),
  ...cadaUno(
    {
      fontNormal: weights.regular,
      fontMedium: weights.medium,
      fontSemibold: weights.semibold,
      fontBold: weights.bold,
      fontExtrabold: weights.extrabold,
    },
    'fontWeight',
  ),
});

/**
 * Radius, width and colour are separate too. A colour such as `borderGray` draws nothing until a
 * width such as `border` stands beside it. Plain `rounded` is the `md` radius, 8.
 */
export const border = StyleSheet.create({
  ...cadaUno(
    {
      rounded: borderRadius.md,
      roundedSm: borderRadius.sm,
      roundedLg: borderRadius.lg,
      roundedXl: borderRadius.xl,
      rounded2Xl: borderRadius['2xl'],
      roundedFull: borderRadius.full,
    },
    'borderRadius',
  ),
  ...cadaUno({ border: 1, border2: 2, border0: 0 }, 'borderWidth'),
  ...cadaUno(
    {
      borderGray: colors.border.default,
      borderPrimary: colors.border.focus,
      borderError: colors.border.error,
      borderTransparent: 'transparent',
      borderGray700: colors.neutral[700],
    },
    'borderColor',
  ),
});

/**
 * These records set several properties at once, so they go in whole, without `cadaUno`.
 */
export const shadow = StyleSheet.create({
  shadowSm: shadows.sm,
  shadowMd: shadows.md,
  shadowLg: shadows.lg,
  shadowXl: shadows.xl,
});

/**
 * `as const` keeps the two words as literal types, which the style types need once this is spread
 * into them.
 */
const centrado = { alignItems: 'center', justifyContent: 'center' } as const;
/**
 * Ready-made combinations for whole pieces of a screen. They copy the plain token records, since
 * the spread needs the values themselves: `card` takes in the five properties of `shadows.md`, and
 * `overlay` the position and edges of `cubrirTodo`.
 */
export const common = StyleSheet.create({
  centeredContainer: { flex: 1, ...centrado, backgroundColor: colors.background.primary },
  screenContainer: { flex: 1, backgroundColor: colors.background.primary, padding: spacing[6] },
  card: {
    backgroundColor: colors.background.secondary,
    borderRadius: borderRadius.xl,
    padding: spacing[6],
    ...shadows.md,
  },
  inputContainer: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: spacing[4],
    borderRadius: borderRadius.xl,
    borderWidth: 2,
    borderColor: colors.neutral[700],
    backgroundColor: colors.neutral[800],
  },
  buttonBase: {
    ...centrado,
    borderRadius: borderRadius.xl,
    paddingHorizontal: spacing[6],
    paddingVertical: spacing[4],
  },
  divider: { height: 1, backgroundColor: colors.neutral[700], marginVertical: spacing[4] },
  overlay: { ...cubrirTodo, ...centrado, backgroundColor: 'rgba(0, 0, 0, 0.7)' },
});

/** Leaves out what a condition turned off: `tw(pad.p4, activo && bg.bgPrimary)`. */
export const tw = (...estilos: StyleProp<Estilo>[]) => estilos.filter(Boolean);
