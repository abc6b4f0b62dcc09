/*
 * Spreads labels over the full width, the first at the left edge and the last at the right. The
 * gaps between them are equal, not the distances between their centres; a single label stays at
 * the left.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '../familia';
import { app } from '../tokens';

/** The labels under a chart, from edge to edge. */
export function Eje({ etiquetas }: { etiquetas: readonly string[] }) {
  return (
    <View style={e.fila}>
      {etiquetas.map((etiqueta, i) => (
        <Text key={i} numberOfLines={1} style={e.texto}>
          {etiqueta}
        </Text>
      ))}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 8 },
  texto: { fontFamily: FAMILIA.sans, fontSize: 11, lineHeight: 14, color: app.texto3 },
});
