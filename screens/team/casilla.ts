import { StyleSheet } from 'react-native';
import { app, letra, TINTE, tabular } from '@/ui/tokens';

/** A week as seven cells side by side. */
export const casilla = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 4 },
  caja: {
    flex: 1,
    minHeight: 60,
    paddingVertical: 6,
    gap: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: app.s1,
  },
  conTurno: { backgroundColor: TINTE.azul.fondo },
  hoy: { borderColor: app.menta },
  dia: { ...letra.etiqueta, textAlign: 'center' },
  diaDeHoy: { color: app.menta },
  hora: { ...letra.etiqueta, ...tabular, color: app.texto, textAlign: 'center' },
  libre: { color: app.texto3 },
});
