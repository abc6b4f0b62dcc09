/*
 * Draws what `conPeso` returns as segments side by side, each as wide as its weight asks through
 * `flexGrow`. When it returns none, a single grey segment fills the bar instead of leaving a hole.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { app } from '../tokens';
import { conPeso, type Tramo } from './arcosDe';

interface Props {
  tramos: readonly Tramo[];
  alto?: number;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/** One bar cut into segments by weight. */
export function BarraEstados({ tramos, alto = 8, style, accessibilityLabel }: Props) {
  const vistos = conPeso(tramos);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={[e.barra, { height: alto, borderRadius: alto / 2 }, style]}
    >
      {vistos.length === 0 && <View style={[e.tramo, { flexGrow: 1, backgroundColor: app.s3 }]} />}
      {vistos.map(({ peso, color }, i) => (
        <View key={i} style={[e.tramo, { flexGrow: peso, backgroundColor: color }]} />
      ))}
    </View>
  );
}

/**
 * From a basis of 0, width is shared by weight alone: 3 and 1 in a bar of 203 get 150 and 50 after
 * the gap. `minWidth` keeps a tiny share visible.
 */
const e = StyleSheet.create({
  barra: { flexDirection: 'row', gap: 3, overflow: 'hidden' },
  tramo: { flexBasis: 0, minWidth: 3, borderRadius: 2 },
});
