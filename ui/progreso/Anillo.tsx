/*
 * Shows progress as a ring that fills clockwise from the top. `Anillo` turns `avance` into a
 * target, and the hook moves the drawn part there with a JavaScript-driven animation whose values
 * pass through React state. With `quieto`, or when the device asks for reduced motion, the ring
 * takes its value without a sweep.
 */
import { type ReactNode, useEffect, useState } from 'react';
import {
  AccessibilityInfo,
  Animated,
  Easing,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { fraccion } from '@/lib/utils/fraccion';
import { Circle, Svg } from '../dibujo/vector';
import { useAnimatedValue } from '../movimiento/animaciones';

interface Props {
  /** From 0 to 1. */
  avance?: number;
  tamano?: number;
  /**
   * Lies wholly within `tamano`, so a thicker ring leaves less room for the children.
   */
  grosor?: number;
  color?: string;
  fondo?: string;
  /** Stands at its value from the first frame: for lists, where dozens would fill at once. */
  quieto?: boolean;
  /** Drawn in the middle. */
  children?: ReactNode;
  etiqueta?: string;
  style?: StyleProp<ViewStyle>;
}

/** The drawn part of the ring, on its way to `meta`. */
function useHaciaLaMeta(meta: number, quieto: boolean): number {
  // Kept between targets: a new `meta` sets out from where the ring stands, not from zero.
  const valor = useAnimatedValue(0);
  const [dibujado, setDibujado] = useState(0);
  useEffect(() => {
    if (quieto) return;
    // The motion setting arrives later, when this run of the effect may be over; the flag keeps an
    // outdated run from starting.
    let vigente = true;
    // Each frame draws a new arc, which no native driver does.
    const marcha = Animated.timing(valor, {
      toValue: meta,
      duration: 900,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    });
    // Listens before anything moves, since the jump by `setValue` also reaches the drawing through
    // here.
    const escucha = valor.addListener(({ value }) => setDibujado(value));
    AccessibilityInfo.isReduceMotionEnabled()
      .catch(() => false)
      .then((reducido) => {
        if (!vigente) return;
        if (reducido) valor.setValue(meta);
        else marcha.start();
      });
    return () => {
      vigente = false;
      valor.removeListener(escucha);
      marcha.stop();
    };
  }, [meta, quieto, valor]);
  // With `quieto` the effect never moves the state, so the target is returned directly.
  return quieto ? meta : dibujado;
}

export function Anillo({
  avance = 0,
  tamano = 88,
  grosor = 11,
  color = '#FFFFFF',
  fondo = 'rgba(255,255,255,0.22)',
  quieto = false,
  children,
  etiqueta,
  style,
}: Props) {
  const meta = fraccion(avance);
  const dibujado = useHaciaLaMeta(meta, quieto);
  const centro = tamano / 2;
  // Half the stroke falls outside the radius: (88 - 11) / 2 is 38.5, and 5.5 more reaches the edge
  // at 44.
  const radio = (tamano - grosor) / 2;
  // Dash and gap are both one full turn long, and the offset hides what isn't done. At 0.25 a turn
  // of about 241.9 is shifted by 181.4, which leaves a quarter visible.
  const vuelta = 2 * Math.PI * radio;
  const aro = { cx: centro, cy: centro, r: radio, strokeWidth: grosor, fill: 'none' };
  // Screen readers get the target, not the moving value. Near zero the arc is left out, as its
  // round caps would still paint a dot. The rotation is needed because a circle's stroke starts at
  // 3 o'clock.
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={etiqueta}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(meta * 100)}
      style={[e.marco, { width: tamano, height: tamano }, style]}
    >
      <Svg width={tamano} height={tamano} style={e.dibujo} aria-hidden>
        <Circle {...aro} stroke={fondo} />
        {dibujado > 0.002 && (
          <Circle
            {...aro}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={`${vuelta} ${vuelta}`}
            strokeDashoffset={vuelta * (1 - dibujado)}
            transform={`rotate(-90 ${centro} ${centro})`}
          />
        )}
      </Svg>
      {children}
    </View>
  );
}

const e = StyleSheet.create({
  marco: { alignItems: 'center', justifyContent: 'center' },
  dibujo: { position: 'absolute', left: 0, top: 0 },
});
