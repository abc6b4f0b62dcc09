/*
 * Lays out each sentence as a row with its dot in a separate column, so wrapped lines do not run
 * under the dot. The sentence is also the key, so a list must not repeat one.
 */
import { StyleSheet, Text, View } from 'react-native';
import { app, letra } from '@/ui/tokens';

/** A list of sentences; the quiet one is smaller. */
export function Puntos({ lineas, quieto }: { lineas: readonly string[]; quieto?: boolean }) {
  const letras = quieto ? [letra.bajada, e.quieto] : letra.cuerpo;
  return (
    <View style={e.lista}>
      {lineas.map((linea) => (
        <View key={linea} style={e.linea}>
          <Text style={letras}>·</Text>
          <Text style={[letras, e.texto]}>{linea}</Text>
        </View>
      ))}
    </View>
  );
}

const e = StyleSheet.create({
  lista: { gap: 8 },
  linea: { flexDirection: 'row', gap: 10 },
  texto: { flex: 1, minWidth: 0 },
  quieto: { fontSize: 14, lineHeight: 20, color: app.texto2 },
});
