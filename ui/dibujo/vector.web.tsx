/*
 * Gives browsers the vector elements under the same names as the native set. All but `Svg` are
 * mere tag names at run time, typed as components so that JSX takes them with the native props.
 */
import type { ComponentType, ReactNode } from 'react';
// The browser build of react-native offers it, its types don't.
// @ts-expect-error
import { unstable_createElement as crear } from 'react-native';
import type * as nativos from 'react-native-svg';

/**
 * Only the type changes. No wrapper translates the props, so each must be one that browsers know
 * too.
 */
const etiqueta = <P,>(nombre: string) => nombre as unknown as ComponentType<P>;

export const Circle = etiqueta<nativos.CircleProps>('circle');
export const Defs = etiqueta<{ children?: ReactNode }>('defs');
export const Ellipse = etiqueta<nativos.EllipseProps>('ellipse');
export const G = etiqueta<nativos.GProps>('g');
export const Line = etiqueta<nativos.LineProps>('line');
/**
 * SVG tag names are case-sensitive: in lower case this would paint nothing.
 */
export const LinearGradient = etiqueta<nativos.LinearGradientProps>('linearGradient');
export const Mask = etiqueta<nativos.MaskProps>('mask');
export const Path = etiqueta<nativos.PathProps>('path');
export const RadialGradient = etiqueta<nativos.RadialGradientProps>('radialGradient');
export const Rect = etiqueta<nativos.RectProps>('rect');
export const Stop = etiqueta<nativos.StopProps>('stop');

/** Takes the kit's styles, which a bare element would not. */
export function Svg({ style, ...props }: nativos.SvgProps) {
  // The caller's `style` comes second, so it can let the picture shrink again in a tight row.
  return crear('svg', { ...props, style: [{ flexShrink: 0 }, style] });
}
