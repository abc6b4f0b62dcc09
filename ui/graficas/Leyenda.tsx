/*
 * Draws a dot of the colour, its meaning on one line and, if there is one, a value at the right.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '../familia';
import { app, tabular } from '../tokens';

interface Props {
  color: string;
  children?: ReactNode;
  /**
   * Text ready to show: an empty one is left out, while "0" is drawn.
   */
  valor?: string;
}

/** One line beside a chart: what a colour means. */
export function Leyenda({ color, children, valor }: Props) {
  return (
    <View style={e.fila}>
      <View style={[e.punto, { backgroundColor: color }]} />
      <Text numberOfLines={1} style={e.texto}>
        {children}
      </Text>
      {!!valor && <Text style={e.valor}>{valor}</Text>}
    </View>
  );
}

/**
 * The text's `flex: 1` pushes the value to the right edge, and `minWidth: 0` has a long text cut
 * short before it can push the value out.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  punto: { width: 7, height: 7, flexShrink: 0, borderRadius: 4 },
  texto: {
    flex: 1,
    minWidth: 0,
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 18,
    color: app.texto2,
  },
  valor: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 14,
    lineHeight: 18,
    color: app.texto,
    ...tabular,
  },
});
