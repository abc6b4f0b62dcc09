import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** The buttons that close a sheet with fields, one under the other. */
export function BotonesDeHoja({ children }: { children: ReactNode }) {
  return <View style={e.botones}>{children}</View>;
}

const e = StyleSheet.create({ botones: { gap: 4, marginTop: 20 } });
