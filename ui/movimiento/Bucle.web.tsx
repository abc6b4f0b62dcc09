/*
 * Turns a movement's definition into an object that can compute the style at any moment and start
 * the animation on an element. `Bucle` draws its view in the style of the starting phase, then
 * starts the movement in an effect and cancels it on cleanup. The key frames belong to the
 * definition, so views that share one share them too.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { type DefinicionDeBucle, LINEAL, type Puntos, valorEn } from './curva';

/** The browser runs the movement itself, from key frames sampled along the curve. */
export function bucle({
  ms,
  curva = LINEAL,
  unaVez,
  muestras = curva === LINEAL ? 10 : 30,
  opacity,
  ...giros
}: DefinicionDeBucle) {
  // `t` is elapsed time from 0 to 1, and the curve turns it into progress. The easing is thus
  // already in the samples, and the browser only has to move evenly between them.
  const cuadroEn = (t: number) => {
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
  let cuadros: Keyframe[] | undefined;
  return {
    cuadroEn,
    // One frame more than `muestras`, so that both ends are included: 10 steps need 11 frames, at
    // 0, 0.1 and on to 1.
    mover(nodo: HTMLElement, fase: number): Animation {
      // Made when it first runs: the start of the app does not wait for it.
      cuadros ??= Array.from({ length: muestras + 1 }, (_, i) => cuadroEn(i / muestras));
      return nodo.animate(cuadros, {
        duration: ms,
        iterations: unaVez ? 1 : Number.POSITIVE_INFINITY,
        iterationStart: fase,
        fill: 'both',
      });
    },
  };
}

/**
 * The order is that of the CSS transform and changes the result: a shift after a turn follows the
 * turned axes. The native `Bucle` applies the same order.
 */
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
  const vista = useRef<View>(null);
  // `de` is compared by identity, so a definition created while rendering would restart the
  // movement each time.
  useEffect(() => {
    if (!corre) return;
    const marcha = de.mover(vista.current as unknown as HTMLElement, fase);
    return () => marcha.cancel();
  }, [corre, de, fase]);
  // The still style equals the first animated frame, which avoids a jump at the start, and it is
  // what remains after `cancel`.
  return (
    <View ref={vista} style={[style, de.cuadroEn(fase)]}>
      {children}
    </View>
  );
}
