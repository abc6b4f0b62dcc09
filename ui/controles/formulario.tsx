import type { ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { app, letra } from '../tokens';

const TONOS = { ok: app.menta, mal: app.rojo, aviso: app.ambar };

interface PropsDeAyuda {
  children?: ReactNode;
  tono?: keyof typeof TONOS | null;
  style?: StyleProp<TextStyle>;
}

/** The help line under a field. */
export function Ayuda({ children, tono, style }: PropsDeAyuda) {
  return (
    <Text style={[letra.ayuda, e.ayuda, !!tono && { color: TONOS[tono] }, style]}>{children}</Text>
  );
}

interface Marco {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A stack of fields. */
export function Campos({ children, style }: Marco) {
  return <View style={[e.campos, style]}>{children}</View>;
}

/** Two `Columna` side by side. */
export function Dos({ children, style }: Marco) {
  return <View style={[e.dos, style]}>{children}</View>;
}

export function Columna({ children, style }: Marco) {
  return <View style={[e.columna, style]}>{children}</View>;
}

const e = StyleSheet.create({
  ayuda: { marginTop: 8, marginHorizontal: 4 },
  campos: { gap: 10 },
  dos: { flexDirection: 'row', gap: 10 },
  columna: { flex: 1, minWidth: 0 },
});
