/*
 * Shows a turning ring, with its side given by name or as a number.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Aro, vuelta } from '../progreso/Aro';
import { colors } from './tokens';

/**
 * Made once and shared by the spinners, not rebuilt on each render.
 */
const VUELTA = vuelta(750);

interface Props {
  size?: 'small' | 'large' | number;
  color?: string;
  trackColor?: string;
  style?: StyleProp<ViewStyle>;
}

export function Spinner({
  size = 'large',
  color = colors.primary[500],
  trackColor = 'rgba(255,255,255,0.14)',
  style,
}: Props) {
  const lado = size === 'small' ? 20 : size === 'large' ? 40 : size;
  // The ring's thickness follows its side but never drops below 2: 40 gives round(4.44) = 4, 20
  // gives 2, and 10 would give 1, raised to 2.
  return (
    <View accessibilityRole="progressbar" style={[e.caja, { width: lado, height: lado }, style]}>
      <Aro
        de={VUELTA}
        tamano={lado}
        grosor={Math.max(2, Math.round(lado / 9))}
        color={color}
        pista={trackColor}
      />
    </View>
  );
}

const e = StyleSheet.create({ caja: { alignItems: 'center', justifyContent: 'center' } });
