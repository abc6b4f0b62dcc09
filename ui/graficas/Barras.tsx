/*
 * Draws a column chart from plain views, one column for each entry in the order given. Each column
 * holds a well, where the bar stands on the floor with a height in percent, and below it a line
 * for the label if the chart has labels. Screen readers meet the whole chart as one image.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { fraccion } from '@/lib/utils/fraccion';
import { FAMILIA } from '../familia';
import { app } from '../tokens';

interface Props {
  /** `alto` of a column is its share of the chart's height, 0 to 1. */
  barras: readonly { alto: number; etiqueta?: string; destacada?: boolean }[];
  /**
   * Of the whole chart, labels included: of 120, the label's 13 and the gap of 8 leave 99 for the
   * bars.
   */
  alto?: number;
  /** Of the highlighted columns. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/**
 * A share that comes to less than 4% is drawn at 4%, so an empty column still shows a stub.
 */
export function Barras({
  barras,
  alto = 120,
  color = '#3B82F6',
  style,
  accessibilityLabel,
}: Props) {
  // One label is enough to give every column the line. Otherwise columns without a label would
  // have taller wells, and equal shares would get unequal bars.
  const conEtiquetas = barras.some(({ etiqueta }) => etiqueta);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={[e.fila, { height: alto }, style]}
    >
      {barras.map(({ alto: parte, etiqueta, destacada }, i) => (
        // By position: labels repeat (two months begin with M).
        <View key={i} style={e.columna}>
          <View style={e.pozo}>
            <View
              style={[
                e.barra,
                {
                  height: `${Math.max(4, fraccion(parte) * 100)}%`,
                  backgroundColor: destacada ? color : app.s3,
                },
              ]}
            />
          </View>
          {conEtiquetas && (
            <Text numberOfLines={1} style={[e.etiqueta, destacada && e.destacada]}>
              {etiqueta}
            </Text>
          )}
        </View>
      ))}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  columna: { flex: 1, minWidth: 0, height: '100%', alignItems: 'center', gap: 8 },
  pozo: { flex: 1, width: '100%', justifyContent: 'flex-end' },
  barra: {
    width: '100%',
    borderTopLeftRadius: 8,
    borderTopRightRadius: 8,
    borderBottomLeftRadius: 4,
    borderBottomRightRadius: 4,
  },
  etiqueta: {
    height: 13,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 11,
    lineHeight: 13,
    color: app.texto3,
  },
  destacada: { color: app.texto },
});
