/*
 * Draws a line of help text beside an icon, both in the look that `clase` picks from a small
 * table.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icono } from '@/ui';
import { app, letra } from '@/ui/tokens';

/**
 * Its keys are the type of `clase`, so a new entry can be used at once; `as const` keeps the icon
 * names as literals.
 */
const PISTAS = {
  info: { icono: 'info', color: app.ambar },
  automatico: { icono: 'candado', color: app.texto3 },
} as const;

/** A hint between the fields of a form. */
export function Pista({ clase, children }: { clase: keyof typeof PISTAS; children: ReactNode }) {
  const { icono, color } = PISTAS[clase];
  return (
    <View style={e.pista}>
      <Icono nombre={icono} tamano={16} color={color} />
      <Text style={[letra.ayuda, e.texto]}>{children}</Text>
    </View>
  );
}

const e = StyleSheet.create({
  pista: { flexDirection: 'row', gap: 8, marginHorizontal: 2 },
  texto: { flex: 1, color: app.texto2 },
});
