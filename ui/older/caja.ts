import { StyleSheet } from 'react-native';
import { app, medidas } from '../tokens';

/** The box of the labelled fields that stand beside each other in older forms: typed or picked. */
export const caja = StyleSheet.create({
  fuera: { marginBottom: 12 },
  campo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 60,
    paddingVertical: 9,
    paddingHorizontal: 16,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  columna: { flex: 1, minWidth: 0, gap: 1 },
  obligatorio: { color: app.ambar },
});
