import { type ReactNode, useEffect } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { useAnimatedValue } from './animaciones';
import { type DefinicionDeBucle, LINEAL, type Puntos } from './curva';
import { nativo } from './nativo';

/** An endless movement of opacity, scale and turn; define it once, outside the component. */
export const bucle = (definicion: DefinicionDeBucle) => definicion;

interface Props {
  de: ReturnType<typeof bucle>;
  corre?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A view that repeats a `bucle` while it is shown, without any work per frame in the app's code. */
export function Bucle({ de, corre = true, style, children }: Props) {
  const v = useAnimatedValue(0);
  useEffect(() => {
    if (!corre) return;
    const vuelta = Animated.loop(
      Animated.timing(v, {
        toValue: 1,
        duration: de.ms,
        easing: de.curva ?? LINEAL,
        useNativeDriver: nativo,
      }),
    );
    vuelta.start();
    return () => vuelta.stop();
  }, [corre, de, v]);
  const segun = (puntos: Puntos, unidad = '') =>
    v.interpolate({
      inputRange: puntos.map(([en]) => en),
      outputRange: puntos.map(([, valor]) => (unidad ? `${valor}${unidad}` : valor)) as number[],
    });
  const movimiento = {
    ...(de.opacity && { opacity: segun(de.opacity) }),
    transform: [
      ...(de.scale ? [{ scale: segun(de.scale) }] : []),
      ...(de.rotate ? [{ rotate: segun(de.rotate, 'deg') }] : []),
    ],
  };
  return <Animated.View style={[style, movimiento as object]}>{children}</Animated.View>;
}
