/*
 * Stacks its children in a column 14 points apart; `style` comes last, so a caller can replace
 * that gap.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

/** Slides one below the other. */
export function Feed({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[{ gap: 14 }, style]}>{children}</View>;
}
