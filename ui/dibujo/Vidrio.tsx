import { BlurView } from 'expo-blur';
import { StyleSheet, View, type ViewProps } from 'react-native';

/** Dark glass. Where the device does not blur, the face colour of `style` has to carry the look. */
export function Vidrio({ intensidad, children, ...props }: ViewProps & { intensidad: number }) {
  return (
    <View {...props}>
      <BlurView tint="dark" intensity={intensidad} style={StyleSheet.absoluteFill} />
      {children}
    </View>
  );
}
