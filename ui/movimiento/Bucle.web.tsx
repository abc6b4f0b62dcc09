import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type DefinicionDeBucle, LINEAL, type Puntos, valorEn } from './curva';

/** The browser runs the movement itself: a style sheet's key frames, sampled from the curve. */
export function bucle({
  ms,
  curva = LINEAL,
  unaVez,
  muestras = curva === LINEAL ? 10 : 30,
  opacity,
  ...giros
}: DefinicionDeBucle) {
  const cuadroEn = (t: number): ViewStyle => {
    const v = curva(t);
    const giro = GIROS.flatMap(([nombre, unidad]) => {
      const puntos: Puntos | undefined = giros[nombre];
      return puntos ? `${nombre}(${Number(valorEn(puntos, v).toFixed(4))}${unidad})` : [];
    });
    return {
      ...(opacity && { opacity: Number(valorEn(opacity, v).toFixed(4)) }),
      ...(giro.length > 0 && { transform: giro.join(' ') }),
    };
  };
  const hacer = () => {
    const cuadros: Record<string, ViewStyle> = {};
    for (let i = 0; i <= muestras; i++)
      cuadros[`${((i / muestras) * 100).toFixed(2)}%`] = cuadroEn(i / muestras);
    return StyleSheet.create({
      corre: {
        animationKeyframes: cuadros,
        animationDuration: `${ms}ms`,
        animationIterationCount: unaVez ? 1 : 'infinite',
        animationFillMode: 'both',
        animationTimingFunction: 'linear',
      } as ViewStyle,
    }).corre;
  };
  let corre: ViewStyle | undefined;
  return {
    ms,
    cuadroEn,
    /** Made when it first runs: the start of the app does not wait for it. */
    get corre() {
      corre ??= hacer();
      return corre;
    },
  };
}

const GIROS = [
  ['rotate', 'deg'],
  ['translateX', 'px'],
  ['translateY', 'px'],
  ['scaleX', ''],
  ['scaleY', ''],
  ['scale', ''],
] as const;

interface Props {
  de: ReturnType<typeof bucle>;
  corre?: boolean;
  fase?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function Bucle({ de, corre = true, fase = 0, style, children }: Props) {
  const cuadro = corre
    ? [de.corre, fase > 0 && ({ animationDelay: `${-fase * de.ms}ms` } as ViewStyle)]
    : de.cuadroEn(fase);
  return <View style={[style, cuadro]}>{children}</View>;
}
