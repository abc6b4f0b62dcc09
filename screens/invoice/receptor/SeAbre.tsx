/*
 * Wraps its children in a view whose single animated value springs from 0 to 1 on mounting and
 * drives opacity and scale alike; unmounting stops the spring.
 */
import { type ReactNode, useEffect } from 'react';
import { Animated } from 'react-native';
import { springTo, useAnimatedValue } from '@/ui/movimiento/animaciones';

/** Springs open when it is first shown. */
export function SeAbre({ children }: { children: ReactNode }) {
  const valor = useAnimatedValue(0);
  useEffect(() => {
    const resorte = springTo(valor, 1);
    resorte.start();
    return () => resorte.stop();
  }, [valor]);
  return (
    <Animated.View style={{ opacity: valor, transform: [{ scale: valor }] }}>
      {children}
    </Animated.View>
  );
}
