import { Svg as SvgNativo, type SvgProps } from 'react-native-svg';

/**
 * The vector elements that the kit draws with. In browsers they are the browser's own (see
 * `vector.web.tsx`), so write what both know: a turn is `transform="rotate(45 12 12)"`, and a
 * gradient's id comes from `useId`, since a hidden earlier screen may own a fixed one.
 */
export {
  Circle,
  Defs,
  Ellipse,
  G,
  Line,
  LinearGradient,
  Mask,
  Path,
  RadialGradient,
  Rect,
  Stop,
} from 'react-native-svg';

const OCULTO = {
  accessibilityElementsHidden: true,
  importantForAccessibility: 'no-hide-descendants',
} as const;

/** `aria-hidden` hides the picture from screen readers on every platform. */
export function Svg({ 'aria-hidden': oculto, ...props }: SvgProps) {
  return <SvgNativo {...props} {...(oculto && OCULTO)} />;
}
