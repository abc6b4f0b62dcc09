/*
 * Draws a series of numbers as a line over a fading area, with a dot on the last value. The plot
 * needs its width in pixels, so layout comes first: `onLayout` stores the width, and only then
 * does `Trazo` mount and get its paths from `trazarTendencia`. One animated value drives both the
 * fade and the rise, and starts over when the numbers change. With fewer than two values the plot
 * stays blank but keeps its height, and the axis labels still show.
 */
import { useEffect, useId, useState } from 'react';
import { Animated, Easing, type StyleProp, View, type ViewStyle } from 'react-native';
import { Circle, Defs, Line, LinearGradient, Path, Stop, Svg } from '../dibujo/vector';
import { useAnimatedValue } from '../movimiento/animaciones';
import { nativo } from '../movimiento/nativo';
import { app } from '../tokens';
import { Eje } from './Eje';
import { trazarTendencia } from './trazarTendencia';

interface Props {
  valores: readonly number[];
  /** Labels under the plot, from its left to its right edge. */
  ejes?: readonly string[];
  alto?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/** A line over a filled area. */
export function Tendencia({
  valores,
  ejes = [],
  alto = 120,
  color = '#7FB0FF',
  style,
  accessibilityLabel,
}: Props) {
  // Zero means not measured yet, which keeps `Trazo` unmounted.
  const [ancho, setAncho] = useState(0);
  const entrada = useAnimatedValue(0);
  // Compared as text, so a new array with the same numbers doesn't replay the entrance: `[3, 5]`
  // gives "3,5" each time.
  const numeros = valores.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: new numbers come in like the first ones.
  useEffect(() => {
    // The value rests at 1 after a run; without this reset a second run would have nothing to
    // animate.
    entrada.setValue(0);
    const marcha = Animated.timing(entrada, {
      toValue: 1,
      duration: 520,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: nativo,
    });
    marcha.start();
    // Runs on unmount and before the next run, so two timings never drive the value together.
    return () => marcha.stop();
  }, [entrada, numeros]);
  const translateY = entrada.interpolate({ inputRange: [0, 1], outputRange: [8, 0] });
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={style}
    >
      <View
        style={{ height: alto }}
        onLayout={({ nativeEvent }) => setAncho(nativeEvent.layout.width)}
      >
        {ancho > 0 && valores.length > 1 && (
          <Animated.View style={{ opacity: entrada, transform: [{ translateY }] }}>
            <Trazo valores={valores} ancho={ancho} alto={alto} color={color} />
          </Animated.View>
        )}
      </View>
      {ejes.length > 0 && <Eje etiquetas={ejes} />}
    </View>
  );
}

interface PropsDeTrazo {
  valores: readonly number[];
  ancho: number;
  alto: number;
  color: string;
}

/** Room at both sides: the last dot lies on the edge. */
const ORILLA = 6;

function Trazo({ valores, ancho, alto, color }: PropsDeTrazo) {
  // The id must be unique per chart, or one chart could take another's gradient. `useId` may
  // return punctuation that doesn't belong in `url(#...)`, so only word characters stay.
  const id = `area${useId().replace(/\W/g, '')}`;
  const { puntos, linea, area } = trazarTendencia(valores, ancho, alto);
  // The assertion holds because `Tendencia` mounts this with at least two values.
  const [x, y] = puntos.at(-1)!;
  return (
    <Svg
      width={ancho + 2 * ORILLA}
      height={alto}
      viewBox={`${-ORILLA} 0 ${ancho + 2 * ORILLA} ${alto}`}
      style={{ marginLeft: -ORILLA }}
      aria-hidden
    >
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={color} stopOpacity={0.32} />
          <Stop offset="1" stopColor={color} stopOpacity={0} />
        </LinearGradient>
      </Defs>
      {[0.25, 0.58, 0.92].map((parte) => {
        // A height of 120 puts the guide lines at 30.0, 69.6 and 110.4.
        const altura = (parte * alto).toFixed(1);
        return (
          <Line
            key={parte}
            x1={0}
            y1={altura}
            x2={ancho}
            y2={altura}
            stroke="rgba(255,255,255,0.06)"
          />
        );
      })}
      <Path d={area} fill={`url(#${id})`} />
      <Path
        d={linea}
        fill="none"
        stroke={color}
        strokeWidth={2.2}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
      <Circle cx={x} cy={y} r={4} fill={color} stroke={app.fondo} strokeWidth={2} />
    </Svg>
  );
}
