/*
 * Draws counts by hour as a row of bars over an axis. `histograma` turns the counts into bars and
 * labels; `parte` then sets both the height and the brightness of a bar, and `cima` paints it blue
 * instead.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { app } from '../tokens';
import { Eje } from './Eje';
import { type CuentaDeHora, histograma } from './histograma';

interface Props {
  horas: readonly CuentaDeHora[];
  /**
   * Of the bars alone: the axis adds 8 + 14 = 22 below.
   */
  alto?: number;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/** How much happened in each hour of the day, the busiest one lit. */
export function Horas({ horas, alto = 84, style, accessibilityLabel }: Props) {
  // A `parte` of 0.5 gives a bar of 50% in white at 0.17; a 0 still gives 6% at 0.07.
  const { barras, etiquetas } = histograma(horas);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={style}
    >
      <View style={[e.fila, { height: alto }]}>
        {barras.map(({ parte, cima }, i) => (
          <View
            key={i}
            style={[
              e.barra,
              {
                height: `${Math.max(6, parte * 100)}%`,
                backgroundColor: cima
                  ? app.azul
                  : `rgba(255,255,255,${(0.07 + 0.2 * parte).toFixed(2)})`,
              },
            ]}
          />
        ))}
      </View>
      <Eje etiquetas={etiquetas} />
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'flex-end', gap: 4 },
  barra: { flex: 1, minWidth: 0, borderRadius: 5 },
});
