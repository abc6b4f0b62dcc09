/*
 * Lays out value and label pairs as columns of equal width in one row, with a thin rule to the
 * left of each column after the first. The label doubles as the column's React key, so labels
 * within one row must be distinct.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { TextoQueCabe } from '../marco/TextoQueCabe';
import { app, tabular } from '../tokens';

interface Props {
  datos: readonly { valor: string; etiqueta: string }[];
  style?: StyleProp<ViewStyle>;
}

/** A row of big figures with their labels. */
export function Stats({ datos, style }: Props) {
  return (
    <View style={[e.fila, style]}>
      {datos.map(({ valor, etiqueta }, i) => (
        <View key={etiqueta} style={[e.dato, i > 0 && e.conRaya]}>
          <TextoQueCabe style={e.valor}>{valor}</TextoQueCabe>
          <TextoQueCabe minimo={0.85} style={e.etiqueta}>
            {etiqueta}
          </TextoQueCabe>
        </View>
      ))}
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` shares the width evenly: a long figure can't widen its own column
 * at its neighbours' cost.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row' },
  dato: { flex: 1, minWidth: 0, gap: 3, paddingVertical: 2, paddingRight: 6 },
  conRaya: { paddingLeft: 14, borderLeftWidth: 1, borderLeftColor: app.linea },
  valor: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 22,
    lineHeight: 25,
    letterSpacing: -0.44,
    color: app.texto,
    ...tabular,
  },
  etiqueta: { fontFamily: FAMILIA.sans, fontSize: 12, lineHeight: 16, color: app.texto3 },
});
