/*
 * Shows a short toast over the step whenever the counter it is given goes up. The animation and a
 * timer start together, and the timer is what takes the toast off the screen.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Toast } from '@/ui';
import { animateTo, springTo, useAnimatedValue } from '@/ui/movimiento/animaciones';

const DURA_MS = 2000;
const AMORTIGUADO = { damping: 10 };

/** Tells for a moment that a line is in; each `vez` above 0 tells it anew. */
export function Agregado({ vez }: { vez: number }) {
  // The last count whose toast is over. With vez at 3 and this at 2 the toast shows, until the
  // timer sets 3.
  const [dicha, setDicha] = useState(0);
  const v = useAnimatedValue(0);
  useEffect(() => {
    if (vez === 0) return;
    v.setValue(0);
    const aparicion = Animated.sequence([
      springTo(v, 1.2, AMORTIGUADO),
      springTo(v, 1, AMORTIGUADO),
      Animated.delay(1500),
      animateTo(v, 0, 300),
    ]);
    aparicion.start();
    const fin = setTimeout(() => setDicha(vez), DURA_MS);
    // A new count within the two seconds ends the earlier run, whose timer would otherwise still
    // fire.
    return () => {
      aparicion.stop();
      clearTimeout(fin);
    };
  }, [vez, v]);
  if (vez === dicha) return null;
  // The scale springs past 1, which opacity must not follow.
  const opacity = v.interpolate({ inputRange: [0, 1], outputRange: [0, 1], extrapolate: 'clamp' });
  return (
    <View style={e.capa}>
      <Animated.View style={{ opacity, transform: [{ scale: v }] }}>
        <Toast>Agregado</Toast>
      </Animated.View>
    </View>
  );
}

const e = StyleSheet.create({
  capa: {
    ...StyleSheet.absoluteFill,
    zIndex: 40,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
