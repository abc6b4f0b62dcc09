import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { app } from '@/ui/tokens';

interface Props {
  /** What the phone's or the browser's back button does meanwhile. */
  alVolver: () => void;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Covers a selling screen whole; sheets still open above it. */
export function Cubierta({ alVolver, children, style }: Props) {
  useBotonAtras(true, alVolver);
  return (
    <View aria-modal style={[e.cubierta, style]}>
      {children}
    </View>
  );
}

const e = StyleSheet.create({
  cubierta: { ...StyleSheet.absoluteFill, zIndex: 40, backgroundColor: app.fondo },
});
