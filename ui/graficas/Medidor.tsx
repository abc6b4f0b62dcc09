import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { fraccion } from '@/lib/utils/fraccion';
import { app } from '../tokens';

interface Props {
  /** The share that is filled, 0 to 1. */
  avance: number;
  color?: string;
  fondo?: string;
  alto?: number;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A horizontal meter: a share of a whole. */
export function Medidor({
  avance,
  color = app.menta,
  fondo = app.s3,
  alto = 6,
  accessibilityLabel,
  style,
}: Props) {
  const lleno = fraccion(avance);
  const redondeado = { height: alto, borderRadius: alto / 2 };
  return (
    <View
      // Without a label it only draws what a text beside it says.
      accessible={!!accessibilityLabel}
      accessibilityRole="progressbar"
      accessibilityLabel={accessibilityLabel}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(lleno * 100)}
      style={[e.pista, redondeado, { backgroundColor: fondo }, style]}
    >
      <View style={[redondeado, { width: `${lleno * 100}%`, backgroundColor: color }]} />
    </View>
  );
}

const e = StyleSheet.create({ pista: { overflow: 'hidden' } });
