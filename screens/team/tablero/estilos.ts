import { StyleSheet } from 'react-native';
import { app } from '@/ui/tokens';

export const COLOR_DE_SENAL = {
  verde: app.menta,
  ambar: app.ambar,
  rojo: app.rojo,
  gris: app.texto3,
} as const;

/** Spacing that the dashboard's views share. */
export const e = StyleSheet.create({
  todo: { flex: 1 },
  bloque: { marginTop: 20 },
  junto: { marginTop: 12 },
  pila: { gap: 10 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  /** A text button whose words end at the margin. */
  alBorde: { marginRight: -16 },
  raya: { marginVertical: 8 },
});
