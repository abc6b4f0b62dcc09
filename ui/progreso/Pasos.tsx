import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { fraccion } from '@/lib/utils/fraccion';
import { FAMILIA } from '../familia';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { app } from '../tokens';

interface Props {
  /** Their names, each a different one. */
  pasos: readonly string[];
  /** The current one, from 1. */
  actual: number;
  /** How much of the current one is done, 0 to 1. */
  avance?: number;
  style?: StyleProp<ViewStyle>;
}

/** Named steps, one bar each. */
export function Pasos({ pasos, actual, avance = 0.5, style }: Props) {
  // The button that leads on stands in the same place on every step.
  useCederElPaso(actual);
  const lleno = (paso: number) => (paso === actual ? fraccion(avance) : paso < actual ? 1 : 0);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={`Paso ${actual} de ${pasos.length}: ${pasos[actual - 1] ?? ''}`}
      style={[e.fila, style]}
    >
      {pasos.map((nombre, i) => (
        <View key={nombre} style={e.columna}>
          <View style={e.pista}>
            <View style={[e.barra, { width: `${lleno(i + 1) * 100}%` }]} />
          </View>
          <Text numberOfLines={1} style={[e.nombre, i < actual && e.alcanzado]}>
            {nombre}
          </Text>
        </View>
      ))}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 6, marginTop: 14 },
  columna: { flex: 1, minWidth: 0, gap: 7 },
  pista: { height: 4, borderRadius: 2, overflow: 'hidden', backgroundColor: app.s3 },
  barra: { height: 4, borderRadius: 2, backgroundColor: app.menta },
  nombre: { fontFamily: FAMILIA.sansMedia, fontSize: 12, lineHeight: 15, color: app.texto3 },
  alcanzado: { color: app.texto },
});
