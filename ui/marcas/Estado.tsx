/*
 * Draws a status as a small dot and a word, both coloured by tone, with a pulsing dot when `vivo`
 * is set.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { app, ESTADO, type TonoDeEstado } from '../tokens';
import { Vivo } from './Vivo';

interface Props {
  tono?: TonoDeEstado;
  vivo?: boolean;
  /** The status word. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

export function Estado({ tono = 'nulo', vivo, children, style }: Props) {
  // This `texto` is the tone's colour, not the status word, which comes in as `children`.
  const { texto } = ESTADO[tono];
  // A live grey dot is lighter than its word, or it would be lost on the dark ground.
  const tinta = tono === 'nulo' ? app.texto2 : texto;
  // The `nulo` tone uses three colours: its own for a still dot, `app.texto2` for a live one and
  // `app.texto3` for the word. Other tones use one for all.
  return (
    <View style={[e.fila, style]}>
      {vivo ? (
        <Vivo color={tinta} tamano={7} />
      ) : (
        <View style={[e.punto, { backgroundColor: texto }]} />
      )}
      <Text numberOfLines={1} style={[e.palabra, { color: tono === 'nulo' ? app.texto3 : tinta }]}>
        {children}
      </Text>
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  punto: { width: 6, height: 6, borderRadius: 3 },
  palabra: { fontFamily: FAMILIA.sansMedia, fontSize: 12, lineHeight: 15, flexShrink: 1 },
});
