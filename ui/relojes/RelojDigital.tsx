/*
 * Shows the device's time in large figures, renewed every second by `useAhora` and split into
 * parts by `doceHoras`.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { app, letra } from '../tokens';
import { doceHoras } from './doceHoras';
import { useAhora } from './useAhora';

/** A large running clock. */
export function RelojDigital({ style }: { style?: StyleProp<ViewStyle> }) {
  // `dicho` leaves out the seconds, so the label changes once a minute although the figures change
  // every second.
  const { reloj, segundos, mitad, dicho } = doceHoras(useAhora());
  return (
    <View accessible accessibilityRole="text" accessibilityLabel={dicho} style={[e.fila, style]}>
      <Text style={[letra.cifraXL, e.hora]}>{reloj}</Text>
      <Text style={[letra.cifraXL, e.segundos]}>:{segundos}</Text>
      <Text style={[letra.filaTitulo, e.mitad]}>{mitad}</Text>
    </View>
  );
}

/**
 * The three sizes differ, so the row aligns them by baseline.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'baseline' },
  hora: { fontSize: 60, lineHeight: 62, letterSpacing: -2 },
  segundos: { fontSize: 30, lineHeight: 34, letterSpacing: -1, color: app.texto3 },
  mitad: { marginLeft: 8, fontSize: 15, lineHeight: 20, color: app.texto3 },
});
