/*
 * Lays out a form: fields in a stack, or in a row whose columns share the width equally, with a
 * gap of 10 either way. The help text beside them comes from `ayuda`, given one text style and a
 * colour for each of three tones.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ayuda } from '../marco/textos';
import { app, letra } from '../tokens';

export const Ayuda = ayuda(
  { ...letra.ayuda, marginTop: 8, marginHorizontal: 4 },
  { ok: app.menta, mal: app.rojo, aviso: app.ambar },
);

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

/**
 * `minWidth: 0` lets a column get narrower than its content, so a long text doesn't squeeze its
 * neighbour.
 */
export function Columna({ children, style }: Marco) {
  return <View style={[e.columna, style]}>{children}</View>;
}

const e = StyleSheet.create({
  campos: { gap: 10 },
  dos: { flexDirection: 'row', gap: 10 },
  columna: { flex: 1, minWidth: 0 },
});
