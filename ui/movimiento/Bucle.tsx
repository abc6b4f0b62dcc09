import { type ReactNode, useEffect } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { useAnimatedValue } from './animaciones';
import { type DefinicionDeBucle, LINEAL, type Puntos } from './curva';
import { nativo } from './nativo';

/** A repeated movement of opacity, place, turn and scale; define it once, outside the component. */
export const bucle = (definicion: DefinicionDeBucle) => definicion;

interface Props {
  de: ReturnType<typeof bucle>;
  corre?: boolean;
  /** How far into the movement it begins, 0 to 1. */
  fase?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A view that repeats a `bucle` while it is shown, without any work per frame in the app's code. */
export function Bucle({ de, corre = true, fase = 0, style, children }: Props) {
  const v = useAnimatedValue(0);
  useEffect(() => {
    if (!corre) return;
    const ida = Animated.timing(v, {
      toValue: 1,
      duration: de.ms,
      easing: de.curva ?? LINEAL,
      useNativeDriver: nativo,
      // Nobody waits for the end of an endless movement.
      isInteraction: false,
    });
    const vuelta = de.unaVez ? ida : Animated.loop(ida);
    vuelta.start();
    return () => vuelta.stop();
  }, [corre, de, v]);
  const avance = fase ? Animated.modulo(Animated.add(v, fase), 1) : v;
  const segun = (puntos: Puntos, unidad = '') =>
    avance.interpolate({
      inputRange: puntos.map(([en]) => en),
      outputRange: puntos.map(([, valor]) => (unidad ? `${valor}${unidad}` : valor)) as number[],
    });
  const movimiento = {
    ...(de.opacity && { opacity: segun(de.opacity) }),
    transform: [
      ...(de.rotate ? [{ rotate: segun(de.rotate, 'deg') }] : []),
      ...(de.translateX ? [{ translateX: segun(de.translateX) }] : []),
      ...(de.translateY ? [{ translateY: segun(de.translateY) }] : []),
      ...(de.scaleX ? [{ scaleX: segun(de.scaleX) }] : []),
      ...(de.scaleY ? [{ scaleY: segun(de.scaleY) }] : []),
      ...(de.scale ? [{ scale: segun(de.scale) }] : []),
    ],
  };
  return <Animated.View style={[style, movimiento as object]}>{children}</Animated.View>;
}
