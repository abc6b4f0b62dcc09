import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type DefinicionDeBucle, LINEAL, valorEn } from './curva';

/** The browser runs the movement itself: a style sheet's key frames, sampled from the curve. */
export function bucle({ ms, curva = LINEAL, opacity, scale, rotate }: DefinicionDeBucle) {
  const muestras = curva === LINEAL ? 10 : 30;
  const cuadros: Record<string, object> = {};
  for (let i = 0; i <= muestras; i++) {
    const v = curva(i / muestras);
    const giros = [
      scale && `scale(${valorEn(scale, v).toFixed(4)})`,
      rotate && `rotate(${valorEn(rotate, v).toFixed(2)}deg)`,
    ].filter(Boolean);
    cuadros[`${((i / muestras) * 100).toFixed(2)}%`] = {
      ...(opacity && { opacity: Number(valorEn(opacity, v).toFixed(4)) }),
      ...(giros.length > 0 && { transform: giros.join(' ') }),
    };
  }
  return StyleSheet.create({
    corre: {
      animationKeyframes: cuadros,
      animationDuration: `${ms}ms`,
      animationIterationCount: 'infinite',
      animationTimingFunction: 'linear',
    } as ViewStyle,
  }).corre;
}

interface Props {
  de: ViewStyle;
  corre?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function Bucle({ de, corre = true, style, children }: Props) {
  return <View style={[style, corre && de]}>{children}</View>;
}
