/*
 * Wraps its children in a rounded panel, with a padding picked by name and a thin border when
 * `variant` is `outlined`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { app } from '../tokens';

const RELLENOS = { none: 0, sm: 12, md: 16, lg: 24 };

interface Props {
  children?: ReactNode;
  variant?: 'default' | 'elevated' | 'outlined';
  padding?: keyof typeof RELLENOS;
  style?: StyleProp<ViewStyle>;
}

export function Card({ children, variant, padding = 'md', style }: Props) {
  // `??` keeps the 0 of `none`, where `||` would turn it into 16. `style` comes last, so a caller
  // can override the padding.
  return (
    <View
      style={[
        e.carta,
        { padding: RELLENOS[padding] ?? RELLENOS.md },
        variant === 'outlined' && e.contorno,
        style,
      ]}
    >
      {children}
    </View>
  );
}

const e = StyleSheet.create({
  carta: { borderRadius: 24, backgroundColor: app.s1 },
  contorno: { borderWidth: 1, borderColor: app.linea2 },
});
