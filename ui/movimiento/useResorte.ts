import { Animated } from 'react-native';
import { useAnimatedValue } from './animaciones';
import { nativo } from './nativo';

/** The press spring of every button: shrinks to `hundido` under the finger and springs back. */
export function useResorte(hundido: number) {
  const scale = useAnimatedValue(1);
  const a = (toValue: number) => () =>
    Animated.spring(scale, { toValue, speed: 50, bounciness: 0, useNativeDriver: nativo }).start();
  return { estilo: { transform: [{ scale }] }, onPressIn: a(hundido), onPressOut: a(1) };
}
