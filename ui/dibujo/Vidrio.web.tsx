/*
 * Blurs what lies behind with CSS, set after `style` so that it stays; an `intensidad` of 50 gives
 * 10px.
 */
import { View, type ViewProps, type ViewStyle } from 'react-native';

export function Vidrio({ intensidad, style, ...props }: ViewProps & { intensidad: number }) {
  const desenfoque = { backdropFilter: `saturate(180%) blur(${intensidad * 0.2}px)` } as ViewStyle;
  return <View {...props} style={[style, desenfoque]} />;
}
